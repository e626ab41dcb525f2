/*
 * Puts the worn piece and another one for the same place side by side, to wear the other, use it
 * up for refining or buy it. onShow() looks up the worn piece first and hands over to the single
 * tip if there is none. Otherwise it keeps both units and draws both cards; a detail event that
 * fits one of them draws them again. The button handlers work with the piece as it was passed in,
 * not with the copy that takes over the refinement.
 */
#include "modules/itemTips/EquipCompareUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Item.h"
#include "modules/item/tips/GainWayUI.h"
#include "modules/itemTips/TipHeads.h"
#include "modules/master/Bag.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountLogic.h"
#include "modules/rune/Rune.h"

static constexpr int textBuy = 132015, textWornIsHigher = 132422, textOtherIsHigher = 132423, textOnlyThen = 132433;
static constexpr int textGrade = 50137010, textCouldBeSold = 132603;
static constexpr int flyToRefine = 1, flyToWear = 2;
static constexpr float shiftTime = 0.5f;

void EquipCompareUI::build() {
    btnWear->onClick = [this] { wear(); };
    btnRefine->onClick = [this] { askToRefine(); };
}

// Runes are found by position, with the subtype as the place; a unit whose template has no row
// means that the place is empty. Other pieces come from the bag. Both are returned as copies.
static std::optional<BagUnit> wornInPlaceOf(const ItemRow& item) {
    if (Item::isRune(item)) {
        BagUnit rune = RuneInterface::getRuneUnitByPos(item.subtype);
        return conf::item_data().find(rune.itemTId) ? std::optional(rune) : std::nullopt;
    }
    const BagUnit* worn = Bag::getWornInPlaceOf(item);
    return worn ? std::optional(*worn) : std::nullopt;
}

void EquipCompareUI::onShow(const EquipCompare& compare) {
    compare_ = compare;
    item_ = conf::item_data().find(compare.unit.itemTId);
    TipOffer offer{lang(textBuy), compare.price, compare.saleId};
    EquipTipType tipType = compare.saleId != 0 ? EquipTipType::MARKET_BUY : EquipTipType::NORMAL;
    std::optional<BagUnit> worn = item_ ? wornInPlaceOf(*item_) : std::nullopt;
    // An unknown template also ends here, because nothing is looked up for it. Below this branch
    // item_ is never null.
    if (!worn) {
        Item::showEquipTip({.unit = compare.unit, .tipType = tipType, .paramTable = offer});
        return closeUI();
    }
    worn_ = *worn;
    other_ = compare.unit;
    bool mayReplaceIt = compare.withActions || compare.saleId != 0;
    // Only other_ is changed. compare_.unit keeps the real step and refinement, which the buttons
    // and onDetail() need.
    if (mayReplaceIt && Item::isGrowthLineEquip(*item_)) Mount::takeOverRefinement(*worn, other_);

    auto close = [this] { closeUI(); };
    // showOffer() stands on the left of || because it has to run in any case; on the right,
    // withActions would skip it.
    otherEquip->showFoot(otherEquip->showOffer(tipType, offer, *this) || compare.withActions);
    showActions();
    // The panel can be shown again while its cards are moved aside or still sliding. The slide is
    // relative, so the cards must be back home before shift_ starts again at 0.
    for (ItemCard* card : {myEquip.get(), otherEquip.get()}) {
        card->stopAllActions();
        card->setPositionX(card->home().x);
    }
    shift_ = 0;
    Item::hideGainWay(*this);
    auto onSlide = [this](bool open) { makeRoomForWays(open); };
    ways_ = compare.saleId == 0 ? Item::showGainWay(*this, *otherEquip, worn_.itemTId, {close, onSlide}) : nullptr;
    showSides(true);

    listen<Event::RoleEquipDetail>([this](const Event::RoleEquipDetail& event) { onDetail(event.detail); });
    listen<Event::OtherEquipDetail>([this](const Event::OtherEquipDetail& event) { onDetail(event.detail); });
}

// ---- the two sides

void EquipCompareUI::showSides(bool request) {
    showSide(*myEquip, worn_, Item::getEquipDetail(worn_, ItemType2BagType(item_->type).value(), 0, request), nullptr);
    // The attributes that came with the piece fit only its own refinement. If it came with level 0
    // and has taken over level 2, they are out of date and the details are looked up instead.
    bool hasOwnRefinement = other_.refinement_lv == compare_.unit.refinement_lv;
    if (std::optional<EquipDetail> attributes = compare_.equipAtts; attributes && hasOwnRefinement) {
        std::tie(attributes->itemTId, attributes->step, attributes->strength) =
            std::tie(other_.itemTId, other_.step, other_.strength);
        showSide(*otherEquip, other_, &*attributes, &worn_);
    } else {
        showSide(*otherEquip, other_, Item::getEquipDetail(other_, BagType::BAG, 0, request), &worn_);
    }
    // Both cards get the greater height: 400 and 520 give 520 for both. This needs the rows, so it
    // comes after showSide(), and the list of gain ways is placed after it.
    float height = std::max(myEquip->wantedHeight(), otherEquip->wantedHeight());
    myEquip->setHeight(height);
    otherEquip->setHeight(height);
    if (ways_) ways_->standBeside(*otherEquip);
}

void EquipCompareUI::showSide(ItemCard& card, const BagUnit& unit, const EquipDetail* detail, const BagUnit* rival) {
    TipHead head = Tip::headOf(unit);
    head.isWorn = &card == myEquip.get();
    std::string grade = Item::getEquipQualityName(unit.step, unit.strength);
    if (!Item::isGrowthLineEquip(*item_) && !grade.empty()) head.lvLine = Tip::labelled(textGrade, rt::plain(grade));
    card.showHead(head);
    if (Item::isRune(*item_)) {
        card.showPower({});
        card.showRows(Tip::runeRows(unit, rival));
    } else {
        // While the details are missing, power and rows stay empty; onDetail() fills them in
        // later.
        card.showPower(detail ? std::optional(detail->power) : std::nullopt);
        card.showRows(detail ? Tip::equipRows(*detail, Tip::Length::brief) : TipRows());
    }
}

void EquipCompareUI::onDetail(const EquipDetail& detail) {
    // Details are matched by template, step and strength. One event can fit both pieces, so both
    // sides are drawn again, without a new request.
    auto isOf = [&](const BagUnit& unit) {
        return detail.itemTId == unit.itemTId && detail.step == unit.step && detail.strength == unit.strength;
    };
    if (isOf(worn_) || isOf(compare_.unit)) showSides(false);
}

void EquipCompareUI::makeRoomForWays(bool open) {
    // The move is the difference between the old and the new shift. With a list 300 wide, opening
    // moves everything by -150, opening again by 0, and closing by +150.
    float wanted = open ? ways_->body().getContentSize().width / 2 : 0;
    Vec2 by{std::exchange(shift_, wanted) - wanted, 0};
    for (Control* part : std::initializer_list<Control*>{myEquip.get(), otherEquip.get(), &ways_->body()}) {
        part->runAction(engine::moveBy(shiftTime, by));
    }
}

// ---- replacing and refining

void EquipCompareUI::showActions() {
    actions->setVisible(compare_.withActions);
    // Both buttons are enabled first, since an earlier piece may have disabled them. With a worn
    // step of 4, a piece of step 3 can only be material and one of step 5 can only be worn; equal
    // steps allow both.
    enable(*btnWear);
    enable(*btnRefine);
    if (worn_.step > compare_.unit.step) disable(*btnWear, [] { refuse(textWornIsHigher); });
    if (worn_.step < compare_.unit.step) disable(*btnRefine, [] { refuse(textOtherIsHigher); });
}

void EquipCompareUI::wear() {
    if (!MountLogic::checkCanWear(compare_.unit)) {
        return refuse(Tip::requirementOfLine(item_->type, compare_.unit.step) + lang(textOnlyThen));
    }
    // changeMountEquip() gives no result here, so the connection is checked beforehand; refine()
    // uses the result of sendMsg() instead.
    if (sayIfOffline()) return;
    MountLogic::changeMountEquip(worn_.itemTId, worn_.itemId, compare_.unit.itemId);
    closeUI();
    eventBus().dispatch(Event::MountRefineFlyItem{flyToWear});
}

void EquipCompareUI::askToRefine() {
    // Asks only for pieces that could be sold and are at most one step below the worn one. With a
    // worn step of 4, a piece of step 3 brings up the question and one of step 2 is refined at
    // once.
    bool isPrecious = Bag::isItemCanBeSoldInMarket(compare_.unit.itemId) && compare_.unit.step >= worn_.step - 1;
    if (!isPrecious) return refine();
    // The check keeps only the item id and looks the piece up anew, as it may have left the bag
    // while the question is open.
    showTips(scope(), {.text = lang(textCouldBeSold), .validWhileSame = [id = compare_.unit.itemId] {
        return Bag::getBagUnitByItemId(id) != nullptr;
    }, .confirm = [this] { refine(); }, .yes = lang(texts::ok), .no = lang(texts::no)});
}

void EquipCompareUI::refine() {
    bool isSent = network().sendMsg(
        CS_GROWTH_EQUIP_REFINE{ItemType2BagType(item_->type).value(), worn_.itemId, {compare_.unit.itemId}});
    // If nothing was sent, the panel stays open and no flying item is announced.
    if (!isSent) return;
    closeUI();
    eventBus().dispatch(Event::MountRefineFlyItem{flyToRefine});
}
