/*
 * Shows a number as a row of wheels, each a column of the digits 0 to 9 behind a window one digit
 * high. setString() puts the wheels at the digits of the previous value and starts a timer; roll()
 * turns the elapsed time into ticks, and tick() moves one wheel upwards, the rightmost unsettled
 * one, until it has passed 9. The next wheel to the left begins only then, and onSettled follows
 * when the leftmost has stopped.
 */
#include "core/ui/ScrollNumLabel.h"

#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/ui/Label.h"

static constexpr ScrollNumLabel::Font FONT_CONFIG[] = {
    {"fight01", 20, 39, 0, 6, 6, 0, 0, 1.5f, 50},
    {"exp06", 42, 57, 0, 4, 4, 0, -3, 3, 100},
    {"money", 27, 39.8f, 0, 6, 6, 0, 0, 1.5f, 50},
};
static constexpr double tickSeconds = 0.02;
static constexpr int digitsOnAWheel = 10;
static constexpr const char* paintedFont = "money02";
static constexpr Size paintedDigit{31, 44};

static const ScrollNumLabel::Font& fontNamed(std::string_view name) {
    for (const ScrollNumLabel::Font& font : FONT_CONFIG) {
        if (name == font.name) return font;
    }
    // the missing space is meant: older logs have the same text
    fail(std::string(name) + "is not found in ScrollNumLabelFontDefine");
}

ScrollNumLabel::ScrollNumLabel(std::string_view font) : font_(fontNamed(font)) {}

Ref<ScrollNumLabel> createScrollNumLabel(std::string_view font, Control& parent, Vec2 at) {
    auto label = create<ScrollNumLabel>(font);
    label->setPosition(at);
    parent.addChild(label);
    return label;
}

void ScrollNumLabel::init() {
    setName("scrollNum");
    touchEnabled = false;
    numCon_ = make<Control>();
    numCon_->setName("numCon");
    numCon_->clipToBounds();
    numCon_->setPosition(font_.defaultX, font_.defaultY);
    addChild(numCon_);
}

// The digits 0 to 9 from top to bottom.
Ref<Control> ScrollNumLabel::makeWheel(std::size_t number) const {
    auto wheel = make<Control>();
    wheel->setName("num" + std::to_string(number));
    wheel->setPositionX(font_.leftMargin + float(number - 1) * (font_.width + font_.gap));
    for (int digit = 0; digit < digitsOnAWheel; ++digit) {
        auto plain =
            wheel->add(Label::createWithText(std::to_string(digit), std::to_string(digit), paintedDigit.height));
        Ref<LabelBMFont> painted = LabelBMFont::createWithLabel(*plain, paintedFont);
        painted->setAnchorPoint(0.5f, 0.5f);
        // The smaller ratio keeps the whole digit in its cell: for "fight01", 20 / 31 is 0.65 and
        // 39 / 44 is 0.89, so it is drawn at 0.65.
        painted->setScale(std::min(font_.width / paintedDigit.width, font_.height / paintedDigit.height));
        painted->setPosition(font_.width / 2, (float(digitsOnAWheel - digit) - 0.5f) * font_.height);
    }
    return wheel;
}

// The wheel's position that shows a digit: 9 is at 0 and 0 is nine cells lower, so the 7 of
// "exp06" is at (7 + 1 - 10) * 57 = -114.
float ScrollNumLabel::placeOfDigit(int digit) const { return float(digit + 1 - digitsOnAWheel) * font_.height; }
float ScrollNumLabel::getNumConContentSize() const { return float(digits_.size()) * (font_.width + font_.gap); }

void ScrollNumLabel::setString(std::int64_t value) {
    std::string before = std::to_string(value_);
    value_ = std::max<std::int64_t>(0, value);
    digits_ = std::to_string(value_);
    std::size_t count = digits_.size();

    float width = font_.leftMargin + font_.width * float(count) + font_.rightMargin;
    numCon_->setContentSize({width, font_.height});

    for (; wheels_.size() > count; wheels_.pop_back()) wheels_.back()->removeFromParent();
    while (wheels_.size() < count) {
        wheels_.push_back(makeWheel(wheels_.size() + 1));
        numCon_->addChild(wheels_.back());
    }

    // Each wheel starts at its digit of the previous value.
    before.insert(0, count, '0');
    // From 15093 to 68, "0015093" is cut to its last two digits, "93"; from 472 to 15093, zeros
    // fill the left: "00472".
    before.erase(0, before.size() - count);
    for (std::size_t i = 0; i < count; ++i) wheels_[i]->setPositionY(placeOfDigit(before[i] - '0'));
    unsettled_ = count;
    numCon_->closeTimer();
    nextTick_ = timers().now() + tickSeconds;
    numCon_->addTimer([this] { roll(); }, tickSeconds);
}

// Runs the ticks since the last frame.
void ScrollNumLabel::roll() {
    double now = timers().now();
    for (; unsettled_ > 0 && nextTick_ <= now; nextTick_ += tickSeconds) tick();
    // onSettled may have set a new number, whose wheels still need the timer.
    if (unsettled_ == 0) numCon_->closeTimer();
}

void ScrollNumLabel::tick() {
    speed_ = std::min(speed_ + font_.aSpeed, font_.maxSpeed);
    Control& wheel = *wheels_[unsettled_ - 1];
    wheel.setPositionYAdd(speed_);
    // Above 0 the wheel has turned past 9, so a wheel rolls even if its digit is unchanged.
    if (wheel.getPositionY() <= 0) return;
    --unsettled_;
    wheel.setPositionY(placeOfDigit(digits_[unsettled_] - '0') - 1);
    if (unsettled_ == 0) onSettled();
}

std::string ScrollNumLabel::inView() const {
    std::string seen;
    for (const Ref<Control>& wheel : wheels_) {
        // The inverse of placeOfDigit(); rounding absorbs the 1 pixel by which tick() stops a
        // wheel lower.
        seen += std::to_string(std::lround(wheel->getPositionY() / font_.height) + digitsOnAWheel - 1);
    }
    return seen;
}
