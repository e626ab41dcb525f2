/*
 * Finds a day's cash pack and the awards that fit a player's level.
 */
#include "config/CashGiftRow.h"

#include "core/utils/TableLoader.h"

#include <algorithm>

TABLE(cash_data, CashGiftRow)

const CashAwards& CashGiftRow::awardsFor(int openDay, std::int64_t level) const {
    if (openDay <= days) return awards_open;
    return level <= level_1 ? awards_level_1 : level <= level_2 ? awards_level_2 : awards_level_3;
}

const CashGiftRow& conf::cashGiftOf(int openDay, int pack) {
    // Days below 1 count as day 1. Day 9, pack 2: 8 % 7 = 1, so row 1 * 3 + 2 = 5.
    int day = (std::max(openDay, 1) - 1) % CashGiftRow::days;
    return cash_data().at(day * CashGiftRow::packs + pack);
}
