/*
 * Hands out the kept login state and server directory, and counts calendar days from the server
 * times stored in that login state.
 */
#include "modules/master/Master.h"

#include "core/Kept.h"
#include "core/utils/Time.h"
#include "modules/master/LoginState.h"

Master& master() { return kept<Master>(); }
LoginState& Master::login() { return kept<LoginState>(); }
ServerDirectory& Master::servers() { return kept<ServerDirectory>(); }

static int dayNumber(ServerTime when, ServerTime start) {
    // Both times are cut back to the start of their day, so two times on the same day give 1. With
    // only 23 hours between two midnights, (23 + 12) / 24 is still 1, which makes day 2.
    std::int64_t passed = Time::getZoreTime(when) - Time::getZoreTime(start);
    // days with a clock change are an hour shorter or longer
    return int((passed + secondsOfDay / 2) / secondsOfDay) + 1;
}

int Master::getOpenDays() { return getOpenDays(gameClock().getServerTime()); }
int Master::getOpenDays(ServerTime when) { return dayNumber(when, login().openTime); }
int Master::getMergeDays() { return login().mergeTime ? dayNumber(gameClock().getServerTime(), login().mergeTime) : 0; }
int Master::getCreatePlayerDays() {
    return login().mergeTime ? getMergeDays() : dayNumber(gameClock().getServerTime(), {login().playerCreateTime});
}
