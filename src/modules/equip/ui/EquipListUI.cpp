/*
 * Fills the list of worn pieces from the bag and keeps one row marked as selected. positions_ is
 * the snapshot that ties a row number to a place: reload() takes it before it sets the row count,
 * and the cell callback looks the piece up through it. A page's event enters through beginWith()
 * and reloads with the slide-in, while a tap enters through onRowTap(), redraws the rows and tells
 * the page. A change in the bag ends in a redraw or, if other places are filled, in a reload.
 */
#include "modules/equip/ui/EquipListUI.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "modules/equip/EquipInfo.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"

struct EquipListUI::Row : Bound {
    Child<Control> card{this, "."}, stone{this, "stone"};
    Child<ItemGrid> sprEquip{this, "sprEquip"};
    Child<Label> rtName{this, "rtName"}, lblTips{this, "lblTips"};
    Child<DisplayObject> sprSelect{this, "sprSelect"};
    Child<ItemGrid> holes[3]{{this, "stone/stone1"}, {this, "stone/stone2"}, {this, "stone/stone3"}};

    void showHoles(int pos);
};

void EquipListUI::build() {
    tbEquipList->setLoadEffectType(LoadEffect::rightLeft);
    tbEquipList->setJumpAnimated(true);
    tbEquipList->setCallBack([this](DisplayObject& cell, int row) {
        // Rows count from 1 and positions_ from 0, so row 1 reads the first element. If the place
        // has been emptied since the snapshot, the cell is left as it is.
        const BagUnit* piece = Bag::getItemByPos(BagType::EQUIP, positions_.at(std::size_t(row - 1)));
        if (piece) show(rowOf<Row>(cell), *piece);
    });
}

void EquipListUI::onShow(const std::string& pageName) {
    pageName_ = pageName;
    listen<Event::EquipListChangeIndexEvent>([this](const auto& choice) { beginWith(choice.index); });
    listen<Event::BagRefresh, Event::RoleEquipUpdate, Event::BagDataIni>(&EquipListUI::onWornChange);
}

void EquipListUI::onHide() { tbEquipList->abortLoad(); }

// ---- rows

static std::vector<int> wornPositions() {
    std::vector<int> positions;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) positions.push_back(pos);
    return positions;
}

void EquipListUI::reload(bool slideIn) {
    // positions_ is about to be replaced, and at() in the cell callback throws beyond its end, so
    // no load of the old rows may go on.
    tbEquipList->abortLoad();
    positions_ = wornPositions();
    goToSelected();
    const int count = int(positions_.size());
    if (slideIn) tbEquipList->setDataCountWithEffect(count);
    else tbEquipList->setDataCount(count);
}

// The list opens at that piece, so that no row moves under the player's finger later.
void EquipListUI::beginWith(int pos) {
    selected_ = pos;
    reload(true);
}

void EquipListUI::onWornChange() {
    // After a strengthening, for example, the same places are filled: the snapshot still holds and
    // a redraw without a jump is enough.
    if (wornPositions() == positions_) tbEquipList->refreshAllItems();
    else reload(false);
}

void EquipListUI::show(Row& row, const BagUnit& piece) {
    constexpr float dotShift = -5;
    row.card->touchChildren = false;
    row.sprEquip->setIcon(piece.itemTId);
    Item::showName(*row.rtName, piece.itemTId);
    row.sprSelect->setVisible(piece.pos == selected_);
    row.lblTips->setVisible(pageName_ != EquipPage::stone);
    row.lblTips->setString("+" + std::to_string(piece.strength));
    row.stone->setVisible(pageName_ == EquipPage::stone);
    if (pageName_ == EquipPage::stone) row.showHoles(piece.pos);
    commonUI().setRedDot(*row.card, hasWork(piece.pos), dotShift, dotShift);
    // The handler copies the place, because piece is a reference that need not outlive this call.
    onTap(*row.card, [this, pos = piece.pos] { onRowTap(pos); });
    setHarmless(*row.card);
}

void EquipListUI::Row::showHoles(int pos) {
    using enum EquipDefine::StoneState;
    auto states = EquipInfo::getEquipInlayDataByEquipIndex(pos);
    // holes has three elements and the loop follows states, so the inlay data may have three
    // entries at most.
    for (std::size_t i = 0; i < states.size(); ++i) {
        holes[i]->setIcon(states[i].stoneTId);
        holes[i]->setLock(states[i].state == LOCK);
        holes[i]->setPlus(states[i].state == CAN_INLAY);
        holes[i]->setLvup(states[i].state == CAN_CHANGE || states[i].state == LEVEL_UP);
    }
}

bool EquipListUI::hasWork(int pos) const {
    if (pageName_ == EquipPage::strength) return EquipInterface::checkEquipCanStrengthByPos(pos);
    if (pageName_ == EquipPage::refine) return EquipInterface::checkEquipRefine(pos);
    if (pageName_ == EquipPage::step) return EquipInterface::checkEquipCanStepByPos(pos);
    // A page name other than the three above ends up here, and one hole with work is enough for
    // the dot.
    return std::ranges::any_of(EquipInfo::getEquipInlayDataByEquipIndex(pos), &StoneHole::hasWork);
}

// ---- selecting

void EquipListUI::select(int pos) {
    selected_ = pos;
    tbEquipList->refreshAllItems();
    goToSelected();
}

void EquipListUI::goToSelected() {
    if (int row = placeIn(positions_, selected_)) tbEquipList->jumpToItemTop(row);
}

void EquipListUI::onRowTap(int pos) {
    // A second tap on the same row stops here, so the event tells of a real change.
    if (pos == selected_) return;
    select(pos);
    eventBus().dispatch(Event::EquipListTouchEvent{pos});
}
