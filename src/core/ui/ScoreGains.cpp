/*
 * Queues gains and lets one label at a time rise beside the score. add() puts a gain in the shared
 * state, and fly() takes one out and calls itself again from the end of its animation until none
 * is waiting.
 */
#include "core/ui/ScoreGains.h"

#include "core/base/Control.h"
#include "platform/engine/Action.h"

static constexpr Color gainColor{55, 198, 102};
static constexpr float gainSize = 18, gainRise = 18, gainInSeconds = 0.1f, gainHoldSeconds = 0.3f,
                       gainOutSeconds = 0.1f;

void ScoreGains::add(Label& score, std::int64_t gain) {
    if (gain <= 0) return;
    state_->waiting.push_back(gain);
    fly(state_, WeakRef<Label>(&score));
}

void ScoreGains::fly(const std::shared_ptr<State>& state, const WeakRef<Label>& score) {
    using namespace engine;
    if (state->isFlying || state->waiting.empty() || !score) return;
    state->isFlying = true;
    auto tip = score->getParent()->add(make<Label>());
    tip->setName("gain" + std::to_string(++state->number));  // the previous label may still exist
    tip->setFontSize(gainSize);
    tip->setFontColor(gainColor);
    tip->setString("+" + std::to_string(state->waiting.back()));
    state->waiting.pop_back();
    tip->setAnchorPoint({1, 0});
    tip->setPosition(score->getPosition() + Vec2{score->getContentSize().width, 0});
    tip->setOpacity(0);
    tip->runAction(moveBy(gainInSeconds, {0, gainRise}));
    tip->runAction(sequence(fadeIn(gainInSeconds), delay(gainHoldSeconds), fadeOut(gainOutSeconds),
                            call([state, score] {
        // Must come before fly(), which returns at once while the flag is set. A score that is
        // gone also ends the chain there.
        state->isFlying = false;
        fly(state, score);
    }),
                            removeSelf()));
}
