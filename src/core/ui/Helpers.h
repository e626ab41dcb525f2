#pragma once
// Short calls for what many screens do.
//     say(70549);                                      shows a text of the text table in the middle of the screen
//     if (!isOpen) return refuse(70549);               the same for a tap that does nothing, with its sound
//     countdown(*this, *lblTime, info.endTime);        counts down: 01:59:59 ..., until the screen hides
//     if (!click.take()) return;                       at most once a second: Cooldown click{1};

#include "core/base/Panel.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Fill.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/utils/Clock.h"
#include "core/utils/ColorText.h"
#include "core/utils/Time.h"

// say() escapes its arguments, unless they are Markup.
template <class... Args> void say(int text, const Args&... args) { commonUI().showCenterMsg(richLang(text, args...)); }

// Tells the player why his tap does nothing, and plays the sound of a refusal. `why` may be a text's number or rich text.
void refuse(const std::string& why, Color color = CommonUI::messageColor);
template <class... Args> void refuse(int why, const Args&... args) { refuse(richLang(why, args...)); }
// For questions that answer with a text, as whyNotFly(): nothing: it is allowed; 0: refused without a message.
inline bool isAllowedOrSay(std::optional<int> whyNot) {
    if (whyNot.value_or(0)) refuse(*whyNot);
    return !whyNot;
}

struct CountdownOptions {
    Call<std::string(double seconds)> text = Time::getHMSByTime;
    Call<void()> onEnd = {};
    int textWithTime = 0;  // number of a text with the time as its {0}; 0: none
};
// Shows the time left on a label, which stays at 0. A second call for the same label replaces the first.
// With `seconds`, it is the player's time to read or decide: it pauses while a window, a question or a presentation
// covers the screen.
void countdown(Panel& screen, Label& label, ServerTime end, CountdownOptions options = {});
void countdown(Panel& screen, Label& label, double seconds, CountdownOptions options = {});
// Calls onTick with the seconds left: at once, and then each second down to 0. It pauses while the node isn't in front.
void setCountdown(DisplayObject& node, int seconds, Call<void(int left)> onTick);
// Presses the button after these seconds, and shows them on it: 领取(5). A button that does something else by then isn't
// pressed.
void pressAfter(Button& button, int seconds);
void stopCountdown(DisplayObject& node);  // started by any function above
std::string timeLeft(double seconds);     // 2天6小时; on the last day 06小时30分05秒

// Shows a player's text. If it is too long for the label's box, it is cut, and ends with ….
void showShortened(Label& label, std::string text);

// Like a button's onClick, for any node. A second call replaces the function.
void onTap(DisplayObject& node, Call<void()> run);
void onTapAt(DisplayObject& node, Call<void(Vec2 inWindow)> run);

// Greys the button; a tap then explains why: disable(*btnGet, [] { refuse(70549); });
void disable(Button& button, Call<void()> explain = {});
void enable(Button& button);

class Cooldown {
public:
    explicit Cooldown(double seconds) : seconds_(seconds) {}
    bool take();  // false: the time isn't over yet

private:
    double seconds_;
    std::int64_t next_ = 0;  // milliseconds on the client's clock
};
