/*
 * Provides previews and sex-dependent gifts, and tells which costumes come from such gifts and
 * under which id they are traded.
 */
#include "config/DressTipRow.h"

#include "core/utils/TableLoader.h"

TABLE(dress_tip, DressTipRow)
TABLE(dress_gift_cfg, DressGiftRow)

bool isGiftFashion(int itemTId) {
    return std::ranges::any_of(conf::dress_gift_cfg().rows(), [itemTId](const DressGiftRow& gift) {
        return contains(gift.man_award, itemTId, &Award::itemTId) ||
               contains(gift.woman_award, itemTId, &Award::itemTId);
    });
}

int tradedAs(int itemTId) {
    const DressTipRow* costume = conf::dress_tip().find(itemTId);
    // Only a woman's costume that has its own row changes: if row 72 has man_award 71 and
    // woman_award 72, the result is 71. Other ids come back as they are.
    return costume && itemTId == costume->woman_award ? costume->man_award : itemTId;
}
