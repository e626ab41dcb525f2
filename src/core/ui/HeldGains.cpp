/*
 * Keeps a shared list of the draws that screens have registered. areGainsHeldBack() drops the dead
 * ones and asks the rest, while a timer for each draw dispatches PurseRefresh when it stops.
 */
#include "core/ui/HeldGains.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/Panel.h"
#include "core/base/Timers.h"
#include "core/ui/Purse.h"

namespace {
struct RunningDraw : Counted {
    Call<bool()> isOn;
};
struct RunningDraws {
    std::vector<Ref<RunningDraw>> all;
};
}

void holdBackGains(Panel& screen, Call<bool()> isDrawRunning) {
    constexpr double secondsPerCheck = 0.2;
    auto draw = make<RunningDraw>();
    draw->isOn = isDrawRunning;
    screen.scope().add(draw);
    kept<RunningDraws>().all.push_back(draw);
    // Not in the screen's scope: if it closes during the draw, other windows still need the event.
    timers().addTimer([draw, wasOn = false](TimerRecord& timer) mutable {
        // A dead draw counts as off without calling its isOn, which may use a screen that is gone.
        // So closing during a draw still sends the event.
        bool isOn = !draw->dead() && draw->isOn();
        if (std::exchange(wasOn, isOn) && !isOn) eventBus().dispatch(Event::PurseRefresh{});
        if (draw->dead()) timer.clear();
    }, secondsPerCheck, -1);
}

bool areGainsHeldBack() {
    std::vector<Ref<RunningDraw>>& draws = kept<RunningDraws>().all;
    std::erase_if(draws, [](const auto& draw) { return draw->dead(); });
    return std::ranges::any_of(draws, [](const auto& draw) { return draw->isOn(); });
}
