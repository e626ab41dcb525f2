/*
 * Checks a condition five times a second for a screen, and calls `close` when it no longer holds.
 */
#include "core/dialogs/ValidWhile.h"

#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/net/Network.h"

namespace {

constexpr double secondsBetweenChecks = 0.2;

struct Watch {
    Ref<TimerRecord> timer;
};

}

bool ValidWhile::holds() const { return !isSame_ || !network().isLoginDataComplete() || isSame_(); }

void closeOnceChanged(Panel& screen, ValidWhile validWhile, Call<void()> close) {
    Ref<TimerRecord>& timer = screen.ext<Watch>().timer;
    // Comes before the check for an empty condition, so passing an empty one just ends the earlier
    // watch.
    timers().delTimer(timer);
    if (!validWhile) return;
    if (!close) close = [&screen] { screen.closeUI(); };
    timer = timers().addTimer([validWhile, close] {
        if (!validWhile.holds()) close();
    }, secondsBetweenChecks, -1);
    screen.scope().add(timer);
}
