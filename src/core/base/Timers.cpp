/*
 * Keeps timers on a clock that pass() advances, calling those that are due and dropping cleared
 * ones.
 */
#include "core/base/Timers.h"

#include "platform/base/Errors.h"

Ref<TimerRecord> Timers::addTimer(TimerCall func, double interval, int times) {
    bool isOnceSoon = interval >= 0 && times == 1;
    // Interval 0 would make a repeating timer due at every pass, so only a single call may have
    // it.
    require(isOnceSoon || (interval > 0 && (times > 0 || times == -1)),
            "a timer needs an interval and a number of calls");
    auto timer = make<TimerRecord>();
    timer->interval = interval;
    timer->nextCall = now_ + interval;
    timer->maxTimes = times;
    timer->func = std::move(func);
    timers_.add(timer);
    return timer;
}

void Timers::pass(double seconds) {
    now_ += seconds;
    timers_.each([&](TimerRecord& timer) {
        if (timer.maxTimes != 0 && timer.nextCall <= now_) {
            // Counts from the due time, not from now_: with interval 1, a first pass of 3.5 leaves
            // 2, still due next pass.
            timer.nextCall += timer.interval;
            --timer.maxTimes;
            guarded("timer", [&] { timer.func(timer); });
        }
        if (timer.maxTimes == 0) timer.clear();
        return !timer.dead();
    });
}

void Timers::clear() {
    timers_.each([](TimerRecord& timer) { timer.clear(); });
    timers_.clear();
    now_ = 0;
}
