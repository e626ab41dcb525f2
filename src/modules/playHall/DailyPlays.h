#pragma once
// What the daily activities tell the first page of the activity hall.

#include "core/utils/Clock.h"
#include "modules/playHall/PlayHallDefine.h"
#include "platform/base/Call.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Event {
// The server has told of these daily activities, or their own features have news for their cells.
struct DailyPlayRedUpdate {
    std::vector<int> idList;
};
}

// How a daily activity stands for the player. Each tells what its cell shows of this.
struct DailyPlayState {
    int done = 0, total = 0;  // today's challenges, quest cycles or escorts
    int more = 0;             // challenges that he may buy; explorations that are left
    ServerTime until = {};    // the end of the arena's pause, of the cart's way, or of a quest that finishes by itself
    bool isBlocked = false;   // the arena's pause keeps him from challenging
    bool isRunning = false;   // a quiz, a maze, boxes: it is their time
    bool isCompleted = false;
    bool isRed = false;
    std::string hours = {};  // of one that takes place twice a day, those to come; "": as the table tells them
};

// What an activity's own feature knows. It says so once, in its list of what it adds, and dispatches
// Event::DailyPlayRedUpdate when its red dot changes:
//     dailyPlays().add(ACTIVITY_ID::ARENA, {.state = stateOfArena, .go = openArena});
// The cell of one that nobody has added shows its hours, and says that it isn't open.
struct DailyPlayActions {
    Call<DailyPlayState()> state;
    Call<void()> go;
};

class DailyPlays {
public:
    void add(int activity, DailyPlayActions actions) { actions_[activity] = std::move(actions); }

    std::optional<DailyPlayState> stateOf(int activity) const;
    void go(int activity) const;

private:
    std::map<int, DailyPlayActions> actions_;
};

DailyPlays& dailyPlays();
