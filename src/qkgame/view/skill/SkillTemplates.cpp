/*
 * Two building blocks for skill effects. The shake runs on its own ticker: play() draws random
 * points and each tick sets the world's offset until the points are used up. The lines of lights
 * have no ticker, so their owner has to pass the skill's clock to update() each frame.
 */
#include "qkgame/view/skill/SkillTemplates.h"

#include "core/base/Layer.h"
#include "core/utils/Random.h"
#include "qkgame/view/scene/util/SceneUtil.h"

SkillTP_Shake::SkillTP_Shake(Layer& world) : world_(&world), ticker_(make<TickingNode>()) {
    ticker_->onTick = [this](float seconds) { update(seconds); };
    world.addNode(ticker_);
}

void SkillTP_Shake::onClear() {
    stop();
    ticker_->clear();
}

void SkillTP_Shake::play(int count, float timePerPhase, int range1, int range2, Call<void()> onEnd) {
    // A request during a running shake is dropped, and its `onEnd` is never called.
    if (isPlaying_) return;
    isPlaying_ = true;
    // Size and sign are drawn separately: a range of 2 to 4 gives a shift of 2 to 4 pixels either
    // way, never one close to 0.
    auto shift = [&] { return float(dice().between(range1, range2) * (dice().between(0, 1) ? 1 : -1)); };
    points_.clear();
    for (int i = 0; i < count; ++i) points_.push_back({shift(), shift()});
    secondsPerPhase_ = timePerPhase;
    clock_ = 0;
    onEnd_ = std::move(onEnd);
    ticker_->setUpdating(true);
}

void SkillTP_Shake::stop() {
    isPlaying_ = false;
    onEnd_ = {};
    ticker_->setUpdating(false);
    if (world_) world_->setOffset({});
}

void SkillTP_Shake::update(float seconds) {
    clock_ += seconds;
    float phases = clock_ / secondsPerPhase_;
    // Each point takes three phases, so 4 points end after 12. The negated test also ends the
    // shake if `phases` isn't a number.
    if (!(phases < float(points_.size() * 3))) {
        // Copied because stop() empties onEnd_, and called last so that it can start the next
        // shake.
        Call<void()> onEnd = onEnd_;
        stop();
        return onEnd();
    }
    float within = std::fmod(phases, 3.0f);
    float swing = within < 1 ? within : within < 2 ? 3 - 2 * within : within - 3;  // from 0 to 1, to -1, and back to 0
    // At 7.5 phases, the point is 7 / 3 = 2 and `within` is 1.5, so the swing is 0, halfway to the
    // opposite side.
    world_->setOffset(SceneUtil::keepShakeOnMap(world_->getPosition(), points_[std::size_t(phases) / 3] * swing));
}

SkillTP_TriTeam::SkillTP_TriTeam(const Plan& plan, engine::Node& parent) : lightSeconds_(plan.lastTime) {
    for (const SkillConsts::WavePoint& point : plan.points) {
        members_.push_back(
            {make<SkillLight>(plan.effectId, parent, point.at, plan.scale), plan.lineDelays[std::size_t(point.line)]});
    }
    // Needs at least one point. A last delay of 0.26 and a `lastTime` of 1.5 give a total of at
    // least 1.76 seconds.
    float secondsPerLight = std::max(members_.front().light->effect().getTotalTime(), lightSeconds_.value_or(0));
    totalTime_ = std::ranges::max(plan.lineDelays) + secondsPerLight;
}

void SkillTP_TriTeam::setEffectRotation(float angle) {
    for (Member& member : members_) member.light->getNode()->setRotation(angle);
}

void SkillTP_TriTeam::update(float clock) {
    for (Member& member : members_) {
        if (clock < member.delay) continue;
        // Runs before the light starts, too: reset() leaves the faded opacity behind, and this
        // brightens the light before it shows again.
        if (lightSeconds_) member.light->setOpacity(int(255 * (1 - (clock - member.delay) / *lightSeconds_)));
        if (member.started) continue;
        member.started = true;
        if (lightSeconds_) member.light->loop();
        else member.light->playOnce();
    }
}

void SkillTP_TriTeam::reset() {
    for (Member& member : members_) {
        member.started = false;
        member.light->stop();
    }
}
