/*
 * Keeps a shared list of the shows that screens have registered, for areGainsKeptBack() to ask.
 */
#include "core/ui/KeptGains.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/base/Panel.h"
#include "core/base/Timers.h"
#include "core/ui/Purse.h"

namespace {
struct RunningShow : Counted {
    Call<bool()> isOn;
};
struct RunningShows {
    std::vector<Ref<RunningShow>> all;
};
}

void keepGainsBack(Panel& screen, Call<bool()> isShowOn) {
    constexpr double betweenLooks = 0.2;
    auto show = make<RunningShow>();
    show->isOn = isShowOn;
    screen.scope().add(show);
    kept<RunningShows>().all.push_back(show);
    timers().every(screen.scope(), betweenLooks, [isShowOn, wasOn = false]() mutable {
        bool isOn = isShowOn();
        // std::exchange stores the new state and returns the old one, so the event is sent once,
        // at the first look after the show ends.
        if (std::exchange(wasOn, isOn) && !isOn) eventBus().dispatch(Event::PurseRefresh{});
    });
}

bool areGainsKeptBack() {
    std::vector<Ref<RunningShow>>& shows = kept<RunningShows>().all;
    // Dead shows go first, because their isOn may use a screen that is gone.
    std::erase_if(shows, [](const auto& show) { return show->dead(); });
    return std::ranges::any_of(shows, [](const auto& show) { return show->isOn(); });
}
