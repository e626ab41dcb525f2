/*
 * Finds a level of practice by its art, and adds up the items that breakthroughs still need.
 */
#include "config/LuoMoRow.h"

#include "core/utils/TableLoader.h"

TABLE(neigong, LuoMoRow)
TABLE(neikung_pratice_cfg, PracticeRow)

static constexpr int levelsOfArt = 100;

const PracticeRow* conf::practice(int art, int level) {
    // Level 100 would run into the next art: 2 * 100 + 100 is 300, which belongs to art 3.
    bool isLevel = level >= 1 && level < levelsOfArt;
    return isLevel ? neikung_pratice_cfg().find(art * levelsOfArt + level) : nullptr;
}

std::optional<std::int64_t> conf::neededForBreaks(int itemTId, const Call<int(int art)>& levelOf) {
    std::optional<std::int64_t> lacking;
    for (const PracticeRow& row : neikung_pratice_cfg().rows()) {
        if (!row.is_break || row.item_tid != itemTId) continue;
        bool isAhead = row.id % levelsOfArt > levelOf(row.id / levelsOfArt);
        // Breakthroughs already made add 0, which still turns nullopt into a number: 0 means that
        // the item has a use, but no more are needed.
        lacking = lacking.value_or(0) + (isAhead ? row.item_num : 0);
    }
    return lacking;
}
