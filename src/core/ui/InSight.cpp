#include "core/ui/InSight.h"

#include "core/Platform.h"
#include "core/managers/UIManager.h"

static constexpr double secondsBetweenGlances = 0.1;

void showWhileInSight(DisplayObject& flying, DisplayObject& goal) {
    using namespace engine;
    auto look = [&flying, goal = WeakRef<DisplayObject>(&goal)] {
        flying.setVisible(goal && !uiManager().isCovered(*goal.get()));
    };
    look();
    flying.runAction(repeatForever(sequence(delay(float(secondsBetweenGlances)), call(look))));
}

// The effect is also hidden during a presentation.
void playOutsideWindows(engine::Node& show) {
    // This timer isn't the node's own, because the node's actions are paused.
    auto watch = std::make_shared<Scope>();
    auto look = [show = WeakRef<engine::Node>(&show), watch] {
        if (!show) return watch->end();
        bool isHidden = uiManager().isInAWindow() || uiManager().foreground() == Foreground::presentation;
        show->setVisible(!isHidden);
        show->pauseActions(isHidden);
    };
    timers().every(*watch, secondsBetweenGlances, look);
    look();
}
