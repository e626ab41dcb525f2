/*
 * Draws the blessing as a bar that stars divide into sections, and animates its growth. Drawing
 * goes through show(), which also keeps fraction_, the point from which a run within the same step
 * goes on. Runs are actions on node, and a new run or refresh() stops the one before, along with
 * its callback. The texts that float up live apart in gains_, so stop() leaves them alone and
 * reset() removes them.
 */
#include "modules/mount/ui/BlessingBar.h"

#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "modules/mount/ui/MountContentUINew.h"

static constexpr float barRunTime = 0.4f;

// A missing row or a need of zero gives an empty section. 30 of 120 gives 0.25, and 150 of 120 is
// cut to 1.
static float fractionOf(std::int64_t lucky, const StepRow* row) {
    return row && row->prob_lucky > 0 ? std::clamp(float(lucky) / float(row->prob_lucky), 0.0f, 1.0f) : 0;
}

void BlessingBar::build() {
    bind(page_, "newMountUI");
    // show() puts the marker's x at the end of the filling, so the anchor must be its middle.
    marker->setAnchorPointInplace(0.5f, 0.5f);
    constexpr int inFront = 200;
    gains_ = create<Control>();
    gains_->setName("gains");
    page_.addChild(gains_, inFront);
    show(0, 0);
    stepNow->setString("");  // empty until the line's data arrives
    stepNext->setString("");
}

Control& BlessingBar::starNode(int number) const { return *node->getChild<Control>("star" + std::to_string(number)); }

// A section is between two stars, or between a star and an end of the bar.
float BlessingBar::getProgressBarScaleX(float fraction, int star) const {
    Rect bar = progressbar->getBoundingBox();
    auto rightOf = [](Rect box) { return box.x + box.width; };
    float from = star == 0 ? bar.x : rightOf(starNode(star).getBoundingBox());
    float to = star == MountDefine::STEP_STAR ? rightOf(bar) : starNode(star + 1).getBoundingBox().x;
    // With the bar at 100, 500 wide, and a section from 300 to 360, half of it ends at 330: the
    // share is 230 / 500 = 0.46.
    return (from + fraction * (to - from) - bar.x) / bar.width;
}

void BlessingBar::show(float fraction, int star) {
    fraction_ = fraction;
    float part = getProgressBarScaleX(fraction, star);
    Rect bar = progressbar->getBoundingBox();
    progressbar->setPercent(100 * part);
    marker->setPositionX(bar.x + part * bar.width);
}

void BlessingBar::refresh() {
    const LineState& line = page_.line();
    // A run still going would draw over the state set below.
    stop();
    bool isAtTop = line.step >= page_.kind().lastStep();
    show(isAtTop ? 1 : fractionOf(line.lucky, page_.stepRow()), line.star());
    marker->setVisible(!isAtTop);
    for (int star = 1; star <= MountDefine::STEP_STAR; ++star) starNode(star).setVisible(star <= line.star());
    updateBottomStep();
}

void BlessingBar::updateBottomStep() {
    int bigStep = page_.line().bigStep();
    bool isTop = bigStep >= page_.kind().maxStep();
    stepNow->setString(MountDefine::bigStepName(bigStep));
    if (!isTop) stepNext->setString(MountDefine::bigStepName(bigStep + 1));
    stepNext->setVisible(!isTop);
    expBg->setVisible(!isTop);
    maxStep->setVisible(isTop);
    expBg02->setVisible(isTop);
}

// ---- runs

void BlessingBar::stop() { node->stopAllActions(); }

void BlessingBar::reset() {
    stop();
    gains_->removeAllChildren();
}

void BlessingBar::runTo(float from, float to, int star, Call<void()> onEnd) {
    using namespace engine;
    stop();
    auto run = progress(barRunTime, from, to, [this, star](float fraction) { show(fraction, star); });
    node->runAction(sequence(run, call([onEnd] {
        if (onEnd) onEnd();
    })));
}

// If the blessing is lower than before, it belongs to a new step.
void BlessingBar::gain(int preLucky) {
    const LineState& line = page_.line();
    // From 30 to 80, the text says 50 and the bar runs on from fraction_. From 80 to 30, it says
    // 30 and the bar runs from 0.
    bool beginsAnew = preLucky == 0 || preLucky > line.lucky;
    floatGain(std::int64_t(line.lucky) - (beginsAnew ? 0 : preLucky));
    runTo(beginsAnew ? 0 : fraction_, fractionOf(line.lucky, page_.stepRow()), line.star());
}

void BlessingBar::runFull(const Event::MountUIStepChange& rise, Call<void()> onFull) {
    const StepRow* previous = MountInfo::getMountConfig(rise.funType, rise.step - 1);
    std::int64_t missing = previous ? std::int64_t(previous->prob_lucky) - rise.oldLucky : 0;
    // With 100 needed and 70 before, 30 are missing. If nothing is missing or the previous step
    // has no row, onFull is called at once, without a run.
    if (missing <= 0) return onFull();
    floatGain(missing);
    runTo(fraction_, 1, MountDefine::getStarByStep(previous->id), onFull);
}

void BlessingBar::floatGain(std::int64_t blessing) {
    using namespace engine;
    constexpr int textGain = 132202;
    constexpr float above = 30, rise = 50;
    auto label = Label::createWithText("gain", lang(textGain, blessing), 20, {0, 255, 0});
    label->enableStroke({0, 0, 0, 255}, 2);
    label->setAnchorPoint(0.5f, 0);
    // The marker still stands at the end of the old filling, as the callers start their run after
    // this.
    addTemporary(*gains_, label, node->convertToWorldSpace({marker->getPositionX(), above}));
    label->runAction(sequence(moveBy(0.5f, {0, rise}), delay(0.2f), removeSelf()));
}

void BlessingBar::lightStar() {
    constexpr int starEffect = 71055;
    int star = page_.line().star();
    // Stars count from 1, so 0 means that there is none to light.
    if (star == 0) return;
    starNode(star).setVisible(true);
    createAutoreleaseEffect(starNode(star), starEffect, "starEffect" + std::to_string(star))->setPositionDelta(1, -3);
    audioEngineManager().playEffect(Sound::EQUIP_STRENGTH_SCUESS);
}
