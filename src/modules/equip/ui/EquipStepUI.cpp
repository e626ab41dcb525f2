/*
 * Shows the worn piece beside the one it becomes and sends the request to upgrade it. showPiece()
 * looks up the step row by the piece's item id, lets layoutUI() choose among three layouts, and
 * then fills in the values and, if there is a next piece, its materials. A row with a tid of 0
 * ends a chain, while a piece without a row has no steps. onStepped() adds the sound and the
 * effect.
 */
#include "modules/equip/ui/EquipStepUI.h"

#include "config/EquipRow.h"
#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/sevendaylogin/SevendayLoginInterface.h"
#include "modules/welfareHall/WelfareHall.h"

static constexpr int textMaterials = 130227, textStepUp = 130228, textCannotStep = 69551;
static constexpr int textWhereFrom = 130229, textWhereFromOfFirst = 100197, textOneInBag = 50122004;

// Goes by the place alone: 1 opens the first charge, 3, 4 and 6 the seven-day login, and another
// place, such as 2 or 5, the exchange. showSource() picks its text by the same place, so the two
// must agree.
static void goToSourceOf(int pos) {
    bool isOfSevenDays = pos == 3 || pos == 4 || pos == 6;
    if (pos == 1) FirstCharge::openFirstChargeUI();
    else if (isOfSevenDays) SevendayLoginInterface::onOpenPanelHandler();
    else WelfareHall::openWelfareHallUI("orangeEquipExchange");
}

void EquipStepUI::build() {
    title->setString(lang(textMaterials));
    lblStepTips->setString(lang(textCannotStep));
    lblGetTitle->setString(lang(textWhereFrom));
    btnStep->setString(lang(textStepUp));
    btnLink->setString(lang(texts::go));
    rowOf<GainCard>(*attr2).makePower();
    btnStep->onClick = [this] { network().sendMsg(CS_EQUIP_STEP{position()}); };
    btnLink->onClick = [this] { goToSourceOf(position()); };
    onTap(*rowOf<PieceStand>(*equipCur).model, [this] { showPieceTip(); });
    onTap(*rowOf<PieceStand>(*equipNext).model, [this] {
        // The next piece is worked out at the tap, so the comparison fits the piece worn then. At
        // the end of a chain the tap does nothing.
        if (std::optional<BagUnit> next = nextPiece()) Item::compareEquip(*next);
    });
}

void EquipStepUI::onShow() {
    beginWith(EquipInfo::getFirstCanStepIndex());
    listen(&EquipStepUI::onStepped);
}

// The piece's strength, stones and refining stay.
std::optional<BagUnit> EquipStepUI::nextPiece() const {
    const EquipStepRow* row = piece() ? conf::equip_step_cfg().find(piece()->itemTId) : nullptr;
    // No row and a tid of 0 both mean that there is no next piece. showPiece() looks at the row
    // itself to tell them apart.
    if (!row || row->tid == 0) return {};
    BagUnit next = *piece();
    next.itemTId = row->tid;
    return next;
}

// Takes the first match in the bag's order, not the best. The pointer comes from the bag, so read
// it at once and don't keep it.
static const BagUnit* steppableInBag(int pos) {
    for (const BagUnit* other : Bag::getItemByTypeAndSubType(EQUIP_ROLE, pos)) {
        const EquipStepRow* row = conf::equip_step_cfg().find(other->itemTId);
        if (row && row->tid != 0) return other;
    }
    return nullptr;
}

void EquipStepUI::showSource() {
    const BagUnit* other = steppableInBag(position());
    btnLink->setVisible(!other);
    // The texts for the places have consecutive ids: place 1 reads 100197 and place 3 reads
    // 100199.
    rtLblGetTips->setString(other ? lang(textOneInBag, Item::getItemName(other->itemTId))
                                  : lang(textWhereFromOfFirst + position() - 1));
}

void EquipStepUI::showPiece() {
    const BagUnit* worn = piece();
    const EquipStepRow* row = worn ? conf::equip_step_cfg().find(worn->itemTId) : nullptr;
    std::optional<BagUnit> next = nextPiece();
    // A place without a piece gets MAX as well, which is why layoutUI() checks piece() before it
    // shows bestTips.
    layoutUI(next ? State::NORMAL : worn && !row ? State::NO_STEPS : State::MAX);
    rowOf<PieceStand>(*equipCur).show(worn ? worn->itemTId : 0);
    showSource();
    attr->setVisible(row);
    if (row) showValues(*worn, next);
    if (!next) return;
    rowOf<PieceStand>(*equipNext).show(next->itemTId);
    // next is set only when a row was found, so row isn't null here.
    showMaterials(*row);
}

void EquipStepUI::layoutUI(State state) {
    bool hasNext = state == State::NORMAL;
    // Both ends come from home(), not from the position set below, so repeated calls don't move
    // the piece further. With homes at 100 and 300, a piece without a next one stands at 200.
    float home = equipCur->home().x, middle = (home + equipNext->home().x) / 2;
    equipCur->setPositionX(hasNext ? home : middle);
    equipNext->setVisible(hasNext);
    arrow->setVisible(hasNext);
    material->setVisible(hasNext);
    btnStep->setVisible(hasNext);
    rowOf<GainCard>(*attr1).setHasNext(hasNext);
    rowOf<GainCard>(*attr2).setHasNext(hasNext);
    bestTips->setVisible(state == State::MAX && piece());
    lblStepTips->setVisible(state == State::NO_STEPS);
    levelLimited->setVisible(state == State::NO_STEPS);
}

// A missing detail stays empty instead of turning into 0, which would read as a real value.
static std::optional<std::int64_t> totalValueOf(const EquipDetail* detail) {
    return detail ? std::optional(EquipInfo::getAttrByDetail(*detail).value) : std::nullopt;
}

void EquipStepUI::showValues(const BagUnit& worn, const std::optional<BagUnit>& next) {
    const EquipDetail* before = detailOf(worn);
    // At the end of a chain the worn piece stands in for the next one, so both values are equal.
    const EquipDetail* after = detailOf(next.value_or(worn));
    GainCard& main = rowOf<GainCard>(*attr1);
    if (before) main.lblType->setString(EquipDefine::attrName(EquipInfo::getAttrByDetail(*before).key));
    main.show(totalValueOf(before), totalValueOf(after));
    rowOf<GainCard>(*attr2).show(powerOf(before), powerOf(after));
}

void EquipStepUI::showMaterials(const EquipStepRow& row) {
    // There are two places for materials: a list of one hides the second, and entries after the
    // second aren't shown.
    for (std::size_t i = 0; i < std::size(materials); ++i) {
        bool isNeeded = i < row.material_list.size();
        materials[i]->setVisible(isNeeded);
        counts[i]->setVisible(isNeeded);
        if (!isNeeded) continue;
        auto [tid, num] = row.material_list[i];
        materials[i]->setIcon(tid);
        showMaterialCount(*counts[i], Bag::getCntByItemTId(tid), num);
    }
}

void EquipStepUI::onStepped(const Event::EquipStepCallbackEvent& done) {
    audioEngineManager().playEffect(Sound::ITEM_LEVEL_UP);
    // equipTid is compared with the piece at the selected place. If the player has moved on to a
    // different one, he hears the sound but sees no effect.
    bool isSelected = piece() && piece()->itemTId == done.equipTid;
    if (isSelected) createAutoreleaseEffect(*mid, effects::starWon)->setScale(2);
}
