#pragma once
// An item that the player gets or could get. A table's cell has a list of them:
// item,count[,step,strength,time];...

#include "platform/base/Record.h"

#include <cstdint>
#include <vector>

struct Award {
    int itemTId = 0;
    std::int64_t cnt = 1;
    int step = 0, strength = 0;
    std::int64_t validTime = 0;  // when it expires, in some tables the seconds until then; 0: never
    RECORD(itemTId, cnt, step, strength, validTime)
};
using Awards = std::vector<Award>;

// Tables and packets may name the fields differently.
template <class Row> Award toAward(const Row& row) {
    Award award;
    if constexpr (requires { row.itemTId; }) award.itemTId = row.itemTId;
    else if constexpr (requires { row.item_id; }) award.itemTId = row.item_id;
    else if constexpr (requires { row.tid; }) award.itemTId = row.tid;
    else award.itemTId = row.itemId;

    if constexpr (requires { row.cnt; }) award.cnt = row.cnt;
    else if constexpr (requires { row.item_num; }) award.cnt = row.item_num;
    else award.cnt = row.num;

    if constexpr (requires { row.step; }) award.step = row.step;

    if constexpr (requires { row.strength; }) award.strength = row.strength;
    else if constexpr (requires { row.streng_lv; }) award.strength = row.streng_lv;
    else if constexpr (requires { row.lv; }) award.strength = row.lv;

    if constexpr (requires { row.validTime; }) award.validTime = row.validTime;
    else if constexpr (requires { row.expTime; }) award.validTime = row.expTime;
    else if constexpr (requires { row.item_time; }) award.validTime = row.item_time;
    return award;
}

template <class Rows> Awards toAwards(const Rows& rows) {
    Awards awards;
    for (const auto& row : rows) awards.push_back(toAward(row));
    return awards;
}
