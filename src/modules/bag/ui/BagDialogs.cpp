/*
 * Runs two windows of the bag: one discards expired items together, the other uses part of a pile.
 * Both keep item ids and look the units up again, because the bag can change while they are open.
 */
#include "modules/bag/ui/BagDialogs.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/ValidWhileSame.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/UseCheck.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "protocol/ItemProtocol.h"

static constexpr int textSomeHaveExpired = 130040, textDiscardAll = 130041, textCancel = 931;
static constexpr int textUseSeveral = 100086;

void BagDiscardUI::build() {
    constexpr int textConfirm = 12468;
    txtip1->setString(lang(textSomeHaveExpired));
    txtip2->setString(lang(textDiscardAll));
    yes->setString(lang(textConfirm));
    no->setString(lang(textCancel));
    todayremind->onChange = Bag::setDiscardRemind;
    yes->onClick = [this] { onYes(); };
    no->onClick = [this] { closeUI(); };
}

void BagDiscardUI::onShow(const std::vector<std::int64_t>& itemIds) {
    items_ = itemIds;
    // The condition turns false as soon as one of the listed items has left the bag, since a
    // missing unit is a null pointer.
    closeOnceChanged(*this, [itemIds] { return std::ranges::all_of(itemIds, Bag::getBagUnitByItemId); });
    todayremind->setSelected(false);
}

void BagDiscardUI::onYes() {
    bool isSent = false;
    for (std::int64_t itemId : items_) isSent = network().sendMsg(CS_BAG_DELETE{BagType::BAG, itemId});
    if (isSent) closeUI();
}

void BagUseUI::build() {
    constexpr int textUse = 237;
    title->setString(lang(textUseSeveral));
    use->setString(lang(textUse));
    cancel->setString(lang(textCancel));
    count_.build(*dec, *inc, *max, *txtcnt);
    use->onClick = [this] { onUse(); };
    cancel->onClick = [this] { closeUI(); };
}

void BagUseUI::onShow(std::int64_t itemId, std::int64_t maxCount) {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId);
    if (!unit) return closeUI();
    itemId_ = itemId;
    Item::showName(*txtitemname, unit->itemTId);
    // At least 1, so the picker has a valid range even if nothing can be used now. With maxCount
    // 50, a pile of 30 and 20 usable at once, the maximum is 20.
    std::int64_t atOnce = std::max<std::int64_t>(1, Bag::checkItemCanUse(*unit, unit->cnt).count);
    count_.setMax(std::min({maxCount, unit->cnt, atOnce}));
    count_.set(1);
    showPile(*unit);
    listen<Event::BagRefresh>(&BagUseUI::refreshUI);
}

// If several were used at once, the tap guard refuses a hurried second tap, as their number has changed. Single items
// may be used quickly.
void BagUseUI::showPile(const BagUnit& unit) {
    grid->show(unit);
    setTapTarget(*use, count_.get() > 1 ? unit.cnt : 0);
}

void BagUseUI::refreshUI() {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId_);
    Bag::Usable usable = unit ? Bag::checkItemCanUseOrSay(*unit, unit->cnt) : Bag::Usable();
    if (!usable || usable.count <= 0) return closeUI();
    // Must come before the new maximum, as it reads the number just used. After 20 of 21, one is
    // left: a number already lowered to 1 would make the guard treat this as single use.
    showPile(*unit);
    count_.setMax(usable.count);
    count_.set(count_.get());
}

void BagUseUI::onUse() {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId_);
    if (!unit) return;
    if (Bag::Usable usable = Bag::checkItemCanUseOrSay(*unit, count_.get())) {
        // Sends the count the check allows, which can differ from the one picked. The window stays
        // open, and the next BagRefresh brings it up to date.
        network().sendMsg(CS_USE_BY_ID{itemId_, usable.count});
    }
}
