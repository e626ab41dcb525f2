// The battle in the tower. Enough kills on a layer lead to the next one, death leads down. The holder of the top gets
// chests. Bots follow each player to his layer.

#include "config/TowerRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/swordCompare/SwordCompareInfo.h"
#include "server/Awards.h"
#include "server/Battle.h"
#include "server/Deeds.h"
#include "server/Place.h"

namespace server {

using namespace SwordCompareDefine;

// Layer n is on map 710 + n, so the nine layers use 711 to 719. The limits for fighters include
// the player himself.
constexpr int mapOfLayerZero = 710, towerSeconds = 240, fightersPerLayer = 6, fightersOnTop = 4;
constexpr int statue = 2311501, statuesPerLayer = 4, secondsToNextStatue = 5;
constexpr int scoreOfStatue = 6, scoreOfPlayer = 15, damageDivisor = 6;
constexpr int killsPerBotKill = 4;  // bots only fight near players, and would never get as many points as they do
constexpr int secondsToClimb = 2, secondsOfBanner = 2, secondsToChest = 30;
constexpr int textUnranked = 50155002;
constexpr int minLilian = 40, pointsPerLilian = 4;  // of lilian, a currency: 40, and 1 more for each 4 points of score

// Kept in the world's data, so the ranking of the last battle can still be requested after the
// battle object is gone.
struct LastTowerLog {
    std::vector<TowerLogRow> list;
    RECORD(list)
};

struct TowerTally {
    int kills = 0, streak = 0, bestStreak = 0;  // streak: kills since the last death
    RECORD(kills, streak, bestStreak)
};

struct TowerPay {
    // Paid when the player leaves, or at his next login if the server stopped during the battle.
    int lilian = 0;
    // Numbers of the layers whose awards are still unpaid. payFloors empties the list.
    std::vector<int> floors;  // can also be claimed during the battle

    std::int64_t until = 0;  // the end of the battle that the next fields are from
    // The grade is the next one to reach, so 1 means that none has been reached. A highest layer
    // of 0 makes layer 1 count as new on the first arrival.
    int score = 0, grade = 1, highest = 0, chests = 0;
    bool isFirstOnTop = false;
    TowerTally tally;
    RECORD(lilian, floors, until, score, grade, highest, chests, isFirstOnTop, tally)
};

struct Climber {
    int layer = 1, kills = 0;  // kills: on this layer
    // True from the last needed kill until the move to the next layer. Kills made in between bring
    // points but don't count for the layer.
    bool isClimbing = false;
    bool isRanked = true;
};

// A player comes in through admit, which sends him to layer 1, and onEnter runs once his client
// has loaded the map. Kills go from onKill through count to climb, which moves him up after a
// short wait, and a death moves him down in reliveAt. Only joined players are in climbers_; bots
// fight and are ranked, but they don't climb or earn awards.
struct TowerBattle : Battle {
    explicit TowerBattle(Game& game) : Battle(game, towerSeconds) {}

    // A player who has had today's prize for rank 1 isn't ranked: the client would show him the prize again.
    void admit(Player& player) {
        // A player who comes back starts with a new entry on layer 1. His points are in his own
        // record and aren't lost.
        climbers_[&player] = {.isRanked = !hasClaimedRankAward(player)};
        did(player, {Did::join, ACTIVITY_ID::SWORD_COMPARE});
        beginFor(player);
        // After a restart the record still has his points but the new ranking doesn't. They are
        // added only if the ranking has none for him, so returning to the same battle doesn't
        // count them twice.
        if (int earned = payOf(player).score; earned > 0 && scores_.of(player) == 0) scores_.add(player, earned);
        enter(player, 1);
    }

    // Called each time the client has loaded a layer's map, also after a lost connection.
    void onEnter(Player& one) override {
        Battle::onEnter(one);
        // Bots have to be turned away before the next line, because looking one up in climbers_
        // would add it there as a joined player.
        if (one.isBot()) return;
        auto [layer, kills, isClimbing, isRanked] = climbers_[&one];
        TowerPay& pay = payOf(one);
        // Has to be worked out before the highest layer is raised. A layer that he climbs again
        // after a fall isn't new, so its award is offered once.
        bool isNewToHim = layer > pay.highest;
        pay.highest = std::max(pay.highest, layer);
        one.send(SC_PVPPT_PERSON_INFO{.killNum = kills,
                                      .limitKillNum = rowOf(layer).kills,
                                      .remainLifeCount = 1,
                                      .score = pay.score,
                                      .scoreGrade = pay.grade,
                                      .curLayer = layer,
                                      .maxLayer = MAX_LAYER,
                                      .maxArriveLayer = pay.highest});
        one.send(topInfo());
        accompany(one, layer);
        if (isNewToHim) offerFloorAward(one, layer);
        if (!isRanked && layer == 1) one.tell(textUnranked);
    }

    // A pair is hostile if a player or bot is in it. Statues don't fight each other.
    bool areEnemies(Actor& one, Actor& other) override { return &one != &other && (one.player() || other.player()); }
    void onHurt(Actor& victim, Actor&, std::int64_t& damage) override {
        // Only hits on players and bots are weakened. Statues take the full damage.
        if (victim.player()) weaken(victim, damage, damageDivisor);
    }

    void onKill(Actor& dead, Actor& by) override {
        if (Monster* fallen = dead.monster()) {
            // The place is noted now, while the fallen statue still has one. Each fallen statue is
            // replaced on its own layer.
            after(secondsToNextStatue, [this, place = fallen->where().place] { setUpStatue(place); });
        }
        if (by.player()) count(*by.player(), dead.player());
        if (!dead.player()) return;
        tallyOf(*dead.player()).streak = 0;
        // The killer takes over the top, even if it is a bot. If a statue killed the holder,
        // by.player() is null and the top becomes free.
        if (dead.player() == holder_) hold(by.player());
    }

    // A player who dies respawns one layer lower; on layer 1 he keeps his kills. The bots around him stay until then.
    Spot reliveAt(Player& one) override {
        // Bots have no entry, so the usual rule for respawning applies to them.
        auto* own = findIn(climbers_, &one);
        if (!own) return Battle::reliveAt(one);
        Climber& climber = *own;
        // Has to come before the layer changes: a fall from layer 2 to 1 clears the kills, and a
        // test afterwards would see 1 and keep them.
        if (climber.layer > 1) climber.kills = 0;
        climber.layer = rowOf(climber.layer).jiangceng;
        return entryOf(climber.layer);
    }

    void claimFloorAward(Player& one) {
        if (climbers_.contains(&one)) payFloors(one);
    }

    // Takes the amounts out of the record as it pays them, so a second call pays nothing. That
    // matters because release and onLeave both call it. It is static because the payment at login
    // needs no battle.
    static void pay(Player& one) {
        payFloors(one);
        if (int lilian = std::exchange(one.get<TowerPay>().lilian, 0)) one.add(UPDATE_LILIAN, lilian);
    }

    void release(Player& one) {
        pay(one);
        // Paying has emptied only the lilian and the unpaid layers, so the result still shows the
        // full score.
        sendHome(one, SC_PVPPT_RESULT{resultOf(one)});
    }
    void onLeave(Player& one) override {
        Battle::onLeave(one);
        pay(one);
        // The top is freed with the holder, so no chest timer goes on for someone who has left.
        if (holder_ == &one) hold(nullptr);
    }
    void onDecided() override {
        for (Player* one : players()) {
            // A bot on rank 1 is skipped, and nobody else gets the prize in its place.
            if (!climbers_.contains(one) || scores_.rankOf(*one) != 1) continue;
            did(*one, {Did::win, ACTIVITY_ID::SWORD_COMPARE});
            // The win above counts even for an unranked player. The prize needs both conditions,
            // and the claim isn't made for a player who isn't ranked.
            if (climbers_[one].isRanked && claimRankAward(*one)) grant(*one, {{AWARD_OF_RANK, 1}}, BagSource::PVPPT);
        }
    }
    void onEnd() override {
        // Saved before anyone is sent home. A battle without scores leaves the previous ranking in
        // place.
        if (!scores_.ranked().empty()) game.world<LastTowerLog>().list = log();
        // The loop sends players away, so it runs over its own list.
        std::vector<Player*> all = players();
        for (Player* one : all) {
            if (climbers_.contains(one)) release(*one);
            else goHome(*one);
        }
    }

    std::vector<TowerLogRow> log() {
        std::vector<TowerLogRow> list;
        // The rows are in ranking order, and bots appear among the players.
        for (Player* one : scores_.ranked()) {
            const TowerTally& done = tallyOf(*one);
            list.push_back({one->id, one->data.playerName, done.kills, done.bestStreak, int(scores_.of(*one))});
        }
        return list;
    }

private:
    TowerPay& payOf(Player& one) const { return scoreRecordOf<TowerPay>(one); }
    // The tally of a bot lasts as long as the battle. A player's is in his saved record, together
    // with his score.
    TowerTally& tallyOf(Player& one) { return one.isBot() ? talliesOfBots_[&one] : payOf(one).tally; }
    static const TowerLayerRow& rowOf(int layer) { return conf::jzhs_ceng_award().at(layer); }
    Spot entryOf(int layer) { return spot(mapOfLayerZero + layer, "entry"); }

    // Used for joining and for climbing, so each of these begins with no kills. A respawn goes
    // through reliveAt instead.
    void enter(Player& one, int layer) {
        Climber& own = climbers_[&one];
        own.layer = layer;
        own.kills = 0;
        travel(one, entryOf(layer));
    }

    // ---- statues and bots

    void setUpStatue(Place* place) {
        spawn(statue, {place, place->freePointNear(place->pointNamed("boss"), 320)}).setLevel(statueLevel_);
    }

    void accompany(Player& player, int layer) {
        // Statues take the highest level among the players who have arrived so far: after levels
        // 50 and 40 it stays 50. Statues that already stand keep theirs.
        statueLevel_ = std::max(statueLevel_, int(player.data.level));
        Place* place = player.where().place;
        if (place->monsters().empty()) {
            for (int i = 0; i < statuesPerLayer; ++i) setUpStatue(place);
        }
        auto bring = [&](Player& bot) {
            // A bot that is called away from the top can't go on holding it.
            if (&bot == holder_) hold(nullptr);
            // The side depends on the ids: bot 5 comes from the west to player 9, and bot 12 from
            // the east. Both then head for the middle.
            travel(bot, spot(mapOfLayerZero + layer, bot.id < player.id ? "west" : "east"));
            bot.sendTo(spot(mapOfLayerZero + layer, "boss"));
        };
        int max = layer == MAX_LAYER ? fightersOnTop : fightersPerLayer;
        std::vector<Player*> company = players();
        // Leaves only the bots that are on other layers. They are used before new ones are
        // created.
        std::erase_if(company, [&](Player* one) { return climbers_.contains(one) || one->where().place == place; });
        for (Player* bot : company) {
            if (std::ssize(place->players) < max) bring(*bot);
        }
        if (std::ssize(place->players) < max)
            fillWithBots(int(players().size()) + max - int(place->players.size()), player, bring);
    }

    // ---- climbing

    void count(Player& one, bool isPlayerKill) {
        // A player gets 6 points for a statue and 15 for a player or bot. A bot gets four times as
        // much, 24 or 60, and each of its kills counts as 4 in the tally.
        int kills = one.isBot() ? killsPerBotKill : 1, points = kills * (isPlayerKill ? scoreOfPlayer : scoreOfStatue);
        TowerTally& tally = tallyOf(one);
        tally.streak += kills;
        tally.bestStreak = std::max(tally.bestStreak, tally.streak);
        tally.kills += kills;
        scores_.add(one, points);
        if (auto* own = findIn(climbers_, &one)) climb(one, *own, points);
    }

    void climb(Player& one, Climber& own, int points) {
        // The points come first, so that the packet below carries the new score and grade.
        addScore(one, points);
        if (!own.isClimbing) ++own.kills;
        one.send(SC_PVPPT_SCORE{.killNum = own.kills,
                                .remainLifeCount = 1,
                                .score = payOf(one).score,
                                .scoreGrade = payOf(one).grade,
                                .curLayer = own.layer});
        bool isOnTop = own.layer == MAX_LAYER;
        // A kill on the top layer takes the top if nobody holds it. This has to come before the
        // return below, which ends the method for everyone there.
        if (isOnTop && !holder_) hold(&one);
        if (isOnTop || own.isClimbing || own.kills < rowOf(own.layer).kills) return;
        own.isClimbing = true;
        // The reference to the entry stays valid during the wait, because climbers_ is a std::map
        // and nothing is erased from it. The layer is copied, to compare it later.
        after(secondsToClimb, [this, &one, &own, from = own.layer] {
            own.isClimbing = false;
            // Both tests are needed: a dead player keeps his layer until he respawns, and one who
            // has respawned is alive but lower. The mark was cleared above in either case, so he
            // can climb again.
            bool hasFallen = one.isDead() || own.layer != from;  // since the climb began
            if (one.currentPlay() == this && !hasFallen) enter(one, from + 1);
        });
    }

    // A player without points earns nothing. His first points also bring the award of the lowest layer.
    void addScore(Player& one, int points) {
        // The lilian is worked out from the whole score and only the difference is added, so no
        // remainder is lost. 15 points give 40 + 3 = 43, and 6 more make it 40 + 5 = 45, which
        // adds 2.
        auto lilianFor = [](int score) { return score == 0 ? 0 : minLilian + score / pointsPerLilian; };
        TowerPay& own = payOf(one);
        // Has to come before the points are added, while 0 still marks the first ones.
        // offerFloorAward leaves out layer 1, so its award comes only from here.
        if (own.score == 0) own.floors.push_back(1);
        own.lilian -= lilianFor(own.score);
        own.score += points;
        own.lilian += lilianFor(own.score);
        // One kill can pass several grades, so this goes on until a grade is out of reach or the
        // table ends. These awards are granted at once.
        while (const TowerGradeRow* row = conf::jzhs_jifen_award().find(own.grade)) {
            if (own.score < row->score) break;
            grant(one, row->award_items, BagSource::PVPPT);
            ++own.grade;
        }
    }

    void offerFloorAward(Player& one, int layer) {
        if (layer == 1) return;  // no pop-up for the layer on which players enter
        // The award is noted at once although the offer follows later, so a player who leaves in
        // between is still paid.
        payOf(one).floors.push_back(layer);
        SC_PVPPT_FLOOR_AWARD_INFO offer{layer, {}};
        for (const Award& item : rowOf(layer).award_items) offer.list.push_back({item.itemTId, item.cnt});
        after(secondsOfBanner, [this, &one, offer] {
            if (one.currentPlay() == this) one.send(offer);
        });
        // The first arrival at the top is rewarded once in a battle. He also takes the top without
        // a kill if it is free, while later arrivals need one.
        if (layer != MAX_LAYER || firstOnTop_) return;
        firstOnTop_ = &one;
        payOf(one).isFirstOnTop = true;
        grant(one, {{ARRIVE_TOP_AWARD, 1}}, BagSource::PVPPT);
        if (!holder_) hold(&one);
    }

    static void payFloors(Player& one) {
        // The list is emptied before anything is granted, so a repeated claim finds nothing to
        // pay.
        for (int layer : std::exchange(one.get<TowerPay>().floors, {}))
            grant(one, rowOf(layer).award_items, BagSource::PVPPT);
    }

    // ---- the top

    SC_PVPPT_TOP_INFO topInfo() {
        // The time is 0 while nobody holds the top. The fields for the first arrival and the
        // holder are filled only if there is one.
        SC_PVPPT_TOP_INFO info{.refreshTime = chestAt_};
        if (firstOnTop_) {
            info.firstAwardPlayerId = firstOnTop_->id;
            info.firstAwardPlayerName = firstOnTop_->data.playerName;
        }
        if (holder_) {
            info.curOwnerPlayerId = holder_->id;
            info.curOwnerPlayerName = holder_->data.playerName;
        }
        for (Player* one : spot(mapOfLayerZero + MAX_LAYER, "boss").place->players) info.playerList.push_back(one->id);
        return info;
    }

    // Gives the top to a player, and restarts the time to the chest. nullptr: nobody holds it.
    void hold(Player* one) {
        holder_ = one;
        chestAt_ = one ? game.now() + secondsToChest : 0;
        tellAll(topInfo());
        if (!one) return;
        after(secondsToChest, [this, one, due = chestAt_] {
            // Stops timers from an earlier hold. A player takes the top at 100, with a chest due
            // at 130, loses it and regains it at 110, due at 140: the first timer finds 140 at 130
            // and gives nothing.
            if (holder_ != one || chestAt_ != due) return;
            // A bot can hold the top and keep players from it, but it gets no chest.
            if (climbers_.contains(one)) {
                ++payOf(*one).chests;
                grant(*one, {{SECRET_AWARD, 1}}, BagSource::PVPPT);
            }
            // Starts the next wait, so a holder who stays gets a chest every 30 seconds, and
            // everyone is told the new time.
            hold(one);
        });
    }

    TowerResult resultOf(Player& one) {
        const TowerPay& own = payOf(one);
        if (own.score == 0) return {};
        // The rank is 0 for a player who leaves before the battle is decided or who isn't ranked.
        int rank = isDecided() && climbers_[&one].isRanked ? scores_.rankOf(one) : 0;
        return {own.score, rank, own.highest, own.grade, own.isFirstOnTop, own.chests};
    }

    std::map<Player*, Climber> climbers_;  // the players who have joined; others are bots
    std::map<Player*, TowerTally> talliesOfBots_;
    Scores scores_;
    Player *firstOnTop_ = nullptr, *holder_ = nullptr;
    std::int64_t chestAt_ = 0;
    int statueLevel_ = 1;
};

static void onCSPvpptEnter(Player& player, const CS_PVPPT_ENTER&) {
    TowerBattle* battle = player.game.running<TowerBattle>();
    // A battle that isn't running and a function that is still closed get the same answer.
    if (!battle || !isOpen(player, PVPPT)) return player.sayError(texts::activityNotOpen);
    if (player.currentPlay() || player.isDead()) return player.sayError(texts::cannotGoFromHere);
    battle->admit(player);
}

static void onCSPvpptExit(Player& player, const CS_PVPPT_EXIT&) {
    if (auto* battle = player.in<TowerBattle>()) battle->release(player);
}

static void onCSPvpptGetFloorAward(Player& player, const CS_PVPPT_GET_FLOOR_AWARD&) {
    if (auto* battle = player.in<TowerBattle>()) battle->claimFloorAward(player);
}

static void onCSPvpptLog(Player& player, const CS_PVPPT_LOG&) {
    auto* battle = player.in<TowerBattle>();
    // A player in the battle sees its current ranking. Anyone else, including one who left early,
    // gets the list of the last battle that ended with scores.
    player.send(SC_PVPPT_LOG{battle ? battle->log() : player.game.world<LastTowerLog>().list});
}

static void payForLastBattle(Player& player) {
    // A player who is back in the running battle is paid when he leaves it. For others, anything
    // still in the record is paid now.
    if (!player.in<TowerBattle>()) TowerBattle::pay(player);
}

static const Feature swordCompare("swordCompare", [](Game& game) {
    game.onEnter(payForLastBattle);
    game.on(onCSPvpptEnter);
    game.on(onCSPvpptExit);
    game.on(onCSPvpptGetFloorAward);
    game.on(onCSPvpptLog);
    game.schedule<TowerBattle>({ACTIVITY_ID::SWORD_COMPARE});
});

}
