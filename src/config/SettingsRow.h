#pragma once

#include "core/utils/Conf.h"

// A player's portrait. The row with the same id plus 1000 is its round version.
struct AvatarRow {
    int id = 0;
    int picture_id = 0;  // ui/avatar/<picture_id>.png, and the small one below ui/portrait
    int sex = 0;
    int type = 0;  // 0: free for everybody of that sex
    int line = 0;  // its list in the settings, 1 or 2; 0: not offered
    RECORD(id, picture_id, sex, type, line)
};

// A kind of push notification.
struct PushRow {
    int id = 0;
    std::string tag;
    int activity = 0;  // it takes place on the weekdays of this row of activity_all
    std::string activity_name;
    std::string week_txt;  // the weekdays in words of its own; empty: in the usual ones
    std::string activity_time;
    RECORD(id, tag, activity, activity_name, week_txt, activity_time)
};

namespace conf {
const Table<AvatarRow>& avatar();
const Table<PushRow>& push();
}
