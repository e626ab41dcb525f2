#pragma once

#include "core/utils/Conf.h"

#include <algorithm>

struct AtlasLevel {
    std::int64_t count = 0;  // copies that this level costs
    int type = 0;            // the attribute's AttrKey
    std::int64_t value = 0;
    RECORD(count, type, value)
};

struct AtlasHome {
    int map = 0;  // 0: the monster lives in a dungeon
    float x = 0, y = 0;
    RECORD(map, x, y)
};

// A monster's card. Its id is the card's item.
struct AtlasRow {
    int id = 0;
    int type = 0;      // ATLAS_TAB
    int page = 0;      // page in that tab, from 1
    int model_id = 0;  // an id in the table monster
    int open_lvl = 0;  // the player's level that opens the card
    std::vector<AtlasLevel> card;
    AtlasHome point_list;
    std::vector<int> dup_id;  // the dungeons with this monster
    int scale = 10000;        // of the monster's figure, in ten-thousandths
    int offset_y = 0;
    int chance = 10;  // percent of kills that leave a copy; only the stand-in reads it
    RECORD(id, type, page, model_id, open_lvl, card, point_list, dup_id, scale, offset_y, chance)

    // How many more copies take the card from this level to its highest.
    std::int64_t neededCopies(int level, std::int64_t copies) const {
        std::int64_t lacking = -copies;
        for (std::size_t next = std::size_t(level); next < card.size(); ++next) lacking += card[next].count;
        return std::max<std::int64_t>(0, lacking);
    }
};

namespace conf {
const Table<AtlasRow>& atlas_data();
}
