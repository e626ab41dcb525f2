/*
 * Keeps a number between min_ and max_ and shows it in a label and, if there is one, a text field.
 * Taps, held buttons and typed numbers lead to set(), which clamps the number, greys the buttons,
 * rewrites the texts and calls changed_. An emptied field is the exception: read() then takes the
 * minimum without rewriting the text. The widgets from build() are held weakly and checked before
 * use.
 */
#include "core/ui/CountPicker.h"

#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "platform/base/Number.h"

static constexpr float holdSeconds = 0.5f, eachSeconds = 0.1f;
static constexpr int maxCharacters = 20;

void CountPicker::build(Button& less, Button& more, Button& max, Label& number, Control* field) {
    lessButton_ = &less;
    moreButton_ = &more;
    maxButton_ = &max;
    number_ = &number;
    if (field) {
        edit_ = commonUI().createEditBox(*field, maxCharacters, [this] { read(); }, &number).get();
        // Leaving writes the number back, so a field left empty shows the minimum.
        edit_->onLeave = [this] { set(count_); };
    }
    repeatWhileHeld(less, -1);
    repeatWhileHeld(more, 1);
    max.onClick = [this] { set(max_); };
}

void CountPicker::repeatWhileHeld(Button& button, int step) {
    using namespace engine;
    Ref<Action> none;
    button.on<Event::TouchEvent>([this, &button, step, holding = none](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::moved || phase == TouchPhase::over) return;
        button.stopAction(std::exchange(holding, nullptr));
        if (phase != TouchPhase::began || button.getState() == "disable") return;
        // Already at the maximum: one report and no repeat. If a hold reaches it, the repeated
        // step below reports it, once for each press.
        if (step > 0 && count_ == max_ && onLimit) return onLimit();
        auto count = call([this, step, isTold = false]() mutable {
            if (step < 0 || count_ < max_) set(count_ + step);
            else if (onLimit && !std::exchange(isTold, true)) onLimit();
        });
        // From 1, a press gives 2 at once, 3 after about 0.5 seconds and 4 after 0.6.
        holding = button.runAction(sequence(delay(holdSeconds), repeatForever(sequence(count, delay(eachSeconds)))));
        set(count_ + step);
    });
}

static void allow(WeakRef<Button>& button, bool isOfUse) {
    if (button) button->setState(isOfUse ? Button::UI_BUTTON_NORMAL : Button::UI_BUTTON_DISABLE);
}

void CountPicker::showLimits() {
    allow(lessButton_, count_ > min_);
    for (auto* button : {&moreButton_, &maxButton_}) allow(*button, count_ < max_ || onLimit);
}

void CountPicker::setMax(std::int64_t max) {
    max_ = max < min_ ? min_ : max;
    showLimits();
}

void CountPicker::set(std::int64_t count) {
    count_ = std::clamp<std::int64_t>(count, min_, max_);
    showLimits();
    // setText() doesn't call onChange, so this can't lead back to read().
    if (edit_) edit_->setText(std::to_string(count_));
    if (number_) number_->setString(std::to_string(count_));
    changed_();
}

void CountPicker::read() {
    if (!number_) return;
    const std::string& text = number_->getString();
    if (text.empty()) {  // the field stays empty until the player types a number or leaves it
        count_ = min_;
        showLimits();
        return changed_();
    }
    set(numberIn<std::int64_t>(text).value_or(count_));
}
