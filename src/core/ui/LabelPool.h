#pragma once
// Labels for texts that come and go many times a second: names and damage over the world's figures.

#include "core/ui/Label.h"

#include <deque>

class LabelPool {
public:
    static constexpr std::size_t madeAhead = 200, maxKept = 400;

    void init();                        // makes so many more ahead
    Ref<Label> getOneLabel();           // the one that has waited longest, or a new one
    void returnOneLabel(Label* label);  // leaves its parent: white, without effects or listeners
    std::size_t size() const { return waiting_.size(); }

private:
    std::deque<Ref<Label>> waiting_;
};

LabelPool& labelPool();
