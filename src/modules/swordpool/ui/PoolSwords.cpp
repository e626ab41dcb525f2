/*
 * Shows one sword at a time, lets the player browse by arrow or swipe, and asks the server to
 * change the worn one. Arrows and swipes both end in show(), which looks up the model, has place()
 * swap the figures and then refreshes the buttons. Numbers 1 to n are the owned swords, and n + 1
 * is the next one to come, if there is one. While two figures slide past each other, isBusy_ holds
 * off show() and dragging. The wear button only sends the request; its text changes when onWorn()
 * reports the result.
 */
#include "modules/swordpool/ui/PoolSwords.h"

#include "core/base/TapMeaning.h"
#include "core/net/Network.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "modules/swordpool/ui/PoolWords.h"
#include "protocol/PlayerProtocol.h"

static constexpr float FIGURE_SLIDE_TIME = 0.3f, FIGURE_SHOW_TIME = 1.2f, sideways = 200;
static constexpr float size = 1.05f;
static constexpr Vec2 home{-180, 0};  // the position of the pommel; the blade lies across the vessel
static constexpr int textTakeOff = 50156002, textWear = 50156001;

void PoolSwords::build(const Control& page) {
    bind(page, "swordpool");
    sword->setCascadeOpacityEnabled(true);
    left->onClick = [this] { show(index_ - 1, Motion::animated); };
    right->onClick = [this] { show(index_ + 1, Motion::animated); };
    // Model 0 asks to take the sword off: if the shown sword is the worn one, offersToWear_ is
    // false and 0 is sent.
    btnchange->onClick = [this] { network().sendMsg(CS_ROMO_MODE_CHANGE{offersToWear_ ? model_ : 0}); };
    middle->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTouch(event.touch); });
}

void PoolSwords::begin() {
    isBusy_ = false;
    drag_.end();
    // With no model remembered, show() places the figure anew even if it is the same sword as last
    // time.
    model_ = 0;
    show(int(poolInfo().models().size()), Motion::none);
}

// Shows the new sword if the last levels have brought one, otherwise the next one to come.
void PoolSwords::showNewest(int levelBefore) {
    int count = int(poolInfo().models().size());
    // With 2 models at levelBefore and 3 now, sword 3 is shown. With 3 at both, it is number 4,
    // and if that doesn't exist, show() keeps the present sword.
    bool isNew = int(SwordPoolInfo::getSPConfig(levelBefore)->model.size()) < count;
    show(isNew ? count : count + 1, Motion::animated);
}

int PoolSwords::modelAt(int index) const {
    const std::vector<int>& own = poolInfo().models();
    if (index >= 1 && index <= std::ssize(own)) return own[std::size_t(index - 1)];
    std::optional<SwordPoolInfo::NextModel> next = poolInfo().getNextModel();
    return index == std::ssize(own) + 1 && next ? next->model : 0;
}

void PoolSwords::show(int index, Motion how) {
    if (isBusy_) return;
    int model = modelAt(index);
    // Beyond either end there is no model: a dragged figure returns to its place, and index_ stays
    // as it was.
    if (model == 0) return slideBack();
    if (model != model_) place(model, how == Motion::none ? 0 : index > index_ ? 1 : -1);
    index_ = index;
    model_ = model;
    refreshButtons();
}

void PoolSwords::slideBack() {
    if (!shown_) return;
    shown_->stopAllActions();
    shown_->setOpacity(255);
    shown_->runAction(engine::moveTo(FIGURE_SLIDE_TIME, home));
}

void PoolSwords::place(int model, int side) {
    using namespace engine;
    constexpr int faintest = 5;
    if (shown_ && side != 0) {
        // For side 1 the old figure goes from x -180 to -380 while the new one comes from 20 to
        // -180. Side -1 swaps the two directions.
        Vec2 away = home - Vec2{sideways * float(side), 0};
        shown_->stopAllActions();  // it may be sliding back
        shown_->runAction(
            sequence(together(moveTo(FIGURE_SLIDE_TIME, away), fadeTo(FIGURE_SLIDE_TIME, 0)), removeSelf()));
        isBusy_ = true;
        sword->delayCall([this] { isBusy_ = false; }, FIGURE_SLIDE_TIME);
    } else {
        // Also removes a figure that is still sliding out.
        sword->removeAllChildren();
    }
    shown_ = sword->add(EffectManager::createEffectById("spshow" + std::to_string(model), model));
    shown_->setRotation(90);
    shown_->setScale(size);
    shown_->playAnimation(Loop::yes);
    shown_->setPosition(home + Vec2{sideways * float(side), 0});
    shown_->setOpacity(side == 0 ? 0 : faintest);
    if (side == 0) shown_->runAction(fadeIn(FIGURE_SHOW_TIME));
    else shown_->runAction(together(moveTo(FIGURE_SLIDE_TIME, home), fadeIn(FIGURE_SLIDE_TIME)));
}

void PoolSwords::refreshButtons() {
    constexpr int textComes = 100515;
    int count = int(poolInfo().models().size());
    bool isOwn = index_ <= count;
    left->setVisible(index_ > 1);
    right->setVisible(modelAt(index_ + 1) != 0);
    showname->setSpriteFrameByName(swordNamePicture(index_));
    btnchange->setVisible(isOwn);
    offersToWear_ = master().attributes().romoFigure != model_;
    btnchange->setString(lang(offersToWear_ ? textWear : textTakeOff));
    setTapTarget(*btnchange, offersToWear_);  // a hurried second tap must not undo the first
    setHarmless(*btnchange);
    nextmodel->setVisible(!isOwn);
    // The next model exists here, as show() accepts a number beyond the owned swords only if
    // modelAt() finds one.
    if (!isOwn) nextmodel->setString(lang(textComes, poolInfo().getNextModel()->level));
}

void PoolSwords::onWorn(int before, int now) {
    constexpr int textWorn = 100516, textTakenOff = 100517;
    if (now == model_) say(textWorn);
    else if (before == model_) say(textTakenOff);
    refreshButtons();
}

void PoolSwords::onTouch(const TouchRecord& touch) {
    constexpr float swipe = 40;
    if (touch.etype == TouchPhase::began && !isBusy_ && shown_) {
        hasMoved_ = false;
        drag_.begin(*middle, touch.id, touch.p, [this](Vec2 at) { follow(at.x - drag_.start().x); });
    }
    bool hasEnded = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    if (!hasEnded || !drag_.active()) return;
    drag_.end();
    if (!hasMoved_ || isBusy_) return;
    // A pull too short for a change ends with this. If show() does place another sword, it stops
    // this movement first.
    slideBack();
    float pulled = touch.p.x - drag_.start().x;
    // A pull of -60 leads to the next sword, 60 to the previous one, and 30 to neither.
    if (std::abs(pulled) > swipe) show(index_ + (pulled < 0 ? 1 : -1), Motion::animated);
}

void PoolSwords::follow(float pulled) {
    constexpr float longestTap = 5, lag = 5;
    constexpr int draggedOpacity = 200;
    // Once moved, it stays a drag, even if the finger returns to where it started.
    hasMoved_ |= std::abs(pulled) > longestTap;
    if (!hasMoved_ || isBusy_) return;
    shown_->stopAllActions();
    shown_->setOpacity(draggedOpacity);
    // The figure follows at a fifth of the finger's way: a pull of 100 moves it by 20.
    shown_->setPosition(home + Vec2{pulled / lag, 0});
}
