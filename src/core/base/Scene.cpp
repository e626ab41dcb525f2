/*
 * Turns the fingers' events into one touch at a time for the display tree. SceneFingers passes
 * each event to Scene::touch(), where takesFinger may keep it; a begin must then get past the
 * finger already down, TOUCH_CD and the TapGuard. What follows goes to the TouchCapture if there
 * is one, or else to Control::touch(). touchId_ names the accepted finger from its begin to its
 * end, and shift_ is added to all its points.
 */
#include "core/base/Scene.h"

#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/base/TouchedAt.h"
#include "platform/engine/Input.h"

static constexpr float steadyHand = 20;  // design units; a finger that moved less counts as not moved

namespace {

struct SceneFingers final : engine::TouchListener {
    explicit SceneFingers(Scene* scene) : scene(scene) {}
    bool touchBegan(const engine::Finger& finger) override { return pass(TouchPhase::began, finger); }
    void touchMoved(const engine::Finger& finger) override { pass(TouchPhase::moved, finger); }
    void touchEnded(const engine::Finger& finger, bool cancelled) override {
        if (!cancelled) {
            pass(TouchPhase::ended, finger);
            return;
        }
        pass(TouchPhase::over, finger, cancelled);  // releases a pressed button
    }
    bool pass(TouchPhase phase, const engine::Finger& finger, bool cancelled = false) {
        TouchRecord touch{phase, finger.at, finger.id, finger.delta, cancelled};
        if (scene) scene->touch(touch);
        return true;
    }
    // Weak, so events that come after the scene is gone are dropped.
    WeakRef<Scene> scene;
};

}

struct Scene::TouchCapture : Counted {
    explicit TouchCapture(Call<void(const TouchRecord&)> run) : hear(std::move(run)) {}
    void onClear() override { hear = {}; }
    void take(Scene&, const TouchRecord&);
    Call<void(const TouchRecord&)> hear;
    bool hasTakenOver = false;
};

Scene::Scene(std::string name) : lastInputAt_(milliseconds()) {
    setName(std::move(name));
    setContentSize(stage().winSize());
}

void Scene::enter() {
    prepare();
    initLayout();
    preload();
    openTimer();
    start();
}

void Scene::onEnter() {
    // Entering again must not add a second listener, which would deliver each event twice.
    if (fingers_) return;
    fingers_ = make<SceneFingers>(this);
    input().listen(fingers_);
}

void Scene::update(float seconds) {
    tapGuard_.pass(seconds);
    Control::update(seconds);
}

void Scene::onClear() {
    if (fingers_) fingers_->clear();
    takesFinger = {};
    Control::onClear();
}

bool Scene::handFingerTo(Scope& scope, Call<void(const TouchRecord&)> hear) {
    if (!touchId_) return false;
    capture_ = make<TouchCapture>(std::move(hear));
    scope.add(capture_);
    return true;
}

// Ends the touch for the widgets that had it so far.
static void takeFromTree(Control& tree, const TouchRecord& touch) {
    TouchRecord gone{TouchPhase::out, touch.p, touch.id, {}, true};
    // The qualified call goes round Scene::touch(), which would hand the record to the capture or
    // drop it.
    tree.Control::touch(gone);
}

void Scene::TouchCapture::take(Scene& scene, const TouchRecord& touch) {
    // This was the finger's last event. The caller's own Ref keeps this object alive when capture_
    // lets go of it.
    if (!scene.touchId_) {
        scene.capture_ = nullptr;
        scene.tapGuard_.ended(false);
    }
    scene.rests_ = false;
    // The widgets lose the touch at the first event after handFingerTo(), not within that call,
    // which may come from one of them.
    if (!hasTakenOver) {
        hasTakenOver = true;
        takeFromTree(scene, touch);
    }
    hear(touch);
}

bool Scene::stopsGliding(Vec2 at) {
    for (DisplayObject* node = &touchedAt(*this, at); node; node = node->getParent()) {
        if (auto* control = dynamic_cast<Control*>(node); control && control->isGliding()) return true;
    }
    return false;
}

bool Scene::touch(TouchRecord& touch) {
    // Must come before lastInputAt_ is renewed, or the time at rest would be about 0.
    if (touch.etype == TouchPhase::began) isTappingFast_ = secondsAtRest() < TapGuard::secondsToRead;
    std::int64_t now = lastInputAt_ = milliseconds();
    // If the screens had this finger, the record goes on as its cancelled end, which releases what
    // was pressed. For another finger it stops at the comparison with touchId_.
    if (takesFinger && takesFinger(touch)) {
        touch.etype = TouchPhase::over;
        touch.cancelled = true;
    }
    if (touch.etype == TouchPhase::began) {
        addTouchEff(touch);
        if (touchId_) return false;
        bool onlyStops = stopsGliding(touch.p);  // quick swipes must all count
        // After a begin or move at 1000 ms, a begin at 1187 is dropped and one at 1188 is
        // accepted.
        if (!onlyStops && beginTick_ && now - *beginTick_ < TOUCH_CD) return false;
        beginTick_ = now;
        std::optional<Vec2> to = onlyStops ? touch.p : tapGuard_.aim(touch.p);
        if (!to) {
            tapGuard_.refused(touch.p);
            return false;
        }
        tapGuard_.began(touch.p, *to);
        shift_ = *to - touch.p;
        touch.p = *to;
        touchId_ = touch.id;
        beganAt_ = touch.p;
        ++touches_;
        return Control::touch(touch);
    }
    if (touchId_ != touch.id) return false;
    touch.p += shift_;
    if (touch.etype == TouchPhase::moved && !capture_) {
        // beginTick_ has a value here, since a begin sets it before touchId_.
        if (now - *beginTick_ < TOUCH_CD) return false;
        beginTick_ = now;
    } else if (touch.etype != TouchPhase::moved) {
        // Reset before anyone hears of the end, so that take() and the code below can tell the
        // last event by it.
        touchId_.reset();
    }
    // Both points contain shift_, so only the finger's own movement counts.
    rests_ = (touch.p - beganAt_).length() < steadyHand;
    if (Ref<TouchCapture> capture = capture_) {
        capture->take(*this, touch);
        return true;
    }
    // What was pressed is no longer the same, so the release must not count as a tap on it.
    if (touch.etype == TouchPhase::ended && tapGuard_.pressedHasChanged()) {
        touch.etype = TouchPhase::over;
        touch.cancelled = true;
    }
    if (!touchId_) tapGuard_.ended(rests_);
    bool answer = Control::touch(touch);
    rests_ = false;
    // A handler may have cleared the scene during Control::touch().
    if (touch.cancelled && !dead()) takeFromTree(*this, touch);
    return answer;
}

void Scene::noteKey() { lastInputAt_ = milliseconds(); }
double Scene::secondsAtRest() const { return double(milliseconds() - lastInputAt_) / 1000; }
std::int64_t Scene::getTouchElipseTimeMS() const { return beginTick_ ? milliseconds() - lastInputAt_ : 0; }

bool Scene::checkTouchIdNil() {
    if (!touchId_) return true;
    // Also delays the next move by TOUCH_CD, as beginTick_ is renewed too.
    beginTick_ = lastInputAt_ = milliseconds();
    return false;
}
