/*
 * Shows a single piece of equipment or a rune on a card. onShow() sets up the foot and the gain
 * ways, then draws the head and the details, requesting what is missing. A matching detail event
 * runs showDetails() again without a request. Each such redraw ends in fit(), because the card's
 * height depends on its rows.
 */
#include "modules/itemTips/EquipTipUI.h"

#include "config/ItemRow.h"
#include "core/utils/Lang.h"
#include "modules/equip/Equip.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/tips/GainWayUI.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textAboutEquip = 130560, textSmeltValue = 89325, textWearer = 50137007;

void EquipTipUI::onShow(const EquipTip& tip) {
    tip_ = tip;
    item_ = conf::item_data().find(tip.unit.itemTId);
    if (!item_) return closeUI();

    auto close = [this] { closeUI(); };
    bool isNormal = tip.tipType == EquipTipType::NORMAL;
    bool showsSmelting = isNormal && Item::isRune(*item_) && hasAttributes();
    expInfo->setVisible(showsSmelting);
    expInfo->setString(lang(textSmeltValue, EquipInterface::getMeltingExp(item_->id)));
    // showOffer() has to run even if the smelting value already needs the foot, so it comes first
    // in the condition.
    ui->showFoot(ui->showOffer(tip.tipType, tip.paramTable, *this) || showsSmelting);
    Item::hideGainWay(*this);
    ways_ = isNormal ? Item::showGainWay(*this, *ui, item_->id, {close, tip.showRefineTag}) : nullptr;
    showHead();
    showDetails(true);

    listen<Event::RoleEquipDetail>([this](const Event::RoleEquipDetail& event) { onDetail(event.detail); });
    listen<Event::OtherEquipDetail>([this](const Event::OtherEquipDetail& event) { onDetail(event.detail); });
}

// A rune needs its own rune data. Equipment counts as a mere template while step and strength are
// both 0, and then gets a description; step 0 with strength 3 is enough for attributes.
bool EquipTipUI::hasAttributes() const {
    if (Item::isRune(*item_)) return !tip_.unit.rune.empty();
    bool isEquipment = Item::isRoleEquip(*item_) || Item::isGrowthLineEquip(*item_);
    return isEquipment && (tip_.unit.step != 0 || tip_.unit.strength != 0);
}

void EquipTipUI::showHead() {
    constexpr int textWearerLevel = 69519;
    TipHead head = Tip::headOf(tip_.unit);
    head.isWorn = tip_.isWear;
    if (tip_.isWear && Item::isRoleEquip(*item_)) {
        // A level above 0 is that of the given wearer; otherwise the player's own level is shown.
        std::int64_t level = tip_.level > 0 ? tip_.level : master().attributes().level;
        head.lvLine = Tip::labelled(textWearer, lang(textWearerLevel, level));
    }
    ui->showHead(head);
}

void EquipTipUI::showDetails(bool request) {
    // Cleared first, so that the power of an earlier piece doesn't remain in the branches that set
    // none.
    ui->showPower({});
    if (!hasAttributes()) {
        ui->showRows(Tip::description(textAboutEquip, Tip::descriptionOf(*item_, tip_.unit.cnt)));
    } else if (Item::isRune(*item_)) {
        ui->showRows(Tip::runeRows(tip_.unit));
    } else if (const EquipDetail* known = Item::getEquipDetail(tip_.unit, tip_.bagType, tip_.level, request)) {
        // The known details are read-only here, so the tip's own strength attributes are put into
        // a copy.
        EquipDetail detail = *known;
        if (!tip_.strengthAttr.empty()) detail.strengthAttr = tip_.strengthAttr;
        ui->showPower(detail.power);
        ui->showRows(Tip::equipRows(detail, Tip::Length::whole));
    } else {
        ui->showRows({});  // the server hasn't sent the details yet
    }
    fit();
}

void EquipTipUI::onDetail(const EquipDetail& detail) {
    const BagUnit& unit = tip_.unit;
    // Events for other pieces arrive too; only the same template, step and strength concern this
    // card.
    if (detail.itemTId == unit.itemTId && detail.step == unit.step && detail.strength == unit.strength)
        showDetails(false);
}

void EquipTipUI::fit() {
    ui->setHeight(tip_.tipType == EquipTipType::MARKET_SELL_OPERATE ? ItemCard::marketHeight : ui->wantedHeight());
    if (ways_) ways_->standBeside(*ui);
}
