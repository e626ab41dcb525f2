/*
 * Countdowns, shortened texts, taps and refusals for screens. A node holds at most one countdown,
 * in its RunningCountdown, so starting another first stops the old one. setCountdown() counts its
 * own checks; startCountdown() asks a function for the seconds left, so it serves both a server's
 * end time and a duration that pauses.
 */
#include "core/ui/Helpers.h"

#include "core/Platform.h"
#include "core/base/TapMeaning.h"
#include "core/managers/AudioEngineManager.h"
#include "core/managers/UIManager.h"
#include "core/ui/Button.h"
#include "core/ui/TextLooks.h"
#include "platform/base/Utf8.h"

static constexpr int checksPerSecond = 4;

struct RunningCountdown {
    Ref<Counted> timer;
};

void stopCountdown(DisplayObject& node) {
    // The field is emptied before clear(), so a second call finds nothing to stop.
    if (Ref<Counted> timer = std::exchange(node.ext<RunningCountdown>().timer, nullptr)) timer->clear();
}

static Scope& scopeAround(DisplayObject& node) {
    Panel* screen = screenOf(node);
    return screen ? screen->scope() : node.lifetime();
}

void setCountdown(DisplayObject& node, int seconds, Call<void(int)> onTick) {
    if (node.dead()) return;  // the screen has closed itself while the node was filled
    stopCountdown(node);
    seconds = std::max(0, seconds);
    if (seconds > 0) {
        auto check = [&node, onTick, checksLeft = seconds * checksPerSecond]() mutable {
            // The cover test comes first, so a covered node loses no time. With 5 seconds
            // checksLeft starts at 20; the fourth counted check makes it 16, and onTick gets 4.
            if (uiManager().isCovered(node) || --checksLeft % checksPerSecond != 0) return;
            int left = checksLeft / checksPerSecond;
            // Stopped before onTick(0), or a countdown that onTick starts on this node would be
            // stopped instead.
            if (left == 0) stopCountdown(node);
            onTick(left);
        };
        Ref<TimerRecord> timer = node.addTimer(check, 1.0 / checksPerSecond);
        node.ext<RunningCountdown>().timer = timer;
        scopeAround(node).add(timer);
    }
    // Comes after the timer is stored, so that onTick can already stop it. For 0 seconds this is
    // the only call.
    onTick(seconds);
}

void pressAfter(Button& button, int seconds) {
    std::string caption = button.label() ? button.label()->getString() : "";
    setCountdown(button, seconds, [&button, caption, meant = meaningOf(button)](int left) {
        if (meaningOf(button) != meant) return stopCountdown(button);
        button.setString(left > 0 ? caption + "(" + std::to_string(left) + ")" : caption);
        if (left == 0 && button.getState() != Button::UI_BUTTON_DISABLE) button.onClick();
    });
}

static void startCountdown(Panel& screen, Label& label, Call<std::int64_t()> left, CountdownOptions options) {
    stopCountdown(label);
    Call<bool()> show = [&label, left, options] {
        std::int64_t seconds = std::max<std::int64_t>(0, left());
        std::string time = options.text(double(seconds));
        label.setString(options.textWithTime ? lang(options.textWithTime, time) : time);
        if (seconds > 0) return true;
        // Copied before the timer that holds these options is cleared. onEnd runs last, so it may
        // start a new countdown on the label.
        Call<void()> tell = options.onEnd;
        stopCountdown(label);
        if (tell) tell();
        return false;
    };
    // If the time is already over, the label shows 0, onEnd has run, and no timer is needed.
    if (!show()) return;
    auto timer = timers().addTimer([show] { show(); }, 1.0 / checksPerSecond, -1);
    label.ext<RunningCountdown>().timer = timer;
    screen.scope().add(timer);
    label.lifetime().add(timer);  // a list's row may be removed while the screen stays
}

void countdown(Panel& screen, Label& label, ServerTime end, CountdownOptions options) {
    startCountdown(screen, label, [end] { return end - gameClock().getServerTime(); }, std::move(options));
}

void countdown(Panel& screen, Label& label, double seconds, CountdownOptions options) {
    auto left = [&screen, checksLeft = int(std::ceil(seconds * checksPerSecond))]() mutable {
        // Rounds up: 2.5 seconds are 10 checks, which show 3 for checks 10 and 9, then 2 from
        // check 8 on.
        int now = (checksLeft + checksPerSecond - 1) / checksPerSecond;
        if (!uiManager().isCovered(screen)) --checksLeft;
        return now;
    };
    startCountdown(screen, label, left, std::move(options));
}

std::string timeLeft(double seconds) {
    constexpr int textDaysAndHours = 80010, textHoursToSeconds = 80011;
    Time::DHMS left = Time::getDHMSByTime(seconds);
    auto digits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    if (left.days > 0) return lang(textDaysAndHours, left.days, left.hours);
    return lang(textHoursToSeconds, digits(left.hours), digits(left.minutes), digits(int(left.seconds)));
}

// Removes the continuation bytes, whose top bits are 10, and then the lead byte: "é" (c3 a9) loses
// a9, then c3. The text must not be empty.
static void dropLastLetter(std::string& text) {
    auto continues = [&] { return (static_cast<unsigned char>(text.back()) & 0xc0) == 0x80; };  // in UTF-8
    while (text.size() > 1 && continues()) text.pop_back();
    text.pop_back();
}

void showShortened(Label& label, std::string text) {
    constexpr std::size_t maxLetters = 100;  // each step lays out the whole text again
    text = utf8::left(text, maxLetters);
    float room = recordBox(label).width;
    engine::TextStyle oneLine = label.getStyle();
    oneLine.width = oneLine.height = 0;
    engine::Text line(fonts());
    line.set(text, oneLine);
    std::string shown = text;
    // The measured width includes the "…", but text itself doesn't, so each step drops a letter of
    // the player's. If no letter fits, "…" alone is shown.
    while (line.size().width > room && !text.empty()) {
        dropLastLetter(text);
        shown = text + "…";
        line.set(shown, oneLine);
    }
    label.setString(std::move(shown));
}

void refuse(const std::string& why, Color color) {
    audioEngineManager().playEffect(Sound::REFUSED);
    commonUI().showCenterMsg(why, color);
}

void onTapAt(DisplayObject& node, Call<void(Vec2)> run) {
    struct Tap {
        bool heard = false;
        Call<void(Vec2)> run;
    };
    // The click is bound once for each node and looks up run at each tap, so a later call only
    // swaps the function.
    Tap& tap = node.ext<Tap>();
    tap.run = std::move(run);
    if (tap.heard) return;
    tap.heard = true;
    bindClickEvent(node, [&node](const TouchRecord& touch) { node.ext<Tap>().run(touch.p); });
}

void onTap(DisplayObject& node, Call<void()> run) {
    onTapAt(node, [run = std::move(run)](Vec2) { run(); });
}

void disable(Button& button, Call<void()> explain) {
    button.setState("disable");
    // Set even if explain is empty, so that an explanation from an earlier call doesn't stay.
    button.onDisableClick = [explain](Button&) {
        if (explain) explain();
    };
}

void enable(Button& button) { button.setState(Button::UI_BUTTON_NORMAL); }

bool Cooldown::take() {
    // A refused call doesn't lengthen the wait: with 1 second, a take at 5000 allows the next one
    // from 6000 on.
    if (milliseconds() < next_) return false;
    next_ = milliseconds() + std::int64_t(seconds_ * 1000);
    return true;
}
