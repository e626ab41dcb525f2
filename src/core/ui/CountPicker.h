#pragma once
// Chooses a number, with buttons for less, more and the maximum. "Less" and "more" repeat while they are held. Buttons
// that can't change the number are grey. With onLimit, "more" and the maximum are never grey.
//     CountPicker count_{[this] { showTotal(); }};      // called after each set()
//     count_.build(*btnDec, *btnAdd, *btnMax, *number, field.get());    // the number can be typed in that field
//     count_.setMax(12), count_.set(1);

#include "platform/base/Call.h"
#include "platform/base/Ref.h"

#include <cstdint>

class Button;
class Control;
class EditBox;
class Label;

class CountPicker {
public:
    explicit CountPicker(Call<void()> changed, std::int64_t min = 1)
        : changed_(std::move(changed)), min_(min), count_(min), max_(min) {}
    void build(Button& less, Button& more, Button& max, Label& number, Control* field = nullptr);

    Call<void()> onLimit = {};  // "more" is tapped or held at the maximum

    void setMax(std::int64_t max);
    std::int64_t max() const { return max_; }
    void set(std::int64_t count);  // limited to min ... max
    std::int64_t get() const { return count_; }
    void read();  // takes the typed number; the minimum if the text is empty, no change if it is invalid

private:
    void repeatWhileHeld(Button& button, int step);
    void showLimits();

    Call<void()> changed_;
    WeakRef<Button> lessButton_, moreButton_, maxButton_;
    WeakRef<Label> number_;
    WeakRef<EditBox> edit_;
    const std::int64_t min_;
    std::int64_t count_, max_;
};
