// Awards for recharges: the opening week's group buy, which needs enough paying players, and rebates (feedback).

#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/openActivity/OpenActivityServer.h"

namespace server {

// The id of the day's rebates. For a week after a merger, there are others.
static int feedbackIdOf(Game& game, int day) {
    constexpr int usual = 401, ofMergedServers = 250;
    return mergeDay(game) > 0 && day <= openingWeek ? ofMergedServers : usual;
}

// The bots' share grows with the clock: at noon, 36 * 0.5 gives 18 payers, and the player himself
// adds one if he has recharged today. Recharges of other real players don't enter the count.
static int payerCount(Player& player, std::int64_t paid) {
    return int(rechargerCount * shareOfDay(player.game)) + (paid > 0 ? 1 : 0);
}

// Both conditions must hold: enough payers on the server, and a large enough recharge of the
// player's own.
static bool isGroupBuyReached(const GroupBuyRow& row, int payers, std::int64_t paid) {
    return row.num <= payers && paid >= row.acer;
}

static Awards feedbackAwards(const PayFeedbackRow& row) { return toAwards(row.awards); }

// Works on the claims of the day being closed, so `day` selects the rows and claims.paid is still
// that day's sum.
Awards leftOfPayments(Player& player, const WeekClaims& claims, int day) {
    Awards left;
    if (claims.paid == 0 && !isOpen(player, OPENACTIVITY)) return left;  // the activity isn't open to the player yet
    auto add = [&left](const Awards& awards) { left.insert(left.end(), awards.begin(), awards.end()); };
    for (const PayFeedbackRow& row : conf::pay_feedback_cfg().rows()) {
        // The id comes from the closed day, not from today. After a merger, the last day of the
        // week is settled with that week's rebates even though today already has the usual ones.
        bool isReached = row.activity == feedbackIdOf(player.game, day) && claims.paid >= row.num;
        if (isReached && !isTaken(claims.feedback, row.award)) add(feedbackAwards(row));
    }
    for (const GroupBuyRow* row : openingWeekOf(player.game).groupBuy(day)) {
        // The day is over, so all 36 bots count as payers. The live count can reach the same
        // number: up to 35 bots before midnight, and the player.
        if (!isGroupBuyReached(*row, rechargerCount, claims.paid) || isTaken(claims.groupBuy, row->id)) continue;
        add(awardsOf(player.game, row->award));
    }
    return left;
}

void tellGroupBuy(Player& player) {
    if (activityDay(player.game) > openingWeek) return;
    const WeekClaims& claims = claimsOf(player);
    // The same count goes to the client and decides the states below, so the number shown and the
    // awards offered agree.
    SC_GO_7DAY_INFO info{.num = payerCount(player, claims.paid), .pay = claims.paid};
    for (const GroupBuyRow* row : openingWeekOf(player.game).groupBuy(activityDay(player.game))) {
        bool isReached = isGroupBuyReached(*row, info.num, claims.paid);
        info.getInfo.push_back({row->id, stateOf(claims.groupBuy, row->id, isReached)});
    }
    player.send(info);
}

static void onCSGo7dayInfo(Player& player, const CS_GO_7DAY_INFO&) { tellGroupBuy(player); }

static void onCSGo7dayAward(Player& player, const CS_GO_7DAY_AWARD& claim) {
    WeekClaims& claims = claimsOf(player);
    // Only today's rows are searched. An id from another day finds nothing, and the player merely
    // gets the present state back.
    auto* row = findIn(openingWeekOf(player.game).groupBuy(activityDay(player.game)), claim.awardId, &GroupBuyRow::id);
    bool isReached = row && isGroupBuyReached(*row, payerCount(player, claims.paid), claims.paid);
    if (isReached && !isTaken(claims.groupBuy, claim.awardId)) {
        // The claim is noted before the award is granted; a repeated packet then fails the check
        // above.
        claims.groupBuy.push_back(claim.awardId);
        grant(player, awardsOf(player.game, row->award), BagSource::OTHER);
    }
    tellGroupBuy(player);
}

// Unlike the group buy, rebates go on after the opening week. The sum and the claims start afresh
// each day in claimsOf.
void tellFeedback(Player& player) {
    const WeekClaims& claims = claimsOf(player);
    SC_CHARGE_FEEDBACK feedback{.id = feedbackIdOf(player.game, activityDay(player.game))};
    for (const PayFeedbackRow& row : conf::pay_feedback_cfg().rows()) {
        // The table holds the rows of several activities, of which the client is told today's
        // only.
        if (row.activity != feedback.id) continue;
        feedback.awards.push_back({row.award, stateOf(claims.feedback, row.award, claims.paid >= row.num)});
    }
    player.send(feedback);
}

static void onCSGetChargeFeedbackAward(Player& player, const CS_GET_CHARGE_FEEDBACK_AWARD& claim) {
    WeekClaims& claims = claimsOf(player);
    // Looks for the award among today's rebates only, so a claim for a rebate of another id is
    // refused.
    const PayFeedbackRow* row =
        OpeningWeek::payFeedback(feedbackIdOf(player.game, activityDay(player.game)), claim.awardId);
    if (row && claims.paid >= row->num && !isTaken(claims.feedback, claim.awardId)) {
        claims.feedback.push_back(claim.awardId);
        grant(player, feedbackAwards(*row), BagSource::OTHER);
        player.send(SC_GET_CHARGE_FEEDBACK_AWARD{claim.awardId});
    }
    tellFeedback(player);
}

static const Feature payments("openingPayments", [](Game& game) {
    game.on(onCSGo7dayInfo);
    game.on(onCSGo7dayAward);
    game.on(onCSGetChargeFeedbackAward);
});

}
