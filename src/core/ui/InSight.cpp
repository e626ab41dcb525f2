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

// It is hidden during a presentation, too.
void playOutsideWindows(engine::Node& show) {
    // A timer outside the node, as the node's own actions are paused.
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
