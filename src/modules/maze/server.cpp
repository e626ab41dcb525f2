// The races through the maze, with bots. A slot is one opening of the activity. Its ranking by time stays until the
// next.

#include "config/MazeRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/MazeProtocol.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Battle.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

using ACTIVITY_ID::MAZE1, ACTIVITY_ID::MAZE2;

constexpr int raceSeconds = 300, runners = 8;
constexpr float goalRadius = 170;
constexpr int textTimeIsUp = 6368;

// ---- the results of a slot, from all its races

struct MazeResult {
    PlayerId id{};
    int seconds = 0;  // 0: the player hasn't reached the goal
    RECORD(id, seconds)
    void finish(int time) { seconds = seconds == 0 ? time : std::min(seconds, time); }  // bots may run again
};
struct MazeSlot {
    std::int64_t closes = 0;  // when the slot closes; also identifies the slot
    int activity = 0;
    std::vector<MazeResult> results;
    RECORD(closes, activity, results)

    MazeResult* of(PlayerId id) { return findIn(results, id, &MazeResult::id); }
    // The fastest come first, and those who haven't arrived are left out. The sort is stable, so
    // of two players with 180 s the one who entered the slot first stays ahead.
    std::vector<MazeResult> ranked() const {
        std::vector<MazeResult> list = results;
        std::erase_if(list, [](const MazeResult& one) { return one.seconds == 0; });
        std::ranges::stable_sort(list, {}, &MazeResult::seconds);
        return list;
    }
};

struct MazeClaims {
    std::int64_t slot = 0;  // the slot to which these claims belong
    bool personal = false, guildJoin = false, guildRank = false;
    RECORD(slot, personal, guildJoin, guildRank)
};

static MazeSlot& slotOf(Game& game) { return game.world<MazeSlot>(); }

// Compares the end times, because the same activity may already run again.
static bool isOver(Game& game) { return activityEnd(game, slotOf(game).activity) != slotOf(game).closes; }

// Claims of an earlier slot are replaced by empty ones at the first access, so nothing else has to
// reset them. Read the claims only through this function, or flags of the last slot may still be
// set.
static MazeClaims& claimsOf(Player& player) {
    MazeClaims& claims = player.get<MazeClaims>();
    if (claims.slot != slotOf(player.game).closes) claims = {.slot = slotOf(player.game).closes};
    return claims;
}

static int rankOf(Player& player) {
    std::vector<MazeResult> list = slotOf(player.game).ranked();
    return placeIn(list, player.id, &MazeResult::id);
}

// Sorted by their fastest members.
static std::vector<Guild*> rankedGuilds(Game& game) {
    std::vector<Guild*> guilds;
    // The list runs from the fastest on, so a guild gets its place from its best member, and
    // further members change nothing. Times of 150 s for guild A, 170 s for B and 180 s for A give
    // A, B. Players without a guild are passed over.
    for (const MazeResult& one : slotOf(game).ranked()) {
        Player* player = game.find(one.id);
        Guild* guild = player ? guildOf(*player) : nullptr;
        if (guild && !contains(guilds, guild)) guilds.push_back(guild);
    }
    return guilds;
}

enum { nothing, ready, taken };  // the state of an award

static int personalStatus(Player& player) {
    MazeResult* own = slotOf(player.game).of(player.id);
    // Whoever has reached the goal can claim at once. Whoever only took part has to wait until the
    // slot is over, and without an entry in the slot there is no award.
    if (!own || (own->seconds == 0 && !isOver(player.game))) return nothing;
    return claimsOf(player).personal ? taken : ready;
}

static int guildStatus(Player& player, bool isTaken) {
    // Both guild awards share this rule: the player has entered the slot, is in a guild now, and
    // the slot is over. He needn't have reached the goal himself.
    if (!slotOf(player.game).of(player.id) || !guildOf(player) || !isOver(player.game)) return nothing;
    return isTaken ? taken : ready;
}

static void tellRanking(Player& player) {
    constexpr std::size_t max = 50, guildsWithAwards = 3;
    SC_GET_MAZE_RANK data;
    for (const MazeResult& one : slotOf(player.game).ranked()) {
        Player* runner = player.game.find(one.id);
        if (!runner || data.rank.size() == max) continue;
        // Ranks are counted by the rows already in the list, so a runner who can't be found leaves
        // no gap.
        data.rank.push_back({int(data.rank.size()) + 1, runner->data.playerName, runner->data.guildName, one.seconds});
    }
    MazeResult* own = slotOf(player.game).of(player.id);
    data.myRank = {rankOf(player), player.data.playerName, player.data.guildName, own ? own->seconds : 0};
    for (Guild* guild : rankedGuilds(player.game)) {
        if (data.guildRank.size() == guildsWithAwards) break;
        bool isHis = guild == guildOf(player);
        // Other guilds are always sent as nothing, because the client takes any entry that is
        // ready for an award of the player.
        data.guildRank.push_back({guild->name, isHis ? guildStatus(player, claimsOf(player).guildRank) : nothing});
    }
    data.guildJoinStatus = guildStatus(player, claimsOf(player).guildJoin);
    data.status = personalStatus(player);
    player.send(data);
}

static void onCSGetMazeRank(Player& player, const CS_GET_MAZE_RANK&) { tellRanking(player); }

static Awards awardsFor(const Table<MazeRankAwardRow>& table, int rank) {
    const MazeRankAwardRow* row = table.find(rank);
    // Row 0 serves every rank that has no row of its own.
    return (row ? *row : table.at(0)).award_items;
}

// Returns the award, and marks it as claimed. Empty: there is nothing to claim.
static Awards claim(Player& player, MazeAward kind) {
    MazeClaims& claims = claimsOf(player);
    Awards awards;
    auto take = [&](bool& isTaken, int status, const Table<MazeRankAwardRow>& table, int rank) {
        if (status != ready) return;
        // Marked before anything is handed out, so a second request for the same kind finds it
        // taken and gets an empty list.
        isTaken = true;
        awards = awardsFor(table, rank);
    };
    std::vector<Guild*> guilds = rankedGuilds(player.game);
    // For a player without a guild, or with one that isn't ranked, find() returns the end and the
    // rank becomes the size plus 1. With two ranked guilds that is 3, above min(3, 2), so there is
    // no award. With five, the fourth place fails too, as 4 is above 3.
    int guildRank = int(std::ranges::find(guilds, guildOf(player)) - guilds.begin()) + 1;
    bool hasGuildRank = guildRank <= std::min(3, int(guilds.size()));
    if (kind == MazeAward::personal)
        take(claims.personal, personalStatus(player), conf::maze_rank_award(), rankOf(player));
    if (kind == MazeAward::guildJoin)
        take(claims.guildJoin, guildStatus(player, claims.guildJoin), conf::maze_guild_rank_award(), 0);
    if (kind == MazeAward::guildRank && hasGuildRank)
        take(claims.guildRank, guildStatus(player, claims.guildRank), conf::maze_guild_rank_award(), guildRank);
    return awards;
}

static void onCSTakeAward(Player& player, const CS_TAKE_AWARD& request) {
    Awards awards = claim(player, request.awardKind);
    // The ranking is the answer to an empty claim: it corrects a client that still shows the award
    // as ready.
    if (awards.empty()) return tellRanking(player);
    grant(player, awards, BagSource::OTHER);
    player.send(SC_TAKE_AWARD{request.awardKind});
}

// Unclaimed awards of the last slot are mailed.
static void beginSlot(Game& game, int activity) {
    constexpr int textMail = 50142001, textMailBody = 50142002;
    MazeSlot& slot = slotOf(game);
    std::int64_t closes = activityEnd(game, activity);
    // Each race calls this at its start, but only the first one of a slot gets past here. The
    // others find the same closing time.
    if (slot.closes == closes) return;
    // Has to run before the slot is overwritten, because claim() takes the results, ranks and
    // claims from the slot that is stored now. The loop uses a copy of the results, so it doesn't
    // depend on that list staying unchanged.
    for (const MazeResult& one : std::vector(slot.results)) {
        Player* player = game.find(one.id);
        if (!player || player->isBot()) continue;
        for (MazeAward kind : {MazeAward::personal, MazeAward::guildJoin, MazeAward::guildRank}) {
            Awards left = claim(*player, kind);
            mailWhatIsLeft(*player, textMail, textMailBody, left);
        }
    }
    slot = {.closes = closes, .activity = activity};
    for (Player* player : game.online()) tellRanking(*player);  // players who finished the last slot may enter again
}

// ---- a race

static const MazeStageRow* stageAt(Vec2 at) {
    for (const MazeStageRow& row : conf::maze_stage_config().rows()) {
        // The lower bounds belong to the area, the upper ones don't, so a point on the border
        // between two adjoining areas lies in just one. In an area from 0 to 100, x = 0 is inside
        // and x = 100 is outside.
        bool isInside = at.x >= float(row.area[0]) && at.y >= float(row.area[1]) && at.x < float(row.area[2]) &&
                        at.y < float(row.area[3]);
        if (isInside) return &row;
    }
    return nullptr;  // during a jump over a chasm
}

// The places on a ledge from which one can leap to others.
static std::vector<Vec2> leapsFrom(const MazeStageRow& stage) {
    std::vector<Vec2> found;
    for (const SceneJump& leap : conf::scene().at(mazeMap).jump) {
        // Compares addresses of table rows, so the stage passed in must be a row of the table
        // itself; a copy would match no leap.
        if (stageAt({leap.posx, leap.posy}) == &stage) found.push_back({leap.posx, leap.posy});
    }
    return found;
}

// One race. Once a second updateRunners() moves the bots on, reads where the players stand and
// records who has arrived. runners_ holds the progress in this race alone, while the MazeSlot
// outlives it and keeps the best time of each runner.
struct MazeRace : Battle {
    explicit MazeRace(Game& game) : Battle(game, raceSeconds) {}

    void onBegin() override {
        // Comes before the first runner enters, because enter() writes into the slot and must not
        // add to the results of the last one.
        beginSlot(game, activity);
        every(1, [this] { updateRunners(); });
    }

    void admit(Player& player) {
        enter(player);
        fillWithBots(runners, player, [this](Player& bot) { enter(bot); });
    }

    // A player who has reached the goal sees his result at each return, because its window leads out of the maze.
    void onEnter(Player& one) override {
        Battle::onEnter(one);
        if (one.isBot()) return;
        tell(one);
        if (int seconds = runners_[&one].result) one.sendOnce(SC_FINAL_RESULT{seconds});
    }

    // Bots finish even after the last player has left: their time is estimated from how far they were.
    void onEnd() override {
        for (auto& [one, own] : runners_) {
            if (!one->isBot() || own.result != 0) continue;
            // A bot at 40 percent with a draw of 120 has 60 * 120 / 100 = 72 s ahead. If it set
            // out 200 s ago, its time is 272 s, which counts. An estimate of 300 s or more gives
            // no result.
            std::int64_t ahead = (100 - own.percent) * game.dice.between(100, 140) / 100;  // about a second per percent
            int seconds = int(game.now() - own.since + ahead);
            MazeResult* result = slotOf(game).of(one->id);
            if (result && seconds < raceSeconds) result->finish(seconds);
        }
        for (Player* one : players()) {
            // Copied into the callback, which then needs nothing from the race when it runs.
            bool hasArrived = runners_[one].result != 0;
            goHome(*one, [one, hasArrived] {
                if (!hasArrived) one->tell(textTimeIsUp);
            });
        }
    }

private:
    struct Runner {
        std::int64_t since = 0;
        int stage = 1, percent = 0, result = 0;
        // bots only:
        double ledgeProgress = 0;     // from 0 to 1
        std::int64_t nextSearch = 0;  // when the bot goes to another leap
    };
    std::map<Player*, Runner> runners_;

    void enter(Player& one) {
        // Written before the journey, so that onEnter() finds the new start time. A player who
        // enters the same race again starts from zero.
        runners_[&one] = {.since = game.now()};
        MazeSlot& slot = slotOf(game);
        // Being listed is what counts as taking part, even with 0 seconds. An entry from an
        // earlier race of the slot is kept, with its time.
        if (!slot.of(one.id)) slot.results.push_back({one.id, 0});
        if (!one.isBot()) beginFor(one);
        travel(one, spot(mazeMap, "entry"));
    }

    void updateRunners() {
        for (Player* one : players()) {
            auto* own = findIn(runners_, one);
            // Runners who have arrived are passed over, so their time stays and the award for
            // reaching the goal is granted once.
            if (!own || own->result != 0) continue;
            if (one->isBot()) run(*one, *own);
            else follow(*one, *own);
            if (isAtTheGoal(*one)) finish(*one, *own);
        }
        // Sent after the whole pass, so the list shows all runners at the same moment.
        tellAllLive();
    }

    bool isAtTheGoal(Player& one) { return (one.where().at - spot(mazeMap, "goal").at).length() < goalRadius; }

    void follow(Player& one, Runner& own) {
        const MazeStageRow* stage = stageAt(one.where().at);
        // During a jump there is no stage, and the last values stay. On a ledge the stage follows
        // the player, even backwards, but the percentage keeps its highest value.
        if (stage) {
            own.stage = stage->id;
            own.percent = std::max(own.percent, stage->percent);
        }
        tell(one);
    }

    // A bot needs a while for each ledge: it walks from one leap to another, and sometimes misses the right one.
    void run(Player& one, Runner& own) {
        constexpr double secondsPerLedge = 24;
        constexpr int minLuck = 50, maxLuck = 180, missPercent = 12;
        const MazeStageRow& stage = conf::maze_stage_config().at(own.stage);
        // A draw of 100 adds 1/24, so at one pass a second the ledge takes about 24 s. With 50
        // each time it would take about 48 s, with 180 about 14 s.
        own.ledgeProgress += double(game.dice.between(minLuck, maxLuck)) / 100 / secondsPerLedge;
        own.percent = std::max(own.percent, stage.percent);
        if (own.ledgeProgress < 1) return search(one, own, stage);
        // Reset before the dice decide about a miss: a bot that misses stays on its ledge and
        // needs the full progress once more. A nextSearch of 0 lets it walk to a leap in the next
        // pass.
        own.ledgeProgress = 0;
        own.nextSearch = 0;
        bool isSeen = !one.where().place->watchers().empty();
        if (stage.next == 0 && !isSeen) return finish(one, own);  // no client sees the bot, so it needn't walk
        // A bot that is being watched has to walk, and a later pass finishes it by isAtTheGoal().
        // If it hasn't arrived when its progress is full again, it is sent once more.
        if (stage.next == 0) return one.sendTo(spot(mazeMap, "goal"));
        if (game.dice.chance(missPercent)) return;
        own.stage = stage.next;
        travel(one, spot(mazeMap, "stage" + std::to_string(own.stage)));
    }

    void search(Player& bot, Runner& own, const MazeStageRow& stage) {
        bool seesTheGoal = stage.next == 0;
        // The last ledge leads to no other, so the bot waits there until run() sends it to the
        // goal. On the others it picks a new leap every few seconds, between 4 and 8.
        if (seesTheGoal || game.now() < own.nextSearch) return;
        own.nextSearch = game.now() + game.dice.between(4, 8);
        std::vector<Vec2> leaps = leapsFrom(stage);
        bot.sendTo(spot(mazeMap, game.dice.pick(leaps)));
    }

    void finish(Player& one, Runner& own) {
        constexpr int passAward = 1;
        // At least 1, because 0 means "not arrived" here, in MazeResult and on the client.
        own.result = int(std::max<std::int64_t>(1, game.now() - own.since));
        own.percent = 100;
        // Relies on enter() having listed the runner in the slot. finish() keeps the better time:
        // after 210 s, a run of 190 s counts and one of 250 s doesn't.
        slotOf(game).of(one.id)->finish(own.result);
        if (one.isBot()) return;
        did(one, {Did::win, activity});
        bool isDouble = isDoubled(game, AreaDefine::MAZE);
        grant(one, doubled(awardsOf(game, conf::maze_rank_award().at(passAward).award), isDouble), BagSource::OTHER);
        tell(one);
        one.deliver(SC_FINAL_RESULT{own.result});  // the race may end before a lost connection is back
        // Carries the player's own time to the client, where checkPassMaze() then stops inviting
        // him for this slot.
        tellRanking(one);
    }

    void tell(Player& one) {
        const Runner& own = runners_[&one];
        one.send(SC_REALTIME_RESULT{own.percent, int(game.now() - own.since), own.stage});
    }

    void tellAllLive() {
        std::vector<std::pair<Player*, Runner>> all(runners_.begin(), runners_.end());
        std::ranges::stable_sort(all, {}, [](const auto& one) {
            const Runner& own = one.second;
            // false sorts before true, so those who have arrived lead, the fastest first. The
            // others follow by percentage, with the minus sign putting the highest first: 180 s,
            // 200 s, 90 percent, 60 percent. The id settles ties, so equal runners don't change
            // places between two passes.
            return std::tuple(own.result == 0, own.result, -own.percent, one.first->id);
        });
        SC_GET_REALTIME_RANK live;
        for (const auto& [one, own] : all) live.list.push_back({one->data.playerName, own.percent, own.result});
        tellAll(live);
    }
};

// ---- in and out

static void onCSMazeEnter(Player& player, const CS_MAZE_ENTER&) {
    // The slot is worked out here, and the one in the client's message isn't used. The second slot
    // goes first if both are running.
    int activity = isActivityTime(player.game, MAZE2) ? MAZE2 : MAZE1;
    if (!isActivityTime(player.game, activity)) return player.sayError(texts::activityNotOpen);
    bool mayEnter = isOpen(player, MAZE) && !player.currentPlay() && !player.isDead();
    MazeRace* race = mayEnter ? player.game.running<MazeRace>() : nullptr;
    if (!race) return player.sayError(texts::cannotGoFromHere);
    MazeResult* own = slotOf(player.game).of(player.id);
    // One finish per slot is enough: instead of a place in the race, the player gets the ranking
    // with his time.
    if (own && own->seconds != 0) return tellRanking(player);
    did(player, {Did::join, activity});
    race->admit(player);
}

static void onCSExitMaze(Player& player, const CS_EXIT_MAZE&) {
    if (player.in<MazeRace>()) goHome(player);
}

// After the slot's end, the guild awards can be claimed.
static void sendFinalRanking(Game& game, double) {
    MazeSlot& slot = slotOf(game);
    struct Told {
        std::int64_t slot = 0;
    };
    // A closing time of 0 means that no slot has begun yet.
    if (slot.closes == 0 || game.now() < slot.closes || isActivityTime(game, slot.activity)) return;
    if (game.unsaved<Told>().slot == slot.closes) return;
    // Remembers the slot by its closing time, so later passes skip it, and the next slot, which
    // closes at another time, is announced again.
    game.unsaved<Told>().slot = slot.closes;
    for (Player* player : game.online()) {
        if (slot.of(player->id)) tellRanking(*player);
    }
}

static const Feature maze("maze", [](Game& game) {
    game.on(onCSMazeEnter);
    game.on(onCSExitMaze);
    game.on(onCSGetMazeRank);
    game.on(onCSTakeAward);
    // The client sends these two around a jump. The race doesn't need them, because follow() goes
    // by where the player stands.
    game.ignore("CS_MAZE_FALL_POINT");
    game.ignore("CS_JUMP_ARRIVE");
    game.onPass(sendFinalRanking);
    game.schedule<MazeRace>({MAZE1, MAZE2});
});

}
