/*
 * Changes nodes over time. An action is started with begin() and then gets each frame's seconds
 * through advance(), which returns nothing while it runs and the unused seconds once it has ended.
 * Groups pass this rest on, so a chain of actions keeps exact time at any frame rate. Tweens turn
 * the time into a part from 0 to 1, bend it with an ease and set the node; the other actions wait,
 * call, or combine actions.
 */
#include "platform/engine/Action.h"

#include "platform/base/Errors.h"
#include "platform/engine/MoreActions.h"

#include <numbers>

namespace engine {

// ---- eases: easeIn() defines them; "out" is the mirror image of "in", "in-out" joins both

static float bounceOut(float t) {
    // Four parabolas that meet at height 1. The first ends at t = 1/d, where n / d² = 1; the
    // second has its lowest point, 0.75, at 1.5/d and is back at 1 at 2/d.
    constexpr float n = 7.5625f, d = 2.75f;
    auto bounce = [](float fromLowest, float lowest) { return n * fromLowest * fromLowest + lowest; };
    if (t < 1 / d) return n * t * t;
    if (t < 2 / d) return bounce(t - 1.5f / d, 0.75f);
    if (t < 2.5f / d) return bounce(t - 2.25f / d, 0.9375f);
    return bounce(t - 2.625f / d, 0.984375f);
}

// Expects the "in" form of a curve; other values fall to the default and run evenly.
static float easeIn(Ease ease, float t) {
    const float pi = std::numbers::pi_v<float>;
    switch (ease) {
    case Ease::sineIn: return 1 - std::cos(t * pi / 2);
    case Ease::quadIn: return t * t;
    case Ease::cubicIn: return t * t * t;
    // Gives about 0.001 at t = 0, not 0; eased() answers the two ends itself.
    case Ease::exponentialIn: return std::pow(2.0f, 10 * (t - 1));
    // Falls below 0 first: about -0.09 at t = 0.5.
    case Ease::backIn: return t * t * (2.70158f * t - 1.70158f);
    case Ease::bounceIn: return 1 - bounceOut(1 - t);
    case Ease::elasticIn: return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    default: return t;
    }
}

float eased(Ease ease, float t) {
    if (t <= 0 || t >= 1 || ease == Ease::linear) return std::clamp(t, 0.0f, 1.0f);
    // Linear is 0 and the curves start at 1, so number 2 gives form 1, "out", and its "in" is
    // number 1.
    const int form = (int(ease) - 1) % 3;  // Ease lists each curve as "in", "out", "in-out"
    const Ease in = Ease(int(ease) - form);
    switch (form) {
    case 0: return easeIn(in, t);
    case 1: return 1 - easeIn(in, 1 - t);
    // Each half runs the curve at double speed and half height. For quadIn, t = 0.75 gives 1 -
    // 0.25 / 2 = 0.875.
    default: return t < 0.5f ? easeIn(in, 2 * t) / 2 : 1 - easeIn(in, 2 - 2 * t) / 2;
    }
}

// ---- tweens

void Tween::begin(Node& node) {
    passed_ = 0;
    // Reads the node's state now, not when the tween is made, so a tween late in a sequence starts
    // from where the earlier ones left the node.
    set_ = start_(node);
}

// What is left of the time when an action that takes `seconds` has run for `passed`.
static std::optional<float> leftAfter(float passed, float seconds) {
    // An action that ends exactly on time has 0 seconds left, which is not the same as nothing.
    if (passed < seconds) return std::nullopt;
    return passed - seconds;
}

std::optional<float> Tween::advance(Node&, float seconds) {
    passed_ += seconds;
    const std::optional<float> left = leftAfter(passed_, seconds_);
    // Tests whether there is a rest, not its size. The last step thus sets exactly 1, and a tween
    // of 0 seconds never divides by zero.
    set_(left ? 1 : eased(ease_, passed_ / seconds_));
    return left;
}

static Vec2 positionOf(Node& node) { return node.getPosition(); }
static Vec2 scaleOf(Node& node) { return {node.getScaleX(), node.getScaleY()}; }
static float zero(Node&) { return 0; }

// Ends exactly at `to`, whatever the rounding.
template <class T> static T between(T from, T to, float part) { return part == 1 ? to : from + (to - from) * part; }
static int between(int from, int to, float part) {  // for opacity: an ease may overshoot
    return std::clamp(int(std::lround(between(float(from), float(to), part))), 0, 255);
}

// Each step adds its share, so several such tweens work on one node.
template <class Add> static Ref<Tween> adding(float seconds, Add add) {
    // `last` starts at 0 and keeps the part reached so far. Parts 0.25, 0.6 and 1 add shares of
    // 0.25, 0.35 and 0.4, together 1.
    return tween(seconds, zero,
                 [add](Node& node, float& last, float part) { add(node, part - std::exchange(last, part)); });
}

Ref<Tween> moveTo(float seconds, Vec2 to) {
    return tween(seconds, positionOf,
                 [to](Node& node, Vec2 from, float part) { node.setPosition(between(from, to, part)); });
}

Ref<Tween> moveBy(float seconds, Vec2 by) {
    return adding(seconds, [by](Node& node, float share) { node.setPosition(node.getPosition() + by * share); });
}

Ref<Tween> bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to) {
    return tween(seconds, positionOf, [=](Node& node, Vec2 from, float t) {
        float u = 1 - t;
        node.setPosition(from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
                         to * (t * t * t));
    });
}

Ref<Tween> jumpTo(float seconds, Vec2 to, float height, int jumps) {
    return tween(seconds, positionOf, [=](Node& node, Vec2 from, float part) {
        // How far the current jump has come, from 0 to 1. With 2 jumps, part 0.25 gives 0.5, the
        // top, where 4 * 0.5 * 0.5 = 1 times the height is added. At the end it is 0, so the node
        // lands on `to`.
        float arc = part * float(jumps) - std::floor(part * float(jumps));
        node.setPosition(between(from, to, part) + Vec2{0, height * 4 * arc * (1 - arc)});
    });
}

// Passes through all the points at equal times per stretch. The node's own position is not used:
// it is put on the first point at the start.
Ref<Tween> splineTo(float seconds, std::vector<Vec2> points, float tension) {
    require(!points.empty(), "a spline needs points");
    // `pull` scales the tangents: 0.5 for tension 0, and 0 for tension 1, which gives straight
    // lines.
    return tween(seconds, zero, [points = std::move(points), pull = (1 - tension) / 2](Node& node, float, float part) {
        // With 4 points, part 0.5 gives 1.5: halfway between points 1 and 2. At part 1 the stretch
        // is the last point itself and t is 0.
        int last = int(points.size()) - 1, stretch = int(std::floor(part * float(last)));
        // The ends have no neighbour on one side, so the end point stands in for it.
        auto point = [&](int further) { return points[std::size_t(std::clamp(stretch + further, 0, last))]; };
        float t = part * float(last) - float(stretch), u = 1 - t;
        Vec2 leaving = (point(1) - point(-1)) * pull, arriving = (point(2) - point(0)) * pull;
        node.setPosition(between(point(0), point(1), t * t * (3 - 2 * t)) + (leaving * u - arriving * t) * (t * u));
    });
}

Ref<Tween> scaleTo(float seconds, float x, float y) {
    return tween(seconds, scaleOf, [=](Node& node, Vec2 from, float part) {
        node.setScale(between(from.x, x, part), between(from.y, y, part));
    });
}

// Multiplies the scale found at the start. Unlike moveBy(), it sets absolute values, so two of
// these at once on one node overwrite each other.
Ref<Tween> scaleBy(float seconds, float factor) {
    return tween(seconds, scaleOf, [=](Node& node, Vec2 from, float part) {
        Vec2 scale = from * between(1.0f, factor, part);
        node.setScale(scale.x, scale.y);
    });
}

Ref<Tween> rotateTo(float seconds, float degrees) {
    return tween(seconds, [](Node& node) { return node.getRotation(); }, [=](Node& node, float from, float part) {
        // Takes the shorter way round: from 350 to 10 the remainder is 20, so it turns through 360
        // up to 370 and then sets 10.
        node.setRotation(part == 1 ? degrees : from + std::remainder(degrees - from, 360.0f) * part);
    });
}

// Turns the full amount, also more than once around: the degrees are not reduced.
Ref<Tween> rotateBy(float seconds, float degrees) {
    return adding(seconds, [=](Node& node, float share) { node.setRotation(node.getRotation() + degrees * share); });
}

Ref<Tween> fadeTo(float seconds, int opacity) {
    return tween(seconds, [](Node& node) { return int(node.getOpacity()); },
                 [=](Node& node, int from, float part) { node.setOpacity(between(from, opacity, part)); });
}

// Leaves the node alone and hands the numbers to `set`, the last one being exactly `to`.
Ref<Tween> progress(float seconds, float from, float to, Call<void(float)> set) {
    return tween(seconds, zero, [=](Node&, float, float part) { set(between(from, to, part)); });
}

// ---- the rest

namespace {

struct Wait final : Action {
    explicit Wait(float seconds) : seconds(seconds) {}
    void begin(Node&) override { passed = 0; }
    std::optional<float> advance(Node&, float more) override { return leftAfter(passed += more, seconds); }
    float seconds, passed = 0;
};

// Runs its call in advance(), not in begin(), and returns all the seconds, so the next action in a
// sequence starts in the same frame.
struct Now final : Action {
    explicit Now(Call<void(Node&)> run) : run(std::move(run)) {}
    std::optional<float> advance(Node& node, float seconds) override {
        run(node);
        return seconds;
    }
    Call<void(Node&)> run;
};

// Stops all its parts, also if a call inside one of them stops the group.
struct Group : Action {
    explicit Group(std::vector<Ref<Action>> actions) : actions(std::move(actions)) {}
    void onClear() override {
        for (auto& action : actions) action->clear();
    }
    std::vector<Ref<Action>> actions;
};

struct Sequence final : Group {
    using Group::Group;
    void begin(Node& node) override {
        at = 0;
        if (!actions.empty()) actions[0]->begin(node);
    }
    std::optional<float> advance(Node& node, float seconds) override {
        while (at < actions.size()) {
            const std::optional<float> left = actions[at]->advance(node, seconds);
            if (!left || dead()) return std::nullopt;  // a call may have stopped the sequence
            seconds = *left;
            // Begun only when its turn comes, since a tween reads its start values in begin().
            if (++at < actions.size()) actions[at]->begin(node);
        }
        return seconds;
    }
    std::size_t at = 0;
};

// Runs all its parts at once and ends with the slowest.
struct Together final : Group {
    using Group::Group;
    void begin(Node& node) override {
        left.assign(actions.size(), std::nullopt);
        for (auto& action : actions) action->begin(node);
    }
    std::optional<float> advance(Node& node, float seconds) override {
        // An empty group takes no time and returns all the seconds.
        std::optional<float> least = seconds;
        for (std::size_t i = 0; i < actions.size() && !dead(); ++i) {
            // An ended part must not be advanced again; its rest grows instead. Parts of 0.1 and
            // 0.3 seconds in frames of 0.2 have rests of 0.1 and nothing, then 0.3 and 0.1, so the
            // group ends with 0.1 left.
            if (left[i]) *left[i] += seconds;
            else left[i] = actions[i]->advance(node, seconds);
            least = std::min(least, left[i]);  // "nothing" counts as less than any number
        }
        return least;
    }
    std::vector<std::optional<float>> left;  // seconds since each action ended; nothing while it runs
};

// Begins its action again each time it ends, within the same frame if time is left: 0.25 seconds
// hold two runs of 0.1 and the start of a third.
struct Repeat final : Action {
    Repeat(Ref<Action> action, std::optional<int> times) : action(std::move(action)), times(times) {}
    void onClear() override { action->clear(); }
    void begin(Node& node) override {
        done = 0;
        action->begin(node);
    }
    std::optional<float> advance(Node& node, float seconds) override {
        for (;;) {
            const std::optional<float> left = action->advance(node, seconds);
            if (!left || dead()) return std::nullopt;
            // An empty `times` equals no number, so this is never true when repeating forever.
            if (++done == times) return left;
            action->begin(node);
            // Without this, an action that uses no time would keep the loop going forever.
            if (*left <= 0 || *left >= seconds)
                return std::nullopt;  // an action that takes no time runs once per frame
            seconds = *left;
        }
    }
    Ref<Action> action;
    std::optional<int> times;  // nothing: forever
    int done = 0;
};

}  // namespace

Ref<Action> delay(float seconds) { return make<Wait>(seconds); }
Ref<Action> call(Call<void()> run) {
    return make<Now>([run](Node&) { run(); });
}
Ref<Action> show() {
    return make<Now>([](Node& node) { node.setVisible(true); });
}
Ref<Action> hide() {
    return make<Now>([](Node& node) { node.setVisible(false); });
}
Ref<Action> removeSelf() {
    return make<Now>([](Node& node) { node.clear(); });
}
Ref<Action> sequence(std::vector<Ref<Action>> actions) { return make<Sequence>(std::move(actions)); }
Ref<Action> together(std::vector<Ref<Action>> actions) { return make<Together>(std::move(actions)); }
Ref<Action> repeat(Ref<Action> action, int times) {
    // For 0 or fewer times, a wait of 0 seconds stands in: it ends at its first advance() and
    // passes on all the time.
    return times > 0 ? Ref<Action>(make<Repeat>(std::move(action), times)) : delay(0);
}
Ref<Action> repeatForever(Ref<Action> action) { return make<Repeat>(std::move(action), std::nullopt); }

}  // namespace engine
