#include "core/ui/Helpers.h"

#include "core/Platform.h"

struct RunningCountdown { Ref<Counted> timer; };

void countdown(Panel& screen, Label& label, ServerTime end, CountdownOptions options) {
    RunningCountdown& running = label.ext<RunningCountdown>();
    if (running.timer) std::exchange(running.timer, nullptr)->clear();
    auto left = [end] { return std::max<std::int64_t>(0, end - gameClock().getServerTime()); };
    label.setString(options.text(double(left())));
    if (left() == 0) {
        if (options.onEnd) options.onEnd();
        return;
    }
    auto timer = timers().addTimer([&label, left, options] {
        label.setString(options.text(double(left())));
        if (left() > 0) return;
        Ref<Counted> done = std::exchange(label.ext<RunningCountdown>().timer, nullptr);
        Call<void()> tell = options.onEnd;
        if (done) done->clear();
        if (tell) tell();
    }, 0.2, -1);
    running.timer = timer;
    screen.scope().add(timer);
}

bool Cooldown::take() {
    if (milliseconds() < next_) return false;
    next_ = milliseconds() + std::int64_t(seconds_ * 1000);
    return true;
}
