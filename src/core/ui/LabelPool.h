#pragma once
// Labels for texts that appear and disappear many times a second.

#include "core/ui/Label.h"

#include <deque>

class LabelPool {
public:
    static constexpr std::size_t madeAhead = 200, maxKept = 400;

    void init();
    Ref<Label> getOneLabel();
    void returnOneLabel(Label* label);  // also removes the label from its parent, and resets its looks and listeners
    std::size_t size() const { return waiting_.size(); }

private:
    std::deque<Ref<Label>> waiting_;
};

LabelPool& labelPool();
