#pragma once
// A whole number whose digits roll like a counter's wheels when a new value is set: from right to left, each wheel
// turns past 9 and stops at its new digit.

#include "core/base/Control.h"

class ScrollNumLabel : public Control {
public:
    struct Font {
        const char* name;
        float width, height, gap;  // of a digit's cell
        float leftMargin, rightMargin;
        float defaultX, defaultY;  // the position of the digits in the label
        float aSpeed, maxSpeed;    // pixels per tick: what each tick adds, and the limit
    };
    explicit ScrollNumLabel(std::string_view font);  // "fight01", "exp06" or "money"
    std::string_view uiType() const override { return "ScrollNumLabel"; }

    void setString(std::int64_t value);  // a negative value counts as 0
    Call<void()> onSettled;              // the last wheel has stopped
    float getNumConContentSize() const;  // the width of the digits, without margins
    std::string inView() const;          // the digits that are visible now

protected:
    explicit ScrollNumLabel(const Font& font) : font_(font) {}
    void init() override;

private:
    Ref<Control> makeWheel(std::size_t number) const;
    float placeOfDigit(int digit) const;
    void roll();
    void tick();

    const Font& font_;
    Ref<Control> numCon_;
    std::vector<Ref<Control>> wheels_;  // from the left
    std::string digits_;
    std::size_t unsettled_ = 0;  // the wheels before this place haven't stopped yet; the last of them turns now
    std::int64_t value_ = 0;
    float speed_ = 0;  // never reset: only the first number starts slowly
    double nextTick_ = 0;
};

Ref<ScrollNumLabel> createScrollNumLabel(std::string_view font, Control& parent, Vec2 at);
