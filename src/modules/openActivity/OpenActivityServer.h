#pragma once
// Bots advance and recharge over the day, so that players have rivals.

#include "config/AwardRow.h"
#include "config/OpenActivityRow.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/OpenActivityProtocol.h"
#include "protocol/OperateActivityProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"

namespace server {

inline constexpr int textLeftOver = 50147001, textLeftOverBody = 50147002;  // the mail with unclaimed awards

// The awards that the player has claimed: goals and the hunt until a merger, the rest for a day.
struct WeekClaims {
    bool isMerged = false;  // this is the week after a merge of servers
    std::vector<int> targets, kills;
    std::int64_t day = 0, paid = 0;  // the player's last day online, and what he recharged on it
    bool isRaceAwardTaken = false;
    std::vector<int> people, groupBuy, feedback;  // taken awards. people: for steps that enough players have reached
    RECORD(isMerged, targets, kills, day, paid, isRaceAwardTaken, people, groupBuy, feedback)
};

WeekClaims& claimsOf(Player&);
inline OpeningWeek openingWeekOf(Game& game) { return OpeningWeek(mergeDay(game) > 0); }
inline bool isTaken(const std::vector<int>& taken, int id) { return contains(taken, id); }
inline RewardState stateOf(const std::vector<int>& taken, int id, bool isReached) {
    return isTaken(taken, id) ? REWARD_STATE_GOT : isReached ? REWARD_STATE_GET : REWARD_STATE_NO;
}

// ---- the bots who recharge

inline constexpr int rechargerCount = 36;
inline double shareOfDay(const Game& game) { return double(game.now() - game.dayStart()) / double(secondsOfDay); }

// ---- payments

void tellGroupBuy(Player&);
void tellFeedback(Player&);
Awards leftOfPayments(Player&, const WeekClaims&, int day);

// ---- race, goals, hunts

void tellRace(Player&);
Awards leftOfRace(Player&, const WeekClaims&, int day);
void mailRacePlaces(Player&, int since, int end);  // the awards for the days from `since` on, without `end`
void tellStageCounts(Player&);
void tellTargets(Player&);
Awards leftOfTargets(Player&, const WeekClaims&, int daysAgo);
void tellChangedTargets(Player&);
void tellKills(Player&);
// Empty until the week is over
Awards leftOfHunt(Player&, const WeekClaims&, int day);
void tellLaterHunt(Player&);  // the hunt that begins anew each week
void countKill(Player&, int bossId);

}
