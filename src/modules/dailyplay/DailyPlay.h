#pragma once
// The activities of the hall's first page. Its red dot is the badge "dailyplay".

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "core/utils/Clock.h"
#include "modules/playHall/PlayHallDefine.h"

#include <set>

struct ActivityRow;

namespace Event {
// The server has told of these daily activities, or their own features have news for their cells.
struct DailyPlayRedUpdate {
    std::vector<int> idList;
};
struct DailyPlayClickConvoy {};  // the hall has led into the escort
}

namespace DailyPlayDefine {
inline constexpr int DAILY_ACTIVITY_ID[] = {
    ACTIVITY_ID::ARENA, ACTIVITY_ID::CONVOY1,   ACTIVITY_ID::TASK,
    ACTIVITY_ID::EXAM,  ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::MAZE1,
    ACTIVITY_ID::MIJIN, ACTIVITY_ID::TREASURE,  ACTIVITY_ID::MULTIPLE_EXP_ONHOOK};
inline constexpr int REPEAT_CNF[] = {ACTIVITY_ID::CONVOY2, ACTIVITY_ID::MAZE2, 339,
                                     ACTIVITY_ID::HEAVENBOX2};  // no cells
inline constexpr int NOT_IN_VERSION[] = {ACTIVITY_ID::MIJIN};

// What has to be doubled for the activity's cell to say so.
constexpr AreaDefine doubleAreaOf(int activity) {
    switch (activity) {
    case ACTIVITY_ID::CONVOY1: return AreaDefine::CONVOY;
    case ACTIVITY_ID::EXAM: return AreaDefine::EXAM;
    case ACTIVITY_ID::ARENA: return AreaDefine::RANK_1V1;
    case ACTIVITY_ID::TREASURE: return AreaDefine::DIG_TREASURE;
    case ACTIVITY_ID::MIJIN: return AreaDefine::ADVENTURE;
    case ACTIVITY_ID::MAZE1: return AreaDefine::MAZE;
    case ACTIVITY_ID::HEAVENBOX: return AreaDefine::HEAVEN_BOX;
    default: return AreaDefine::NONE;
    }
}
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

namespace DailyPlay {

std::vector<const ActivityRow*> getActivities();      // those of the page, in its order
std::optional<std::string> whyNotOpen(int activity);  // nothing: the player may take part
bool checkAllRedFlag();
bool isMultiExpActivityOpen();

}

SCREEN(GuajiHallWindowUI, bool returnsToHall);  // tells of the hours of multiple experience
