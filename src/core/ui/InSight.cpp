#include "core/ui/InSight.h"

#include "core/Platform.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/managers/UIManager.h"

static constexpr double secondsBetweenGlances = 0.1;

bool isInSight(const DisplayObject& node) {
    Foreground now = uiManager().foreground();
    if (now == Foreground::world || now == Foreground::talk) return true;
    if (now == Foreground::window && node.getParent() == stage().currentScene())
        return true;  // it lies over all screens
    for (Control* above = node.getParent(); above; above = above->getParent()) {
        auto* screen = dynamic_cast<Panel*>(above);
        if (screen && uiManager().isUIOnTop(*screen)) return true;
    }
    return false;
}

void showWhileInSight(DisplayObject& flying, DisplayObject& goal) {
    using namespace engine;
    auto look = [&flying, goal = WeakRef<DisplayObject>(&goal)] { flying.setVisible(goal && isInSight(*goal.get())); };
    look();
    flying.runAction(repeatForever(sequence(delay(float(secondsBetweenGlances)), call(look))));
}

// Nor does it lie over a show.
void playOutsideWindows(engine::Node& show) {
    // Its own actions stand still, so somebody else has to look.
    auto watch = std::make_shared<Scope>();
    auto look = [show = WeakRef<engine::Node>(&show), watch] {
        if (!show) return watch->end();
        bool isHidden = uiManager().isInAWindow() || uiManager().foreground() == Foreground::show;
        show->setVisible(!isHidden);
        show->pauseActions(isHidden);
    };
    timers().every(*watch, secondsBetweenGlances, look);
    look();
}
