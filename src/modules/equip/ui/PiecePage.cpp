/*
 * Holds what the pages for a single worn piece share: the model stand, the card with a value now
 * and after the improvement, some display helpers and the base class. A page calls beginWith,
 * which sets the position, tells the list and subscribes to changes; from then on each selection
 * or bag event ends in showPiece. Details come from detailOf, which may give null first and is
 * asked again on the redraw. Stand and card remember what they show, so that they can be called on
 * every redraw.
 */
#include "modules/equip/ui/PiecePage.h"

#include "config/FuncOpenShowRow.h"
#include "core/ui/Effects.h"
#include "modules/equip/ui/EquipListUI.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"

namespace {

// The light behind and in front of a model, by quality.
struct ModelLight {
    // 0 means no effect on that side. The index in EQUIP_EFFECT is the quality: 1 has a light in
    // front only, 4 and 5 have one on each side.
    int preEffectId = 0, sufEffectId = 0;
    Vec2 sufOffset = {};
};
constexpr ModelLight EQUIP_EFFECT[] = {
    {}, {0, 38106}, {0, 38100, {10, 20}}, {0, 38101}, {38103, 38102, {0, -10}}, {38105, 38104}};

}

void PieceStand::show(int itemTId) {
    const FuncOpenShowRow* row = conf::funcopen_show().find(itemTId);
    // An item without a row gets neither model nor light, but its name is still shown.
    showModel(row ? row->function_icon : 0);
    showLight(row ? Item::getShownColor(itemTId) : 0);
    Item::showName(*rtName, itemTId);
}

void PieceStand::showModel(int effectId) {
    constexpr float FIGURE_SHOW_TIME = 1.2f;
    // Redraws come with every bag event; without this test each one would start the fade again.
    if (effectId_ == effectId) return;
    effectId_ = effectId;
    if (effectId == 0) return model->removeChildByName("piece");
    auto figure = createEffect(*model, effectId, "piece", Loop::yes);
    figure->setZOrder(1);
    figure->setOpacity(0);
    figure->runAction(engine::fadeIn(FIGURE_SHOW_TIME));
}

void PieceStand::showLight(int color) {
    if (color_ == color) return;
    color_ = color;
    // The table has six entries, so a quality of 7 takes the last one, 5, and a negative one takes
    // 0, which has no light.
    const ModelLight& light = EQUIP_EFFECT[std::clamp(color, 0, int(std::size(EQUIP_EFFECT)) - 1)];
    model->removeChildByName("behind");
    // Order 0 puts this light behind the figure, which showModel places at 1.
    if (light.preEffectId) createEffect(*model, light.preEffectId, "behind", Loop::yes)->setZOrder(0);
    refreshModelEffect(*model, light.sufEffectId);
    if (DisplayObject* front = model->getChild("effect1_")) front->moveToCenter(light.sufOffset.x, light.sufOffset.y);
}

void GainCard::makePower() {
    constexpr float scale = 0.8f;
    power_ = createFightEffectWithAdjustCenter(*lblCur, scale);
    nextPower_ = createFightEffectOnlyTxtWithAdjustCenter(*lblNext, scale);
    // From here on both names refer to the labels of the painted numbers, so setHasNext moves
    // those.
    lblCur = power_->label;
    lblNext = nextPower_->label;
}

void GainCard::setHasNext(bool hasNext) {
    ext->setVisible(hasNext);
    float shift = hasNext ? 0 : ext->getContentSize().width / 4;
    // Only the difference from the last shift is applied, so repeated calls do not add up. With
    // ext 200 wide, hiding it moves the value by 50, hiding it again by 0, and showing it by -50.
    float step = shift - std::exchange(shift_, shift);
    lblCur->setPositionXAdd(step);
    if (power_) power_->fire->setPositionXAdd(step);
}

static void showNumber(Label& label, std::optional<FightEffect>& painted, std::int64_t value) {
    if (!painted) label.setString(value);
    else if (painted->getCurValue() != value) painted->setString(value);
}

void GainCard::show(std::optional<std::int64_t> now, std::optional<std::int64_t> next) {
    // A value is missing while details are still on their way; the redraw after their arrival
    // fills the card.
    if (!now || !next) return;
    card->setVisible(true);
    showNumber(*lblCur, power_, *now);
    showNumber(*lblNext, nextPower_, *next);
    lblDt->setString(*next - *now);
}

void showMaterialCount(Label& label, std::int64_t has, std::int64_t needed) {
    label.setString(std::to_string(has) + "/" + std::to_string(needed));
    label.setFontColor(has >= needed ? Color::GREEN : Color::RED);
}

void fadePartIn(Control& part) {
    constexpr float seconds = 0.8f;
    // A fade still running would go on changing the opacity together with the new one.
    part.stopAllActions();
    part.setCascadeOpacityEnabled(true);
    part.setOpacity(0);
    // fast at first, so that it can be read early
    part.runAction(engine::eased(engine::Ease::cubicOut, engine::fadeIn(seconds)));
}

void PiecePage::beginWith(int pos) {
    position_ = pos;
    asked_.clear();
    // The list must exist by now to receive this, which is why EquipUI::setPageVisible shows it
    // before the page.
    eventBus().dispatch(Event::EquipListChangeIndexEvent{pos});
    listen<Event::EquipListTouchEvent>([this](const Event::EquipListTouchEvent& choice) {
        // The position changes first, so that both calls below already see the new piece through
        // piece().
        position_ = choice.index;
        forgetPreviousPiece();
        showPiece();
    });
    listen<Event::BagRefresh, Event::RoleEquipUpdate, Event::RoleEquipDetail>(&PiecePage::showPiece);
    listen<Event::BagDataIni>([this](const Event::BagDataIni&) {  // after a reconnect, lost requests are sent again
        asked_.clear();
        showPiece();
    });
    showPiece();
}

const BagUnit* PiecePage::piece() const { return Bag::getItemByPos(BagType::EQUIP, position_); }

void PiecePage::showPieceTip() const {
    if (piece()) Item::showEquipTip({.unit = *piece(), .bagType = BagType::EQUIP, .isWear = true});
}

const EquipDetail* PiecePage::detailOf(const BagUnit& unit) {
    bool isAsked = contains(asked_, unit);
    // The last argument is true only for the first request of a unit, so redraws while the answer
    // is pending do not ask again. Once the details are there, the unit leaves asked_, and a later
    // miss in the cache can request it anew.
    const EquipDetail* detail = Item::getRoleEquipCache(unit, BagType::EQUIP, 0, !isAsked);
    if (detail) std::erase(asked_, unit);
    else if (!isAsked) asked_.push_back(unit);
    return detail;
}
