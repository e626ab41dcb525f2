#pragma once
// Changes a node over time. Actions advance while their node is part of the running scene. stopAction() or the node's
// clear() ends them for good.
//     node.runAction(sequence(delay(0.5), eased(Ease::backOut, scaleTo(0.2, 1)), call([] { ... })));
// An action belongs to one node at a time.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

#include <optional>
#include <vector>

namespace engine {

class Node;

enum class Ease {
    linear,
    sineIn,
    sineOut,
    sineInOut,
    quadIn,
    quadOut,
    quadInOut,
    cubicIn,
    cubicOut,
    cubicInOut,
    exponentialIn,
    exponentialOut,
    exponentialInOut,
    backIn,
    backOut,
    backInOut,
    bounceIn,
    bounceOut,
    bounceInOut,
    elasticIn,
    elasticOut,
    elasticInOut,
};
float eased(Ease, float part);  // 0 stays 0 and 1 stays 1

class Action : public Counted {
public:
    virtual void begin(Node&) {}  // called again at each repetition
    // Returns nothing while the action runs. When it ends: the part of `seconds` left for the next action.
    virtual std::optional<float> advance(Node&, float seconds) = 0;

private:
    friend class Node;
    long startFrame_ = 0;
    bool begun_ = false;
};

class Tween : public Action {
public:
    using Setter = Call<void(float part)>;
    using Start = Call<Setter(Node&)>;  // reads the node's state, and returns the function that changes it

    Tween(float seconds, Start start) : seconds_(seconds), start_(std::move(start)) {}
    void setEase(Ease ease) { ease_ = ease; }
    void begin(Node&) override;
    std::optional<float> advance(Node&, float seconds) override;

private:
    float seconds_, passed_ = 0;
    Ease ease_ = Ease::linear;
    Start start_;
    Setter set_;
};

inline Ref<Tween> eased(Ease ease, Ref<Tween> tween) {
    tween->setEase(ease);
    return tween;
}

Ref<Tween> moveTo(float seconds, Vec2 to);
Ref<Tween> moveBy(float seconds, Vec2 by);  // several at once add up
Ref<Tween> bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to);
Ref<Tween> scaleTo(float seconds, float x, float y);
inline Ref<Tween> scaleTo(float seconds, float both) { return scaleTo(seconds, both, both); }
Ref<Tween> rotateTo(float seconds, float degrees);  // the shorter way round
Ref<Tween> rotateBy(float seconds, float degrees);
Ref<Tween> fadeTo(float seconds, int opacity);
inline Ref<Tween> fadeIn(float seconds) { return fadeTo(seconds, 255); }
inline Ref<Tween> fadeOut(float seconds) { return fadeTo(seconds, 0); }
Ref<Tween> progress(float seconds, float from, float to, Call<void(float value)> set);

Ref<Action> delay(float seconds);
Ref<Action> call(Call<void()> run);
Ref<Action> show();
Ref<Action> hide();
Ref<Action> removeSelf();  // clears the node

Ref<Action> sequence(std::vector<Ref<Action>> actions);
Ref<Action> together(std::vector<Ref<Action>> actions);
Ref<Action> repeat(Ref<Action> action, int times);
Ref<Action> repeatForever(Ref<Action> action);
template <class... Rest> Ref<Action> sequence(Ref<Action> first, Rest... rest) {
    return sequence(std::vector<Ref<Action>>{first, rest...});
}
template <class... Rest> Ref<Action> together(Ref<Action> first, Rest... rest) {
    return together(std::vector<Ref<Action>>{first, rest...});
}

}  // namespace engine
