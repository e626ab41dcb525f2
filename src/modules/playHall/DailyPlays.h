#pragma once
// The state of the daily activities, for the first page of the activity hall.

#include "core/utils/Clock.h"
#include "modules/playHall/PlayHallDefine.h"
#include "platform/base/Call.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Event {
// The server has sent the state of these daily activities, or a feature has changed its cell.
struct DailyPlayRedUpdate {
    std::vector<int> idList;
};
}

struct DailyPlayState {
    int done = 0, total = 0;  // today's challenges, quest cycles or escorts
    int more = 0;             // arena: challenges that the player may buy; exploration: explorations left
    ServerTime until = {};    // the end of the arena's pause, of an escort, or of a quest that finishes automatically
    bool isBlocked = false;   // the player can't challenge anybody during the arena's pause
    bool isRunning = false;   // open now; for activities with hours
    bool isCompleted = false;
    bool isRed = false;
    std::string hours = {};  // of an activity with two slots a day: the next slot; "": as in the table
};

// A feature adds its activity's state and actions once, and dispatches Event::DailyPlayRedUpdate when its red dot
// changes:
//     dailyPlays().add(ACTIVITY_ID::ARENA, {.state = stateOfArena, .go = openArena});
// If no feature has added an activity, its cell shows the hours, and a tap says that it isn't open.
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
