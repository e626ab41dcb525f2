#pragma once
// "+30" rises from a score that has grown. While one is on its way the others wait; the newest goes first.
//     ScoreGains gains_;
//     gains_.add(*txtScore, 30);

#include "core/ui/Label.h"

class ScoreGains {
public:
    void add(Label& score, std::int64_t gain);  // nothing for less than 1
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
