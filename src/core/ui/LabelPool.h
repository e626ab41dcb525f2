#pragma once
// Labels for texts that appear and disappear many times a second.

#include "core/ui/Label.h"

#include <deque>

class LabelPool {
public:
    static constexpr std::size_t madeAhead = 200, maxKept = 400;

    void init();
    Ref<Label> getOneLabel();
    void returnOneLabel(Label* label);  // also detaches it, ends its listeners, and resets its colour and effects
    std::size_t size() const { return waiting_.size(); }

private:
    std::deque<Ref<Label>> waiting_;
};

LabelPool& labelPool();
