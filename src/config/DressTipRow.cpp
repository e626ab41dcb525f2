#include "config/DressTipRow.h"

#include "core/utils/TableLoader.h"

TABLE(dress_tip, DressTipRow)
TABLE(dress_gift_cfg, DressGiftRow)

bool isGiftFashion(int itemTId) {
    return std::ranges::any_of(conf::dress_gift_cfg().rows(), [itemTId](const DressGiftRow& gift) {
        return std::ranges::count(gift.man_award, itemTId, &Award::itemTId) > 0 ||
               std::ranges::count(gift.woman_award, itemTId, &Award::itemTId) > 0;
    });
}
