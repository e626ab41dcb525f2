/*
 * Shows one figure of a growth line, or two side by side, and moves between them. Arrows, swipes,
 * the return timer and the page all reach a single figure through showBodyIndex(), which swaps the
 * model with place() or slides it with slideTo(). showNextBody() puts a second figure beside it
 * for a few seconds; hideDoubleBody() ends that with an animation, clearDoubleMount() at once.
 * curShowIndex_ stays the big step of the first figure meanwhile. isBusy_ holds back sliding
 * during an intro, and isShowNextBody_ tells whether next_ may be touched.
 */
#include "modules/mount/ui/ModelStage.h"

#include "core/managers/AudioEngineManager.h"
#include "core/net/Network.h"
#include "modules/mount/ui/MountContentUINew.h"

#include <fmt/format.h>

static constexpr float slideDistance = 200;
// distance of each figure from the middle while two are shown
static constexpr float besideNext = 165;
static constexpr float farRight = 400;  // distance from which the next figure slides in
// In seconds. Parting takes 0.5 of the 3, so the pair rests for 2.5 unless another gain starts the
// count anew.
static constexpr float partingTime = 0.5f, sideBySideTime = 3, returnTime = 60;
static constexpr int fadedOpacity = 125, draggedOpacity = 200;

void ModelStage::build() {
    bind(page_, "newMountUI");
    for (Control* plate : {name.get(), nextName.get()}) {
        plate->setCascadeOpacityEnabled(true);
        plate->touchEnabled = false;
    }
    letSwipe();
    turnLeft->onClick = [this] { browse(-1); };
    turnRight->onClick = [this] { browse(1); };
    changeIcy->onClick = [this] { changeFigure(); };
}

// clearDoubleMount() comes first, as it still needs both figures. Stopping the actions of bodyshow
// also stops the timers, which run on that node. The old figure stays on the stage until place()
// or leave() removes it.
void ModelStage::reset() {
    clearDoubleMount();
    bodyshow->stopAllActions();
    isBusy_ = false;
    swipe_.end();
    curShowIndex_ = 1;
    preview->setVisible(false);
    alreadyChange->setVisible(false);
    changeIcy->setVisible(false);
}

void ModelStage::leave() {
    reset();
    bodynode->removeAllChildren();
    // swipe_.mayBegin and slideBack() test this pointer, so it must not outlast the removed
    // figure.
    shown_ = nullptr;
}

// ---- one figure

static void showName(Control& plate, const MountKind& kind, int bigStep) {
    auto& name = *plate.getChild<Image>("mountName");
    // The big step is padded to two digits: 3 gives names that end in _03.
    name.setSpriteFrameByName(fmt::format("mountname02_{}_{:02}", kind.oldType, bigStep));
    name.setFrameSize();
    plate.getChild<Image>("mountStep")->setSpriteFrameByName(fmt::format("mountstep02_{:02}", bigStep));
}

static void standAt(DisplayObject& node, Vec2 place, int opacity = 255) {
    // A glide still running would carry the node away from its new place.
    node.stopAllActions();
    node.setPosition(place);
    node.setOpacity(opacity);
}

// "then" starts when both the move and the fade are done. A new glide or standAt() on the node
// cancels it along with the rest.
static void glide(DisplayObject& node, float seconds, Vec2 to, int opacity,
                  Ref<engine::Action> then = engine::delay(0)) {
    using namespace engine;
    node.stopAllActions();
    node.runAction(sequence(together(moveTo(seconds, to), fadeTo(seconds, opacity)), then));
}

// For wings, the intro (id2) is their normal effect, played once.
Ref<LineModel> ModelStage::addModel(int bigStep, Call<void()> onStanding) {
    ResultEffect look = LineModel::lookOf(page_.kind().sType, MountDefine::getStepByBigStep(bigStep));
    if (page_.kind().sType == TYPE_XY && look.id2 > 0) look.id2 = look.id;
    // During a slide the old and the new figure are both on bodynode, so the counter gives each
    // its own name.
    return bodynode->add(create<LineModel>("mountshow" + std::to_string(++modelsMade_), look, onStanding));
}

bool ModelStage::showBodyIndex(int bigStep, bool slide) {
    // Without a slide the call goes through even during an intro, because place() clears isBusy_.
    if (isBusy_ && slide) return false;
    clearDoubleMount();
    // Browsing left from big step 1 asks for 0 and ends here; the figure that the finger may have
    // pulled aside returns to the middle.
    if (bigStep < 1 || bigStep > page_.kind().maxStep()) {
        slideBack();
        return false;
    }
    if (!slide || !shown_) place(bigStep);
    else if (bigStep != curShowIndex_) slideTo(bigStep);
    // Set after slideTo(), which compares the old value with the new one to choose the direction.
    curShowIndex_ = bigStep;
    showName(*name, page_.kind(), bigStep);
    updateArrowVisible(bigStep);
    updateStepViewState(bigStep);
    page_.attributes.updateAttr();
    return true;
}

void ModelStage::place(int bigStep) {
    bodynode->removeAllChildren();
    shown_ = addModel(bigStep);
    // The removed model can't be relied on to report the end of its intro any more, so the flag is
    // cleared here.
    isBusy_ = false;
    checkSpecialAction();
    playVoice(bigStep);
}

// No other figure can be selected before the intro ends.
void ModelStage::slideTo(int bigStep) {
    constexpr float time = MountDefine::FIGURE_SLIDE_TIME;
    constexpr int faintest = 5;
    // From big step 2 to 3 the side is 200: the old figure moves 200 to the left from wherever the
    // finger left it, and the new one comes from x = 200 to 0. From 3 to 2 it is the other way
    // round.
    float side = bigStep > curShowIndex_ ? slideDistance : -slideDistance;
    glide(*shown_, time, shown_->getPosition() - Vec2{side, 0}, 0, engine::removeSelf());
    shown_ = addModel(bigStep, [this] { isBusy_ = false; });
    // Only a figure with an intro blocks browsing; the callback given to addModel() ends that.
    isBusy_ = shown_->look().id2 > 0;
    standAt(*shown_, {side, 0}, faintest);
    glide(*shown_, time, {}, 255);
    playVoice(bigStep);
}

void ModelStage::slideBack() {
    if (shown_) glide(*shown_, MountDefine::FIGURE_SLIDE_TIME, {}, 255);
}

// Centres the figure. Weapons float up and down.
void ModelStage::checkSpecialAction() {
    using namespace engine;
    constexpr float height = 10;
    standAt(*bodynode, bodynode->home());
    if (page_.kind().sType != TYPE_SB && page_.kind().sType != TYPE_LW) return;
    auto floatTo = [this](float y) { return eased(Ease::sineOut, moveTo(1, bodynode->home() + Vec2{0, y})); };
    // The parent node floats, not the model, so glides of the figures on it neither stop the
    // floating nor are disturbed by it. It swings between 10 above and 10 below home.
    bodynode->runAction(repeatForever(sequence(floatTo(height), floatTo(-height))));
}

static std::string voiceOf(MountType type, int bigStep) {
    switch (type) {
    case TYPE_ZQ: return Sound::rideJiao(bigStep);
    case TYPE_LQ: return Sound::rideXiao(bigStep);
    case TYPE_LC: return "ui_chongwu_click";
    case TYPE_LW: return "ui_get_new_lingwu";
    case TYPE_XY: return "ui_lingyu_4";
    default: return "";
    }
}

void ModelStage::playVoice(int bigStep) {
    // A fresh cooldown lets the voice of a newly shown figure play at once. A mere touch goes to
    // playVoiceIfRested() and has to wait.
    voiceRest_ = Cooldown(5);
    playVoiceIfRested(bigStep);
}

void ModelStage::playVoiceIfRested(int bigStep) {
    if (!voiceRest_.take()) return;
    audioEngineManager().stopEffect(voice_);
    std::string sound = voiceOf(page_.kind().sType, bigStep);
    voice_ = sound.empty() ? 0 : audioEngineManager().playEffect(sound);
}

void ModelStage::returnLater() {
    // Each gain of blessing starts the minute again. The big step is read when the timer fires,
    // not now.
    if (returnTimer_) bodyshow->stopAction(returnTimer_);
    returnTimer_ = bodyshow->delayCall([this] { showBodyIndex(page_.line().bigStep()); }, returnTime);
}

// ---- two figures

bool ModelStage::showNextBody(int bigStep) {
    if (bigStep > page_.kind().maxStep()) return false;
    if (hideNextTimer_) bodyshow->stopAction(hideNextTimer_);
    // A further gain while the pair is shown only restarts this timer and leaves the figures as
    // they are.
    hideNextTimer_ = bodyshow->delayCall([this] {
        hideDoubleBody();
        page_.checkNewGuide();
    }, sideBySideTime);
    if (isShowNextBody_) return true;

    // The next figure has to stand beside its predecessor: for big step 4 the first must be 3,
    // even if the player has browsed elsewhere. This must precede setting isShowNextBody_, or
    // clearDoubleMount() inside would take down a pair that isn't built yet.
    if (!shown_ || curShowIndex_ != bigStep - 1) showBodyIndex(bigStep - 1, false);
    isShowNextBody_ = true;
    next_ = addModel(bigStep);
    showName(*nextName, page_.kind(), bigStep);
    updateStepViewState(bigStep);
    playVoice(bigStep);
    moveApart();
    return true;
}

void ModelStage::moveApart() {
    using namespace engine;
    constexpr Vec2 aside{besideNext, 0}, far{farRight, 0};
    // The next figure starts unseen at x = 565 and stops at 165, while the shown one goes to -165
    // and then pulses between opacity 102 and 153.
    auto comeIn = [&](DisplayObject& node, Vec2 to) {
        node.setVisible(true);
        standAt(node, to + far, 0);
        glide(node, partingTime, to, 255);
    };
    comeIn(*next_, aside);
    comeIn(*nextName, name->home() + aside);
    comeIn(*nextArrow, nextArrow->home());
    glide(*name, partingTime, name->home() - aside, fadedOpacity);
    glide(*shown_, partingTime, Vec2{} - aside, fadedOpacity,
          repeatForever(sequence(fadeTo(0.8f, 102), fadeTo(0.8f, 153))));
    turnLeft->setVisible(false);  // the two figures cover the arrows
    turnRight->setVisible(false);
    page_.makeRoomForNext(true);
}

void ModelStage::hideDoubleBody() {
    // Both the timer and a released swipe can ask for this; the flag lets only the first one act.
    if (!isShowNextBody_) return;
    isShowNextBody_ = false;
    moveTogether();
    page_.attributes.updateAttrValue(true);
    updateStepViewState(curShowIndex_);
}

void ModelStage::moveTogether() {
    constexpr Vec2 far{farRight, 0};
    // If a swipe ends the pair early, the timer is still pending.
    bodyshow->stopAction(hideNextTimer_);
    glide(*next_, partingTime, next_->getPosition() + far, 0, engine::removeSelf());
    glide(*nextName, partingTime, nextName->getPosition() + far, 0, engine::hide());
    glide(*nextArrow, partingTime, nextArrow->home() + far, 0, engine::hide());
    glide(*name, partingTime, name->home(), 255);
    glide(*shown_, partingTime, {}, 255);
    updateArrowVisible(curShowIndex_);
    page_.makeRoomForNext(false);
}

// Returns to a single figure without an animation.
void ModelStage::clearDoubleMount() {
    if (!isShowNextBody_) return;
    isShowNextBody_ = false;
    // Called for the timer, the arrows and the page's side slots. The lines below then cut its
    // glides short for the figures and the name.
    moveTogether();
    next_->removeFromParent();
    nextName->setVisible(false);
    nextArrow->setVisible(false);
    standAt(*name, name->home());
    standAt(*shown_, {});
}

// ---- browsing

void ModelStage::letSwipe() {
    swipe_.mayBegin = [this] {
        if (isBusy_) return false;
        // A touch may sound the voice even if the drag is then refused because an automatic run is
        // on.
        playVoiceIfRested(curShowIndex_);
        return !page_.stepUp.run().isOn() && shown_;
    };
    swipe_.follow = [this](float pulled) {
        if (isBusy_) return;
        // Beside a second figure the shown one rests at -165, so a pull of 40 puts it at -125;
        // alone it would be at 40.
        standAt(*shown_, {pulled - (isShowNextBody_ ? besideNext : 0), 0}, draggedOpacity);
    };
    swipe_.isFirst = [this] { return curShowIndex_ == 1; };
    swipe_.browse = [this](int by) { browse(by); };
    swipe_.slideBack = [this] { isShowNextBody_ ? hideDoubleBody() : slideBack(); };
    swipe_.watch(*bodyshow);
}

void ModelStage::browse(int by) {
    // The drag ends first, so the finger no longer moves a figure that is about to be replaced.
    swipe_.end();
    if (page_.awaitsLine()) return slideBack();
    page_.attributes.updateAttrValue(showBodyIndex(curShowIndex_ + by));
}

void ModelStage::updateArrowVisible(int bigStep) {
    turnLeft->setVisible(bigStep > 1);
    turnRight->setVisible(bigStep < page_.kind().maxStep());
}

// ---- wearing

void ModelStage::updateStepViewState(int bigStep, std::optional<int> worn) {
    constexpr int textPreview = 86013;
    const MountKind& kind = page_.kind();
    int figure = MountInfo::getModelIDByStep(kind.sType, MountDefine::getStepByBigStep(bigStep));
    // A figure ahead of the player's big step is labelled as a preview. A reached one is marked as
    // worn or offers the button, and shows neither if the line's figure can't be changed.
    bool isAhead = bigStep > page_.line().bigStep();
    bool mayBeWorn = !isAhead && kind.canChangeFigure();
    bool isWorn = figure == worn.value_or(MountInfo::getCurFunTypeFigure(kind.sType));
    previewText->setString(MountDefine::bigStepName(bigStep) + lang(textPreview));
    preview->setVisible(isAhead);
    alreadyChange->setVisible(mayBeWorn && isWorn);
    changeIcy->setVisible(mayBeWorn && !isWorn);
}

// The flag adds 1 while two figures are shown, since the labels then describe the second: with 3
// and 4 on the stage, 4.
void ModelStage::showWorn(int figure) { updateStepViewState(curShowIndex_ + isShowNextBody_, figure); }

void ModelStage::changeFigure() {
    MountType type = page_.kind().sType;
    // This only sends the request. The labels change when the page hears of the new figure and
    // calls showWorn().
    network().sendMsg(
        CS_ADVANCED_FIGURE{type, MountInfo::getModelIDByStep(type, MountDefine::getStepByBigStep(curShowIndex_))});
}
