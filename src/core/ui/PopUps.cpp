#include "core/ui/PopUps.h"

#include "core/Client.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/ui/Messages.h"

static constexpr double secondsBetweenLooks = 0.1, secondsAfterWindow = 0.8;

void PopUps::whenFree(std::string kind, Foreground most, Call<void()> show, double seconds) {
    add({std::move(kind), most, std::move(show), seconds, false});
}

void PopUps::whenAtPeace(std::string kind, Call<void()> show) {
    add({std::move(kind), Foreground::world, std::move(show), 0, true});
}

void PopUps::add(Waiting one) {
    auto same = std::ranges::find(waiting_, one.kind, &Waiting::kind);
    if (same != waiting_.end()) {
        same->show = std::move(one.show);
        same->most = one.most;
        return;
    }
    lookAgain();
    waiting_.push_back(std::move(one));
    showNext();
}

void PopUps::afterWindows(Call<void()> goOn) {
    if (story_.empty() && !uiManager().isInAWindow()) return goOn();
    lookAgain();
    story_.push_back(std::move(goOn));
    inWindowUntil_ = timers().now();
}

void PopUps::lookAgain() {
    if (!waiting_.empty() || !story_.empty()) return;
    clock_.end();  // what is shown now may bring the next
    timers().every(clock_, secondsBetweenLooks, [this] {
        showNext();
        goOnWithStory();
        if (waiting_.empty() && story_.empty()) clock_.end();
    });
}

void PopUps::goOnWithStory() {
    if (uiManager().isInAWindow()) inWindowUntil_ = timers().now();
    if (timers().now() < inWindowUntil_ + secondsAfterWindow) return;
    std::deque<Call<void()>> now = std::exchange(story_, {});
    for (Call<void()>& goOn : now) guarded("story", [&] { goOn(); });
}

void PopUps::clear() {
    waiting_.clear();
    story_.clear();
    clock_.end();
    forgetMsgs();
}

bool PopUps::mayShow(const Waiting& waiting) const {
    return uiManager().foreground() <= waiting.most && timers().now() >= busyUntil_ &&
           (!waiting.needsPeace || isAtPeace());
}

void PopUps::showNext() {
    auto next = std::ranges::find_if(waiting_, [this](const Waiting& waiting) { return mayShow(waiting); });
    if (next == waiting_.end()) return;
    Waiting now = std::move(*next);
    waiting_.erase(next);
    busyUntil_ = timers().now() + now.seconds;
    now.show();
}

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
    flying.runAction(repeatForever(sequence(delay(float(secondsBetweenLooks)), call(look))));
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
    timers().every(*watch, secondsBetweenLooks, look);
    look();
}
