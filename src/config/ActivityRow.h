#pragma once

#include "config/TimeOfDay.h"
#include "core/utils/Conf.h"
#include "protocol/Award.h"

#include <optional>

enum ACTIVITY_TYPES : int { TYPE_UNLISTED, TYPE_DAILY, TYPE_WAR, TYPE_BOSS };  // the page that lists an activity

constexpr int SHIELDING_OPEN = 0, SHIELDING_COLSE = -1;  // values of open_day: from the first day on; never

struct ActivityRow {
    int id = 0;
    std::string name_c;
    ACTIVITY_TYPES show_type{};
    int sort_id = 0;
    int join_level = 0;
    int open_day = SHIELDING_OPEN;         // the first server day on which it takes place
    std::vector<int> activity_type;        // weekdays: Monday 1 to Sunday 7; 0 alone: every day
    std::string open_week;                 // hours, "12:00#12:30"; for the faction war, its first and last weekday
    std::optional<TimeOfDay> ready_time;   // when its announcement begins
    int bg_res_id = 0;                     // the number in the names of its pictures
    std::string open_note, open_notetime;  // the days and the hours in words
    std::string ready_tip;                 // on its start button while it isn't open
    int activity_dec = 0;                  // the text with its rules
    Awards award_item;                     // the awards on its page
    Awards award;                          // only of the treasure hunt: each day's free map
    RECORD(id, name_c, show_type, sort_id, join_level, open_day, activity_type, open_week, ready_time, bg_res_id,
           open_note, open_notetime, ready_tip, activity_dec, award_item, award)

    bool hasBegunBy(int openDay) const { return open_day >= SHIELDING_OPEN && open_day <= openDay; }
    bool takesPlaceOn(int weekday) const;
};

// Each activity that opens and closes has a row.
struct TimeTableRow {
    int id = 0;
    int funcId = 0;            // the activity
    std::string name, name_a;  // the short name for a cell of the timetable, and the full name
    std::string time;          // "12:00-12:30,20:00-20:30"
    int icon = 0;              // the number in the names of its pictures
    int describe = 0;          // the text with its rules
    RECORD(id, funcId, name, name_a, time, icon, describe)
};

namespace conf {
const Table<ActivityRow>& activity_all();
const Table<TimeTableRow>& time_table();
}
