/*
 * Edits the number in the caller's label directly, key by key, with no copy of its own. onShow()
 * stores the request and slides the keypad in; the OK key, the arrow or a tap beside the keys
 * slides it out, and then onClose runs. The maximum is enforced after each digit, the minimum only
 * on confirming. The label is held weakly, so each key looks it up again and does nothing once it
 * is gone.
 */
#include "modules/numKeyboard/ui/NumKeyboardUI.h"

#include "core/base/Stage.h"

static constexpr float ACTION_TIME = 0.2f;
static constexpr float windowEdge = 8, arrowAboveMiddle = 4;

// Text without a leading number counts as 0.
static std::int64_t numberOf(const Label& label) { return std::atoll(label.getString().c_str()); }

void NumKeyboardUI::build() {
    background->adjustTouchBox(200, 300);
    bindClickEvent(*background, [this](const TouchRecord&) { hideKeyboard(); });
    for (char digit = '0'; digit <= '9'; ++digit) {
        auto key = keyboard->getChild<Button>(std::string("btn") + digit);
        require(key, "the keypad lacks a digit");
        key->onClick = [this, digit] { press(digit); };
    }
    btnDel->onClick = [this] { erase(); };
    btnOk->onClick = arrow->onClick = [this] { confirm(); };
    arrow->setAnchorPoint(0.5f, 0.5f);
}

void NumKeyboardUI::onShow(const NumInput& input) {
    input_ = input;
    sliding_ = false;
    isUntouched_ = true;
    // Ends a slide left from an earlier showing, whose final call would otherwise still run.
    // showKeyboard() also needs the keypad hidden and sliding_ false, or it returns at once.
    keyboard->stopAllActions();
    keyboard->setVisible(false);
    Size size = keyboard->getContentSize();
    bool right = input.side == KeyboardSide::right;
    arrow->setRotation(right ? 90 : -90);
    arrow->setPosition(right ? 0 : size.width, size.height / 2 + arrowAboveMiddle);
    showKeyboard();
}

void NumKeyboardUI::showKeyboard() {
    if (sliding_ || keyboard->isVisible()) return;
    Size size = keyboard->getContentSize();
    Vec2 at = input_.at;  // kept inside the window
    // On a stage 1280 wide, a keypad 300 wide can start between 8 and 972, so 1100 becomes 972.
    // The stage must be larger than the keypad plus both edges, or the clamp's limits would cross.
    at.x = std::clamp(at.x, windowEdge, stage().width() - size.width - windowEdge);
    at.y = std::clamp(at.y, size.height / 2 + windowEdge, stage().height() - size.height / 2 - windowEdge);
    at = convertToNodeSpace(at);
    sliding_ = true;
    arrow->setVisible(false);
    keyboard->setVisible(true);
    keyboard->setOpacity(0);
    // On the right side with a distance of 150, a keypad meant for x = 500 starts at 350.
    keyboard->setPosition(at + Vec2{input_.side == KeyboardSide::right ? -input_.distance : input_.distance, 0});
    using namespace engine;
    keyboard->runAction(sequence(together(moveTo(ACTION_TIME, at), fadeIn(ACTION_TIME)), call([this] {
        sliding_ = false;
        arrow->setVisible(true);
    })));
}

void NumKeyboardUI::hideKeyboard() {
    // Ignores a second request during a slide, so onClose can't run twice.
    if (sliding_) return;
    sliding_ = true;
    arrow->setVisible(false);
    keyboard->setOpacity(255);
    using namespace engine;
    Vec2 by{input_.side == KeyboardSide::right ? -input_.distance : input_.distance, 0};
    keyboard->runAction(sequence(together(moveBy(ACTION_TIME, by), fadeOut(ACTION_TIME)), call([this] {
        keyboard->setVisible(false);
        // The callback is taken out and input_ emptied before closing, and it runs last, so it may
        // open the keypad again without its new request being wiped.
        Call<void()> closed = std::exchange(input_, {}).onClose;
        closeUI();
        if (closed) closed();
    })));
}

// ---- keys

// The first digit replaces the old number.
void NumKeyboardUI::press(char digit) {
    Label* label = input_.label.get();
    if (!label) return;
    // Cleared before the length check, so a full label still accepts the first digit.
    if (std::exchange(isUntouched_, false)) label->setString("");
    if (int(label->getString().size()) >= input_.maxLength) return;
    // A lone 0 is replaced: 0 and then 7 gives "7", not "07".
    label->setString((label->getString() == "0" ? "" : label->getString()) + digit);
    checkMax();
}

void NumKeyboardUI::erase() {
    Label* label = input_.label.get();
    if (!label) return;
    // Deleting means editing the old number, so the next digit is appended instead of replacing
    // it.
    isUntouched_ = false;
    std::string text = label->getString();
    if (!text.empty()) text.pop_back();
    label->setString(text.empty() ? "0" : text);
}

void NumKeyboardUI::confirm() {
    checkMin();
    checkMax();
    hideKeyboard();
}

// Not called while typing: with a minimum of 10, the 5 on the way to 50 would turn into 10.
void NumKeyboardUI::checkMin() {
    Label* label = input_.label.get();
    if (!label || !input_.min || numberOf(*label) >= *input_.min) return;
    label->setString(std::to_string(*input_.min));
    if (input_.onMin) input_.onMin();
}

void NumKeyboardUI::checkMax() {
    Label* label = input_.label.get();
    if (!label || !input_.max || numberOf(*label) <= *input_.max) return;
    label->setString(std::to_string(*input_.max));
    if (input_.onMax) input_.onMax();
}
