#pragma once

#include "config/ItemRow.h"

// The preview in the tip of an item that changes the player's look.
struct DressTipRow {
    enum Kind : int { costumeBySex = 1, title, illusion, costumeForAll };

    int id = 0;  // the item
    Kind type{};
    int man_award = 0, woman_award = 0;  // costumes
    int award = 0;                       // the title, or the illusion
    std::string itemdes;
    float Scale = 1, show_offset_x = 0, show_offset_y = 0;
    RECORD(id, type, man_award, woman_award, award, itemdes, Scale, show_offset_x, show_offset_y)

    int costumeFor(bool isMan) const {
        if (type == costumeForAll) return man_award != 0 ? man_award : woman_award;
        return isMan ? man_award : woman_award;
    }
};

// A gift that holds another costume for a man than for a woman.
struct DressGiftRow {
    int id = 0;
    Awards man_award, woman_award;
    RECORD(id, man_award, woman_award)
};

namespace conf {
const Table<DressTipRow>& dress_tip();
const Table<DressGiftRow>& dress_gift_cfg();
}

bool isGiftFashion(int itemTId);  // a costume from a DressGiftRow
int tradedAs(int itemTId);        // a costume with a version for each sex is traded under the man's id
