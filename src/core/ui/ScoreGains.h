#pragma once
// Shows gains that rise from a score, such as "+30". They come one after the other, the newest first.

#include "core/ui/Label.h"

class ScoreGains {
public:
    void add(Label& score, std::int64_t gain);
    void clear() { state_ = std::make_shared<State>(); }

private:
    struct State {
        std::vector<std::int64_t> waiting;
        bool isFlying = false;
        int number = 0;
    };
    static void fly(const std::shared_ptr<State>& state, const WeakRef<Label>& score);
    std::shared_ptr<State> state_ = std::make_shared<State>();
};
