/*
 * Gained items wait in a queue, fill the free cells of a moving row and leave it at the front,
 * towards the bag or the atlas button. onShow() may come at any time: during a run it only adds to
 * the queue, otherwise it starts the frame events after a short delay. Each frame moves the row
 * and lets at most one cell land, which then joins the end as an empty cell. When no cell holds an
 * item, the row is put back in order and closes.
 */
#include "modules/battleScene/side/ItemGainShowUI.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/master/Bag.h"

static constexpr float stripAboveBottom = 130, stripSpeed = 59 / 0.3f;
static constexpr float cellFadeTime = 0.25f, startDelayEach = 0.07f, endDelay = 0.1f, cardHoldTime = 0.8f;

void ItemGainShowUI::build() {
    for (ItemGrid* cell : cellsOf(*grids, "grid")) {
        cell->setVisible(false);
        line_.push_back(cell);
    }
    frontX_ = grids->getChild("grid1")->getPositionX();
    distance_ = grids->getChild("grid2")->getPositionX() - frontX_;
    grids->isClickThrough = true;
}

void ItemGainShowUI::initLayout() {
    Panel::initLayout();
    grids->setPositionY(stripAboveBottom);
}

void ItemGainShowUI::onShow(const Awards& items) {
    waiting_.insert(waiting_.end(), items.begin(), items.end());
    fillEmptyCells();
    if (isUnderWay_) return;
    isUnderWay_ = true;
    stopAllActions();  // the row may have been about to close
    // fillEmptyCells() has already run, so only items without a cell count. With four cells, six
    // items leave two waiting and give 2 * 0.07 = 0.14 s, while three items give no delay.
    delayCall([this] { openFrameEvent(); }, startDelayEach * float(std::min(waiting_.size(), line_.size())));
}

void ItemGainShowUI::onHide() {
    closeFrameEvent();
    isUnderWay_ = false;
    // Gives up the request for the function buttons even if the row closes before its last item
    // has landed.
    functionButtons_.end();
}

static void checkCanFastUse(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (item && item->fastuse == 1) eventBus().dispatch(Event::ItemFastUse{{unit}});
}

void ItemGainShowUI::fillEmptyCells() {
    for (ItemGrid* cell : line_) {
        // A cell that still holds an item is left alone. The line is walked from the front, so the
        // oldest waiting item gets the foremost free cell.
        if (cell->isValid() || waiting_.empty()) continue;
        Award item = waiting_.front();
        waiting_.pop_front();
        cell->show(item);
        cell->setIconScale(ITEM_GAIN_SHOW_UI_ITEM_SCALE);
        cell->setVisible(true);
        cell->setOpacity(0);
        cell->runAction(engine::fadeIn(cellFadeTime));
        checkCanFastUse(toUnit(item));
    }
}

void ItemGainShowUI::onFrame(double seconds) {
    for (ItemGrid* cell : line_) cell->setPositionXAdd(-stripSpeed * float(seconds));
    ItemGrid& front = *line_.front();
    if (front.getPositionX() > frontX_) return;

    // The order matters: land() reads the item from the cell, so the cell may be cleared only
    // afterwards. The new place is measured from the last cell before the line turns, which keeps
    // the spacing even.
    land(front);
    front.clearGrid();
    front.setVisible(false);
    front.setPositionX(line_.back()->getPositionX() + distance_);
    line_.pop_front();
    line_.push_back(&front);
    fillEmptyCells();
    // Free cells were just refilled, so if none holds an item, the queue is empty too.
    if (std::ranges::none_of(line_, &ItemGrid::isValid)) finish();
}

void ItemGainShowUI::land(ItemGrid& cell) {
    const ItemRow* item = conf::item_data().find(cell.getTid());
    if (!item || !canFlyToBag()) return;
    if (item->type == ATLAS) return flyCard(cell);
    functionButtons_.end();
    flyToBag({&cell});
}

// If the skills are shown, this only switches to the function buttons, and the card doesn't fly.
void ItemGainShowUI::flyCard(ItemGrid& cell) {
    Control* atlas = BattleUIInterface::getButton(FUNCBTNDEFINE::PHOTO);
    if (BattleUIInterface::isSwitchSkill()) BattleUIInterface::showFunctions(functionButtons_);
    else if (atlas) cell.moveIcon(*atlas);
}

void ItemGainShowUI::finish() {
    closeFrameEvent();
    isUnderWay_ = false;
    // The cells have travelled on, so the row is set back to its starting places for the next
    // onShow().
    for (int place = 0; ItemGrid * cell : line_) cell->setPositionX(frontX_ + distance_ * float(place++));
    // With the function buttons shown a card may still be flying, so the row stays 0.1 + 0.8 = 0.9
    // s; with the skills shown, 0.1 s is enough.
    delayCall([this] { closeUI(); }, endDelay + (BattleUIInterface::isSwitchSkill() ? 0 : cardHoldTime));
}
