/*
 * Keeps the record of what a player has claimed and passes logins, midnights and deeds on to the
 * single activities. The record is reached through claimsOf, which settles a past day at the first
 * access on a new one: closeDay mails what was earned, and then the daily fields are emptied.
 * Deeds change the shared state first and send packets afterwards, so the client sees their
 * effect.
 */
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/openActivity/OpenActivityServer.h"
#include "server/Deeds.h"

namespace server {

// Mails what the player had earned when he was last online, and hasn't claimed.
static void closeDay(Player& player, WeekClaims& claims) {
    // If the player was last online on day 5 and today is day 7, `day` is 5, and the race mail
    // covers days 5 and 6, without today.
    int daysAgo = daysSince(player.game, claims.day), today = activityDay(player.game);
    int day = today - daysAgo, end = today;
    if (daysAgo >= player.game.openDay()) {  // the server has opened anew since: before, it ran on its first day only
        day = 1;
        end = 2;
        claims.kills.clear();
    }
    // These helpers are handed the record: a call of claimsOf from here would enter closeDay
    // again, as claims.day still holds the old day.
    Awards left = leftOfPayments(player, claims, day);
    std::ranges::copy(leftOfRace(player, claims, day), std::back_inserter(left));
    // Goals follow the player's own count of days, so they need the distance in days instead of
    // `day`.
    if (day <= openingWeek) std::ranges::copy(leftOfTargets(player, claims, daysAgo), std::back_inserter(left));
    std::ranges::copy(leftOfHunt(player, claims, day), std::back_inserter(left));
    mailWhatIsLeft(player, textLeftOver, textLeftOverBody, left);
    mailRacePlaces(player, day, end);
}

WeekClaims& claimsOf(Player& player) {
    WeekClaims& claims = player.get<WeekClaims>();
    bool isMerged = mergeDay(player.game) > 0;
    // A merger begins a new week with goals and a hunt of its own, so the claims that outlast a
    // day are dropped here.
    if (claims.isMerged != isMerged) {
        claims.isMerged = isMerged;
        claims.targets.clear();
        claims.kills.clear();
    }
    if (daysSince(player.game, claims.day) == 0) return claims;
    // Must come before the fields are emptied, since the mail is worked out from them. Day 0 means
    // a new record with nothing to settle.
    if (claims.day > 0) closeDay(player, claims);
    claims.day = player.game.today();
    claims.paid = 0;
    claims.isRaceAwardTaken = false;
    claims.people.clear();
    claims.groupBuy.clear();
    claims.feedback.clear();
    return claims;
}

static void tellWeek(Player& player) {
    tellRace(player);
    tellStageCounts(player);
    tellTargets(player);
    tellGroupBuy(player);
    tellKills(player);
    tellFeedback(player);
}

static void onDeed(Player& player, const Deed& deed) {
    switch (deed.what) {
    case Did::recharge:
        claimsOf(player).paid += deed.amount;
        tellGroupBuy(player);
        tellFeedback(player);
        // A recharge can also earn the second award of a stage in the race.
        return tellStageCounts(player);
    case Did::fightBoss:
        countKill(player, deed.target);
        if (operatedId(player.game, ACTIVITY_TYPE::WORLD_BOSS) != 0) tellLaterHunt(player);
        return tellKills(player);
    case Did::step: tellStageCounts(player); [[fallthrough]];
    case Did::level:
    case Did::power:
    case Did::strengthen:
    case Did::inlay:
    case Did::wave:
    case Did::arena:
    case Did::passDupKind: return tellChangedTargets(player);
    default: return;
    }
}

static const Feature openActivity("openActivity", [](Game& game) {
    game.onDeed(onDeed);
    game.onEnter(tellWeek);
    game.onNewDay(tellWeek);
    game.addCommand("merge", [](Player& player, const CommandArgs&) {
        noteMerge(player.game);
        for (Player* one : player.game.online()) sendOpenList(*one);  // the opening week's button shows again
    });
});

}
