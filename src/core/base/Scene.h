#pragma once
// The root of the display tree, where touches come in. One finger at a time reaches the screens. TOUCH_CD limits how
// often it begins and moves; its end always comes. The joystick takes its finger before that; text fields listen to the
// fingers themselves.

#include "core/base/Control.h"
#include "core/base/TapGuard.h"

namespace engine {
class TouchListener;
}

class Scene : public Control {
public:
    explicit Scene(std::string name);
    std::string_view uiType() const override { return "Scene"; }

    static constexpr int TOUCH_CD = 188;  // milliseconds after a begin or move in which the next one is dropped

    bool touch(TouchRecord&) override;
    double secondsAtRest() const;               // since the player's last touch or key, or since the scene was made
    std::int64_t getTouchElipseTimeMS() const;  // secondsAtRest() in milliseconds; 0 before the first touch
    void noteKey();
    bool checkTouchIdNil();  // true: no finger is down. Otherwise the idle time starts again
    bool isTappingFast() const { return isTappingFast_; }  // the last touch began within 0.9 s of earlier input
    int touchNumber() const { return touches_; }           // counts the accepted touches
    bool fingerRests() const { return rests_; }  // while a touch is handled: the finger is still where it came down
    TapGuard& tapGuard() { return tapGuard_; }

    // From now on `hear` gets each event of the finger that is down, wherever it moves and without the pauses of
    // TOUCH_CD. False: it was lifted already.
    bool handFingerTo(Scope& scope, Call<void(const TouchRecord&)> hear);

    // Gets each touch before the screens. True: the function keeps this finger, and the screens may get another one
    // meanwhile.
    Call<bool(const TouchRecord&)> takesFinger;

protected:
    virtual void preload() {}
    virtual void start() {}
    virtual void addTouchEff(const TouchRecord&) {}  // for each finger that comes down, unless takesFinger kept it
    void onEnter() override;
    void update(float seconds) override;
    void onClear() override;

private:
    friend class Stage;
    void enter();
    bool stopsGliding(Vec2 at);

    TapGuard tapGuard_{*this};
    int touches_ = 0;
    bool isTappingFast_ = false;
    std::optional<int> touchId_;
    Vec2 beganAt_;
    Vec2 shift_;  // added to the touch, because the row that the player aimed at has moved
    bool rests_ = false;
    struct TouchCapture;
    Ref<TouchCapture> capture_;              // gets the finger's events: handFingerTo()
    std::optional<std::int64_t> beginTick_;  // time of the last accepted begin or move
    std::int64_t lastInputAt_;               // by a touch or key, in milliseconds
    Ref<engine::TouchListener> fingers_;
};
