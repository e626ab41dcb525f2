/*
 * Draws the pool's level and experience as water that rises in a vessel. The shown level_ and exp_
 * are kept apart from the pool's own values and catch up with them: begin() copies them at once,
 * while rise(), called with the time passed, adds single points. Each change ends in show(), which
 * turns the points into the height of the waves and the texts.
 */
#include "modules/swordpool/ui/PoolVessel.h"

#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"

static constexpr float windowSize = 236, waveLength = 120, waveTime = 4;
static constexpr Vec2 windowMiddle{200, 206};  // its place in the vessel

void PoolVessel::build(const Control& page) {
    bind(page, "swordpool");
    vessel->touchEnabled = false;
    auto dark = vessel->add(Image::createWithFile("night", "ui/swordpool/window.png"));
    // The order of adding is the order of drawing: the dark window, the water over it, then the
    // bronze around both.
    water_ = vessel->add(create<Control>());
    water_->setName("water");
    auto bronze = vessel->add(Image::createWithFile("bronze", "ui/swordpool/vessel.png"));
    bronze->setPosition(0, 0);

    water_->touchEnabled = false;
    water_->setContentSize({windowSize, windowSize});
    water_->setPosition(windowMiddle - Vec2{windowSize / 2, windowSize / 2});
    water_->clipToMask("ui/swordpool/window.png");
    dark->setPosition(water_->getPosition());
    dark->setColor({26, 40, 66});

    waves_ = water_->add(Image::createWithFile("waves", "ui/swordpool/water.png"));
    // Anchored at the top edge, so that the y position is the height of the crest.
    waves_->setAnchorPoint(0, 1);
}

// The waves move by one wavelength and then jump back, which can't be seen.
static void wander(DisplayObject& waves) {
    using namespace engine;
    // begin() can run again, and a second endless movement would add to the first.
    waves.stopAllActions();
    waves.runAction(repeatForever(sequence(moveBy(waveTime, {-waveLength, 0}), moveBy(0, {waveLength, 0}))));
}

void PoolVessel::begin() {
    const SwordPoolInfo& pool = kept<SwordPoolInfo>();
    level_ = std::max(0, pool.getLevel());
    exp_ = pool.getExp();
    waits_ = false;
    waves_->setPositionX(0);
    wander(*waves_);
    show();
}

bool PoolVessel::isSettled() const {
    const SwordPoolInfo& pool = kept<SwordPoolInfo>();
    // Experience counts from zero within a level, so the levels must match before the points are
    // compared.
    return level_ == std::max(0, pool.getLevel()) && exp_ >= pool.getExp();
}

void PoolVessel::refresh() {
    const SwordPoolInfo& pool = kept<SwordPoolInfo>();
    bool isAhead = level_ > pool.getLevel() || (level_ == pool.getLevel() && exp_ > pool.getExp());
    if (isAhead && !waits_) begin();  // the shown values are another player's
}

void PoolVessel::rise(double seconds) {
    constexpr double pointsPerSecond = 60;
    if (waits_ || isSettled()) return;
    // A frame of 1/30 s brings 2 points. Fractions stay in due_ for the next frame.
    due_ += seconds * pointsPerSecond;
    for (; due_ >= 1 && !isSettled(); --due_) addPoint();
    // Otherwise the rest would be added in a jump at the next gain.
    if (isSettled()) due_ = 0;
    show();
}

void PoolVessel::addPoint() {
    const SwordPoolInfo& pool = kept<SwordPoolInfo>();
    std::int64_t full = SwordPoolInfo::getSPConfig(level_)->lv_exp;
    // Passing to the next level uses up one step of its own and starts it at 0 points.
    if (level_ < pool.getLevel() && exp_ >= full) {
        ++level_;
        exp_ = 0;
    } else {
        ++exp_;
    }
}

void PoolVessel::show() {
    constexpr int textExp = 89369;
    constexpr float empty = 16, brim = windowSize + 8;  // heights of the waves' crest
    const PoolLevelRow& row = *SwordPoolInfo::getSPConfig(level_);
    bool isAtTop = level_ >= SwordPoolInfo::getMaxLv();
    float part = isAtTop ? 1 : std::clamp(float(exp_) / float(row.lv_exp), 0.f, 1.f);
    // At 50 of 100 points the crest is at 16 + 0.5 * (244 - 16) = 130.
    waves_->setPositionY(empty + part * (brim - empty));
    lblCurlevel->setString(lang(texts::level, level_));
    lblExp->setString(lang(textExp, exp_, row.lv_exp));
    lblExp->setVisible(!isAtTop);
    maxlvflag->setVisible(isAtTop);
}
