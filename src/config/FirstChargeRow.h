#pragma once

#include "core/utils/Conf.h"

struct ChargeAward {
    static constexpr int swordsPlace = 2, artsPlace = 1;  // values of `best`: positions on the screen

    int item_id = 0, item_num = 1, step = 0, streng_lv = 0;
    std::int64_t item_time = 0;  // when the item expires; 0: never
    int best = 0;  // the best items are shown large, with their power, in this position; 0: not one of them
    int item_resId = 0;
    float offsetPosX = 0, offsetPosY = 0, scale = 1;
    int fight = 0;
    std::string item_title;  // its name as a picture
    RECORD(item_id, item_num, step, streng_lv, item_time, best, item_resId, offsetPosX, offsetPosY, scale, fight,
           item_title)
};
using ChargeAwards = std::vector<ChargeAward>;

// Only row 1 counts.
struct FirstPayRow {
    int id = 0;
    ChargeAwards award_10yb, award;  // the player gets `award`; award_10yb is only shown
    RECORD(id, award_10yb, award)
};

// For later recharges: pay10 for a small sum, pay99 for a larger one. They repeat every seven days, counted from the
// server's opening.
struct DayPayRow {
    static constexpr int ofOpeningWeek = 4;  // id of the row for all levels in the server's first week

    int id = 0;
    int lv_min = 0, lv_max = 0;
    ChargeAwards pay10_award1, pay10_award2, pay10_award3, pay10_award4, pay10_award5, pay10_award6, pay10_award7;
    ChargeAwards pay99_award1, pay99_award2, pay99_award3, pay99_award4, pay99_award5, pay99_award6, pay99_award7;
    RECORD(id, lv_min, lv_max, pay10_award1, pay10_award2, pay10_award3, pay10_award4, pay10_award5, pay10_award6,
           pay10_award7, pay99_award1, pay99_award2, pay99_award3, pay99_award4, pay99_award5, pay99_award6,
           pay99_award7)

    // `day` from 1 to 7; others return none.
    ChargeAwards pay10(int day) const {
        return ofDay(day, {&pay10_award1, &pay10_award2, &pay10_award3, &pay10_award4, &pay10_award5, &pay10_award6,
                           &pay10_award7});
    }
    ChargeAwards pay99(int day) const {
        return ofDay(day, {&pay99_award1, &pay99_award2, &pay99_award3, &pay99_award4, &pay99_award5, &pay99_award6,
                           &pay99_award7});
    }

private:
    static ChargeAwards ofDay(int day, std::initializer_list<const ChargeAwards*> days) {
        return day >= 1 && day <= int(days.size()) ? **(days.begin() + day - 1) : ChargeAwards();
    }
};

namespace conf {
const Table<FirstPayRow>& first_pay_data();
const Table<DayPayRow>& day_pay_data();
const DayPayRow* dayPayOf(int openDay, std::int64_t level);  // nullptr: no row has this level
}
