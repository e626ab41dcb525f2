/*
 * Shows one illusion's figure and turns a horizontal drag on it into a call of browse_ with 1 or
 * -1. build must run first, because show and leave use node_. A drag lives in dragStart_: it is
 * set when a touch begins, and later phases are ignored once it is empty.
 */
#include "modules/illusion/ui/IllusionStage.h"

#include "modules/illusion/IllusionInfo.h"

static constexpr float swipeAtOnce = 80, swipeOnRelease = 50;
static constexpr int draggedOpacity = 200;

void IllusionStage::build(Control& place) {
    node_ = &*place.getChild<Control>("bodynode");
    place.touchChildren = false;
    place.on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTouch(event.touch); });
}

void IllusionStage::show(const IllusionRow& row) {
    leave();
    const FigureRow* figure = IllusionInfo::getModelData(row);
    if (!figure) return;
    ResultEffect look = LineModel::lookOf(MountType(row.type), *figure);
    // Set before the model is created, so that the model's callback has the last word on isBusy_.
    isBusy_ = look.id2 > 0;
    shown_ = node_->add(create<LineModel>("figure", look, [this] { isBusy_ = false; }));
}

void IllusionStage::leave() {
    node_->removeAllChildren();
    shown_ = nullptr;
    isBusy_ = false;
    dragStart_ = {};
}

void IllusionStage::slideBack() {
    using namespace engine;
    dragStart_ = {};
    if (!shown_) return;
    shown_->stopAllActions();
    shown_->setOpacity(255);
    shown_->runAction(moveTo(MountDefine::FIGURE_SLIDE_TIME, {}));
}

void IllusionStage::onTouch(const TouchRecord& touch) {
    if (isBusy_ || !shown_) return;
    switch (touch.etype) {
    case TouchPhase::began: dragStart_ = touch.p.x; break;
    case TouchPhase::moved:
        if (dragStart_) dragTo(touch.p.x);
        break;
    case TouchPhase::ended:
        if (dragStart_) release(touch.p.x);
        break;
    case TouchPhase::out:
        if (dragStart_) slideBack();
        break;
    default: break;
    }
}

void IllusionStage::dragTo(float x) {
    float pulled = x - *dragStart_;
    // A drag from 300 to 215 pulls -85 and browses by 1 without waiting for the release.
    // dragStart_ is emptied first, so the remaining moves of this touch do nothing.
    if (std::abs(pulled) > swipeAtOnce) {
        dragStart_ = {};
        return browse_(pulled < 0 ? 1 : -1);
    }
    shown_->stopAllActions();
    shown_->setOpacity(draggedOpacity);
    shown_->setPosition(pulled, 0);
}

void IllusionStage::release(float x) {
    float pulled = x - *dragStart_;
    dragStart_ = {};
    // The lower limit applies here: -60 browses by 1, while 40 slides the figure back.
    if (std::abs(pulled) > swipeOnRelease) browse_(pulled < 0 ? 1 : -1);
    else slideBack();
}
