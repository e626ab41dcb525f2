/*
 * Lays out awards as named cells in a scroll view, and uses this for two panels: the window of
 * gained awards, and a small list placed beside an anchor. In the window, onShow collects awards
 * in shown_, fill merges and draws them, and leave lets the cells fly to the bag before it closes
 * the window. onHide drops what was collected, so the next opening starts empty.
 */
#include "modules/item/ui/AwardUI.h"

#include "config/ItemDefine.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/Popup.h"
#include "core/scene/MainScene.h"
#include "core/ui/Motions.h"
#include "core/ui/Pieces.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "platform/engine/Director.h"

static constexpr int LANG_GAINED = 242, LANG_OK = 44042;
static constexpr int fadingCells = 10;  // the others are out of sight

namespace {
struct AwardCell : Bound {
    Child<ItemGrid> grid{this, "grid"};
    Child<Label> name{this, "name"};
};
}

void AwardCells::fill(ScrollView& view, const Awards& awards) {
    // The template cell is taken from the view once and kept, because the next line removes it
    // together with the old cells.
    if (!model_) model_ = view.inner().getChild("award")->getSkin();
    view.inner().removeAllChildren();
    cells_.clear();
    bool inOneLine = view.direction() == ScrollDirection::horizontal;
    float width = model_->width, height = model_->height;
    int count = int(awards.size()), columns = inOneLine ? std::max(1, count) : int(view.getContentSize().width / width);
    // Rounded up: 7 awards in 3 columns make (7 + 3 - 1) / 3 = 3 rows. The last row then has inRow
    // = 1, and its cell starts half a width left of the centre.
    float all = height * float((count + columns - 1) / columns);
    view.setInnerContentSize({width * float(columns), all});
    view.setBounceIfItFits(false);
    Vec2 top = view.inner().innerPoint(0.5f, 0.5f) + Vec2{0, all / 2};
    for (int i = 0; const Award& award : awards) {
        int row = i / columns, inRow = std::min(columns, count - row * columns);
        auto node = view.inner().addChild(createUIWithSkin(model_, "award" + std::to_string(i + 1)));
        node->setPosition(top + Vec2{width * (float(i % columns) - float(inRow) / 2), -height * float(row + 1)});
        AwardCell& cell = rowOf<AwardCell>(*node);
        cell.grid->show(award);
        cell.name->setHAlign();
        cell.name->setString(Item::getItemName(award.itemTId));
        cell.name->setFontColor(qualityOf(Item::getShownColor(award.itemTId, award.step, award.strength)).color);
        cells_.push_back(cell.grid.get());
        // The loop's only increment of i, after its last use as an index. From index 10 on, all
        // cells share one delay.
        actItemShowWithDelay_FadeTo(*node, std::min(i++, fadingCells), fadeStep, fadeTime);
    }
    if (inOneLine) view.setInnerPositionX(0);
    else view.jumpToTop();
}

void ShowAwardUI::build() {
    title->setHAlign();
    line->setHorizontalAlignment(engine::HAlign::centre);
    btnOk->onClick = [this] { leave(true); };
    close->onClick = [this] { leave(false); };
}

void ShowAwardUI::onShow(const ShownAwards& shown) {
    mainScene().tapGuard().appeared(*this, secondsToSeeAwards);
    // New awards are added to those that the window still shows.
    Awards awards = shown_.onButton || shown.onButton ? Awards() : std::move(shown_.awards);
    awards.insert(awards.end(), shown.awards.begin(), shown.awards.end());
    if (awards.empty()) return closeUI();
    // Replaces the texts and the button's action too, so the old awards had to be moved out
    // before.
    shown_ = shown;
    shown_.awards = std::move(awards);
    title->setString(shown.title.empty() ? lang(LANG_GAINED) : shown.title);
    line->setString(shown.line);
    btnOk->setString(shown.button.empty() ? lang(LANG_OK) : shown.button);
    setHarmless(*btnOk, !shown.onButton);

    // Further awards of the same frame are drawn together, in the next one.
    long frame = director().frameNumber();
    if (filledFrame_ != frame) {
        filledFrame_ = frame;
        return fill();
    }
    after(0, [this] { fill(); });  // this show has ended the timer of the last one
}

void ShowAwardUI::fill() {
    // The merged list is kept, and awards that onShow appends later are merged with it again.
    shown_.awards = mergeSame(shown_.awards);
    cells_.fill(*view, shown_.awards);
}

void ShowAwardUI::onHide() {
    shown_ = {};
    // Matches no frame, so a window that is reopened within the same frame is filled at once.
    filledFrame_ = -1;
}

void ShowAwardUI::leave(bool byButton) {
    // A copy, because onHide clears shown_ when the window closes.
    Call<void()> take = shown_.onButton;
    // If the button has an action, leaving by another way doesn't run it, so nothing flies then.
    if (shown_.fly && (byButton || !take)) flyToBag(cells_.cells());
    closeUI();
    if (byButton && take) take();
}

void ItemViewTipsUI::onShow(const ItemView& shown) {
    title->setHAlign();
    title->setString(shown.title);
    cells_.fill(*view, shown.awards);
    placeBeside(*tips, shown.anchor.get(), shown.offset);
}
