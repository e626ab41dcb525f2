/*
 * Checks a panel's condition every 0.2 seconds and runs the closing action when it no longer
 * holds.
 */
#include "core/dialogs/Given.h"

#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/net/Network.h"

namespace {

constexpr double secondsBetweenLooks = 0.2;

struct Watch {
    Ref<TimerRecord> looks;
};

}

bool Given::holds() const { return !isSame_ || !network().isAllTold() || isSame_(); }

void closeOnceChanged(Panel& screen, Given given, Call<void()> close) {
    Ref<TimerRecord>& looks = screen.ext<Watch>().looks;
    // A panel has one watch: a new call replaces the former timer, and an empty Given just ends
    // it.
    timers().delTimer(looks);
    if (!given) return;
    if (!close) close = [&screen] { screen.closeUI(); };
    looks = timers().addTimer([given, close] {
        if (!given.holds()) close();
    }, secondsBetweenLooks, -1);
    screen.scope().add(looks);
}
