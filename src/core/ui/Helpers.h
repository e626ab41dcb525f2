#pragma once
// What many screens do, in a line.
//     say(70549);                                      a text of the text table, in the middle of the screen
//     countdown(*this, *lblTime, info.endTime);        01:59:59 and on, until the screen hides
//     fill(*list, goods, [](Goods& row, const ShopRow& item, int number) { row.name->setString(item.name); });
//     if (!click.take()) return;                       at most one a second: Cooldown click{1};

#include "core/base/Panel.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Fill.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/utils/Clock.h"
#include "core/utils/ColorText.h"
#include "core/utils/Time.h"

// What is put into the text is shown as it stands, unless it is Markup.
template <class... Args> void say(int text, const Args&... args) { commonUI().showCenterMsg(richLang(text, args...)); }

// Shows the time left: until a moment on the server's clock, or so many seconds that the player has to read or to
// decide. Those rest while he can't see to it, as a window, a question or a show lies over it. A second call for a label
// takes the first one's place; the end is told once, and 0 stays. It stops when the screen hides or the label goes.
struct CountdownOptions {
    Call<std::string(double seconds)> text = Time::getHMSByTime;
    Call<void()> onEnd = {};
    int within = 0;  // a text of the text table, with the time as its {0}
};
void countdown(Panel& screen, Label& label, ServerTime end, CountdownOptions options = {});
void countdown(Panel& screen, Label& label, double seconds, CountdownOptions options = {});
// Tells the seconds left to him: at once, and each second down to 0, as long as the node is on the stage.
void setCountdown(DisplayObject& node, int seconds, Call<void(int left)> onTick);
// Presses a button for a player who doesn't, and tells the seconds on it: 领取(5). One that has turned to something else
// by then isn't pressed.
void pressInTime(Button& button, int seconds);
void stopCountdown(DisplayObject& node);  // any of them
std::string timeLeft(double seconds);     // 2天6小时; in the last day 06时30分05秒

// A text that players chose, such as a name: cut to the width of the label's place in the layout, with … at its end.
void showShortened(Label& label, std::string text);

// What a tap on any node does from now on, as onClick for a button: for rows, which are filled again and again.
void onTap(DisplayObject& node, Call<void()> run);
void onTapAt(DisplayObject& node, Call<void(Vec2 inWindow)> run);

// A grey button, which tells why when it is tapped: disable(*btnGet, [] { say(70549); });
void disable(Button& button, Call<void()> explain = {});
void enable(Button& button);

class Cooldown {
public:
    explicit Cooldown(double seconds) : seconds_(seconds) {}
    bool take();  // false: not yet again

private:
    double seconds_;
    std::int64_t next_ = 0;  // milliseconds on the client's clock
};
