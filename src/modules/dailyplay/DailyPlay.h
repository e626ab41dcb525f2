#pragma once
// The activities of the hall's first page. Its red dot is the badge "dailyplay".

#include "core/Kept.h"
#include "modules/playHall/PlayHallDefine.h"

#include <set>

namespace Event {
// The server has told of these daily activities.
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

// Which activities still show the red dot that a look at them takes away: moduleInfo<DailyPlayInfo>()
class DailyPlayInfo {
public:
    void setOnceRedState(int activity, bool on) {
        if (on) onceRed_.insert(activity);
        else onceRed_.erase(activity);
    }
    bool getOnceRedState(int activity) const { return onceRed_.contains(activity); }

private:
    std::set<int> onceRed_{std::begin(DailyPlayDefine::DAILY_ACTIVITY_ID),
                           std::end(DailyPlayDefine::DAILY_ACTIVITY_ID)};
};
