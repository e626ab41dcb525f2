// The opening week's race: one growth line a day.

#include "core/utils/Lang.h"
#include "modules/chat/ChatServer.h"
#include "modules/mount/MountServer.h"
#include "modules/openActivity/OpenActivityServer.h"
#include "modules/rank/RankServer.h"

namespace server {

// The line must have an entry in RANK_LIST, as the result of the search is used without a check.
static std::vector<RankEntry> standings(Game& game, MountType line) {
    return ranking(game, *std::ranges::find(RankDefine::RANK_LIST, line, &RankKind::line));
}

// Bots advance on the day's growth line during the day, the leaders most. No bot's step goes down.
static void trainBots(Game& game, MountType line, double shareOfTheDay) {
    constexpr int start = 7, max = 26, everybody = 36;
    // Counts bots only. A real player in the standings is skipped and takes no place from them, so
    // the goals of the bots don't depend on how many players are ahead.
    int place = 0;
    // The loop runs over a copy of the standings, so the steps set within it don't disturb the
    // order being walked.
    for (const RankEntry& entry : standings(game, line)) {
        Player& bot = *game.find(entry.roleId);
        if (!bot.isBot()) continue;
        // At noon, the first bot's goal is 7 + 26 * 0.5 * 36 / 36 = 20, and that of the bot with
        // 18 others ahead of it is 7 + 6 = 13, as 6.5 is cut to 6. At the end of the day the first
        // bot reaches 33.
        int goal = start + int(max * shareOfTheDay * (everybody - place++) / everybody);
        if (entry.rankValue < goal) setLineStep(bot, line, goal);
    }
}

// Only a lively server counts its bots: elsewhere, as in tests, preparing them would slow down each login.
static int climberCountAt(Game& game, MountType line, int step) {
    auto hasClimbed = [&](Player* one) { return reachedStep(*one, line) >= step; };
    // On a server that isn't lively, only those online count, so the number can fall when somebody
    // leaves.
    return int(std::ranges::count_if(game.lively ? game.everybody() : game.online(), hasClimbed));
}

// ---- the stages

// Once enough players have reached the stage, the first award needs the player's own step, the second a recharge.
static bool isAwardEarned(Player& player, const WeekClaims& claims, MountType line, const UpSevenDayStageRow& stage,
                          const StageAward& award) {
    if (climberCountAt(player.game, line, stage.num) < stage.people) return false;
    // Compares addresses, not contents: `award` must be a reference into stage.index. A copy would
    // be taken for the second award and be judged by the recharge instead of the step.
    bool isFirst = &award == &stage.index.front();
    return isFirst ? reachedStep(player, line) >= stage.num : claims.paid > 0;
}

// Sends the day's stages with the number of climbers and the state of each award. Outside the days
// that have stages, nothing is sent.
void tellStageCounts(Player& player) {
    OpeningWeek week = openingWeekOf(player.game);
    const UpSevenDayRow* day = week.stagesOf(activityDay(player.game));
    if (!day) return;
    const WeekClaims& claims = claimsOf(player);
    auto line = MountType(day->type);
    SC_UP_7DAY_INFO info;
    // The packet has one field for each of three stages; the loop stops after them, and the awards
    // of a further stage would not be listed either.
    int* counts[] = {&info.num1, &info.num2, &info.num3};
    for (std::size_t i = 0; i < day->stage.size() && i < std::size(counts); ++i) {
        const UpSevenDayStageRow& stage = week.stage(day->stage[i]);
        *counts[i] = climberCountAt(player.game, line, stage.num);
        for (const StageAward& award : stage.index) {
            bool isEarned = isAwardEarned(player, claims, line, stage, award);
            info.list.push_back({award.sort, stateOf(claims.people, award.sort, isEarned)});
        }
    }
    player.send(info);
}

// Runs on the clock and moves the bots first, so that the counts sent right after include their
// new steps. The players are told even when no bot has moved, since others may have climbed.
static void updateRace(Game& game) {
    const StepRaceRow* race = openingWeekOf(game).race(activityDay(game));
    if (race && game.lively) trainBots(game, MountType(race->type), shareOfDay(game));
    for (Player* player : game.online()) tellStageCounts(*player);
}

static void onCSUp7dayAward(Player& player, const CS_UP_7DAY_AWARD& claim) {
    OpeningWeek week = openingWeekOf(player.game);
    const UpSevenDayRow* day = week.stagesOf(activityDay(player.game));
    if (!day) return;
    WeekClaims& claims = claimsOf(player);
    for (int id : day->stage) {
        const UpSevenDayStageRow& stage = week.stage(id);
        for (const StageAward& award : stage.index) {
            // The client names an award by its `sort`. Taken ones are skipped, so a second entry
            // with the same number wouldn't be granted in the same pass.
            if (award.sort != claim.id || isTaken(claims.people, award.sort)) continue;
            if (!isAwardEarned(player, claims, MountType(day->type), stage, award)) continue;
            claims.people.push_back(award.sort);
            grant(player, awardsOf(player.game, award.award), BagSource::OTHER);
        }
    }
    // Sent whether or not the claim succeeded, so a refused client is brought up to date as well.
    tellStageCounts(player);
}

// ---- the race

void tellRace(Player& player) {
    int day = activityDay(player.game);
    const StepRaceRow* race = openingWeekOf(player.game).race(day);
    if (race) player.send(SC_KAIFU_RANK_ACTIVITY_AWARD{day, race->type, claimsOf(player).isRaceAwardTaken});
}

// Shows the looks of whoever leads today's race at the moment, bot or player.
static void onCSKaifuRankTop(Player& player, const CS_KAIFU_RANK_TOP&) {
    const StepRaceRow* race = openingWeekOf(player.game).race(activityDay(player.game));
    if (!race) return;
    std::vector<RankEntry> all = standings(player.game, MountType(race->type));
    if (all.empty()) return;
    const PlayerData& first = player.game.find(all.front().roleId)->data;
    player.send(SC_KAIFU_RANK_TOP{.id = first.playerId,
                                  .name = first.playerName,
                                  .avatar = int(first.avatar),
                                  .dressId = first.dressId,
                                  .armsId = first.armsFigure});
}

static void onCSKaifuRankAward(Player& player, const CS_KAIFU_RANK_AWARD&) {
    const StepRaceRow* race = openingWeekOf(player.game).race(activityDay(player.game));
    WeekClaims& claims = claimsOf(player);
    // Claims count for today's race only. An award of an earlier day that was earned but not
    // claimed goes out by mail, through leftOfRace.
    if (!race || claims.isRaceAwardTaken || reachedStep(player, MountType(race->type)) < race->stage) {
        return tellRace(player);
    }
    claims.isRaceAwardTaken = true;
    grant(player, toAwards(race->stage_award), BagSource::OTHER);
    player.send(SC_KAIFU_RANK_AWARD{});
}

// ---- when a day is over

static constexpr double wholeDay = 1;

// Gathers the unclaimed awards of the closed day. The claims and the recharge are those of that
// day, but the player's step is the one he has now.
Awards leftOfRace(Player& player, const WeekClaims& claims, int day) {
    OpeningWeek week = openingWeekOf(player.game);
    Awards left;
    auto add = [&left](const Awards& awards) { left.insert(left.end(), awards.begin(), awards.end()); };
    const StepRaceRow* race = week.race(day);
    if (race && !claims.isRaceAwardTaken && reachedStep(player, MountType(race->type)) >= race->stage)
        add(toAwards(race->stage_award));
    const UpSevenDayRow* row = week.stagesOf(day);
    // Must precede the loop, because isAwardEarned counts climbers. The clock may have left the
    // bots short of their goals for the full day, and a stage would then seem to lack people.
    if (row) trainBots(player.game, MountType(row->type), wholeDay);
    // The condition tests `row` first, so a day without stages passes the loop without touching
    // it.
    for (std::size_t i = 0; row && i < row->stage.size(); ++i) {
        const UpSevenDayStageRow& stage = week.stage(row->stage[i]);
        for (const StageAward& award : stage.index) {
            bool isEarned = isAwardEarned(player, claims, MountType(row->type), stage, award);
            if (isEarned && !isTaken(claims.people, award.sort)) add(awardsOf(player.game, award.award));
        }
    }
    return left;
}

// The player's rank, once the bots have made the whole day's progress; 0: he isn't ranked.
static int finalPlaceOf(Player& player, MountType line) {
    // The bots are brought to their goals before the ranking is read; otherwise the player would
    // be placed above bots that should have passed him.
    trainBots(player.game, line, wholeDay);
    std::vector<RankEntry> all = standings(player.game, line);
    return placeIn(all, player.id, &RankEntry::roleId);
}

// A player who was offline at the end of a day gets the mail at his next login, for the rank that he has then.
void mailRacePlaces(Player& player, int since, int end) {
    constexpr int textMail = 50147009, textMailBody = 50147010;
    OpeningWeek week = openingWeekOf(player.game);
    // Limits the span to the days of the week: with `since` 5 and `end` 9, a seven-day week gives
    // days 5, 6 and 7. A span that begins before day 1 starts there.
    for (int day = std::max(1, since); day < std::min(end, openingWeek + 1); ++day) {
        // This row is needed for its growth line alone; the awards come from the rows of the tiers
        // below.
        const StepRaceRow* race = week.race(day);
        if (!race) continue;
        int place = finalPlaceOf(player, MountType(race->type));
        std::string line = lang(MountDefine::kindOf(MountType(race->type)).lineName);
        for (int tier = 1; tier <= StepRaceRow::tiers; ++tier) {
            const StepRaceRow* row = week.race(day, tier);
            // ranking_max is the better end of the tier, hence the smaller number: a row with 4
            // and 10 covers the places from 4 to 10. Place 0, for the unranked, falls in no tier
            // whose ranking_max is at least 1.
            if (row && row->ranking_max <= place && place <= row->ranking_min)
                sendMail(player, lang(textMail), lang(textMailBody, day, line, place), toAwards(row->award));
        }
    }
}

static const Feature race("openingRace", [](Game& game) {
    game.on(onCSUp7dayAward);
    game.on(onCSKaifuRankTop);
    game.on(onCSKaifuRankAward);
    game.onClock(60, updateRace);
});

}
