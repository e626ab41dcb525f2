/*
 * Runs a bag panel with its own tabs, the player's gold and a card for the selected item. BagCells
 * calls showChosen on a selection, which fills the card for growth lines' equipment or for other
 * items. Discarding goes through two flags: isDiscarding_ makes the next refresh wait for the
 * effect before it sorts, and isLocked_ refuses further use or discarding meanwhile.
 */
#include "modules/bag/ui/BagUI1.h"

#include "config/ItemRow.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "modules/bag/BagWindow.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/mount/MountLogic.h"
#include "modules/shop/Shop.h"

static constexpr int textTooFast = 100085, textStepTooLow = 52, textWornIsBetter = 69567;
static constexpr int textKindLine = 69541, textNeedsLine = 69513, textOwnedLine = 69511, textPowerLine = 69512;
static constexpr int textDescription = 21079, textSources = 21080, textNoDiscard = 69502, textShopPrice = 132059;
static constexpr int textBindGoldWays = 81003, textYes = 44042;
// The place in this list also gives the link's type, counted from firstBindGoldLinkType.
// showBindGoldWays and the listener in onShow both depend on that order.
static constexpr std::pair<int, int> bindGoldLinks[] = {{244, 18}, {245, 8}, {246, 112}};  // text, gain way
static constexpr int firstBindGoldLinkType = 11110;
static constexpr int panelColumns = 5;
static constexpr double lockSeconds = 1, discardEffectSeconds = 0.8;

void BagUI1::build() {
    cells_.build(*baglist, panelColumns);
    cells_.showsNewMarks = false;
    cells_.decorate = [](ItemGrid& cell, const BagUnit& unit) {
        cell.setForbid(Item::isGrowthLineEquip(Item::getItemConfig(unit.itemTId)) && !MountLogic::checkCanWear(unit));
    };
    bagtab->onChange = [this](RadioButton& tab) {
        isDiscarding_ = false;
        // The radio buttons are named by the number of their BagTab, so a name that isn't a number
        // would make stoi throw.
        cells_.show(BagTab(std::stoi(tab.getName())));
    };
    use->onClick = [this] { onUse(); };
    discard->onClick = [this] { onDiscard(); };
    addGold->onClick = [] { master().openRechargeUI(); };
    addBindGold->onClick = [this] { showBindGoldWays(); };
}

void BagUI1::onShow() {
    isLocked_ = false;
    bagtab->getChild<RadioButton>("0")->setSelected(true, RadioButton::Tell::always);
    showGold();
    listen<Event::BagRefresh, Event::BagDataIni>(&BagUI1::refresh);
    listen<Event::PlayerDataUpdate>(&BagUI1::showGold);
    listen<Event::OtherEquipDetail>([this](const Event::OtherEquipDetail&) { showChosen(false); });
    listen<Event::BagDelSuccess>([this](const Event::BagDelSuccess& event) { cells_.playDiscard(event.itemId); });
    listen<Event::TipsLinkClick>([](const Event::TipsLinkClick& link) {
        // Type 11111 gives place 1 and so gain way 8. Types outside 11110 to 11112 are ignored
        // here.
        int place = link.clickType - firstBindGoldLinkType;
        if (place >= 0 && place < std::ssize(bindGoldLinks)) gainWays().goFrom(nullptr, bindGoldLinks[place].second);
    });
}

// Usually sorts at once. After a discard the cells are first redrawn where they are, so that the
// effect plays in its place, and sorting follows 0.8 seconds later.
void BagUI1::refresh() {
    if (!isDiscarding_) return cells_.sortAgain();
    // Cleared before the wait, so the delay applies to one refresh for each discard.
    isDiscarding_ = false;
    baglist->refreshAllItems();
    after(discardEffectSeconds, [this] {
        isLocked_ = false;
        cells_.sortAgain();
    });
}

// ---- gold

void BagUI1::showGold() {
    gold->setString(master().attributes().gold);
    bindGold->setString(master().attributes().bindGold);
}

void BagUI1::showBindGoldWays() {
    std::string links;
    for (int type = firstBindGoldLinkType; auto [text, way] : bindGoldLinks) {
        links += (links.empty() ? "" : rt::br) + rt::link(type++, "", lang(text));
    }
    showTips(scope(), {.text = links, .title = lang(textBindGoldWays), .yes = lang(textYes), .onlyConfirm = true});
}

// ---- the selected item

static TipRows sourceOf(const ItemRow& item) {
    return item.getdes.empty() ? TipRows() : Tip::description(textSources, rt::plain(item.getdes));
}

// Shows the first price that exists, discounted ones first, while the pictures follow the regular
// prices. With goldDis 80, gold 100 and bindGold 100 the text is 80, followed by both pictures
// with a slash between them. No price gives no rows.
static TipRows priceOf(const ItemRow& item) {
    Shop::Price price = Shop::getPrice(item.id);
    for (const std::optional<std::int64_t>& amount : {price.goldDis, price.bindGoldDis, price.gold, price.bindGold}) {
        if (!amount) continue;
        std::string text = std::to_string(*amount) + " ";
        if (price.gold) text += rt::picture("money.gold", 0.7);
        if (price.bindGold) text += (price.gold ? "/" : "") + rt::picture("money.jade", 0.7);
        return {Tip::title(textShopPrice, text)};
    }
    return {};
}

void BagUI1::showChosen(bool request) {
    const BagUnit* unit = cells_.chosen();
    noitem->setVisible(!unit);
    for (Control* part : std::initializer_list<Control*>{item.get(), use.get(), discard.get()}) {
        part->setVisible(unit);
        // Taps are tied to the item shown, or to 0 when the parts are hidden.
        setTapTarget(*part, unit ? unit->itemId : 0);
    }
    if (!unit) return;
    if (Item::isGrowthLineEquip(Item::getItemConfig(unit->itemTId))) showEquip(*unit, request);
    else showItem(*unit);
    item->setPositionY(noitem->getPositionY() + (noitem->getContentSize().height - item->getContentSize().height) / 2);
    item->setHeight(noitem->getContentSize().height);
}

void BagUI1::showEquip(const BagUnit& unit, bool request) {
    item->showHead(Tip::plainHeadOfLineEquip(unit));
    TipRows rows{{lang(textPowerLine, unit.power)}};
    // The power line is there from the start. The attributes join it once they are known, when
    // OtherEquipDetail draws the card again.
    if (const EquipDetail* detail = Item::getOtherEquipCache(unit, BagType::BAG, request)) {
        Tip::append(rows, Tip::mainAttributeRows(*detail));
    }
    Tip::append(rows, sourceOf(Item::getItemConfig(unit.itemTId)));
    item->showRows(std::move(rows));
}

void BagUI1::showItem(const BagUnit& unit) {
    const ItemRow& row = Item::getItemConfig(unit.itemTId);
    item->showHead({.unit = unit,
                    .name = Tip::headOf(unit).name,
                    .typeLine = richLang(textKindLine, row.itemkind),
                    .lvLine = richLang(textNeedsLine, row.usecon),
                    .numLine = lang(textOwnedLine, Bag::getCntByItemTId(row.id))});
    std::string text = Tip::descriptionOf(row, unit.cnt);
    // Only one of the two notes appears: an item with an expiry time shows that, even if it can't
    // be discarded either.
    if (unit.expTime > 0) text = Tip::expiry(unit.expTime) + rt::br + text;
    else if (row.destroyable == 0) text = lang(textNoDiscard) + rt::br + text;
    TipRows rows = Tip::description(textDescription, text);
    Tip::append(rows, sourceOf(row));
    Tip::append(rows, priceOf(row));
    item->showRows(std::move(rows));
}

// ---- using and discarding

const BagUnit* BagUI1::chosenUnlessLocked() {
    if (isLocked_) refuse(textTooFast);
    // A null result means locked or nothing selected. Only the lock is reported to the player, so
    // callers simply return.
    return isLocked_ ? nullptr : cells_.chosen();
}

// Equipment of a growth line replaces the worn piece at once, without asking.
void BagUI1::onUse() {
    const BagUnit* unit = chosenUnlessLocked();
    if (!unit) return;
    const ItemRow& row = Item::getItemConfig(unit->itemTId);
    const BagUnit* worn = Item::isGrowthLineEquip(row) ? Bag::getWornInPlaceOf(row) : nullptr;
    // Covers ordinary items as well as equipment for an empty place, where the comparison below
    // has nothing to work on.
    if (!worn) return Bag::useItemById(unit->itemId);

    if (!Gate().entry(ENTRY_MOUNT_EQUIP_STEP).checkOrSay() || !Bag::checkCanSkip(*unit)) return;
    if (!MountLogic::checkCanWear(*unit)) return refuse(textStepTooLow);
    // Compares the step first and strength only between equal steps: a worn piece of step 3 and
    // strength 0 beats one of step 2 and strength 9. Equal pieces pass.
    if (std::pair(worn->step, worn->strength) > std::pair(unit->step, unit->strength)) return refuse(textWornIsBetter);
    useCodes().open(row.uicode, *unit);
}

void BagUI1::onDiscard() {
    const BagUnit* unit = chosenUnlessLocked();
    if (!unit) return;
    // The callback may run after the window is gone, hence the weak reference.
    Bag::discardItemById(unit->itemId, [self = WeakRef<BagUI1>(this)] {
        if (!self) return;
        // Both are set together: the first blocks taps, the second tells refresh to hold back the
        // sorting.
        self->isLocked_ = self->isDiscarding_ = true;
        // Lifts the lock after a second even if no refresh comes. Otherwise refresh may lift it
        // sooner, when the effect is over.
        self->after(lockSeconds, [self] { self->isLocked_ = false; });
    });
}
