// The factions' battlefield: two groups fight each other, each other's guards, and the boss in the middle.

#include "config/CampRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/camp/CampDefine.h"
#include "modules/camp/CampServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/CampProtocol.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Battle.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

using CampDefine::CAMP_BOSS_ID, CampDefine::CAMP_MO, CampDefine::CAMP_ZHENG;

// maxFighters is for both groups together: 12 fighters make 6 a side.
constexpr int campMap = 700, campSeconds = 240, maxFighters = 12;
constexpr int guardOfZheng = 2411401, guardOfMo = 2411402, guardsPerSide = 4, secondsToNextGuard = 20;
// The second number counts from the boss's death. If each boss dies at once, they come 60, 135 and
// 210 seconds after the first player, and a fourth at 285 would be too late for a battle of 240
// seconds.
constexpr int secondsToBoss = 60, secondsToNextBoss = 75;
constexpr int damageDivisor = 4;  // for all hits on players
constexpr int pointsOfPlayer = 20, pointsOfGuard = 8, pointsOfBoss = 80, pointsOfHelp = 30;
constexpr int featsOfVictory = 100, featsOfDefeat = 50, pointsPerFeat = 2;

// score() raises points and score together, but points return to 0 with each payment while score
// goes on counting towards the stages.
struct CampPay {  // a player's record in the battle
    // paid when the player leaves the battle, or at his next login if the server was stopped during it
    std::int64_t points = 0;
    std::int64_t until = 0, score = 0;  // until: the battle's planned end, which resets the score
    int stage = 1;                      // the stage that the player is collecting points for
    RECORD(points, until, score, stage)
};

static int payForPoints(Player& one) {
    // The exchange takes the points out of the record, so a second call pays nothing. The division
    // rounds down: 101 points give 50 feats, and the odd point isn't carried over.
    int feats = one.isBot() ? 0 : int(std::exchange(one.get<CampPay>().points, 0)) / pointsPerFeat;
    if (feats > 0) one.add(UPDATE_FEATS, feats);
    return feats;
}

// One opening of the battlefield. admit gives a player his group and sends him to the map, where
// onEnter tells his client how things stand. Kills reach score(), which updates his record, the
// ranking, his group's total and his stage. He leaves through release or onLeave, and both end in
// settle, which pays him.
struct CampBattle : Battle {
    explicit CampBattle(Game& game) : Battle(game, campSeconds) {}

    void admit(Player& player) {
        // The monsters wait for the first player, because they take their level from him.
        if (level_ == 0) placeMonsters(player);
        auto [member, isNew] = members_.try_emplace(&player);  // a player who returns keeps his group
        if (isNew) member->second.group = groupFor(player);
        // The record is stored with the player and can hold a score before this battle knows him;
        // the ranking then takes it over.
        if (isNew && recordOf(player).score > 0) scores_.add(player, recordOf(player).score);
        // groupFor and strengthOf go by this attribute, so it has to be set before bots are called
        // in below.
        player.set(UPDATE_ATTRIB_CAMP, member->second.group);
        if (!player.isBot()) beginFor(player);
        travel(player, reliveAt(player));
        did(player, {Did::join, ACTIVITY_ID::CAMP});
        player.sendTo(spot(campMap, "boss"));
        fillWithBots(maxFighters, player, CS_TRI_JOIN{});
    }

    // The group of a real player's faction while it has room, otherwise the weaker group.
    int groupFor(Player& player) {
        std::int64_t faction = player.data.unionId;
        int own = faction == BattleDefine::UNION_JUSTICE ? CAMP_ZHENG
                  : faction == BattleDefine::UNION_EVIL  ? CAMP_MO
                                                         : 0;
        std::int64_t size = std::ranges::count_if(players(), [own](Player* one) { return one->data.camp == own; });
        // A side has room while it has 5 players or fewer, bots included. Bots themselves and
        // players without a faction go on to the comparison, where a tie gives CAMP_ZHENG.
        if (own != 0 && !player.isBot() && size < maxFighters / 2) return own;
        return strengthOf(CAMP_ZHENG) <= strengthOf(CAMP_MO) ? CAMP_ZHENG : CAMP_MO;
    }

    // The power of its players. A real player counts for four, because he earns as many points as several bots.
    std::int64_t strengthOf(int group) {
        std::int64_t strength = 0;
        for (Player* one : players()) {
            // A lone player with a power of 1000 counts as 4000, so bots join the other group
            // until theirs adds up to about as much.
            if (one->data.camp == group) strength += one->data.fight * (one->isBot() ? 1 : 4);
        }
        return strength;
    }

    void onEnter(Player& one) override {
        Battle::onEnter(one);
        // The client empties its data when it leaves a battle, and later messages come only with
        // changes, so it gets the full state here.
        one.send(SC_TRI_GROUP_SCORE_CHART{groupScores()});
        one.send(SC_TRI_PLAYER_INFO{recordOf(one).score, recordOf(one).stage});
        one.send(bossTime());
        // the player's client may have restarted
        if (int rank = members_[&one].topRank) one.set(UPDATE_BF_TRI_TOP_3, rank);
    }

    // members_[] would add an empty entry for a stranger; admit therefore enters the group before
    // it asks for this spot.
    Spot reliveAt(Player& one) override { return spot(campMap, members_[&one].group == CAMP_ZHENG ? "west" : "east"); }

    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        if (victim.player()) weaken(victim, damage, damageDivisor);
    }

    void onKill(Actor& dead, Actor& by) override {
        Monster* deadMonster = dead.monster();
        // Kills by monsters earn nothing. The test for membership also keeps score() from adding a
        // stranger to members_.
        if (by.player() && members_.contains(by.player())) {
            bool isBoss = deadMonster && deadMonster->tid == CAMP_BOSS_ID;
            // Only players count as kills in the result; guards and the boss bring nothing but
            // points.
            if (!deadMonster) ++members_[by.player()].kills;
            score(*by.player(), isBoss ? pointsOfBoss : deadMonster ? pointsOfGuard : pointsOfPlayer);
        }
        if (!deadMonster) return;
        if (deadMonster->tid != CAMP_BOSS_ID)
            return after(secondsToNextGuard, [this, tid = deadMonster->tid] { placeGuard(tid); });
        // Whoever hurt the boss gets 30 points if he is still in this battle, except the killer,
        // who has had his 80 above.
        for (Player* helper : deadMonster->hurtBy.ranked()) {
            if (helper != by.player() && helper->currentPlay() == this) score(*helper, pointsOfHelp);
        }
        scheduleBoss(secondsToNextBoss);
    }

    // settle may run again in onLeave. The points are 0 by then, so the result sent here is the
    // one that names the payment.
    void release(Player& one) { sendHome(one, SC_TRI_FIN_RESULT{settle(one)}); }
    void onLeave(Player& one) override {
        Battle::onLeave(one);
        // Pays a player whose departure didn't begin with release.
        settle(one);
    }
    void onDecided() override {  // only players who stay to the end are paid for their group's result
        for (Player* one : players()) {
            // Written into the member's entry, from which settle reads it for the result. So this
            // has to run before onEnd releases the players.
            int& feats = members_[one].featsForGroup;
            // Without a successful claim the award is 0. A draw counts as a defeat for both
            // groups, since isAhead asks for strictly more points.
            feats = !claimRankAward(*one) ? 0 : isAhead(*one) ? featsOfVictory : featsOfDefeat;
            one->add(UPDATE_FEATS, feats);
            if (isAhead(*one)) did(*one, {Did::win, ACTIVITY_ID::CAMP});
        }
    }
    void onEnd() override {
        for (Player* one : players()) release(*one);
    }

    void tellRanking(Player& one) {
        SC_TRI_PLAYER_CHART chart{.group = members_[&one].group};
        // Unlike markBestThree, this doesn't ask who is present: a player who has left keeps his
        // line.
        for (Player* player : scores_.ranked())
            chart.list.push_back({player->id, player->data.playerName, scores_.of(*player), members_[player].group});
        one.send(chart);
    }

private:
    // Entries aren't erased during the battle, so a player who returns finds his group and kills
    // again.
    struct Member {
        int group = 0, kills = 0;
        int featsForGroup = 0;
        int topRank = 0;  // 1 to 3, shown above the player's head; 0: not among the best three
    };
    CampPay& recordOf(Player& one) const { return scoreRecordOf<CampPay>(one); }

    void placeMonsters(Player& first) {
        // Set before the guards are placed, as each monster is given this level when it appears.
        level_ = int(first.data.level);
        for (int guard : {guardOfZheng, guardOfMo}) {
            for (int i = 0; i < guardsPerSide; ++i) placeGuard(guard);
        }
        scheduleBoss(secondsToBoss);
    }

    void placeGuard(int tid) {
        bool isOfZheng = tid == guardOfZheng;
        Spot home = spot(campMap, isOfZheng ? "west" : "east");
        // West gets +420 and east -420: a home at x 500 has its gate at 920 in the west, one at
        // 3000 has it at 2580 in the east.
        Vec2 gate = home.at + Vec2{isOfZheng ? 420.0f : -420.0f, 0};
        Spot post{home.place, home.place->freePointNear(gate, 160)};
        spawn(tid, post, 1, isOfZheng ? CAMP_ZHENG : CAMP_MO).setLevel(level_);
    }

    void scheduleBoss(int seconds) {
        bossComesAt_ = game.now() + seconds;
        tellAll(bossTime());
        after(seconds, [this] {
            // A time of 0 means that the boss is there, so it has to be set before bossTime() is
            // sent again.
            bossComesAt_ = 0;
            spawn(CAMP_BOSS_ID, spot(campMap, "boss")).setLevel(level_);
            tellAll(bossTime());
        });
    }
    SC_BOSS_TIME bossTime() const {
        // For a boss due at 1060 this gives 60 seconds at 1000; once he is there, it gives true
        // and 0.
        return {bossComesAt_ == 0, bossComesAt_ == 0 ? 0 : int(bossComesAt_ - game.now())};
    }

    std::vector<CampGroupScore> groupScores() const { return {{CAMP_ZHENG, zheng_}, {CAMP_MO, mo_}}; }

    void score(Player& one, int points) {
        CampPay& own = recordOf(one);
        own.score += points;
        own.points += points;
        scores_.add(one, points);
        (members_[&one].group == CAMP_ZHENG ? zheng_ : mo_) += points;
        // First the award, then the new stage: the client animates the award from the old stage's cells.
        const CampStageRow* row = conf::bf_tri_task_award_config().find(own.stage);
        // One gain can pass several stages. If the first two rows asked for 20 and 60 points, the
        // boss's 80 would grant both awards and leave the player at stage 3. After the last row
        // find returns null, which ends the loop.
        while (row && own.score >= row->score) {
            grant(one, row->award_items, BagSource::BF_TRI);
            row = conf::bf_tri_task_award_config().find(++own.stage);
        }
        one.send(SC_TRI_PLAYER_INFO{own.score, own.stage, points});
        tellAll(SC_TRI_GROUP_SCORE_CHART{groupScores()});
        markBestThree();
    }

    void markBestThree() {
        int rank = 0;
        // Goes on beyond the third place, because a player who has just been overtaken must lose
        // his mark.
        for (Player* player : scores_.ranked()) {
            // A player who has left still takes up his rank: if the second is gone, the others
            // show 1 and 3, and nobody shows 2.
            int topRank = ++rank <= 3 && player->currentPlay() == this ? rank : 0;
            if (members_[player].topRank != topRank) {
                members_[player].topRank = topRank;
                player->set(UPDATE_BF_TRI_TOP_3, topRank);
            }
        }
    }

    bool isAhead(Player& one) { return members_[&one].group == CAMP_ZHENG ? zheng_ > mo_ : mo_ > zheng_; }

    // Pays for the points since the last payment.
    CampResult settle(Player& one) {
        // Filling in the result also pays, through payForPoints. Before the decision featsForGroup
        // is still 0, so leaving early shows no group award.
        CampResult result{.result = !isDecided()   ? CAMP_LEFT
                                    : isAhead(one) ? CAMP_WON
                                                   : CAMP_LOST,
                          .rank = scores_.rankOf(one),
                          .kill = members_[&one].kills,
                          .awardPersonal = payForPoints(one),
                          .awardCamp = members_[&one].featsForGroup};
        for (Player* best : scores_.ranked()) {
            if (result.top.size() < 3) result.top.push_back({best->data.playerName});
        }
        return result;
    }

    int level_ = 0;  // of all monsters: the first player's; 0: nobody has come yet
    std::map<Player*, Member> members_;
    Scores scores_;
    std::int64_t zheng_ = 0, mo_ = 0, bossComesAt_ = 0;
};

static void onCSTriJoin(Player& player, const CS_TRI_JOIN&) {
    CampBattle* battle = player.game.running<CampBattle>();
    if (!battle || !isOpen(player, CAMP)) return player.sayError(texts::activityNotOpen);
    // This also refuses a player who is already in the battle, so admit sees only those who come
    // from outside.
    if (player.currentPlay() || player.isDead()) return player.sayError(texts::cannotGoFromHere);
    battle->admit(player);
}

static void onCSTriLeave(Player& player, const CS_TRI_LEAVE&) {
    // Does nothing if the player is no longer in the battle, for example when the request comes
    // late.
    if (auto* battle = player.in<CampBattle>()) battle->release(player);
}

static void onCSTriPlayerChart(Player& player, const CS_TRI_PLAYER_CHART&) {
    if (auto* battle = player.in<CampBattle>()) battle->tellRanking(player);
}

static void payForLastBattle(Player& player) {
    // A player who is still in the battle when he enters the game is paid when he leaves it.
    if (!player.in<CampBattle>()) payForPoints(player);
}

void addCampBattle(Game& game) {
    game.onEnter(payForLastBattle);
    game.on(onCSTriJoin);
    game.on(onCSTriLeave);
    game.on(onCSTriPlayerChart);
    game.ignore("CS_TRI_FIN_AWARD");  // players are paid when they leave
    game.schedule<CampBattle>({ACTIVITY_ID::CAMP});
}

}
