#pragma once
// The prizes of the stand-in's festival games.

#include "core/utils/Conf.h"
#include "protocol/Award.h"

enum class FestivalGame : int;

struct FestivalPrizeRow {
    int id = 0;
    FestivalGame game{};
    int item_id = 0;
    std::int64_t cnt = 1;
    int award_type = 0;  // 1: the prize is cnt percent of the wheel's pool
    int can_up = 0;      // the pyramid's next level; 0: unchanged
    int is_best = 0;
    int weight = 10;
    RECORD(id, game, item_id, cnt, award_type, can_up, is_best, weight)
};
struct FestivalBoxRow {
    int id = 0;
    FestivalGame game{};
    int box_time = 0;  // number of draws that opens the box
    Awards award;
    RECORD(id, game, box_time, award)
};

namespace conf {
const Table<FestivalPrizeRow>& festival_prize();
const Table<FestivalBoxRow>& festival_box();
}
