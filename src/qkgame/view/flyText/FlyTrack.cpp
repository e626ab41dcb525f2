/*
 * Builds the path of a flying number or buff name as a chain of timed poses, then plays it back.
 * The type of the hit picks one of four paths, and random distances and times keep numbers from
 * the same spot apart. Each builder call appends a step that starts from the pose before it, so
 * their order is the order on the screen. poseAt() then finds the running step for a given time
 * and mixes its two ends.
 */
#include "core/utils/Random.h"
#include "qkgame/view/flyText/FlyTexts.h"
#include "qkgame/view/render/parts/HeadLabels.h"

#include <span>

static constexpr float faint = 51, pale = 170;

static float pixels(int min, int max) { return float(dice().between(min, max)); }
static float seconds(float min, float more) { return min + float(dice().fraction()) * more; }
static float awayFromAttacker(const FlyNumber& number) { return number.at.x < number.attacker.x ? -1 : 1; }

FlyTrack FlyTrack::of(const FlyNumber& number) {
    FlyTrack track = trackOf(number);
    if (number.isFaint) track.makeFaint();
    return track;
}

// Must run on a complete track, as later steps would otherwise copy a pose that is already
// reduced. A plain hit then starts at scale 1.7 * 0.6 = 1.02 and opacity 255 * 0.6 = 153, and ends
// at opacity 51 * 0.6 = 30.6.
void FlyTrack::makeFaint() {
    constexpr float smaller = 0.6f, paler = 0.6f;
    auto change = [](Pose& pose) {
        pose.scale = pose.scale * smaller;
        pose.opacity *= paler;
    };
    change(start_);
    for (Step& step : steps_) change(step.to);
}

FlyTrack FlyTrack::trackOf(const FlyNumber& number) {
    using namespace BattleDefine;
    const BattleHurtType type = number.hurt.hurtType;
    const Vec2 raised = number.at + Vec2{0, HeadLabels::HERO_HP_OFFSET_Y / 2};
    if (type == BATTLE_HURT_TYPE_DODGE || type == BATTLE_HURT_TYPE_JUMP_DODGE) {
        return FlyTrack({raised, {0.7f, 0.7f}}, number.pause)
            .move(0.25f, {pixels(-5, 65), pixels(45, 80)})
            .fade(1, faint);
    }
    // Tested before the critical hit, so a critical hit on the main player takes this straight
    // path too.
    if (type == BATTLE_HURT_TYPE_BLOOD || number.onMainPlayer) {
        const Vec2 overHisName = number.at + Vec2{0, HeadLabels::HURT_OFFSET_Y};
        return FlyTrack({overHisName}, number.pause).move(0.2f, {0, 30}).fade(1, faint);
    }
    return type == BATTLE_HURT_TYPE_CRIT ? critical(number) : plain(number);
}

FlyTrack FlyTrack::critical(const FlyNumber& number) {
    return FlyTrack({number.at, {2, 2}}, number.pause)
        .shrink(seconds(0.15f, 0.08f))
        .wait(0.22f)
        .move(seconds(0.15f, 0.2f), {awayFromAttacker(number) * pixels(120, 200), pixels(70, 120)})
        .fade(seconds(0.3f, 0.1f), pale);
}

FlyTrack FlyTrack::plain(const FlyNumber& number) {
    const Vec2 fromAttacker = number.at - number.attacker;
    // A target more than 80 below its attacker, and less than 300 to the right of it or anywhere
    // to the left, gets a number that first moves only sideways.
    const bool below = fromAttacker.y < 0, farBelow = fromAttacker.y < -80 && std::ceil(fromAttacker.x) < 300;
    float across = number.kind == FlySource::Player ? pixels(160, 200) : pixels(100, 135);
    float up = below ? pixels(-50, -25) : pixels(50, 100);
    return FlyTrack({number.at, {1.7f, 1.7f}}, number.pause)
        .shrink(0.3f, {awayFromAttacker(number) * across, farBelow ? 0 : up})
        .wait(0.3f)
        .fade(0.6f, faint, {0, below ? pixels(80, 130) : pixels(50, 100)});
}

FlyTrack FlyTrack::ofBuff(Vec2 actor) {
    return FlyTrack({actor - Vec2{pixels(60, 100), pixels(0, 40)}, {1.5f, 1}}, 0)
        .shrink(seconds(0.05f, 0.08f))
        .wait(0.22f)
        .fade(seconds(0.3f, 0.2f), pale, -Vec2{pixels(180, 300), pixels(70, 120)})
        .wait(seconds(0.2f, 0.1f));
}

// Steps hold absolute poses: scale and opacity carry over from the last step unless shrink() or
// fade() overwrites them. A fifth step makes at() throw.
FlyTrack& FlyTrack::move(float seconds, Vec2 by) {
    Pose to = count_ ? steps_[count_ - 1].to : start_;
    to.at += by;
    steps_.at(count_++) = {seconds, to};
    return *this;
}

FlyTrack& FlyTrack::shrink(float seconds, Vec2 by) {
    move(seconds, by);
    steps_[count_ - 1].to.scale = {1, 1};
    return *this;
}

FlyTrack& FlyTrack::fade(float seconds, float opacity, Vec2 by) {
    // Read before move() adds the step, so that a drift during the fade doesn't count.
    rest_ = count_ ? steps_[count_ - 1].to.at : start_.at;
    move(seconds, by);
    steps_[count_ - 1].to.opacity = opacity;
    return *this;
}

// During the pause the time is held at 0, which gives the start pose. For a plain hit without a
// pause, time 0.9 leaves 0.3 after the shrink and the wait; that is half of the 0.6 fade, so the
// opacity is 255 - 204 / 2 = 153.
std::optional<FlyTrack::Pose> FlyTrack::poseAt(float time) const {
    time = std::max(0.0f, time - pause_);
    const Pose* from = &start_;
    for (const Step& step : std::span(steps_).first(count_)) {
        if (time < step.seconds) {
            auto mixed = [share = time / step.seconds](auto a, auto b) { return a + (b - a) * share; };
            return Pose{mixed(from->at, step.to.at), mixed(from->scale, step.to.scale),
                        mixed(from->opacity, step.to.opacity)};
        }
        time -= step.seconds;
        from = &step.to;
    }
    return {};
}
