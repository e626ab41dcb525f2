/*
 * Both functions look ten times a second whether the screen is covered, and show or hide a node to
 * match.
 */
#include "core/ui/InSight.h"

#include "core/Platform.h"
#include "core/managers/UIManager.h"

static constexpr double secondsBetweenGlances = 0.1;

void showWhileInSight(DisplayObject& flying, DisplayObject& goal) {
    using namespace engine;
    // The goal may be gone before the flying node, which is then hidden.
    auto look = [&flying, goal = WeakRef<DisplayObject>(&goal)] {
        flying.setVisible(goal && !uiManager().isCovered(*goal.get()));
    };
    look();
    flying.runAction(repeatForever(sequence(delay(float(secondsBetweenGlances)), call(look))));
}

void playOutsideWindows(engine::Node& effect) {
    // This timer isn't the node's own, because the node's actions are paused.
    auto watch = std::make_shared<Scope>();
    auto look = [effect = WeakRef<engine::Node>(&effect), watch] {
        // The function shares ownership of the scope, so the timer lasts until the effect is gone
        // and then ends itself.
        if (!effect) return watch->end();
        bool isHidden = uiManager().isInAWindow() || uiManager().foreground() == Foreground::presentation;
        effect->setVisible(!isHidden);
        effect->pauseActions(isHidden);
    };
    timers().every(*watch, secondsBetweenGlances, look);
    look();
}
