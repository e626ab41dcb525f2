// The guilds' hunts for bosses: one in the opening week, and beside it one that begins anew each week.

#include "config/BossRow.h"
#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/openActivity/OpenActivityServer.h"

namespace server {

// Both the mail to the first guild and the preview in tellLaterHunt use this id, so players are
// shown what the winner really gets.
static constexpr int laterWinnerAward = 2910406;

// The guild is noted at the moment of the kill, so a kill stays with that guild even if the player
// changes guilds later.
struct BossKill {
    GuildId guild{};
    std::int64_t time = 0;
    RECORD(guild, time)
};
// One record for the whole world. Both hunts count from the same list of kills, each through its
// own window of time, so a kill needs no mark of the hunt it belongs to.
struct GuildHunts {
    std::vector<BossKill> kills;  // by real players in the last seven days
    // start times of the hunts that ran at the latest login or midnight; 0: it didn't run
    std::int64_t opening = 0, later = 0;
    RECORD(kills, opening, later)
};

// On day 3 this asks for dayStart(-2), the midnight at which day 1 began.
static std::int64_t startOfOpening(Game& game) { return game.dayStart(1 - activityDay(game)); }
static std::int64_t startOfLater(Game& game) { return operatedStart(game); }

// Only world bosses count: neither elite bosses, which respawn within minutes, nor the bosses of guilds and festivals.
void countKill(Player& player, int bossId) {
    Game& game = player.game;
    const Guild* guild = guildOf(player);
    const BossRow* boss = conf::worldboss().find(bossId);
    // Kills by bots are left out here because killsOfBots works them out from the clock; storing
    // them too would count them twice.
    if (player.isBot() || !guild || !boss || boss->type != BossType::WORLD) return;
    std::vector<BossKill>& kills = game.world<GuildHunts>().kills;
    // A hunt that is over no longer needs its kills: its first guild was paid at the first login after it, and the
    // bots alone reach all steps within a week.
    std::erase_if(kills, [&](const BossKill& kill) { return kill.time < game.now() - openingWeek * secondsOfDay; });
    kills.push_back({guild->id, game.now()});
}

// Counts the kills in a window of one week, from `start` on and without its end, so a kill at the
// very moment of change belongs to the next hunt only. Without a guild, the kills of all guilds
// count.
static int killsOfPlayers(Game& game, std::int64_t start, const Guild* guild = nullptr) {
    std::int64_t end = start + openingWeek * secondsOfDay;
    auto counts = [&](const BossKill& kill) {
        return start <= kill.time && kill.time < end && (!guild || kill.guild == guild->id);
    };
    return int(std::ranges::count_if(game.world<GuildHunts>().kills, counts));
}

// Bots kill eight bosses a day, at regular intervals. For each, the guild that gets the kill: 0 is the strongest.
static constexpr int botKillers[] = {0, 1, 0, 1, 0, 2, 0, 1};

// The multiplication comes before the division, so that parts of a day count: 36 hours after the
// start, 8 * 129600 / 86400 gives 12 kills. The time is capped at a week, so a hunt that is over
// keeps its final count, 56 for seven days.
static int killsOfBots(Game& game, std::int64_t start) {
    std::int64_t seconds = std::min(game.now() - start, openingWeek * secondsOfDay);
    return int(std::ssize(botKillers) * seconds / secondsOfDay);
}

static int killsOfAll(Game& game, std::int64_t start) { return killsOfPlayers(game, start) + killsOfBots(game, start); }

// Deals the bots' kills out to the guilds afresh at each call, by the guilds' present rank.
// Nothing of this is stored, so a guild that rises in rank takes over the bot kills of its new
// place. With fewer than three guilds, some bot kills count in killsOfAll but for no guild.
static std::vector<std::pair<Guild*, int>> guildsByKills(Game& game, std::int64_t start) {
    std::vector<std::pair<Guild*, int>> list;
    for (Guild* guild : guildsByRank(game)) {
        // The size of the list before this guild is added is the guild's place: 0 for the first.
        int place = int(list.size()), kills = killsOfPlayers(game, start, guild);
        // After one full day, i runs from 0 to 7: place 0 gets four kills, place 1 three and place
        // 2 one. Lower places get none from bots.
        for (int i = 0; i < killsOfBots(game, start); ++i) kills += botKillers[i % std::ssize(botKillers)] == place;
        list.emplace_back(guild, kills);
    }
    // The sort must be stable: guilds with equal kills stay in order of rank, so the stronger one
    // wins a tie.
    std::ranges::stable_sort(list, std::greater(), &std::pair<Guild*, int>::second);
    return list;
}

// Two hunts can end in the same night, so the mail names the activity.
static void payFirstGuild(Game& game, std::int64_t start, int award, int textActivity) {
    constexpr int textMail = 50147007, textMailBody = 50147008;
    std::vector<std::pair<Guild*, int>> all = guildsByKills(game, start);
    // Without a single kill there is no winner, though some guild still stands first in the list.
    if (all.empty() || all.front().second == 0) return;
    for (Player* member : membersOf(game, *all.front().first))
        sendMail(*member, lang(textMail), lang(textMailBody, lang(textActivity)), awardsOf(game, award));
}

// Compares the stored start of a hunt with the present one and pays when the stored hunt has run
// its full time. The new start is stored before anything is paid, so the next call finds no change
// and the mail goes out once.
static void followHunt(Game& game, std::int64_t& running, std::int64_t start, int award, int textActivity) {
    std::int64_t before = std::exchange(running, start);
    // Zero means that no hunt was running. A hunt that is replaced before its week is up, for
    // instance because a merger starts the days anew, ends without a winner.
    bool isOver = before != 0 && before != start && daysSince(game, before) >= openingWeek;
    if (isOver) payFirstGuild(game, before, award, textActivity);
}

// Runs for each player who logs in or is online at midnight, but the start times belong to the
// world: the first call after a change settles the hunt, and the later ones do nothing.
static void followHunts(Player& player) {
    constexpr int textOpening = 100366, textOfMergedServers = 111204, textSpecialEvents = 50148001;
    Game& game = player.game;
    GuildHunts& hunts = game.world<GuildHunts>();
    bool isOpening = activityDay(game) <= openingWeek, isLater = operatedId(game, ACTIVITY_TYPE::WORLD_BOSS) != 0;
    // Once the week is over, 0 is passed instead of the start. That difference is what ends the
    // hunt: on day 8 of a seven-day week, the stored start lies seven days back and the first
    // guild is paid.
    followHunt(game, hunts.opening, isOpening ? startOfOpening(game) : 0, conf::guild_boss_rank_config().at(1).award_id,
               mergeDay(game) > 0 ? textOfMergedServers : textOpening);
    followHunt(game, hunts.later, isLater ? startOfLater(game) : 0, laterWinnerAward, textSpecialEvents);
}

void tellKills(Player& player) {
    Game& game = player.game;
    if (activityDay(game) > openingWeek) return;
    // The hunt ends at the midnight after its last day: on day 3 of a seven-day week, that is
    // dayStart(5), the beginning of day 8.
    SC_KILL_WORLDBOSSINFO info{.activityEndTime = game.dayStart(openingWeek + 1 - activityDay(game)),
                               .killNum = killsOfAll(game, startOfOpening(game))};
    for (const BossKillRow& row : conf::guild_boss_progress_config().rows()) {
        // The number of kills serves as the step's id too, both in the packet and in the list of
        // claims.
        info.awardList.push_back({row.kill, stateOf(claimsOf(player).kills, row.kill, info.killNum >= row.kill)});
    }
    player.send(info);
}

// `day` is the day on which the player was last online. Awards stay claimable all week, so they
// are mailed only after it, and only if that day lay within it. A player last seen on day 8 or
// later has had his mail already, and the check on `day` keeps him from getting it again.
Awards leftOfHunt(Player& player, const WeekClaims& claims, int day) {
    Game& game = player.game;
    bool wasOn = 1 <= day && day <= openingWeek, isOver = activityDay(game) > openingWeek;
    Awards left;
    if (!wasOn || !isOver || !isOpen(player, OPENACTIVITY)) return left;
    int killed = killsOfAll(game, startOfOpening(game));
    for (const BossKillRow& row : conf::guild_boss_progress_config().rows()) {
        if (stateOf(claims.kills, row.kill, killed >= row.kill) != REWARD_STATE_GET) continue;
        std::ranges::copy(awardsOf(game, row.award_id), std::back_inserter(left));
    }
    return left;
}

static void onCSKillWorldbossInfo(Player& player, const CS_KILL_WORLDBOSS_INFO&) { tellKills(player); }

// Serves both hunts, as their two reply packets have the same fields.
template <class Ranking> static Ranking rankingFor(Player& player, std::int64_t start) {
    Ranking ranking;
    const Guild* own = guildOf(player);
    for (auto [guild, kills] : guildsByKills(player.game, start)) {
        // Guilds without kills are left out of the list, so the player's own guild may be missing
        // from it; the end of the function covers that case.
        if (kills == 0) continue;
        const Player* leader = player.game.find(guild->master().id);
        KillRank line{guild->name, leader ? leader->data.playerName : "", fightPowerOf(player.game, *guild), kills};
        ranking.rankList.push_back(line);
        if (guild != own) continue;
        // The line has just been added, so the size of the list is the rank, counted from 1.
        int rank = int(ranking.rankList.size());
        ranking.selfRank = {guild->id, rank, line.name, line.leadername, line.totalFighting, line.killNum};
    }
    // Rank 0 tells that the own guild has no kills yet. A player without a guild gets an empty
    // selfRank.
    if (own && ranking.selfRank.rank == 0) ranking.selfRank = {.id = own->id, .name = own->name};
    return ranking;
}

static void onCSGetKillbossRank(Player& player, const CS_GET_KILLBOSS_RANK&) {
    player.send(rankingFor<SC_GET_KILLBOSS_RANK>(player, startOfOpening(player.game)));
}
static void onCSOperaGetKillbossRank(Player& player, const CS_OPERA_GET_KILLBOSS_RANK&) {
    tellLaterHunt(player);  // bots have killed bosses meanwhile
    player.send(rankingFor<SC_OPERA_GET_KILLBOSS_RANK>(player, startOfLater(player.game)));
}

// One packet claims the awards of both hunts, by the number of kills: so each number belongs to one hunt only.
struct LaterStep {
    int kills, award;
};
static constexpr LaterStep laterSteps[] = {{2, 2910401}, {6, 2910402}, {12, 2910403}, {25, 2910404}, {40, 2910405}};

// `week` is the number of the hunt to which `taken` belongs; 0 means that the player hasn't met
// this hunt before.
struct LaterHunt {
    int week = 0;
    std::vector<int> taken;
    RECORD(week, taken)
};

// Awards that were earned in an earlier week's hunt and not claimed are mailed.
static void closeLaterHunt(Player& player, const LaterHunt& last) {
    Game& game = player.game;
    int weeksAgo = operatedWeek(game) - last.week;
    // Goes back to the start of the hunt that the player last saw: from week 5 to week 3, that is
    // two weeks. That hunt has ended, so the bots alone count 56 kills in seven days, more than
    // the last step's 40, and each unclaimed step is owed.
    int killed = killsOfAll(game, startOfLater(game) - weeksAgo * openingWeek * secondsOfDay);
    Awards left;
    for (auto [kills, award] : laterSteps) {
        if (stateOf(last.taken, kills, killed >= kills) != REWARD_STATE_GET) continue;
        std::ranges::copy(awardsOf(game, award), std::back_inserter(left));
    }
    mailWhatIsLeft(player, textLeftOver, textLeftOverBody, left);
}

static void beginNewWeek(Player& player) {
    LaterHunt& hunt = player.get<LaterHunt>();
    int week = operatedWeek(player.game);
    if (hunt.week == week) return;
    // The new week is stored and its list emptied before the old one is settled, so a second call
    // in the same week returns early and can't mail the awards twice.
    LaterHunt last = std::exchange(hunt, {.week = week});
    if (last.week > 0 && isOpen(player, OPERATE_ACTIVITY)) closeLaterHunt(player, last);
}

void tellLaterHunt(Player& player) {
    Game& game = player.game;
    // Must come before `taken` is read, or last week's claims would mark this week's steps as
    // taken.
    beginNewWeek(player);
    const std::vector<int>& taken = player.get<LaterHunt>().taken;
    SC_OPERA_KILL_WORLDBOSSINFO hunt{.actEndTime = operatedEnd(game),
                                     .killCnt = killsOfAll(game, startOfLater(game)),
                                     .firstAward = awardsOf(game, laterWinnerAward)};
    for (auto [kills, award] : laterSteps) {
        hunt.stateList.push_back({kills, stateOf(taken, kills, hunt.killCnt >= kills)});
        hunt.proAwards.push_back({kills, awardsOf(game, award)});
    }
    player.send(hunt);
}

static void takeOfLaterHunt(Player& player, const LaterStep& step) {
    if (operatedId(player.game, ACTIVITY_TYPE::WORLD_BOSS) == 0) return;
    beginNewWeek(player);
    std::vector<int>& taken = player.get<LaterHunt>().taken;
    // A claim that is too early or repeated grants nothing; the client gets the present state
    // instead.
    if (killsOfAll(player.game, startOfLater(player.game)) < step.kills || isTaken(taken, step.kills))
        return tellLaterHunt(player);
    taken.push_back(step.kills);
    grant(player, awardsOf(player.game, step.award), BagSource::OTHER);
    player.send(SC_OPERA_GET_KILLBOSS_AWARD{step.kills});
}

static void onCSGetKillbossAward(Player& player, const CS_GET_KILLBOSS_AWARD& claim) {
    Game& game = player.game;
    // The weekly steps are searched first, so a number that stood in both tables could not be
    // claimed in the opening hunt.
    if (auto* later = findIn(laterSteps, claim.killNum, &LaterStep::kills)) return takeOfLaterHunt(player, *later);
    WeekClaims& claims = claimsOf(player);
    auto* row = findIn(conf::guild_boss_progress_config().rows(), claim.killNum, &BossKillRow::kill);
    // Includes the check that the row exists, on which the later use of row->award_id relies.
    bool isOn = activityDay(game) <= openingWeek && row;
    if (!isOn || killsOfAll(game, startOfOpening(game)) < claim.killNum || isTaken(claims.kills, claim.killNum))
        return tellKills(player);
    claims.kills.push_back(claim.killNum);
    grant(player, awardsOf(game, row->award_id), BagSource::OTHER);
    player.send(SC_GET_KILLBOSS_AWARD{claim.killNum});
}

static const Feature hunts("openingHunts", [](Game& game) {
    onOperated(game, ACTIVITY_TYPE::WORLD_BOSS, [](Player& player, int) { tellLaterHunt(player); });
    game.onEnter(followHunts);
    game.onNewDay(followHunts);
    game.on(onCSKillWorldbossInfo);
    game.on(onCSGetKillbossRank);
    game.on(onCSGetKillbossAward);
    game.on(onCSOperaGetKillbossRank);
});

}
