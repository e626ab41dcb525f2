#pragma once
// The activities of the hall's first page. Features add their state with dailyPlays().add().

#include "core/managers/UIManager.h"
#include "modules/playHall/PlayHallDefine.h"

#include <optional>
#include <string>
#include <vector>

struct ActivityRow;

namespace DailyPlayDefine {
inline constexpr int DAILY_ACTIVITY_ID[] = {
    ACTIVITY_ID::ARENA, ACTIVITY_ID::CONVOY1,   ACTIVITY_ID::TASK,
    ACTIVITY_ID::EXAM,  ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::MAZE1,
    ACTIVITY_ID::MIJIN, ACTIVITY_ID::TREASURE,  ACTIVITY_ID::MULTIPLE_EXP_ONHOOK};
// The same activities at other hours. They get no cells of their own.
inline constexpr int REPEAT_CNF[] = {ACTIVITY_ID::CONVOY2, ACTIVITY_ID::MAZE2, 339, ACTIVITY_ID::HEAVENBOX2};
inline constexpr int NOT_IN_VERSION[] = {ACTIVITY_ID::MIJIN};  // has no cell

// The activity's cell has a "double" mark while awards are doubled in this area.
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

namespace DailyPlay {

std::vector<const ActivityRow*> getActivities();      // those of the daily page, in its order
std::optional<std::string> whyNotOpen(int activity);  // nothing: the player may take part
bool checkAllRedFlag();                               // the page's red dot: the badge "dailyplay"
bool isMultiExpActivityOpen();

// ---- what gives double awards now
int awardMultipleOf(int activity);  // 1 while the player can't take part
bool checkActivityDouble(int battlefield);
bool checkBattleSpaceDouble();
bool checkDailyDouble();  // also for MIJIN, which has no cell

}

SCREEN(GuajiHallWindowUI, ClosesTo);  // shows the hours of multiple experience
