/*
 * Follows the goals of the opening week: it measures the player's progress, tells the client and
 * hands out the awards. targetsOf builds the full list of states, on which both the packets and
 * the check of a claim rest. The last list told is kept for the session, so that after a deed only
 * the entries that differ are sent.
 */
#include "modules/dup/DupDefine.h"
#include "modules/mount/MountServer.h"
#include "modules/openActivity/OpenActivityServer.h"
#include "server/Deeds.h"

namespace server {

// Each kind of goal reads its own measure: `ever` for goals that add up, `best` for those where
// the highest result counts, and the present value for level, power and growth steps.
static std::int64_t progressOf(Player& player, StepAndCompleteCondType goal) {
    auto step = [&](MountType line) { return reachedStep(player, line); };
    switch (goal) {
    case JiaoSeDengJi: return player.data.level;
    case WenDingFuBen: return tally(player, Did::passDupKind, int(DupType::STRESS)).ever;
    case QiangHuaZhuangBei: return tally(player, Did::strengthen).best;
    case JingYanFuBen: return tally(player, Did::wave, DupDefine::EXP_DUP_ID).best;
    case JiangHuBang: return times(player, Did::arena).ever;
    case XiangQianBaoShi: return times(player, Did::inlay).ever;
    case ZhanDouLi: return player.data.fight;
    case ZhanQi: return step(TYPE_ZQ);
    case ShenBing: return step(TYPE_SB);
    case XianYu: return step(TYPE_XY);
    case FaQi: return step(TYPE_FQ);
    case LingWu: return step(TYPE_LW);
    case LingChong: return step(TYPE_LC);
    case LingQi: return step(TYPE_LQ);
    }
    // A kind that isn't listed above shows no progress, so it stays unreached for any need above
    // 0.
    return 0;
}

// The days run from the creation of the character, or from the merger if there was one. Two
// players on an unmerged server can therefore have different goals on the same date.
static int dayOfPlayer(Player& player) {
    int merged = mergeDay(player.game);
    return merged ? merged : dayNumberSince(player.game, player.data.createTime);
}

static std::vector<TargetStatus> targetsOf(Player& player) {
    std::vector<TargetStatus> list;
    OpeningWeek week = openingWeekOf(player.game);
    // The fixed order of the two types matters: tellChangedTargets compares lists by position.
    for (TargetShowType type : {StepRwardUI_ShowType, CompleteRewardUI_ShowType}) {
        for (const TargetRow* row : week.targetsOf(dayOfPlayer(player), type)) {
            std::int64_t progress = progressOf(player, row->target_type);
            // ActivityCloseed marks a goal that is reached and can be claimed, ActivityOpening one
            // that isn't reached yet.
            TargetState state = isTaken(claimsOf(player).targets, row->id) ? ActivityAlreadGetAward
                                : progress >= row->need                    ? ActivityCloseed
                                                                           : ActivityOpening;
            list.push_back({row->id, state, progress});
        }
    }
    return list;
}

Awards leftOfTargets(Player& player, const WeekClaims& claims, int daysAgo) {
    OpeningWeek week = openingWeekOf(player.game);
    Awards left;
    for (TargetShowType type : {StepRwardUI_ShowType, CompleteRewardUI_ShowType}) {
        // Finds the goals of the day last played: on the player's day 5, after two days away,
        // those of day 3. Progress is measured as it stands now.
        for (const TargetRow* row : week.targetsOf(dayOfPlayer(player) - daysAgo, type)) {
            if (isTaken(claims.targets, row->id) || progressOf(player, row->target_type) < row->need) continue;
            std::ranges::copy(toAwards(row->awards), std::back_inserter(left));
        }
    }
    return left;
}

struct ToldTargets {
    std::vector<TargetStatus> list;
};

void tellTargets(Player& player) {
    std::vector<TargetStatus>& sent = player.unsaved<ToldTargets>().list = targetsOf(player);
    player.send(SC_ACTIVITY_LIST{sent});
}

// Compares position by position with the list last told. If none was told yet, nothing is sent,
// but the new list is kept for the next comparison.
void tellChangedTargets(Player& player) {
    std::vector<TargetStatus>& sent = player.unsaved<ToldTargets>().list;
    std::vector<TargetStatus> now = targetsOf(player);
    SC_UPDATE_ACTIVITY_LIST changes;
    for (std::size_t i = 0; i < now.size() && i < sent.size(); ++i) {
        if (now[i] != sent[i]) changes.list.push_back(now[i]);
    }
    // Only after the comparison, since it overwrites the old list and empties `now`.
    sent = std::move(now);
    if (!changes.list.empty()) player.send(changes);
}

static void onCSActivityAward(Player& player, const CS_ACTIVITY_AWARD& claim) {
    std::vector<TargetStatus> targets = targetsOf(player);
    auto* target = findIn(targets, claim.targetId, &TargetStatus::id);
    // One check covers goals that are unknown, unreached or already taken; the client then gets
    // the whole list anew.
    if (!target || target->status != ActivityCloseed) return tellTargets(player);
    claimsOf(player).targets.push_back(claim.targetId);
    grant(player, toAwards(openingWeekOf(player.game).targets().at(claim.targetId).awards), BagSource::OTHER);
    player.send(SC_ACTIVITY_AWARD_SUCCESS{claim.targetId});
    // The claimed goal now has another state than the one last told, so this sends its new entry.
    tellChangedTargets(player);
}

static const Feature targets("openingTargets", [](Game& game) { game.on(onCSActivityAward); });

}
