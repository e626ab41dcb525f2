// The opening week's goals and races. The residents climb and recharge in the course of each day, so that there is
// somebody to race with; they are asked for by name only when a client shows the first of them.

#include "config/AwardRow.h"
#include "config/OpenActivityRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/mount/MountServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/OpenActivityProtocol.h"
#include "protocol/OperateActivityProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Merging.h"

namespace server {

static constexpr int weekDays = 7, feedbackActivity = 401;  // of both kinds: the week's, and the one that goes on
static constexpr int mergedFeedbackActivity = 250;
static constexpr int textMail = 30101001, textMailBody = 30101002;
static constexpr std::int64_t secondsOfDay = 24 * 3600;

// What was taken. Goals and the hunt last for the week, all else for a day.
struct WeekClaims {
    bool isMerged = false;
    std::vector<int> targets, kills;
    std::int64_t day = 0, paid = 0;  // the day on which he was last seen, and what he has recharged on it
    bool isRaceAwardTaken = false;
    std::vector<int> people, groupBuy, feedback;
    RECORD(isMerged, targets, kills, day, paid, isRaceAwardTaken, people, groupBuy, feedback)
};

static OpeningWeek weekOf(Game& game) { return OpeningWeek(mergeDay(game) > 0); }
static int feedbackOf(Game& game) { return mergeDay(game) > 0 ? mergedFeedbackActivity : feedbackActivity; }
static bool isTaken(const std::vector<int>& taken, int id) { return std::ranges::count(taken, id) > 0; }

static RewardState stateOf(const std::vector<int>& taken, int id, bool isReached) {
    return isTaken(taken, id) ? REWARD_STATE_GOT : isReached ? REWARD_STATE_GET : REWARD_STATE_NO;
}

// ---- how far the others are

constexpr int racers = 36;

static double shareOfDay(const Game& game) { return double(game.now() - game.dayStart()) / double(secondsOfDay); }

// The first one is the fastest. They start the day at the second big step.
static int stepOfRacer(const Game& game, int place) {
    constexpr int start = 7, most = 24;
    return start + int(most * shareOfDay(game) * (racers - place) / racers);
}

static int climbersAt(Player& player, MountType line, int step) {
    int count = lineOf(player, line).step >= step;
    for (int place = 0; place < racers; ++place) count += stepOfRacer(player.game, place) >= step;
    return count;
}

static int payers(Player& player, std::int64_t paid) {
    return int(racers * shareOfDay(player.game)) + (paid > 0 ? 1 : 0);
}

// ---- the group buy and the feedback

static bool isGroupBuyReached(const GroupBuyRow& row, int payers, std::int64_t paid) {
    return row.num <= payers && paid >= row.acer;
}

static Awards feedbackAwards(const PayFeedbackRow& row) { return toAwards(row.awards); }

// What was paid for comes by mail when its day is over.
static void endDay(Player& player, WeekClaims& claims) {
    Awards left;
    auto add = [&left](const Awards& awards) { left.insert(left.end(), awards.begin(), awards.end()); };
    for (const PayFeedbackRow& row : conf::pay_feedback_cfg().rows()) {
        bool isReached = row.activity == feedbackOf(player.game) && claims.paid >= row.num;
        if (isReached && !isTaken(claims.feedback, row.award)) add(feedbackAwards(row));
    }
    int day = activityDay(player.game) - int((player.game.dayStart() - claims.day) / secondsOfDay);
    for (const GroupBuyRow* row : weekOf(player.game).groupBuy(day)) {
        if (!isGroupBuyReached(*row, racers, claims.paid) || isTaken(claims.groupBuy, row->id)) continue;
        add(awardsOf(player.game, row->award));
    }
    if (!left.empty()) sendMail(player, lang(textMail), lang(textMailBody), mergeSame(left));
}

static WeekClaims& claimsOf(Player& player) {
    WeekClaims& claims = player.get<WeekClaims>();
    bool isMerged = mergeDay(player.game) > 0;
    if (claims.isMerged != isMerged) {
        claims.isMerged = isMerged;
        claims.targets.clear();
        claims.kills.clear();
    }
    std::int64_t today = player.game.dayStart();
    if (claims.day == today) return claims;
    if (claims.paid > 0) endDay(player, claims);
    claims.day = today;
    claims.paid = 0;
    claims.isRaceAwardTaken = false;
    claims.people.clear();
    claims.groupBuy.clear();
    claims.feedback.clear();
    return claims;
}

static void tellGroupBuy(Player& player) {
    if (activityDay(player.game) > weekDays) return;
    const WeekClaims& claims = claimsOf(player);
    SC_GO_7DAY_INFO info{.num = payers(player, claims.paid), .pay = claims.paid};
    for (const GroupBuyRow* row : weekOf(player.game).groupBuy(activityDay(player.game))) {
        bool isReached = isGroupBuyReached(*row, info.num, claims.paid);
        info.getInfo.push_back({row->id, stateOf(claims.groupBuy, row->id, isReached)});
    }
    player.send(info);
}

static void onCSGo7dayInfo(Player& player, const CS_GO_7DAY_INFO&) { tellGroupBuy(player); }

static void onCSGo7dayAward(Player& player, const CS_GO_7DAY_AWARD& claim) {
    WeekClaims& claims = claimsOf(player);
    std::vector<const GroupBuyRow*> rows = weekOf(player.game).groupBuy(activityDay(player.game));
    auto row = std::ranges::find(rows, claim.awardId, &GroupBuyRow::id);
    bool isReached = row != rows.end() && isGroupBuyReached(**row, payers(player, claims.paid), claims.paid);
    if (isReached && !isTaken(claims.groupBuy, claim.awardId)) {
        claims.groupBuy.push_back(claim.awardId);
        grant(player, awardsOf(player.game, (*row)->award), BagSource::OTHER);
    }
    tellGroupBuy(player);
}

static void tellFeedback(Player& player) {
    const WeekClaims& claims = claimsOf(player);
    SC_CHARGE_FEEDBACK feedback{.id = feedbackOf(player.game)};
    for (const PayFeedbackRow& row : conf::pay_feedback_cfg().rows()) {
        if (row.activity != feedback.id) continue;
        feedback.awards.push_back({row.award, stateOf(claims.feedback, row.award, claims.paid >= row.num)});
    }
    player.send(feedback);
}

static void onCSGetChargeFeedbackAward(Player& player, const CS_GET_CHARGE_FEEDBACK_AWARD& claim) {
    WeekClaims& claims = claimsOf(player);
    const PayFeedbackRow* row = OpeningWeek::payFeedback(feedbackOf(player.game), claim.awardId);
    if (row && claims.paid >= row->num && !isTaken(claims.feedback, claim.awardId)) {
        claims.feedback.push_back(claim.awardId);
        grant(player, feedbackAwards(*row), BagSource::OTHER);
        player.send(SC_GET_CHARGE_FEEDBACK_AWARD{claim.awardId});
    }
    tellFeedback(player);
}

// ---- the stages that all climb together

// Once enough players have climbed so far, the first award asks for the player's own step, the second for a recharge.
static bool isStageReached(Player& player, const UpSevenDayRow& day, const UpSevenDayStageRow& stage,
                           const StageAward& award) {
    auto line = MountType(day.type);
    if (climbersAt(player, line, stage.num) < stage.people) return false;
    bool isFirst = &award == &stage.index.front();
    return isFirst ? lineOf(player, line).step >= stage.num : claimsOf(player).paid > 0;
}

static void tellPeople(Player& player) {
    OpeningWeek week = weekOf(player.game);
    const UpSevenDayRow* day = week.stagesOf(activityDay(player.game));
    if (!day) return;
    SC_UP_7DAY_INFO info;
    int* counts[] = {&info.num1, &info.num2, &info.num3};
    for (std::size_t i = 0; i < day->stage.size() && i < std::size(counts); ++i) {
        const UpSevenDayStageRow& stage = week.stage(day->stage[i]);
        *counts[i] = climbersAt(player, MountType(day->type), stage.num);
        for (const StageAward& award : stage.index) {
            bool isReached = isStageReached(player, *day, stage, award);
            info.list.push_back({award.sort, stateOf(claimsOf(player).people, award.sort, isReached)});
        }
    }
    player.send(info);
}

// The residents go on climbing.
struct ClimbersTold {
    std::int64_t minute = 0;
};
static void tellClimbers(Game& game, double) {
    std::int64_t minute = game.now() / 60;
    if (game.unsaved<ClimbersTold>().minute == minute) return;
    game.unsaved<ClimbersTold>().minute = minute;
    for (Player* player : game.online()) tellPeople(*player);
}

static void onCSUp7dayAward(Player& player, const CS_UP_7DAY_AWARD& claim) {
    OpeningWeek week = weekOf(player.game);
    const UpSevenDayRow* day = week.stagesOf(activityDay(player.game));
    if (!day) return;
    WeekClaims& claims = claimsOf(player);
    for (int id : day->stage) {
        const UpSevenDayStageRow& stage = week.stage(id);
        for (const StageAward& award : stage.index) {
            if (award.sort != claim.id || isTaken(claims.people, award.sort)) continue;
            if (!isStageReached(player, *day, stage, award)) continue;
            claims.people.push_back(award.sort);
            grant(player, awardsOf(player.game, award.award), BagSource::OTHER);
        }
    }
    tellPeople(player);
}

// ---- the race

static void tellRace(Player& player) {
    int day = activityDay(player.game);
    const StepRaceRow* race = weekOf(player.game).race(day);
    if (race) player.send(SC_KAIFU_RANK_ACTIVITY_AWARD{day, race->type, claimsOf(player).isRaceAwardTaken});
}

static void onCSKaifuRankTop(Player& player, const CS_KAIFU_RANK_TOP&) {
    const StepRaceRow* race = weekOf(player.game).race(activityDay(player.game));
    if (!race) return;
    bool isFirst = lineOf(player, MountType(race->type)).step >= stepOfRacer(player.game, 0);
    std::vector<Player*> residents = player.game.residents();
    const PlayerData& first = isFirst || residents.empty() ? player.data : residents.front()->data;
    player.send(
        SC_KAIFU_RANK_TOP{first.playerId, first.playerName, int(first.avatar), first.dressId, first.armsFigure});
}

static void onCSKaifuRankAward(Player& player, const CS_KAIFU_RANK_AWARD&) {
    const StepRaceRow* race = weekOf(player.game).race(activityDay(player.game));
    WeekClaims& claims = claimsOf(player);
    if (!race || claims.isRaceAwardTaken || lineOf(player, MountType(race->type)).step < race->stage) {
        return tellRace(player);
    }
    claims.isRaceAwardTaken = true;
    grant(player, toAwards(race->stage_award), BagSource::OTHER);
    player.send(SC_KAIFU_RANK_AWARD{});
}

// ---- the player's own goals

static std::int64_t progressOf(Player& player, StepAndCompleteCondType goal) {
    auto step = [&](MountType line) { return lineOf(player, line).step; };
    switch (goal) {
    case JiaoSeDengJi: return player.data.level;
    case WenDingFuBen: return times(player, Did::passDupKind, int(DupType::STRESS)).ever;
    case QiangHuaZhuangBei: return tally(player, Did::strengthen).best;
    case JingYanFuBen: return tally(player, Did::wave).best;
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
    return 0;
}

static int dayOfPlayer(Player& player) {
    int merged = mergeDay(player.game);
    return merged ? merged : daysSince(player.game, player.data.createTime);
}

static std::vector<TargetStatus> targetsOf(Player& player) {
    std::vector<TargetStatus> list;
    OpeningWeek week = weekOf(player.game);
    for (TargetShowType type : {StepRwardUI_ShowType, CompleteRewardUI_ShowType}) {
        for (const TargetRow* row : week.targetsOf(dayOfPlayer(player), type)) {
            std::int64_t progress = progressOf(player, row->target_type);
            TargetState state = isTaken(claimsOf(player).targets, row->id) ? ActivityAlreadGetAward
                                : progress >= row->need                    ? ActivityCloseed
                                                                           : ActivityOpening;
            list.push_back({row->id, state, progress});
        }
    }
    return list;
}

struct ToldTargets {
    std::vector<TargetStatus> list;
};

static void tellTargets(Player& player) {
    std::vector<TargetStatus>& told = player.unsaved<ToldTargets>().list = targetsOf(player);
    player.send(SC_ACTIVITY_LIST{told});
}

static void tellChangedTargets(Player& player) {
    std::vector<TargetStatus>& told = player.unsaved<ToldTargets>().list;
    std::vector<TargetStatus> now = targetsOf(player);
    SC_UPDATE_ACTIVITY_LIST changes;
    for (std::size_t i = 0; i < now.size() && i < told.size(); ++i) {
        if (packetBytes(SC_ACTIVITY_LIST{{now[i]}}) != packetBytes(SC_ACTIVITY_LIST{{told[i]}})) {
            changes.list.push_back(now[i]);
        }
    }
    told = std::move(now);
    if (!changes.list.empty()) player.send(changes);
}

static void onCSActivityAward(Player& player, const CS_ACTIVITY_AWARD& claim) {
    std::vector<TargetStatus> targets = targetsOf(player);
    auto target = std::ranges::find(targets, claim.targetId, &TargetStatus::id);
    if (target == targets.end() || target->status != ActivityCloseed) return tellTargets(player);
    claimsOf(player).targets.push_back(claim.targetId);
    grant(player, toAwards(weekOf(player.game).targets().at(claim.targetId).awards), BagSource::OTHER);
    player.send(SC_ACTIVITY_AWARD_SUCCESS{claim.targetId});
    tellChangedTargets(player);
}

// ---- the hunts: the opening week's, and those that follow, each a week long

struct BossKill {
    GuildId guild{};
    std::int64_t time = 0;
    RECORD(guild, time)
};
struct GuildHunts {
    std::vector<BossKill> kills;  // of a week, by players with a client
    RECORD(kills)
};

static std::int64_t startOfOpening(Game& game) { return game.dayStart() - (activityDay(game) - 1) * secondsOfDay; }
static std::int64_t startOfLater(Game& game) { return operatedEnd(game) - weekDays * secondsOfDay; }

static void countKill(Game& game, GuildId guild) {
    std::vector<BossKill>& kills = game.world<GuildHunts>().kills;
    std::erase_if(kills, [&](const BossKill& kill) { return kill.time < game.now() - weekDays * secondsOfDay; });
    kills.push_back({guild, game.now()});
}

// All others hunt at a steady pace.
static int killsSince(Game& game, std::int64_t start, double othersADay, const Guild* guild = nullptr) {
    auto counts = [&](const BossKill& kill) { return kill.time >= start && (!guild || kill.guild == guild->id); };
    return int(othersADay * double(game.now() - start) / double(secondsOfDay)) +
           int(std::ranges::count_if(game.world<GuildHunts>().kills, counts));
}

static int killsOfAll(Game& game, std::int64_t start) { return killsSince(game, start, 8); }

static std::vector<std::pair<Guild*, int>> hunters(Game& game, std::int64_t start) {
    std::vector<std::pair<Guild*, int>> list;
    for (Guild* guild : guildsByRank(game))
        list.emplace_back(guild, killsSince(game, start, std::max(0, 4 - int(list.size())), guild));
    std::ranges::stable_sort(list, std::greater(), &std::pair<Guild*, int>::second);
    return list;
}

static void tellKills(Player& player) {
    Game& game = player.game;
    if (activityDay(game) > weekDays) return;
    SC_KILL_WORLDBOSSINFO info{.activityEndTime = game.dayStart() + (weekDays + 1 - activityDay(game)) * secondsOfDay,
                               .killNum = killsOfAll(game, startOfOpening(game))};
    for (const BossKillRow& row : conf::guild_boss_progress_config().rows()) {
        info.awardList.push_back({row.kill, stateOf(claimsOf(player).kills, row.kill, info.killNum >= row.kill)});
    }
    player.send(info);
}

static void onCSKillWorldbossInfo(Player& player, const CS_KILL_WORLDBOSS_INFO&) { tellKills(player); }

template <class Ranking> static Ranking rankingFor(Player& player, std::int64_t start) {
    Ranking ranking;
    const Guild* own = guildOf(player);
    for (auto [guild, kills] : hunters(player.game, start)) {
        if (kills == 0) continue;
        const Player* leader = player.game.find(guild->master().id);
        KillRank line{guild->name, leader ? leader->data.playerName : "", fightOf(player.game, *guild), kills};
        ranking.rankList.push_back(line);
        if (guild != own) continue;
        int rank = int(ranking.rankList.size());
        ranking.selfRank = {guild->id, rank, line.name, line.leadername, line.totalFighting, line.killNum};
    }
    if (own && ranking.selfRank.rank == 0) ranking.selfRank = {.id = own->id, .name = own->name};
    return ranking;
}

static void onCSGetKillbossRank(Player& player, const CS_GET_KILLBOSS_RANK&) {
    player.send(rankingFor<SC_GET_KILLBOSS_RANK>(player, startOfOpening(player.game)));
}
static void onCSOperaGetKillbossRank(Player& player, const CS_OPERA_GET_KILLBOSS_RANK&) {
    player.send(rankingFor<SC_OPERA_GET_KILLBOSS_RANK>(player, startOfLater(player.game)));
}

// Other numbers than those of the opening week, since one packet claims in both.
struct LaterStep {
    int kills, award;
};
static constexpr LaterStep laterSteps[] = {{2, 2910401}, {6, 2910402}, {12, 2910403}, {25, 2910404}, {40, 2910405}};
static constexpr int laterFirstAward = 2910406;

struct LaterHunt {
    int week = 0;
    std::vector<int> taken;
    RECORD(week, taken)
};

static std::vector<int>& takenLater(Player& player) {
    LaterHunt& hunt = player.get<LaterHunt>();
    int week = operatedWeek(player.game);
    if (hunt.week != week) {
        hunt.week = week;
        hunt.taken.clear();
    }
    return hunt.taken;
}

static void tellLaterHunt(Player& player) {
    Game& game = player.game;
    SC_OPERA_KILL_WORLDBOSSINFO hunt{.actEndTime = operatedEnd(game),
                                     .killCnt = killsOfAll(game, startOfLater(game)),
                                     .firstAward = awardsOf(game, laterFirstAward)};
    for (auto [kills, award] : laterSteps) {
        hunt.stateList.push_back({kills, stateOf(takenLater(player), kills, hunt.killCnt >= kills)});
        hunt.proAwards.push_back({kills, awardsOf(game, award)});
    }
    player.send(hunt);
}

static void takeOfLaterHunt(Player& player, const LaterStep& step) {
    if (operatedId(player.game, ACTIVITY_TYPE::WORLD_BOSS) == 0) return;
    std::vector<int>& taken = takenLater(player);
    if (killsOfAll(player.game, startOfLater(player.game)) < step.kills || isTaken(taken, step.kills))
        return tellLaterHunt(player);
    taken.push_back(step.kills);
    grant(player, awardsOf(player.game, step.award), BagSource::OTHER);
    player.send(SC_OPERA_GET_KILLBOSS_AWARD{step.kills});
}

static void onCSGetKillbossAward(Player& player, const CS_GET_KILLBOSS_AWARD& claim) {
    Game& game = player.game;
    auto later = std::ranges::find(laterSteps, claim.killNum, &LaterStep::kills);
    if (later != std::end(laterSteps)) return takeOfLaterHunt(player, *later);
    WeekClaims& claims = claimsOf(player);
    const auto& rows = conf::guild_boss_progress_config().rows();
    auto row = std::ranges::find(rows, claim.killNum, &BossKillRow::kill);
    bool isOn = activityDay(game) <= weekDays && row != rows.end();
    if (!isOn || killsOfAll(game, startOfOpening(game)) < claim.killNum || isTaken(claims.kills, claim.killNum))
        return tellKills(player);
    claims.kills.push_back(claim.killNum);
    grant(player, awardsOf(game, row->award_id), BagSource::OTHER);
    player.send(SC_GET_KILLBOSS_AWARD{claim.killNum});
}

// ---- when it is told

static void tellWeek(Player& player) {
    tellRace(player);
    tellPeople(player);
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
        return tellPeople(player);
    case Did::hurtBoss:
        if (const Guild* guild = guildOf(player)) countKill(player.game, guild->id);
        if (operatedId(player.game, ACTIVITY_TYPE::WORLD_BOSS) != 0) tellLaterHunt(player);
        return tellKills(player);
    case Did::step: tellPeople(player); [[fallthrough]];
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
    onOperated(game, ACTIVITY_TYPE::WORLD_BOSS, [](Player& player, int) { tellLaterHunt(player); });
    game.on(onCSGo7dayInfo);
    game.on(onCSGo7dayAward);
    game.on(onCSGetChargeFeedbackAward);
    game.on(onCSUp7dayAward);
    game.on(onCSKaifuRankTop);
    game.on(onCSKaifuRankAward);
    game.on(onCSActivityAward);
    game.on(onCSKillWorldbossInfo);
    game.on(onCSGetKillbossRank);
    game.on(onCSGetKillbossAward);
    game.on(onCSOperaGetKillbossRank);
    game.onDeed(onDeed);
    game.onEnter(tellWeek);
    game.onNewDay(tellWeek);
    game.onPass(tellClimbers);
    game.word("merge", [](Player& player, const Words&) {
        merge(player.game);
        for (Player* one : player.game.online()) sendOpenList(*one);  // the week's button is back
    });
});

}
