#include "core/dialogs/Given.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/Timers.h"
#include "core/net/Network.h"

namespace {

constexpr double secondsBetweenLooks = 0.2, secondsToTell = 3;

struct Connection {
    double lostAt = -secondsToTell;  // when it was last seen to be lost; on the timers' clock
};

struct Watch {
    Ref<TimerRecord> looks;
};

}

static bool isTold() {
    double& lostAt = kept<Connection>().lostAt;
    if (!network().isEnterGame) lostAt = timers().now();
    return timers().now() >= lostAt + secondsToTell;
}

bool Given::holds() const { return !isSame_ || !isTold() || isSame_(); }

void closeUnless(Panel& screen, Given given, Call<void()> close) {
    Ref<TimerRecord>& looks = screen.ext<Watch>().looks;
    timers().delTimer(looks);
    if (!given) return;
    if (!close) close = [&screen] { screen.closeUI(); };
    looks = timers().addTimer([given, close] {
        if (!given.holds()) close();
    }, secondsBetweenLooks, -1);
    screen.scope().add(looks);
}
