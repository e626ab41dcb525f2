/*
 * Draws the refining slots of the selected piece, sums up what they give and turns touches into
 * requests. A touch runs through press(), countUp() and release(), which share hold_: press()
 * decides whether the slot may be held, the beat raises the count on the screen without telling
 * the server, and release() empties hold_ and sends one request for the whole count. Each step
 * reads the slot afresh through stateOf(). shownTotals_ keeps the sums last drawn, so that the
 * next drawing can animate a rise.
 */
#include "modules/equip/ui/EquipRefineUI.h"

#include "config/EquipRow.h"
#include "config/FuncOpenShowRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Messages.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/Item.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/power/Power.h"
#include "modules/public/PublicDefine.h"
#include "modules/vip/Vip.h"

static constexpr int textHowToRefine = 130226, textRefineHelp = 100827, textRefineHelpTitle = 100828;
static constexpr int textOpensAtLevel = 100821, textOpensAtFloor = 100822, textOpensAtVip = 100823;
static constexpr int textNoEssence = 100824, textSlotClosed = 100825, textAtGradeCap = 100826, textAtTopCap = 100922;
static constexpr double holdBeat = 0.8;  // seconds per count
// In the same order as totals, since showTotals() pairs the two by index.
static constexpr AttDefine refinedAttributes[] = {ATK, DEF, MHP};
static constexpr int maxOnBadge = 99;

// ---- a slot

struct EquipRefineUI::Slot : Bound {
    Child<Control> all{this, "."}, icon{this, "icon"}, roundicon{this, "roundicon"}, upgradeLv{this, "upgradeLv"};
    Child<Image> picture{this, "icon/picture"};
    Child<Label> number{this, "number"}, rightnumber{this, "righttop/rightnumber"};
    Child<DisplayObject> righttop{this, "righttop"}, lock{this, "lock"}, namebg{this, "namebg"}, maxLv{this, "maxLv"};
    // The effect now on roundicon, 0 for none. showLight() compares with it, so that a redraw
    // doesn't restart a light that stays the same.
    int lightId = 0;

    void show(int slot, const RefineSlot& state);
    void showCount(int count, int cap) { number->setString(std::to_string(count) + "/" + std::to_string(cap)); }
    void showMaterial(std::int64_t count, bool isMany) {
        rightnumber->setString(isMany ? "99+" : std::to_string(count));
    }
    void showLight(const RefineSlot& state);
};

static std::string whenSlotOpens(int slot) {
    constexpr int floorsOfATower = 1000;  // the last three digits of a dungeon's id are its floor
    // A requirement of 3045 at the tower gate reads as floor 45, while VIP and player levels are
    // shown whole.
    int needed = EquipDefine::refineRequirementOf(slot);
    switch (EquipDefine::refineGateOf(slot)) {
    case EquipDefine::RefineGate::tower: return lang(textOpensAtFloor, needed % floorsOfATower);
    case EquipDefine::RefineGate::vip: return lang(textOpensAtVip, needed);
    default: return lang(textOpensAtLevel, needed);
    }
}

static void setGrey(Control& node, bool grey) {
    node.setEffect(grey ? Shader::SHADER_EFFECT_TYPE_GRAY : Shader::SHADER_EFFECT_TYPE_NONE);
}

void EquipRefineUI::Slot::show(int slot, const RefineSlot& state) {
    picture->setSpriteFrameByName(Item::getItemIcon(state.row->id));
    setGrey(*icon, !state.isOpen);
    lock->setVisible(!state.isOpen);
    namebg->setVisible(state.isOpen);
    // A closed slot that has been refined before still shows its count. One that is closed and
    // empty tells when it opens.
    if (state.isOpen || state.count > 0) {
        // Before a breakthrough the count is its own cap: 20 reads as 20/20.
        showCount(state.count, state.isBeforeBreakthrough() ? state.count : state.shownCap());
        number->setFontColor(state.count > 0 ? Color::GREEN : Color::WHITE);
    } else {
        number->setString(whenSlotOpens(slot));
        number->setFontColor(Color::ORANGE);
    }
    maxLv->setVisible(state.count >= state.row->topCap());
    upgradeLv->setVisible(state.isBeforeBreakthrough());
    setGrey(*upgradeLv, state.count >= state.gradeCap);
    righttop->setVisible(state.isOpen && state.material > 0);
    showMaterial(state.material, state.material > maxOnBadge);
    showLight(state);
}

void EquipRefineUI::Slot::showLight(const RefineSlot& state) {
    int wanted = 0;
    // Both ends belong to a range, the last matching range wins, and a count of 0 gets no light.
    for (const RefineLight& light : state.row->effect_times) {
        if (state.count > 0 && light.mini_time <= state.count && state.count <= light.max_time)
            wanted = light.effect_id;
    }
    if (lightId == wanted) return;
    lightId = wanted;
    if (wanted != 0) createEffect(*roundicon, wanted, "light", Loop::yes);
    else roundicon->removeChildByName("light");
}

// ---- the page

EquipRefineUI::Slot& EquipRefineUI::slotAt(int number) {
    return rowOf<Slot>(*mid->getChild("item" + std::to_string(number)));
}

RefineSlot EquipRefineUI::stateOf(int number) const {
    // Without a piece an empty unit is passed. The callers use the slot's row unchecked, so a row
    // must come back for that unit too.
    return kept<EquipInfo>().getRefineSlot(piece() ? *piece() : BagUnit(), number);
}

void EquipRefineUI::build() {
    tips->setString(lang(textHowToRefine));
    power_ = createFightEffect(*fightlabel, {.center = true});
    onTap(*rowOf<PieceStand>(*stand).model, [this] { showPieceTip(); });
    help->onClick = [this] { showHelp(lang(textRefineHelpTitle), lang(textRefineHelp), help.get()); };
    for (int number = 1; number <= EquipDefine::REFINE_SLOTS; ++number) {
        Control& slot = *slotAt(number).all;
        slot.touchChildren = false;
        slot.on<Event::TouchEvent>([this, number](const auto& event) { onSlotTouch(number, event.touch.etype); });
    }
}

void EquipRefineUI::onShow() {
    // Must come before beginWith(): totals left from the last visit would make the new ones look
    // like a rise.
    forgetPreviousPiece();
    beginWith(1);
    listen(&EquipRefineUI::onRefreshRefine);
    listen(&EquipRefineUI::showFightRise);
    // A higher VIP level opens slots, as the player's level does.
    listen<Event::VipStateChange>([this](auto&) { showPiece(); });
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) showPiece();
    });
    // The beat isn't tied to the press, so its first tick may come right after it. As that tick
    // doesn't count, the first count comes 0.8 to 1.6 seconds after the press.
    every(holdBeat, [this] { countUp(); });
    Power::setShownByPage(true);
}

void EquipRefineUI::onHide() { Power::setShownByPage(false); }

// A hold must not pass over to the next piece. With shownTotals_ empty, that piece's first totals
// are drawn without a rise.
void EquipRefineUI::forgetPreviousPiece() {
    hold_ = {};
    shownTotals_ = {};
    fight->setVisible(false);
}

void EquipRefineUI::showPiece() {
    PieceStand& shown = rowOf<PieceStand>(*stand);
    int itemTId = piece() ? piece()->itemTId : 0;
    shown.show(itemTId);
    if (const FuncOpenShowRow* row = conf::funcopen_show().find(itemTId)) shown.rtName->setString(row->module_name);
    for (int number = 1; number <= EquipDefine::REFINE_SLOTS; ++number) {
        slotAt(number).all->setVisible(piece());
        // A slot that is being counted up keeps its raised numbers through a redraw. Drawn from
        // its state, it would jump back to the count before the hold.
        bool isCountedUp = hold_.slot == number && hold_.count > 0;
        if (!isCountedUp) slotAt(number).show(number, stateOf(number));
    }
    showTotals();
}

void EquipRefineUI::showTotals() {
    std::map<int, std::int64_t> sum;
    for (int number = 1; number <= EquipDefine::REFINE_SLOTS; ++number) {
        RefineSlot slot = stateOf(number);
        // value is for one refining: 12 with a count of 3 adds 36.
        for (auto [type, value] : slot.row->attrib) sum[type] += value * slot.count;
    }
    for (std::size_t i = 0; i < std::size(refinedAttributes); ++i) {
        AttDefine key = refinedAttributes[i];
        auto& label = *totals[i]->getChild<Label>("label");
        // sum[key] also creates a 0 for an attribute that no slot gives. So shownTotals_ has all
        // three keys after the first drawing, and a later rise from 0 is animated too.
        label.setString(EquipDefine::attrName(key) + " + " + std::to_string(sum[key]));
        if (shownTotals_.contains(key) && sum[key] > shownTotals_[key])
            showPowerUp(label, sum[key] - shownTotals_[key]);
    }
    // The power of the refining alone, in whole numbers: 10 ATK, 4 DEF and 101 MHP give 50 + 20 +
    // 50 = 120.
    std::int64_t power = sum[ATK] * 5 + sum[DEF] * 5 + sum[MHP] / 2;
    // sum has its three keys by now, so it differs from an empty shownTotals_ and a new piece's
    // power is set even if it is 0.
    if (shownTotals_ != sum) power_.setString(power);
    shownTotals_ = sum;
}

void EquipRefineUI::onRefreshRefine(const Event::RefreshEquipRefrine& done) {
    audioEngineManager().playEffect(Sound::DUANZAO);
    // The answer may be for a piece that is no longer selected: the sound has played for it, but
    // the effect would be on the wrong piece. The range check keeps slotAt() from looking for an
    // item that doesn't exist.
    if (done.ipos != position() || done.itype < 1 || done.itype > EquipDefine::REFINE_SLOTS) return;
    RefineSlot slot = stateOf(done.itype);
    if (const RefineBreakthrough* passed = slot.row->breakthroughAt(slot.count)) {
        createAutoreleaseEffect(*slotAt(done.itype).icon, passed->effect_id, "breakthrough");
    }
}

void EquipRefineUI::showFightRise(const Event::PlayerDataUpdate& update) {
    if (!update.changed(&PlayerData::fight)) return;
    std::int64_t rise = master().attributes().fight - update.before.fight;
    // A fade that still runs would hide the new number too early and has already lowered the
    // opacity. So it is stopped here, and the opacity goes back to 255 before the next fade.
    fight->stopAllActions();
    fight->setVisible(rise > 0);
    fightaddlabel->setString(rise);
    fight->setCascadeOpacityEnabled(true);
    fight->setOpacity(255);
    fight->runAction(engine::sequence(engine::eased(engine::Ease::quadIn, engine::fadeOut(0.8f)), engine::hide()));
}

// ---- touches

void EquipRefineUI::onSlotTouch(int number, TouchPhase phase) {
    if (phase == TouchPhase::began) return press(number);
    // Skips the rest of a touch that press() has refused, or of a slot whose hold a later press
    // has replaced.
    if (hold_.slot != number) return;
    if (phase == TouchPhase::ended) return release();
    if (phase != TouchPhase::out) return;
    // Leaving the slot drops the count without a request. hold_ is emptied before the redraw, or
    // showPiece() would leave the raised numbers in place.
    hold_ = {};
    showPiece();
}

void EquipRefineUI::press(int number) {
    RefineSlot slot = stateOf(number);
    hold_ = {};
    if (!slot.isOpen) return refuse(textSlotClosed);
    if (slot.material == 0) return refuse(textNoEssence);
    // Right before a breakthrough the slot is held without counting, so letting go asks for a
    // single refining.
    hold_ = {.slot = number, .isCounting = !slot.isBeforeBreakthrough()};
}

void EquipRefineUI::countUp() {
    if (!hold_.isCounting || !std::exchange(hold_.hasWaited, true)) return;
    RefineSlot slot = stateOf(hold_.slot);
    // Nothing has been sent yet, so slot.material still includes what the hold has counted: with 5
    // in the bag it stops at 5.
    if (hold_.count >= slot.material || slot.count + hold_.count >= slot.gradeCap) return;
    ++hold_.count;
    std::int64_t left = slot.material - hold_.count;
    slotAt(hold_.slot).showCount(slot.count + hold_.count, slot.shownCap());
    slotAt(hold_.slot).showMaterial(left, left >= maxOnBadge);  // here, 99 is shown as 99+
    // The hold stops one short: with 17 refined and a breakthrough at 20 it ends after 2, at 19,
    // and the last one needs a touch of its own.
    if (slot.row->breakthroughAt(slot.count + hold_.count + 1)) hold_.isCounting = false;
}

void EquipRefineUI::release() {
    Hold held = std::exchange(hold_, {});
    // A short tap has counted nothing and asks for one.
    request(held.slot, std::max(held.count, 1));
    showPiece();  // removes the counted-up numbers until the server answers
}

void EquipRefineUI::request(int number, int count) {
    RefineSlot slot = stateOf(number);
    // A slot at its top cap may be at the grade's cap as well. Asked first, the top cap gets its
    // own text.
    if (slot.count >= slot.row->topCap()) return refuse(textAtTopCap);
    if (slot.count >= slot.gradeCap) return refuse(textAtGradeCap);
    if (slot.material == 0) return refuse(textNoEssence);
    // The material may have shrunk during the hold: 5 counted with 3 left sends 3. The result is
    // at most count, so it fits an int.
    network().sendMsg(CS_EQUIP_REFINE{position(), number, int(std::min<std::int64_t>(count, slot.material))});
}
