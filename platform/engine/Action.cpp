#include "platform/engine/Action.h"

#include "platform/engine/Node.h"

#include <numbers>

namespace engine {

// ---- eases: each is told for the way in; out is its mirror, in-out both halves

static float bounceOut(float t) {
    const float n = 7.5625f, d = 2.75f;
    if (t < 1 / d) return n * t * t;
    if (t < 2 / d) return t -= 1.5f / d, n * t * t + 0.75f;
    if (t < 2.5f / d) return t -= 2.25f / d, n * t * t + 0.9375f;
    return t -= 2.625f / d, n * t * t + 0.984375f;
}

static float easeIn(int kind, float t) {
    const float pi = std::numbers::pi_v<float>;
    switch (kind) {
    case 0: return 1 - std::cos(t * pi / 2);
    case 1: return t * t;
    case 2: return t * t * t;
    case 3: return std::pow(2.0f, 10 * (t - 1));
    case 4: return t * t * (2.70158f * t - 1.70158f);
    case 5: return 1 - bounceOut(1 - t);
    default: return -std::pow(2.0f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
    }
}

float eased(Ease ease, float t) {
    if (t <= 0 || t >= 1 || ease == Ease::linear) return std::clamp(t, 0.0f, 1.0f);
    int kind = (int(ease) - 1) / 3;
    switch ((int(ease) - 1) % 3) {
    case 0: return easeIn(kind, t);
    case 1: return 1 - easeIn(kind, 1 - t);
    default: return t < 0.5f ? easeIn(kind, 2 * t) / 2 : 1 - easeIn(kind, 2 - 2 * t) / 2;
    }
}

// ---- tweens

void Tween::begin(Node& node) {
    passed_ = 0;
    set_ = start_(node);
}

float Tween::advance(Node&, float seconds) {
    passed_ += seconds;
    bool done = passed_ >= seconds_;
    set_(done ? 1 : eased(ease_, passed_ / seconds_));
    return done ? passed_ - seconds_ : -1;
}

template <class Start> static Ref<Tween> tween(float seconds, Start start) { return make<Tween>(seconds, std::move(start)); }

// A change by a given amount: each step adds its share, so several such tweens work on one node.
template <class Add> static Ref<Tween> adding(float seconds, Add add) {
    return tween(seconds, [add](Node& node) -> Tween::Setter {
        return [&node, add, last = 0.0f](float part) mutable { add(node, part - std::exchange(last, part)); };
    });
}

static float between(float from, float to, float part) { return from + (to - from) * part; }

Ref<Tween> moveTo(float seconds, Vec2 to) {
    return tween(seconds, [to](Node& node) -> Tween::Setter {
        return [&node, to, from = node.getPosition()](float part) { node.setPosition(part == 1 ? to : from + (to - from) * part); };
    });
}

Ref<Tween> moveBy(float seconds, Vec2 by) {
    return adding(seconds, [by](Node& node, float share) { node.setPosition(node.getPosition() + by * share); });
}

Ref<Tween> bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 to) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        return [=, &node, from = node.getPosition()](float t) {
            float u = 1 - t;
            node.setPosition(from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + to * (t * t * t));
        };
    });
}

Ref<Tween> scaleTo(float seconds, float x, float y) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        return [=, &node, fromX = node.getScaleX(), fromY = node.getScaleY()](float part) {
            node.setScale(between(fromX, x, part), between(fromY, y, part));
        };
    });
}

Ref<Tween> rotateTo(float seconds, float degrees) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        float from = node.getRotation(), way = std::remainder(degrees - from, 360.0f);
        return [=, &node](float part) { node.setRotation(part == 1 ? degrees : from + way * part); };
    });
}

Ref<Tween> rotateBy(float seconds, float degrees) {
    return adding(seconds, [=](Node& node, float share) { node.setRotation(node.getRotation() + degrees * share); });
}

Ref<Tween> fadeTo(float seconds, int opacity) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        return [=, &node, from = node.getOpacity()](float part) {
            node.setOpacity(int(std::lround(between(from, float(opacity), part))));
        };
    });
}

Ref<Tween> tintTo(float seconds, Color to) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        return [=, &node, from = node.getColor()](float part) {
            auto mix = [&](int a, int b) { return std::uint8_t(std::lround(between(float(a), float(b), part))); };
            node.setColor({mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)});
        };
    });
}

Ref<Tween> blink(float seconds, int times) {
    return tween(seconds, [=](Node& node) -> Tween::Setter {
        return [=, &node, before = node.isVisible()](float part) {
            float phase = part * float(times);
            node.setVisible(part == 1 ? before : phase - std::floor(phase) > 0.5f);
        };
    });
}

Ref<Tween> progress(float seconds, float from, float to, Call<void(float)> set) {
    return tween(seconds, [=](Node&) -> Tween::Setter { return [=](float part) { set(between(from, to, part)); }; });
}

// ---- the rest

namespace {

struct Wait final : Action {
    explicit Wait(float seconds) : seconds(seconds) {}
    void begin(Node&) override { passed = 0; }
    float advance(Node&, float more) override {
        passed += more;
        return passed >= seconds ? passed - seconds : -1;
    }
    float seconds, passed = 0;
};

struct Now final : Action {
    explicit Now(Call<void(Node&)> run) : run(std::move(run)) {}
    float advance(Node& node, float seconds) override {
        run(node);
        return seconds;
    }
    Call<void(Node&)> run;
};

struct Sequence final : Action {
    explicit Sequence(std::vector<Ref<Action>> actions) : actions(std::move(actions)) {}
    void begin(Node& node) override {
        at = 0;
        if (!actions.empty()) actions[0]->begin(node);
    }
    float advance(Node& node, float seconds) override {
        while (at < actions.size()) {
            seconds = actions[at]->advance(node, seconds);
            if (seconds < 0 || dead()) return -1;           // a call may have stopped the whole
            if (++at < actions.size()) actions[at]->begin(node);
        }
        return seconds;
    }
    std::vector<Ref<Action>> actions;
    std::size_t at = 0;
};

struct Together final : Action {
    explicit Together(std::vector<Ref<Action>> actions) : actions(std::move(actions)) {}
    void begin(Node& node) override {
        left.assign(actions.size(), -1);
        for (auto& action : actions) action->begin(node);
    }
    float advance(Node& node, float seconds) override {
        float least = seconds;
        for (std::size_t i = 0; i < actions.size() && !dead(); ++i) {
            if (left[i] < 0) left[i] = actions[i]->advance(node, seconds);
            else left[i] += seconds;
            least = std::min(least, left[i]);
        }
        return least;
    }
    std::vector<Ref<Action>> actions;
    std::vector<float> left;                                // since each one ended
};

struct Repeat final : Action {
    Repeat(Ref<Action> action, int times) : action(std::move(action)), times(times) {}
    void begin(Node& node) override {
        done = 0;
        action->begin(node);
    }
    float advance(Node& node, float seconds) override {
        for (;;) {
            float left = action->advance(node, seconds);
            if (left < 0 || dead()) return -1;
            if (++done == times) return left;
            action->begin(node);
            if (left <= 0 || left >= seconds) return -1;    // one that takes no time runs once a frame
            seconds = left;
        }
    }
    Ref<Action> action;
    int times, done = 0;
};

} // namespace

Ref<Action> delay(float seconds) { return make<Wait>(seconds); }
Ref<Action> call(Call<void()> run) { return make<Now>([run](Node&) { run(); }); }
Ref<Action> show() { return make<Now>([](Node& node) { node.setVisible(true); }); }
Ref<Action> hide() { return make<Now>([](Node& node) { node.setVisible(false); }); }
Ref<Action> removeSelf() { return make<Now>([](Node& node) { node.clear(); }); }
Ref<Action> sequence(std::vector<Ref<Action>> actions) { return make<Sequence>(std::move(actions)); }
Ref<Action> together(std::vector<Ref<Action>> actions) { return make<Together>(std::move(actions)); }
Ref<Action> repeat(Ref<Action> action, int times) { return make<Repeat>(std::move(action), times); }
Ref<Action> repeatForever(Ref<Action> action) { return make<Repeat>(std::move(action), 0); }

} // namespace engine
