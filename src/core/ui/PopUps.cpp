#include "core/ui/PopUps.h"

#include "core/Client.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/ui/Messages.h"

static constexpr double secondsBetweenLooks = 0.1;

void PopUps::whenFree(std::string kind, Foreground most, Call<void()> show, double seconds) {
    auto same = std::ranges::find(waiting_, kind, &Waiting::kind);
    if (same != waiting_.end()) {
        same->show = std::move(show);
        return;
    }
    if (waiting_.empty()) timers().every(clock_, secondsBetweenLooks, [this] { showNext(); });
    waiting_.push_back({std::move(kind), most, std::move(show), seconds});
    showNext();
}

void PopUps::clear() {
    waiting_.clear();
    clock_.end();
    forgetMsgs();
}

bool PopUps::mayShow(const Waiting& waiting) const {
    return uiManager().foreground() <= waiting.most && timers().now() >= busyUntil_;
}

void PopUps::showNext() {
    auto next = std::ranges::find_if(waiting_, [this](const Waiting& waiting) { return mayShow(waiting); });
    if (next == waiting_.end()) return;
    Waiting now = std::move(*next);
    waiting_.erase(next);
    if (waiting_.empty()) clock_.end();
    busyUntil_ = timers().now() + now.seconds;
    now.show();
}

bool isInSight(const DisplayObject& node) {
    Foreground now = uiManager().foreground();
    if (now == Foreground::world || now == Foreground::talk) return true;
    if (now == Foreground::window && node.getParent() == stage().currentScene()) return true;  // it lies over all screens
    for (Control* above = node.getParent(); above; above = above->getParent()) {
        auto* screen = dynamic_cast<Panel*>(above);
        if (screen && uiManager().isUIOnTop(*screen)) return true;
    }
    return false;
}

void showWhileInSight(DisplayObject& flying, DisplayObject& goal) {
    using namespace engine;
    auto look = [&flying, goal = WeakRef<DisplayObject>(&goal)] {
        flying.setVisible(goal && isInSight(*goal.get()));
    };
    look();
    flying.runAction(repeatForever(sequence(delay(float(secondsBetweenLooks)), call(look))));
}
