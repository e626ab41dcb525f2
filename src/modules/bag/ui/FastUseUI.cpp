/*
 * Filters bag units that deserve an offer and runs two pop-ups, each showing the front of its own
 * waiting_ queue. openFastUseUI() passes the useful units to ItemFastUseUI, which checks them
 * against the bag again whenever the bag or the equipment changes. A tap or a dismissal removes
 * the front entry and brings up the next, and an empty queue closes the pop-up. LimitItemFastUseUI
 * follows the same pattern for expiring items, but it queues single units instead of templates and
 * doesn't close by itself when ignored.
 */
#include "modules/bag/ui/FastUseUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagWindow.h"
#include "modules/bag/FastUse.h"
#include "modules/bag/Reminders.h"
#include "modules/bag/UseCheck.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/camp/Camp.h"
#include "modules/dress/Dress.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/item/Tips.h"
#include "modules/luomo/LuoMo.h"
#include "modules/master/Bag.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/rune/Rune.h"
#include "protocol/ItemProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr int textGoThere = 85105, textPutOn = 70165, textUseNow = 111205;
static constexpr int textCanWear = 100312, textCanStep = 100313, textCanRefine = 100314;
static constexpr int textMinutesLeft = 132600, textIsOver = 132601;

// Applies the fast-use check to role equipment a second time, so that `force` in openFastUseUI()
// can't bring up a piece that fails it.
static bool isUseless(int itemTId) {
    bool isNoBetter = Item::isRoleEquip(Item::getItemConfig(itemTId)) && !Bag::checkItemCanFastUse(itemTId);
    return isNoBetter || Dress::owns(itemTId) || Item::ownsLookFrom(itemTId) || LuoMo::hasArtOf(itemTId);
}

void openFastUseUI(const std::vector<BagUnit>& units, bool force) {
    std::vector<BagUnit> offer;
    for (const BagUnit& unit : units) {
        if (!Bag::checkItemCanUse(unit, unit.cnt) || !(force || Bag::checkItemCanFastUse(unit.itemTId))) continue;
        // The units come from the caller and may have left the bag since, so the bag's own count
        // decides.
        if (Bag::getCntByItemTId(unit.itemTId) <= 0 || isUseless(unit.itemTId)) continue;
        if (Item::isRune(Item::getItemConfig(unit.itemTId)) && !RuneInterface::isBestInBag(unit)) continue;
        offer.push_back(unit);
    }
    if (!offer.empty()) uiManager().openUI(Screen::ItemFastUseUI, std::move(offer));
}

// ---- quick use

static const ItemRow& rowOfOffer(const BagUnit& unit) { return Item::getItemConfig(unit.itemTId); }

// Pieces of a growth line share a template but differ in step and strength, so just the matching
// piece counts. Other items are counted over the whole template. The result is capped: 250 in the
// bag with a maxnum of 99 give 99. A result of 0 makes refreshUI() drop the offer.
static std::int64_t countInBag(const BagUnit& offered) {
    const ItemRow& item = rowOfOffer(offered);
    const BagUnit* piece =
        Item::isGrowthLineEquip(item) ? Bag::getEquip(item.id, offered.step, offered.strength) : nullptr;
    std::int64_t count = Item::isGrowthLineEquip(item) ? (piece ? piece->cnt : 0) : Bag::getCntByItemTId(item.id);
    return std::min<std::int64_t>(count, item.maxnum);
}

void ItemFastUseUI::build() {
    txttitle->setHorizontalAlignment(engine::HAlign::centre);
    use->onClick = [this] { onUseClicked(); };
    close->onClick = [this] { dismissShown(); };
    listen<Event::BagRefresh, Event::RoleEquipUpdate>(&ItemFastUseUI::refreshUI);
    every(1, [this] { countDown(); });
}

// Sorts growth lines' equipment and runes to the end, and takes the units from the end until a second rune comes. So an
// offer with several runes shows only the last one and drops the ordinary items. That is intended.
void ItemFastUseUI::onShow(std::vector<BagUnit> units) {
    std::ranges::stable_partition(units, [](const BagUnit& unit) {
        return !Item::isGrowthLineEquip(rowOfOffer(unit)) && !Item::isRune(rowOfOffer(unit));
    });
    int runes = 0;
    // addOffer() puts each unit at the front, so going backwards restores the sorted order. An
    // ordinary item A, a rune R and a growth piece G are added as G, R, A, and A is shown first.
    // With A, R1 and R2, the loop adds R2 and stops at R1, before it reaches A.
    for (auto unit = units.rbegin(); unit != units.rend(); ++unit) {
        if (Item::isRune(rowOfOffer(*unit)) && ++runes > 1) break;
        addOffer(*unit);
    }
    restartCountdown();
    refreshUI();
}

void ItemFastUseUI::onHide() { waiting_.clear(); }

// An ignored offer closes, or it would cover the player's fights for long. The countdown pauses while something covers
// the offer, and restarts after windows and reconnects.
void ItemFastUseUI::restartCountdown() {
    constexpr int secondsToDecide = 20;
    secondsLeft_ = secondsToDecide;
}

void ItemFastUseUI::countDown() {
    bool isCovered = uiManager().isCovered(*use);
    // If something other than a window covers the button, neither branch changes secondsLeft_, and
    // that is the pause.
    if ((isCovered && uiManager().isInAWindow()) || !network().isEnterGame) restartCountdown();
    else if (!isCovered && --secondsLeft_ <= 0) {
        // Declines the whole queue, not just the item shown. This must come before closeUI(),
        // because onHide() empties waiting_.
        for (const BagUnit& unit : waiting_) kept<BagReminders>().declined.insert(unit.itemTId);
        closeUI();
    }
}

// Keeps one entry per template. A known ordinary item or rune leaves the queue as it is. A growth
// piece replaces its older entry only if it is better, with step compared before strength: step 3,
// strength 0 beats step 2, strength 5, while an equal piece is ignored.
void ItemFastUseUI::addOffer(BagUnit unit) {
    auto same = std::ranges::find(waiting_, unit.itemTId, &BagUnit::itemTId);
    if (same != waiting_.end()) {
        if (!Item::isGrowthLineEquip(rowOfOffer(unit))) return;
        if (std::pair(unit.step, unit.strength) <= std::pair(same->step, same->strength)) return;
        waiting_.erase(same);
    }
    waiting_.push_front(std::move(unit));
}

static std::string wearStateText(int itemTId) {
    switch (Mount::getMountEquipStateByItemTId(itemTId)) {
    case MOUNT_EQUIP_STATE::CAN_WEAR: return lang(textCanWear);
    case MOUNT_EQUIP_STATE::CAN_STEP: return lang(textCanStep);
    case MOUNT_EQUIP_STATE::CAN_REFINE: return lang(textCanRefine);
    default: return "";
    }
}

void ItemFastUseUI::refreshUI() {
    constexpr int textUse = 237;
    // Runs before the front is read, since that entry may have been used up or become useless
    // since the last refresh.
    std::erase_if(waiting_, [](const BagUnit& unit) { return countInBag(unit) < 1 || isUseless(unit.itemTId); });
    if (waiting_.empty()) return closeUI();

    // A reference, because the new count is stored in the queue. countInBag() doesn't read cnt, so
    // the changed value can't distort the next refresh.
    BagUnit& unit = waiting_.front();
    const ItemRow& item = rowOfOffer(unit);
    Bag::Usable usable = Bag::checkItemCanUse(unit, countInBag(unit));
    unit.cnt = usable ? usable.count : 0;  // as many as a tap uses, including older ones in the bag
    icon->show(unit);
    setTapTarget(*use, unit.itemTId);
    setHarmless(*use, Bag::isUsedWithoutLoss(item));
    use->setString(lang(Item::isGrowthLineEquip(item) ? textGoThere : Item::isRune(item) ? textPutOn : textUse));
    Color color = qualityOf(Item::getShownColor(item.id, unit.step, unit.strength)).color;
    txttitle->setString(rt::color(color, item.name) + (Item::isGrowthLineEquip(item) ? wearStateText(item.id) : ""));
}

// The offered unit may be gone while others of its template remain, so another one's id can take
// its place. The template must therefore still be in the bag. Runes, the camp item and battle
// flags open a page or dialog instead of being used at once. An unstackable item goes out by id to
// use exactly the offered unit; the rest go by template, because the count may span several piles.
static void useOffered(const BagUnit& unit, const ItemRow& item, std::int64_t count) {
    std::int64_t itemId = Bag::getBagUnitByItemId(unit.itemId) ? unit.itemId : Bag::getItemByItemTId(item.id)->itemId;
    if (Item::isRune(item)) RuneInterface::openRuneUI(item.subtype);
    else if (item.id == ITEM_CHANGE_CAMP) Bag::showChangeCampTip(itemId);
    else if (Bag::checkIsBattleFiag(itemId)) uiManager().openUI(Screen::BattleFlagUI, itemId);
    else if (item.maxnum <= 1 && itemId == unit.itemId) network().sendMsg(CS_USE_BY_ID{itemId, count, 0});
    else network().sendMsg(CS_USE_BY_TID{item.id, count, 0});
}

// Shows the next offer first, because the page that opens may close the pop-up.
void ItemFastUseUI::onUseClicked() {
    // A copy, because pop_front() destroys the entry while the code below still needs it.
    const BagUnit unit = waiting_.front();
    const ItemRow& item = rowOfOffer(unit);
    // If the item can't be used, the player is told why, and the offer is dropped all the same.
    Bag::Usable usable = Bag::checkItemCanUseOrSay(unit, countInBag(unit));
    if (usable && sayIfOffline()) return;  // the offer stays
    waiting_.pop_front();
    restartCountdown();
    if (usable && Item::isGrowthLineEquip(item)) {  // the line's page shows all pieces, so no other one is offered
        std::erase_if(waiting_, [](const BagUnit& other) { return Item::isGrowthLineEquip(rowOfOffer(other)); });
    }
    refreshUI();

    // refreshUI() may have closed the pop-up and emptied waiting_, so the rest works with local
    // values alone.
    if (!usable) return;
    if (!Item::isGrowthLineEquip(item)) useOffered(unit, item, usable.count);
    else Mount::openLineOf(item);
}

// Remembers the template as declined, as an expired countdown does. Needs a non-empty queue, which
// refreshUI() ensures by closing the pop-up when nothing is left.
void ItemFastUseUI::dismissShown() {
    kept<BagReminders>().declined.insert(waiting_.front().itemTId);
    waiting_.pop_front();
    restartCountdown();
    refreshUI();
}

// ---- items that expire

void LimitItemFastUseUI::build() {
    txttitle->setHorizontalAlignment(engine::HAlign::centre);
    use->onClick = [this] { onUseClicked(); };
    close->onClick = [this] { dismissShown(); };
    listen<Event::BagRefresh>(&LimitItemFastUseUI::followBag);
    every(1, [this] { showTimeLeft(); });
}

void LimitItemFastUseUI::onShow(const BagUnit& unit) {
    // Compares unit ids, as two piles of one template can expire at different times. A new unit
    // goes to the end, so the one on display stays.
    if (!contains(waiting_, unit.itemId, &BagUnit::itemId)) waiting_.push_back(unit);
    followBag();
}

// Removes items that were used or discarded, also while the pop-up waited for the end of a fight.
void LimitItemFastUseUI::followBag() {
    if (waiting_.empty()) return;
    // Rebuilds the queue from the bag's present units in the same order, so that counts and expiry
    // times are current.
    std::deque<BagUnit> left;
    for (const BagUnit& warned : waiting_) {
        if (const BagUnit* unit = Bag::getBagUnitByItemId(warned.itemId)) left.push_back(*unit);
    }
    waiting_ = std::move(left);
    if (waiting_.empty()) closeUI();
    else refreshUI();
}

void LimitItemFastUseUI::showTimeLeft() {
    if (waiting_.empty()) return;
    // Whole minutes, rounded down: 150 seconds show 2, and 59 show 0. The text for expired items
    // appears once the difference is negative.
    std::int64_t left = waiting_.front().expTime - gameClock().getServerTime().seconds;
    restTime->setString(left < 0 ? lang(textIsOver) : lang(textMinutesLeft, left / 60));
    use->setString(lang(Bag::isExpired(waiting_.front()) ? texts::ok : textUseNow));
}

void LimitItemFastUseUI::refreshUI() {
    const BagUnit& unit = waiting_.front();
    showTimeLeft();
    icon->show(unit);
    setTapTarget(*use, unit.itemTId);
    txttitle->setString(Item::colorName(unit.itemTId, Item::getItemName(unit.itemTId)));
}

// The rest of the pile stays on offer: it will expire, too.
void LimitItemFastUseUI::onUseClicked() {
    const BagUnit* unit = Bag::getBagUnitByItemId(waiting_.front().itemId);
    // For an expired item the button is a mere confirmation, so the tap removes the warning and
    // sends nothing.
    if (!unit || Bag::isExpired(*unit) || !Bag::checkItemCanUseOrSay(*unit, unit->cnt)) return dismissShown();
    // Uses one item per tap. A pile of 3 stays on display and followBag() updates its count; a
    // pile of 1 leaves at once, but only if the message could be sent.
    bool isLast = unit->cnt == 1;
    if (network().sendMsg(CS_USE_BY_ID{unit->itemId, 1}) && isLast) dismissShown();
}

// Unlike the other pop-up, it doesn't record the item as declined.
void LimitItemFastUseUI::dismissShown() {
    waiting_.pop_front();
    if (waiting_.empty()) closeUI();
    else refreshUI();
}
