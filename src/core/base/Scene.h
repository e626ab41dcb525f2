#pragma once
// The root of what is on the stage, and where touches come in. One finger at a time reaches the tree, and no faster
// than its cool-down; the joystick takes its finger before that, and text fields hear the fingers themselves.

#include "core/base/Control.h"
#include "core/base/Haste.h"

namespace engine {
class TouchListener;
}

class Scene : public Control {
public:
    explicit Scene(std::string name);
    std::string_view uiType() const override { return "Scene"; }

    static constexpr int TOUCH_CD = 188;  // milliseconds between a begin or move and the next that counts

    bool touch(TouchRecord&) override;            // through the gate
    double secondsAtRest() const;                 // his hands': since a touch or a key, or since the scene came
    std::int64_t getTouchElipseTimeMS() const;    // the same, but 0 before the first touch
    void noteKey();                               // one was pressed
    bool checkTouchIdNil();                       // no finger is down. One that is down counts as a touch just now
    bool tapsOn() const { return tapsOn_; }       // the last finger came down without a pause after the one before
    int touchNumber() const { return touches_; }  // counts the touches that were let in: a new number, another touch
    bool fingerRests() const { return rests_; }   // the touch on its way through the tree is still where it began
    Haste& haste() { return haste_; }             // keeps hurried taps from what has just changed

    // Hands the finger that is down to somebody who came under it: each further step, and its end for sure, or its loss,
    // wherever it goes and whatever comes over the place. False: it has been lifted already.
    bool handFingerTo(Scope& scope, Call<void(const TouchRecord&)> hear);

    // Sees each finger first. One that it takes is not the tree's, or no longer, and leaves the gate to the next.
    Call<bool(const TouchRecord&)> takesFinger;

protected:
    virtual void preload() {}
    virtual void start() {}                          // it is on the stage now
    virtual void addTouchEff(const TouchRecord&) {}  // each finger that comes down, also in vain
    void onEnter() override;
    void update(float seconds) override;
    void onClear() override;

private:
    friend class Stage;
    void enter();

    Haste haste_{*this};
    int touches_ = 0;
    bool tapsOn_ = false;
    std::optional<int> touchId_;
    Vec2 beganAt_;
    Vec2 followed_;  // from where the finger is to the row that it was meant for
    bool rests_ = false;
    struct Heir;
    Ref<Heir> heir_;                         // who has been handed the finger
    std::optional<std::int64_t> beginTick_;  // of the last begin or move that counted
    std::int64_t restsSince_;                // milliseconds
    Ref<engine::TouchListener> fingers_;
};
