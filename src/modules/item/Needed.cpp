/*
 * Works out how many more of an item the player can use, and which look an item gives. Features
 * register their checks with addNeed, and stillNeeded passes the bag's counts to them through the
 * shared Needs.
 */
#include "modules/item/Needed.h"

#include "config/ItemRow.h"
#include "core/Kept.h"
#include "modules/item/Needs.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

const DressTipRow* Item::lookFrom(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    const DressGiftRow* box = item ? conf::dress_gift_cfg().find(item->effect_param1) : nullptr;
    // For a gift box, the first costume in the man's list stands for the look. Any other item is
    // looked up by its own id.
    return conf::dress_tip().find(box && !box->man_award.empty() ? box->man_award.front().itemTId : itemTId);
}

int Item::itemForOwnSex(int itemTId) {
    const DressTipRow* look = conf::dress_tip().find(itemTId);
    bool isCostume = look && (itemTId == look->man_award || itemTId == look->woman_award);
    return isCostume ? look->costumeFor(master().attributes().sex == SEX_MAN) : itemTId;
}

Item::NeededCount Item::neededExpansions(int itemTId, int capacity) {
    constexpr int addsCells = 10;  // the value of ItemRow::effect for such items
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->effect != addsCells || capacity <= 0) return {};
    // With 275 cells and 10 per item, 25 / 10 gives 2, rounded down. A bag above the largest size
    // gives 0, and a row with 0 cells is counted as 1 to avoid dividing by zero.
    return std::max(0, largestBag - capacity) / std::max(1, item->effect_param1);
}

static Item::Needs<>& needs() { return kept<Item::Needs<>>(); }

void Item::addNeed(DressTipRow::Kind kind, Call<NeededCount(const DressTipRow&)> countNeeded) {
    needs().add(kind, std::move(countNeeded));
}

void Item::addNeed(Call<NeededCount(int)> countNeeded) { needs().add(std::move(countNeeded)); }

Item::NeededCount Item::stillNeeded(int itemTId) {
    return needs().stillNeeded(itemTId, [](int same) { return Bag::getCntByItemTId(same); });
}

bool Item::ownsLookFrom(int itemTId) {
    const DressTipRow* look = lookFrom(itemTId);
    // nullopt isn't equal to 0, so a look without a limit doesn't count as owned.
    return look && needs().neededFor(*look) == 0;
}
