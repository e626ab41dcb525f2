/*
 * Passes calls for a daily activity to the feature that has added it; without one, stateOf() is
 * empty and go() refuses, else closes its notices first.
 */
#include "modules/playHall/DailyPlays.h"

#include "core/Kept.h"
#include "core/ui/Helpers.h"
#include "modules/playHall/PlayHallInfo.h"

DailyPlays& dailyPlays() { return kept<DailyPlays>(); }

std::optional<DailyPlayState> DailyPlays::stateOf(int activity) const {
    if (!actions_.contains(activity)) return {};
    return actions_.at(activity).state();
}

void DailyPlays::go(int activity) const {
    if (!actions_.contains(activity)) return refuse(LANG_FUNC_NOT_OPEN);
    kept<Openings>().markNoticeSeen(activity);
    actions_.at(activity).go();
}
