#pragma once
// Calls functions after a delay, or repeatedly, on a clock that advances with the frames. A timer that is late catches
// up with one call per frame, and skips none.

#include "platform/base/Call.h"
#include "platform/base/LiveList.h"
#include "platform/base/Scope.h"

struct TimerRecord;

// A timer's function. It may take the record, to read how many calls are left, or to end the timer.
struct TimerCall : Call<void(TimerRecord&)> {
    using Call::Call;
    TimerCall() = default;
    template <std::invocable F> TimerCall(F run) : Call([run = std::move(run)](TimerRecord&) mutable { run(); }) {}
};

struct TimerRecord : Counted {
    double interval = 0;  // seconds
    double nextCall = 0;  // on the clock
    int maxTimes = -1;    // calls left, 0 during the last one; below 0: no limit
    TimerCall func;

protected:
    void onClear() override { func = {}; }
};

class Timers {
public:
    Ref<TimerRecord> addTimer(TimerCall func, double interval, int times);  // times: more than 0, or -1
    void delTimer(const Ref<TimerRecord>& timer) {                          // harmless when it has ended
        if (timer) timer->clear();
    }

    void after(Scope& scope, double seconds, TimerCall run) { scope.add(addTimer(std::move(run), seconds, 1)); }
    void every(Scope& scope, double seconds, TimerCall run) { scope.add(addTimer(std::move(run), seconds, -1)); }

    void pass(double seconds);
    void clear();  // drops them all and sets the clock to 0
    double now() const { return now_; }
    bool empty() const { return timers_.count() == 0; }

private:
    LiveList<TimerRecord> timers_;
    double now_ = 0;
};
