/*
 * Runs the award pop-ups: two panels in the middle and a line at the top. onShow merges equal
 * items, fills the cells and starts a countdown, except where an ok button waits for an answer.
 * Touches outside the cells and the countdown go through leave, which notes the reason and closes
 * the window; buttons run their callback before that. onHide then sends the items to the bag, in
 * ItemAwardUI depending on the reason. Where a request is kept in award_, it is swapped out before
 * its closeCallback runs, so the callback runs once.
 */
#include "modules/item/popups/AwardPopup.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/scene/MainScene.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/Pieces.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"

static constexpr int cellsInARow = 4, giftSeconds = 5;
static constexpr float dragFrom = 30;  // squared distance from which a touch is a drag
static constexpr float cellRowHeight = 116, maxRowsInSight = 2.5f, partGap = 8, countdownHeight = 44;

// ---- common parts

// Stackable items of the same kind are shown once, at the place of the first one.
static Awards combineAwardList(const Awards& units) {
    Awards combined;
    for (const Award& unit : units) {
        const ItemRow* item = conf::item_data().find(unit.itemTId);
        auto* same = findIn(combined, unit.itemTId, &Award::itemTId);
        // Items with a maxnum of 1 keep a cell for each entry, and templates without a row get
        // none. With a stackable A, the list A 2, B 1, A 3 becomes A 5, B 1.
        if (item && item->maxnum > 1 && same) same->cnt += unit.cnt;
        else if (item) combined.push_back(unit);
    }
    return combined;
}

void AwardPopup::showItems(const Awards& units, const std::string& title) {
    // The reset keeps shallFly from acting on the reason of an earlier showing. press also relies
    // on it to notice new content.
    reason_ = Reason::none;
    shownItems_ = combineAwardList(units);
    titleText().setHorizontalAlignment(engine::HAlign::centre);
    titleText().setString(title.empty() ? lang(texts::congratulations) : title);
}

// The first number stays for two seconds, because the pop-up is still opening.
void AwardPopup::startCountdown(int seconds) {
    // For 5 seconds the count begins at 6, and std::min shows both 6 and 5 as 5. At 0 the pop-up
    // closes as if it had been touched.
    setCountdown(*this, seconds + 1, [this, seconds](int left) {
        if (left > 0) countdownText().setString(lang(texts::closesIn, std::min(left, seconds)));
        else leave(Reason::touchOrTime);
    });
}

void AwardPopup::closeOnTouch(Call<bool()> may) {
    // start lives in the handler and carries the first point of a touch from began to ended, so
    // the lambda must be mutable. may is asked at the end of the touch and thus follows the
    // buttons shown at that moment.
    root->on<Event::TouchEvent>([this, may, start = Vec2()](const Event::TouchEvent& event) mutable {
        Vec2 at = event.touch.p;
        if (event.touch.etype == TouchPhase::began) start = at;
        if (event.touch.etype != TouchPhase::ended || !may()) return;
        Vec2 moved = at - start;
        // A bounding box is in the coordinates of the cell's parent, so the touch is converted to
        // them first.
        auto isUnderFinger = [at](ItemGrid* cell) {
            return cell->getBoundingBox().contains(cell->getParent()->convertToNodeSpace(at));
        };
        // A move by (4, 3) gives 25 and is a tap; (5, 3) gives 34 and is a drag, which scrolls the
        // list and mustn't close the pop-up.
        bool dragged = moved.x * moved.x + moved.y * moved.y > dragFrom;
        if (!dragged && std::ranges::none_of(cells_.cells(), isUnderFinger)) leave(Reason::touchOrTime);
    });
}

void AwardPopup::leave(Reason reason) {
    // Must be set before closeUI, because onHide reads it through shallFly.
    reason_ = reason;
    Item::closeTips();
    closeUI();
}

// ---- the panel in the middle

void AwardPanel::build() {
    txtTip->setHorizontalAlignment(engine::HAlign::centre);
    txtTip->setVisible(false);
}

// From bottom to top: buttons or countdown, cells, tip, title.
void AwardPanel::arrange(int rows) {
    // y is the lower edge of the next part and grows by each visible part and its gap. Without the
    // ok button, the countdown's height is kept free instead.
    float y = btnOk->isVisible() ? btnOk->getParent()->getContentSize().height + partGap : countdownHeight;
    btnOk->getParent()->setPositionY(btnOk->isVisible() ? partGap : 0);
    // One row gives 116, and no rows do, too. Three rows would give 348 but are cut to 2.5 * 116 =
    // 290; the rest is reached by scrolling.
    reward->setContentSize(
        {reward->getContentSize().width, cellRowHeight * std::clamp(float(rows), 1.0f, maxRowsInSight)});
    reward->setPositionY(y);
    y += reward->getContentSize().height + partGap;
    if (txtTip->isVisible()) {
        txtTip->setPositionY(y);
        y += txtTip->getContentSize().height + partGap;
    }
    head->setPositionY(y);
    Size size{root->getContentSize().width, y + head->getContentSize().height};
    // Half of the change in height goes into the position. This must come before setContentSize,
    // which replaces the old height that it is calculated from.
    root->setPositionYAdd((root->getContentSize().height - size.height) / 2);
    root->setContentSize(size);
    fitBackground(*bg, size);
    // Comes last, when the list has its final size.
    cells_.fill(*reward, shownItems_);
}

// Rounds up: 4 items make one row, 5 make two.
static int rowsFor(const Awards& items) { return (int(items.size()) + cellsInARow - 1) / cellsInARow; }

void ItemAwardUI::build() {
    AwardPanel::build();
    cells_.fadeStep = 0.02f;
    cells_.fadeTime = 0.3f;
    closeOnTouch([this] { return !hasBothButtons(); });
    // With a single button, a touch on the panel closes it as well. A press on the button mustn't
    // count as such a touch, or the reason would be wrong.
    btnOk->touchParent = btnCancel->touchParent = false;
    btnOk->onClick = [this] { press(award_.okBtn, Reason::ok); };
    btnCancel->onClick = [this] { press(award_.cancelBtn, Reason::cancel); };
}

void ItemAwardUI::onShow(const ItemAward& award) {
    // If the window is still open with an earlier award, that award's callback runs now, since
    // onHide won't come for it.
    std::exchange(award_, award).closeCallback();
    showItems(award.units, award.title);
    txtTip->setVisible(!award.tip.empty());
    txtTip->setString(award.tip);
    showButtons();
    // With an ok button the pop-up waits for an answer without a time limit.
    if (!award.okBtn) startCountdown(award.countdown);
    // Needs the tip and the buttons to be set already, because it reads whether they are visible.
    arrange(rowsFor(shownItems_));
    keepClearOf(*root);
}

void ItemAwardUI::showButtons() {
    auto caption = [](const std::optional<AwardButton>& button, int otherwise) {
        return button && !button->name.empty() ? button->name : lang(otherwise);
    };
    txtcountdown->setVisible(!award_.okBtn);
    btnOk->setVisible(award_.okBtn.has_value());
    btnOk->setString(caption(award_.okBtn, texts::confirm));
    // A single button is centred: with widths of 600 and 200 it gets (600 - 200) / 2 = 200. Two
    // buttons keep their places from the layout.
    btnOk->setPositionX(hasBothButtons() ? btnOk->home().x : (root->getSkin()->width - btnOk->getSkin()->width) / 2);
    btnCancel->setVisible(hasBothButtons());
    btnCancel->setString(caption(award_.cancelBtn, texts::cancel));
}

// The callback runs first, because it may need the cells' positions. It may also close the pop-up.
void ItemAwardUI::press(const std::optional<AwardButton>& button, Reason reason) {
    // Offline, a button with a callback does nothing more and the pop-up stays open. One without a
    // callback still closes it.
    if (button->callback && sayIfOffline()) return;
    // Keeps the window in memory while the callback may close it, so that dead() can be asked
    // afterwards.
    Ref<ItemAwardUI> self = this;
    reason_ = reason;
    // Runs a copy, because the callback may show another award. That replaces award_ and with it
    // the button that the parameter refers to.
    Call<void()>(button->callback)();
    // If the callback showed a new award, showItems has set reason_ to none, and the new content
    // stays open.
    if (!dead() && reason_ == reason) leave(reason);
}

// Reason::none remains if the window is closed without a button, a touch or the countdown. Then
// the items fly only if no ok button was waiting. After a touch or the countdown, notOnlyOkFly
// must allow it as well.
bool ItemAwardUI::shallFly() const {
    switch (reason_) {
    case Reason::ok: return award_.flyToBag;
    case Reason::cancel: return false;
    case Reason::touchOrTime: return award_.flyToBag && award_.notOnlyOkFly;
    default: return award_.flyToBag && !award_.okBtn;
    }
}

// Stamina doesn't go to the bag. It has a flight of its own.
void ItemAwardUI::onHide() {
    // If nothing shall fly, the event for stamina isn't sent either.
    if (shallFly() && canFlyToBag()) {
        std::vector<ItemGrid*> things;
        for (ItemGrid* cell : cells_.cells()) {
            if (cell->getTid() != ITEM_STAMINA_ICON) {
                things.push_back(cell);
            } else {
                Vec2 from = flightLooks().mainPlayer ? flightLooks().mainPlayer() : convertToWorldSpace(centerInner());
                eventBus().dispatch(Event::StaminaAwarded{from, int(cell->shown().cnt)});
            }
        }
        flyToBag(things);
    }
    // Runs with or without a flight. award_ is already empty when the callback starts, so showing
    // the next award from there can't run it a second time.
    std::exchange(award_, {}).closeCallback();
}

// Gives the place and amount of the first experience cell, or nullopt if there is none. The cells
// must still be on the screen.
std::optional<ExpItemFly> ItemAwardUI::getExpItemFlyParams() const {
    for (ItemGrid* cell : cells_.cells()) {
        if (cell->getTid() == EXP_ITEM_TID)
            return ExpItemFly{cell->convertToWorldSpace(cell->centerInner()), cell->shown().cnt};
    }
    return {};
}

std::optional<ExpItemFly> getExpItemFlyParams() {
    ItemAwardUI* popup = uiManager().opened<ItemAwardUI>();
    return popup ? popup->getExpItemFlyParams() : std::nullopt;
}

void ItemReceiveUI::onShow(const Awards& rows, const std::string& title) {
    mainScene().tapGuard().appeared(*this, secondsToSeeAwards);
    cells_.fadeStep = rows.size() <= cellsInARow ? 0.1f : 0;  // one after the other; a long list at once
    showItems(rows, title);
    startCountdown(giftSeconds);
    arrange(rowsFor(shownItems_));
    // Keeps a short panel off the button that uses the next gift.
    root->setPositionY(root->home().y + root->getSkin()->height - root->getContentSize().height);
    keepClearOf(*root);
    audioEngineManager().playEffect(Sound::OBTAIN);
}

// ---- the line at the top

void ItemAwardUI2::build() {
    reward->setDirectionHorizontal();
    closeOnTouch([] { return true; });
}

void ItemAwardUI2::initLayout() {
    Panel::initLayout();
    root->anchorToTop();
}

void ItemAwardUI2::onShow(const ItemAward& award) {
    ItemAward former = std::exchange(award_, award);
    former.closeCallback();
    // The former units follow the new ones, and showItems merges what can be stacked. After a
    // normal close there are none, because onHide has emptied award_.
    award_.units.insert(award_.units.end(), former.units.begin(), former.units.end());
    showItems(award_.units, award.title);
    cells_.fill(*reward, shownItems_);
    // Each further award starts the time anew for the whole line.
    startCountdown(award.countdown);
}

void ItemAwardUI2::onHide() {
    // The flag of the latest award decides for all cells, including those of earlier awards.
    if (award_.flyToBag) flyToBag(cells_.cells());
    std::exchange(award_, {}).closeCallback();
}
