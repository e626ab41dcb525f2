/*
 * Compares a value with its first state every 0.2 seconds, and calls `close` once they differ.
 */
#include "core/dialogs/ValidWhileSame.h"

#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/net/Network.h"

namespace {

constexpr double secondsBetweenChecks = 0.2;

struct Watch {
    Ref<TimerRecord> timer;
};

}

bool ValidWhileSame::holds() const { return !isSame_ || !network().isLoginDataComplete() || isSame_(); }

void closeOnceChanged(Panel& screen, ValidWhileSame validWhileSame, Call<void()> close) {
    Ref<TimerRecord>& timer = screen.ext<Watch>().timer;
    timers().delTimer(timer);
    if (!validWhileSame) return;
    if (!close) close = [&screen] { screen.closeUI(); };
    timer = timers().addTimer([validWhileSame, close] {
        if (!validWhileSame.holds()) close();
    }, secondsBetweenChecks, -1);
    // Ends the timer with the screen, which the default `close` holds only by reference.
    screen.scope().add(timer);
}
