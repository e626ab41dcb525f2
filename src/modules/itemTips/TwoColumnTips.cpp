/*
 * Fills the tips that have two cards, equipA for the worn piece and equipB for the one asked
 * about. Each onShow checks that the item is known and hands keepShown a function that draws
 * everything. That function looks up the worn piece afresh, fills the cards and calls arrange
 * last, because the cards' wanted heights depend on their rows. Details that are missing at first
 * are left out and appear when a detail event causes another drawing.
 */
#include "modules/itemTips/TwoColumnTips.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Rt.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textSources = 21080, textDescription = 21079;
static constexpr int textWearer = 50137007, textWearerLevel = 69519;
static constexpr int textNameWithStrength = 69527, textPower = 69524;
static constexpr int textMorePower = 69529, textSamePower = 69530, textLessPower = 69531;
static constexpr std::size_t maxSources = 4;

// The sign of the difference picks the text: 1350 against a worn 150 gives +1200 and the text for
// more power.
static TipRow powerRow(std::int64_t power, std::int64_t difference) {
    return {lang(difference > 0 ? textMorePower : difference < 0 ? textLessPower : textSamePower, power, difference)};
}

TipRows TwoColumnTipUI::sourceRows(const ItemRow& item) {
    std::vector<GainWay> ways = Item::gainWaysOf(item);
    // Returning before the title is added keeps an item without sources from showing a bare
    // heading.
    if (ways.empty()) return {};
    // Taking the smaller count means that resize never adds empty ways: six become four, two stay
    // two.
    ways.resize(std::min(ways.size(), maxSources));
    TipRows rows{Tip::title(textSources)};
    for (const GainWay& way : ways) {
        std::string name = rt::plain(way.name);
        // Only a way with a number is underlined. The row keeps its own copy of the way, since
        // `ways` is gone by the time of a tap.
        rows.push_back({.left = way.number != 0 ? "<font u='2'>" + name + "</font>" : name, .onTap = [this, way] {
            gainWays().goFrom(nullptr, way.number);
            closeUI();
        }});
    }
    return rows;
}

void TwoColumnTipUI::arrange(bool showsWorn, bool showsOther) {
    equipA->setVisible(showsWorn);
    equipB->setVisible(showsOther);
    // A hidden card counts as 0, so only visible ones decide the common height.
    float height = std::max(showsWorn ? equipA->wantedHeight() : 0, showsOther ? equipB->wantedHeight() : 0);
    float middle = getContentSize().width / 2;
    for (ItemCard* card : {equipA.get(), equipB.get()}) {
        // A pair returns to its home places, because an earlier call may have centred a card.
        // Centring uses half of both widths: 600 for the panel and 240 for the skin give 300 - 120
        // = 180.
        card->setPositionX(showsWorn && showsOther ? card->home().x : middle - card->getSkin()->width / 2);
        card->setHeight(height);
    }
}

void OtherEquipTipUI::onShow(const BagUnit& unit, TipColumns mode, bool wornOnly) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item || !Item::isGrowthLineEquip(*item)) return closeUI();
    // The function copies its arguments, as it runs again after the caller's unit may have gone.
    keepShown<Event::OtherEquipDetail>([=, this] { showColumns(unit, mode, wornOnly); });
}

void OtherEquipTipUI::showColumns(const BagUnit& unit, TipColumns mode, bool wornOnly) {
    const BagUnit* worn =
        mode == TipColumns::compare ? Bag::getWornInPlaceOf(Item::getItemConfig(unit.itemTId)) : nullptr;
    // wornOnly hides the other piece only if a worn one was found; otherwise the tip would be
    // empty.
    bool showsOther = !worn || !wornOnly;
    if (worn) showColumn(*equipA, *worn, nullptr);
    if (showsOther) showColumn(*equipB, unit, worn);
    arrange(worn, showsOther);
}

void OtherEquipTipUI::showColumn(ItemCard& card, const BagUnit& unit, const BagUnit* worn) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    TipHead head = Tip::plainHeadOfLineEquip(unit);
    // equipA is used for nothing but the worn piece, so the card itself tells whether to mark it.
    head.isWorn = &card == equipA.get();
    card.showHead(head);

    const EquipDetail* detail = Item::getOtherEquipCache(unit, ItemType2BagType(item.type).value(), mayAsk_);
    // A unit with power 0 takes the power from its details. If those are missing as well, the row
    // is left out.
    std::int64_t power = unit.power == 0 && detail ? detail->power : unit.power;
    TipRows rows;
    if (power != 0) rows.push_back(powerRow(power, worn ? power - worn->power : 0));
    if (detail) Tip::append(rows, Tip::mainAttributeRows(*detail));
    Tip::append(rows, sourceRows(item));
    card.showRows(std::move(rows));
}

void RoleEquipTipUI::onShow(const BagUnit& unit, TipColumns mode, bool armed) {
    if (!conf::item_data().find(unit.itemTId)) return closeUI();
    keepShown<Event::RoleEquipDetail>([=, this] { showColumns(unit, mode, armed); });
}

void RoleEquipTipUI::showColumns(const BagUnit& unit, TipColumns mode, bool armed) {
    // The worn piece is sought at the unit's own position, so a comparison needs `pos` to be set.
    const BagUnit* worn = mode == TipColumns::compare ? Bag::getItemByPos(BagType::EQUIP, unit.pos) : nullptr;
    // A unit that equals one made from the item id alone has no state of its own, so the item's
    // description is shown instead of details.
    if (unit == BagUnit{.itemTId = unit.itemTId}) {
        showTemplate(Item::getItemConfig(unit.itemTId));
    } else if (worn) {
        showColumn(*equipA, *worn, true, nullptr);
        showColumn(*equipB, unit, false, Item::knownRoleEquip(*worn));
    } else {
        showColumn(*equipB, unit, armed && mode == TipColumns::single, nullptr);
    }
    constexpr bool showsOther = true;
    arrange(worn, showsOther);
}

void RoleEquipTipUI::showColumn(ItemCard& card, const BagUnit& unit, bool armed, const EquipDetail* worn) {
    const ItemRow& item = Item::getItemConfig(unit.itemTId);
    TipHead head = Tip::headOf(unit);
    if (unit.strength > 0) {
        // Replaces the name from headOf to add the strength. The colour is then the item's default
        // one, not one derived from step and strength.
        head.name = lang(textNameWithStrength, Tip::colorCode(item.defaultcolor), rt::plain(item.name), unit.strength);
    }
    head.lvLine = Tip::labelled(textWearer, lang(textWearerLevel, master().attributes().level));
    head.isWorn = armed;
    card.showHead(head);

    TipRows rows;
    if (const EquipDetail* detail = Item::getRoleEquipCache(unit, BagType::EQUIP, 0, mayAsk_)) {
        // Without details of the worn piece the power stands alone, with no difference.
        rows.push_back(worn ? powerRow(detail->power, detail->power - worn->power)
                            : TipRow{lang(textPower, detail->power)});
        Tip::append(rows, Tip::mainAttributeRows(*detail));
        Tip::append(rows, Tip::stoneRows(detail->stone));
    }
    Tip::append(rows, sourceRows(item));
    card.showRows(std::move(rows));
}

// Works from the config row alone and looks up no details. The requirement line from headOf is
// replaced by one for level 1.
void RoleEquipTipUI::showTemplate(const ItemRow& item) {
    constexpr int textNeeds = 86659;
    TipHead head = Tip::headOf({.itemTId = item.id});
    head.lvLine = Tip::labelled(textNeeds, lang(textWearerLevel, 1));
    equipB->showHead(head);
    TipRows rows = Tip::description(textDescription, Tip::descriptionOf(item, 0));
    Tip::append(rows, sourceRows(item));
    equipB->showRows(std::move(rows));
}
