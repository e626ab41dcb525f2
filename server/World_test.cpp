/*
 * Checks the rules of the world on a game in memory with a simulated clock, largely by sending
 * packets as a client would and reading what comes back. The fixture creates a player of level 8,
 * connects a Peer and builds the map. Where packets would be slow or depend on chance, tests call
 * hurt(), travel() or moveTo() or set an actor's data directly. The small plays defined here
 * record events or bend one rule. After a change of map a test calls buildMap() again, since the
 * server sends nothing about a map that the client hasn't built.
 */
#include "config/MonsterRow.h"
#include "config/SkillRow.h"
#include "modules/guild/GuildServer.h"
#include "protocol/DupProtocol.h"
#include "protocol/PlayHallProtocol.h"
#include "protocol/SystemProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "server/Activities.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/World.h"
#include "tests/Peer.h"
#include "tests/TestClient.h"

using namespace server;
using namespace BattleDefine;

namespace {

constexpr int village = 101, hall = 3001, giant = 1201, herb = 1101;
constexpr std::int64_t aWednesdayMorning = 1714528800;

struct ServerWorld : testing::Test {
    ServerWorld() : player(*game.create(game.store.account("a"), "青莲", SEX_MAN, 8)) { connect(); }

    // Serves as a reconnect too: emplace() destroys the former peer before the new session enters
    // with the same player.
    void connect() {
        peer.emplace(game);
        game.enter(*peer->session, player);
        buildMap();
    }
    // Does what a client does once it has loaded a map, and keeps the monsters named in the
    // answer. Until it is called again, `monsters` describes the map as it was at this moment.
    void buildMap() { monsters = peer->ask<SC_MAP_SEEMONSTERLIST>(CS_MAP_ENTER{}).value().list; }
    void wait(double seconds) {
        // Small steps let walking, thinking and timers take turns as on a running server. Rounding
        // can leave a tiny rest and so add a step: wait(1) passes eleven times, wait(0.3) three
        // times.
        for (; seconds > 0; seconds -= 0.1) game.pass(0.1);
    }
    // Reads the list of the last buildMap(), which must contain such a monster, as the end of the
    // list isn't checked for.
    SeenMonster first(int tid) { return *std::ranges::find(monsters, tid, &SeenMonster::monTid); }
    // Looks at the server's present actors, in contrast to first(). Call it again after a kill,
    // because a respawned monster is another actor.
    Actor* anyOf(int tid) {
        auto all = player.where().place->actors();
        return findIf(all, [&](Actor* one) { return one->monster() && one->monster()->tid == tid; });
    }
    // Gives the target's position both as the aim and as the player's own, so a test needn't walk
    // up to the target first.
    void use(int skill, const SeenMonster& on) {
        int x = on.actor.posX, y = on.actor.posY;
        peer->send(CS_BATTLE_USESKILL{.skillId = skill, .aimX = x, .aimY = y, .x = x, .y = y, .targets = {on.monId}});
    }

    TestClient client;  // has the data tables that the server reads
    // The calendar is a fixed start plus the seconds counted by the game's own timers, so waiting
    // moves the time of day as well.
    Game game{":memory:", [this] { return aWednesdayMorning + std::int64_t(game.timers.now()); }};
    // Belongs to `game`, which therefore has to be declared before it. Replacing `peer` leaves the
    // player as he is.
    Player& player;
    std::optional<Peer> peer;
    std::vector<SeenMonster> monsters;
};

// A play on its own copy of the hall, with one giant. onKill() doesn't look at who died, so the
// death of the hero ends it as well as that of the giant.
struct Den : Play {
    Den(Game& game, Player& hero) : Play(game), hero(hero) {}
    void onBegin() override {
        travel(hero, spot(hall, "entry"));
        spawn(giant, spot(hall, "boss"));
    }
    // Keeps duplicates on purpose: a player who reconnects enters again and is listed twice.
    void onEnter(Player& one) override { entered.push_back(&one); }
    void onKill(Actor&, Actor&) override { end(); }
    void onEnd() override { hero.tell(1); }
    double reliveWait(ReliveType) const override { return reviveSeconds; }

    Player& hero;
    double reviveSeconds = 0;
    std::vector<Player*> entered;
};

struct Hunt : Play {  // on a common map
    using Play::Play;
    // The damage comes by reference and may be changed here. Hunt leaves it alone and just notes
    // the victim, while Ward below sets it to 0.
    void onHurt(Actor& victim, Actor&, std::int64_t&) override { struck.push_back(&victim); }
    void onKill(Actor& dead, Actor&) override { killed.push_back(&dead); }
    std::vector<Actor*> struck, killed;
};

struct Brawl : Hunt {
    using Hunt::Hunt;
    // Makes everybody an enemy of everybody else, so fights don't depend on levels, camps or PK
    // modes.
    bool areEnemies(Actor& one, Actor& other) override { return &one != &other; }
};

struct Ward : Play {
    using Play::Play;
    void onHurt(Actor&, Actor&, std::int64_t& damage) override { damage = 0; }
};

struct Fair : Play {
    using Play::Play;
};
// Registered by a static object, like the world's own feature, so a new Game already knows the
// activity when a test starts it with the command "activity 300".
const Feature testFair("testFair", [](Game& game) { game.schedule<Fair>({300}); });

}

TEST_F(ServerWorld, APlayerFightsAMonsterBesideABot) {
    SeenMonster target = first(1004);
    Player& friend_ = *game.find("糖葫芦");
    friend_.sendTo(commonSpot(game, village, Vec2{float(target.actor.posX), float(target.actor.posY)}));
    EXPECT_EQ(peer->next<SC_MAP_SEEPLAYER>().value().player.playerName, "糖葫芦");

    std::set<ActorId> attackers;
    std::int64_t hp = target.actor.hp;
    for (int hits = 0; hp > 0 && hits < 40; ++hits) {
        // Until the monster has attacked, the bot fights alone. That way `attackers` ends up with
        // all three, which is checked below.
        if (attackers.contains(target.monId)) use(1, target);  // the player attacks as soon as the monster fights back
        auto hit = peer->next<SC_BATTLE_SEESKILL>(5).value();
        attackers.insert(hit.attackerId);
        // The health is taken from the packets, so the loop ends when the client would see the
        // monster die. The limit of 40 hits stops a fight that gets nowhere.
        if (hit.targetId == target.monId) hp = hit.results.at(0).hp;
    }
    EXPECT_EQ(hp, 0);
    EXPECT_EQ(attackers, (std::set{player.actorId(), friend_.actorId(), target.monId}));
    auto exp = peer->next<SC_PLAYER_EXP>().value();
    EXPECT_EQ(exp.gain, 10 * 11);
    EXPECT_EQ(exp.source, ExpSourceType::killMonster);
    EXPECT_EQ(tally(player, Did::kill, 1004).today, 1);

    SeenMonster next = peer->next<SC_MAP_SEEMONSTERLIST>(6).value().list.at(0);
    EXPECT_EQ(next.monTid, 1004);
    // Monster ids count upwards, so the respawned one has the same kind but a new id.
    EXPECT_NE(next.monId, target.monId);
}

TEST_F(ServerWorld, AMonsterGivesUpAChaseAndHealsOnceItIsBack) {
    SeenMonster target = first(1001);
    Actor& hare = *player.where().place->find(target.monId);
    hurt(hare, player, 10);  // from the village, out of its sight
    const Vec2 inTheVillage{1800, 900};
    // Lures the hare towards the village, just ahead of it on a way it can walk, until it gives
    // up. 300 rounds of 0.3 seconds are the limit.
    for (int step = 0; step < 300 && !hare.body->returnsToPost; ++step) {
        std::deque<Vec2> way = player.where().place->wayBetween(hare.where().at, inTheVillage);
        Vec2 lure = *std::ranges::find_if(way, [&](Vec2 corner) { return (corner - hare.where().at).length() > 150; });
        // At most 300 units ahead of the hare: a corner 600 away gives the factor 0.5, while one
        // 200 away is taken as it is.
        Vec2 ahead =
            hare.where().at + (lure - hare.where().at) * std::min(1.f, 300 / (lure - hare.where().at).length());
        moveTo(player, ahead);
        // The enemy is set anew in each round, so the hare doesn't lose the player through his
        // jumps. The healing keeps him alive meanwhile.
        hare.body->enemy = player.actorId();
        heal(player, 10000);
        wait(0.3);
    }
    EXPECT_TRUE(hare.body->returnsToPost);
    // Needed for the last check: if the hare were already healed here, full health at its post
    // would prove nothing.
    EXPECT_LT(hare.data.hp, hare.data.maxHp);
    wait(15);
    EXPECT_LT((hare.where().at - hare.body->post).length(), 250);
    EXPECT_EQ(hare.data.hp, hare.data.maxHp);
}

TEST_F(ServerWorld, EarlierEnemiesDontAttackAfterADungeon) {
    constexpr int mountain = 102, ape = 1006;
    travel(player, commonSpot(game, mountain));
    buildMap();
    ASSERT_TRUE(anyOf(ape));
    moveTo(player, anyOf(ape)->where().at);
    hurt(*anyOf(ape), player, 10);
    wait(5);
    // Shows that the ape does attack. Otherwise the end of the test would also hold for an ape
    // that had ignored the player all along.
    ASSERT_LT(player.data.hp, player.data.maxHp);
    game.begin<Den>(player);
    buildMap();
    wait(5);
    goHome(player);
    buildMap();
    std::int64_t hp = player.data.hp;
    wait(10);
    // Not an exact comparison, because the player may recover some health while he waits.
    EXPECT_GE(player.data.hp, hp);
}

TEST_F(ServerWorld, TheFactionsPkModeIsResetOutsideTheirMap) {
    constexpr int mountain = 111, city = 103, marsh = 104;
    travel(player, commonSpot(game, mountain));
    player.set(UPDATE_PK_MODE, PK_MODE_UNION);
    travel(player, commonSpot(game, city));
    EXPECT_EQ(player.data.pkMode, PK_MODE_PEACE);
    // The same mode chosen in the city survives the way to the marsh, so it is leaving the
    // mountain that resets it, not each change of map.
    player.set(UPDATE_PK_MODE, PK_MODE_UNION);
    travel(player, commonSpot(game, marsh));
    EXPECT_EQ(player.data.pkMode, PK_MODE_UNION);
}

TEST_F(ServerWorld, ARespawnedMonsterIgnoresAPlayerWhoStayedThere) {
    constexpr int marsh = 104, aggressiveApe = 1203;
    // Looks the ape up at each use, since the one that dies below is replaced by another actor.
    auto ape = [&] { return anyOf(aggressiveApe); };
    travel(player, commonSpot(game, marsh));
    buildMap();
    moveTo(player, ape()->where().at);
    hurt(*ape(), player, ape()->data.hp);
    wait(25);
    ASSERT_TRUE(ape());
    heal(player, player.data.maxHp);
    wait(5);
    EXPECT_EQ(player.data.hp, player.data.maxHp);
    // Ten units are enough to end the truce: while he stood still his health stayed full, and now
    // the ape attacks.
    moveTo(player, player.where().at + Vec2{10, 0});
    wait(5);
    EXPECT_LT(player.data.hp, player.data.maxHp);
}

// Players meet the ape because auto-fight attacks it, too.
TEST_F(ServerWorld, AHunterOnTheMarshSurvivesItsApe) {
    constexpr int marsh = 104, ape = 1203, minHunterLevel = 36;
    player.setLevel(minHunterLevel);
    travel(player, commonSpot(game, marsh));
    buildMap();
    moveTo(player, anyOf(ape)->where().at);
    wait(25);
    EXPECT_FALSE(player.isDead());
}

TEST_F(ServerWorld, AGroupOfMonstersAttacksInTurn) {
    Hunt& hunt = game.begin<Hunt>();
    // Lets a pack attack the player for 20 rounds of a second, healing him after each so that he
    // survives, and returns the number of attacks. The pack is removed at the end, so the next
    // count starts with an empty field.
    auto bitesOf = [&](int packSize) {
        std::vector<Monster*> beasts;
        for (int i = 0; i < packSize; ++i) beasts.push_back(&hunt.spawn(1004, player.where()));
        for (Monster* beast : beasts) beast->setEnemy(player);
        for (int second = 0; second < 20; ++second) {
            wait(1);
            heal(player, player.data.maxHp);
        }
        int bites = 0;
        for (Monster* beast : beasts) {
            bites += beast->body->attackCount;
            beast->remove();
        }
        // Gives the world a pass to take the removed beasts out of the place.
        wait(0.1);
        return bites;
    };
    int few = bitesOf(3), many = bitesOf(6);
    EXPECT_GT(few, 20);
    // Twice as many beasts may bring less than half as many attacks again. If three bite 30 times,
    // six must stay below 45, whereas beasts that ignore each other would reach about 60.
    EXPECT_LT(many, few * 3 / 2);
}

TEST_F(ServerWorld, ABossMarksTheGroundAndMissesThoseWhoLeaveIt) {
    game.begin<Den>(player);
    buildMap();
    moveTo(player, Vec2{float(first(giant).actor.posX), float(first(giant).actor.posY - 100)});
    for (bool leaves : {false, true}) {
        heal(player, player.data.maxHp);
        auto mark = peer->next<SC_BATTLE_TRAP_SKILL>(20).value();
        EXPECT_NEAR(player.where().at.x, mark.x, 1);
        // The mark stays where the player stood when it appeared. After the step of 150 units the
        // blow still comes, but its results are empty.
        if (leaves) peer->send(CS_MAP_PLAYERMOVE{.path = {{mark.x - 150, mark.y}}});
        // Together with the next line this bounds the time to leave the ground: the blow comes
        // later than 1.5 seconds after the mark, but within 2.5.
        EXPECT_FALSE(peer->next<SC_BATTLE_SEESKILL>(1.5)) << "it attacks while it warns";
        auto hit = peer->next<SC_BATTLE_SEESKILL>(1).value();
        EXPECT_EQ(hit.results.size(), leaves ? 0 : 1);
    }
}

TEST_F(ServerWorld, OnlyTheEnemyOfABossIsWarned) {
    Hunt& hunt = game.begin<Hunt>();
    Player& friend_ = *game.find("糖葫芦");
    // The bot comes first: the player stands beside it and could receive its warning, but mustn't.
    // Then he is the enemy himself and gets one warning for the whole fight, though the boss
    // attacks more than five times.
    for (Player* enemy : {&friend_, &player}) {
        enemy->sendTo(player.where());
        Monster& boss = hunt.spawn(giant, player.where());
        boss.setEnemy(*enemy);
        int warnings = 0;
        for (int second = 0; second < 20; ++second) {
            heal(*enemy, enemy->data.maxHp);
            if (peer->next<SC_DUP_MONSTER_TIP>(1)) ++warnings;
        }
        EXPECT_GT(boss.body->attackCount, 5);
        EXPECT_EQ(warnings, enemy == &player ? 1 : 0);
        boss.remove();
    }
}

TEST_F(ServerWorld, ABossAndItsEnemyStandSideBySide) {
    game.begin<Den>(player);
    buildMap();
    Actor& boss = *player.where().place->find(first(giant).monId);
    for (float above : {-60.f, 60.f, 0.f}) {
        moveTo(player, boss.where().at + Vec2{0, above});
        for (int second = 0; second < 4; ++second) {
            heal(player, player.data.maxHp);
            wait(1);
        }
        // Just the horizontal distance counts. The player is put above, below and right onto the
        // boss, and as he doesn't move, it is the boss that has to step aside.
        EXPECT_GT(std::abs(boss.where().at.x - player.where().at.x), 70) << "he stood " << above << " above it";
    }
}

TEST_F(ServerWorld, AJumpChargeComesEvery10SecondsOnASlowServerToo) {
    std::int64_t charges = 0;
    // Passes of 0.7 seconds don't divide 10 seconds evenly. If the count began anew at the pass
    // that brought a charge, each would take at least 10.5 seconds and only six would fit into 70.
    for (int frame = 0; frame < 100; ++frame) {  // 70 seconds
        // Emptied before each pass, so that what is there afterwards was gained in this pass and
        // no upper limit can hide a charge.
        player.set(UPDATE_FLASH, 0);
        game.pass(0.7);
        charges += player.data.flash;
    }
    EXPECT_EQ(charges, 7);
}

TEST_F(ServerWorld, GatheringTakesTimeAndMovingInterruptsIt) {
    SeenMonster thing = first(herb);
    use(COLLECT_SKILL_ID, thing);
    EXPECT_GT(peer->next<SC_BATTLE_SING>().value().endTime, game.now());
    // The interruption is told by the same kind of packet as the start, with a reason for the
    // stop.
    auto broken = peer->ask<SC_BATTLE_SING>(CS_MAP_PLAYERMOVE{.path = {{thing.actor.posX + 200, thing.actor.posY}}});
    EXPECT_EQ(broken.value().stopReason, SING_STOP_REASON_BREAK);

    use(1, thing);  // a thing to gather can't be attacked
    EXPECT_TRUE(peer->next<SC_BATTLE_SEESKILL>().value().results.empty());
    use(COLLECT_SKILL_ID, thing);
    // Gathering takes between 1.5 and 2.5 seconds: the herb is still there after the first wait
    // and gone within the second.
    EXPECT_FALSE(peer->next<SC_MAP_REMOVEMONSTER>(1.5));
    EXPECT_EQ(peer->next<SC_MAP_REMOVEMONSTER>(1).value().monId, thing.monId);
    EXPECT_EQ(tally(player, Did::gather, herb).ever, 1);
}

TEST_F(ServerWorld, ExitsAndFlightsLeadToOtherMapsOrShowTheReason) {
    auto exitTo = [](int map) { return std::ranges::find(conf::scene().at(village).exits, map, &SceneExit::sid)->id; };
    EXPECT_EQ(peer->ask<SC_SYS_ERROR>(CS_MAP_LEAVE{exitTo(102)}).value().args, list<std::string>("10"));
    EXPECT_EQ(peer->ask<SC_MAP_LEAVE>(CS_MAP_LEAVE{exitTo(103)}).value().mapId, 103);
    Vec2 arrival = player.where().at;
    peer->send(CS_MAP_PLAYERMOVESTEP{5, 5});  // still about the old map
    buildMap();
    EXPECT_EQ(player.where().at, arrival);

    EXPECT_NE(peer->ask<SC_MAP_FLYMAP>(CS_MAP_FLYMAP{.mapId = hall}).value().result, 0);
    // One flight is left. The refusal because of the escort mustn't use it up, the flight to the
    // village does, and the last request then fails.
    player.set(UPDATE_FLY_LEFT_COUNT, 1);
    player.set(UPDATE_CONVOY_LEVEL, 2);  // the lady that the player escorts can't fly
    EXPECT_EQ(peer->ask<SC_MAP_FLYMAP>(CS_MAP_FLYMAP{.mapId = village}).value().result, 12971);
    player.set(UPDATE_CONVOY_LEVEL, 0);
    // No one can stand at x = -40, so the server has to choose a place nearby or elsewhere where
    // one can.
    SC_MAP_LEAVE flown = peer->ask<SC_MAP_LEAVE>(CS_MAP_FLYMAP{.mapId = village, .x = -40}).value();
    EXPECT_TRUE(player.where().place->canStandAt({float(flown.x), float(flown.y)}));
    EXPECT_NE(peer->ask<SC_MAP_FLYMAP>(CS_MAP_FLYMAP{.mapId = 103}).value().result, 0);
}

TEST_F(ServerWorld, APlayOutlastsALostConnectionAndSendsThePlayerHomeAfterItsEnd) {
    Vec2 home = player.where().at;
    Den& den = game.begin<Den>(player);
    EXPECT_EQ(peer->next<SC_MAP_LEAVE>().value().mapId, hall);
    EXPECT_FALSE(peer->next<SC_MAP_SEEMONSTERLIST>(1));  // no packet about a map that the client hasn't built
    buildMap();
    connect();
    // Twice the same player: once from onBegin() and once from the new connection, which finds him
    // still in the play.
    EXPECT_EQ(den.entered, list(&player, &player));
    ASSERT_EQ(monsters.size(), 1u);
    EXPECT_EQ(peer->next<SC_MAP_ADD_MONSTERPOINT>().value().list.at(0).monTid, giant);

    // One hit makes the giant fight back; the player does nothing more and is killed, which ends
    // the play through onKill().
    use(1, first(giant));
    EXPECT_EQ(peer->next<SC_PLAYER_DEAD>(60).value().killerName, conf::monster().at(giant).name);
    EXPECT_TRUE(den.isOver());
    // The play is over, but the player stays in it until the world forgets it.
    EXPECT_EQ(player.in<Den>(), &den);
    // He sends no request to be revived. The wait covers the 60 seconds of secondsToLeave, after
    // which forget() sends him home. `den` mustn't be used from then on, since the world has
    // dropped its share of the play.
    EXPECT_EQ(peer->next<SC_PLAYER_RELIVE>(62).value().hp, player.data.maxHp);
    EXPECT_EQ(peer->next<SC_MAP_LEAVE>().value().mapId, village);
    EXPECT_EQ(player.where().at, home);
    EXPECT_TRUE(world(game).plays().empty());
}

TEST_F(ServerWorld, ReturnsInPeaceAfterADisconnectInAWar) {
    Den& den = game.begin<Den>(player);
    buildMap();
    player.set(UPDATE_PK_MODE, PK_MODE_UNION);
    // The player is offline while the play ends and is forgotten, so the next login has to bring
    // him to a common map and out of the mode he chose for the war.
    peer.reset();
    den.end();
    wait(60);
    connect();
    EXPECT_EQ(player.data.mapId, village);
    EXPECT_EQ(player.data.pkMode, PK_MODE_PEACE);
}

// Plays give awards in onKill(), so it mustn't be called for a player who dies on a common map.
TEST_F(ServerWorld, APlayOnACommonMapOnlyReceivesEventsOfItsMonsters) {
    Hunt& hunt = game.begin<Hunt>();
    Monster& beast = hunt.spawn(giant, player.where());
    hurt(player, beast, player.data.hp);
    EXPECT_TRUE(player.isDead());
    hurt(beast, player, beast.data.hp);
    // Both lists hold the beast alone. The player was struck and killed first, but he isn't one of
    // the play's monsters and the map isn't the play's own.
    EXPECT_EQ(hunt.struck, list<Actor*>(&beast));
    EXPECT_EQ(hunt.killed, list<Actor*>(&beast));
}

TEST_F(ServerWorld, MonstersFarBelowThePlayersLevelBringLittleExperience) {
    Hunt& hunt = game.begin<Hunt>();
    auto gainAt = [&](int level) {
        player.setLevel(level);
        Monster& swordsman = hunt.spawn(1012, player.where());
        hurt(swordsman, player, swordsman.data.hp);
        // This is the total and not a difference, so the test relies on setLevel() to start a
        // level without experience.
        return player.data.exp;
    };
    std::int64_t whole = gainAt(67);
    EXPECT_GT(whole, 0);
    // Five levels more halve the gain, and 32 more leave a tenth, both rounded down.
    EXPECT_EQ(gainAt(72), whole / 2);
    EXPECT_EQ(gainAt(99), whole / 10);
}

TEST_F(ServerWorld, AShieldReportsTheAbsorbedDamage) {
    Monster& beast = game.begin<Ward>().spawn(giant, player.where());
    buildMap();
    hurt(beast, player, 30);
    Hurt seen = peer->next<SC_BATTLE_SEEHURT>().value().hurtList.at(0);
    EXPECT_EQ(seen.hurtType, BATTLE_HURT_TYPE_SHIELD_ABSORB);
    // Ward has set the damage to 0 by now, yet the packet names the 30 that it was before, and the
    // beast keeps its full health.
    EXPECT_EQ(seen.hurtValue, 30);
    EXPECT_EQ(beast.data.hp, beast.data.maxHp);
}

TEST_F(ServerWorld, BotsFillAPlayFightInItAndLeaveWithThePlayer) {
    Player& escorting = *freeBots(player).front();
    // Marks a free bot as busy with an escort, so that fillWithBots() has to pass over it.
    escorting.data.convoyLevel = 1;
    Den& den = game.begin<Den>(player);
    // The 3 includes the player, so two bots join him.
    den.fillWithBots(3, player, [&](Player& bot) { travel(bot, den.spot(hall, "entry")); });
    buildMap();
    std::vector<Player*> team = den.players();
    ASSERT_EQ(team.size(), 3u);
    EXPECT_FALSE(contains(team, &escorting));
    wait(8);
    // The player hasn't attacked, so this damage shows that the bot fights by itself.
    EXPECT_GT(den.livingMonsters().at(0)->hurtBy.of(*team[1]), 0);
    goHome(player);
    EXPECT_TRUE(den.isOver());
    // One pass is enough: endPlays() finds just bots in the ended play and forgets it without the
    // usual minute. `den` was last used before that.
    wait(0.1);
    EXPECT_FALSE(team[1]->currentPlay());
}

TEST_F(ServerWorld, RevivingOnTheSpotCostsGold) {
    // Gold is taken exactly if the player revives where he fell. Without gold the same request
    // still revives him, but elsewhere and for nothing.
    struct {
        ReliveType type;
        std::int64_t gold;
        bool staysThere;
    } cases[] = {{RELIVE_IN_PLACE, 1000, true}, {RELIVE_IN_PLACE, 0, false}, {RELIVE_AT_HOME, 1000, false}};
    for (auto [type, gold, staysThere] : cases) {
        player.set(UPDATE_GOLD, gold);
        // Puts him at a known point, so that x == 700 in the answer tells whether he stayed there.
        peer->send(CS_MAP_PLAYERMOVESTEP{700, 700});
        wait(0.1);
        game.command("die");
        EXPECT_EQ(peer->ask<SC_PLAYER_RELIVE>(CS_PLAYER_RELIVE{type}).value().x == 700, staysThere);
        EXPECT_EQ(player.data.gold < gold, staysThere);
    }
}

TEST_F(ServerWorld, APositionInAJumpOverARoofIsThatOfTheLanding) {
    const Place& place = *player.where().place;
    // From the entry, `roof` moves right in steps of 10 to the first point where nobody can stand.
    // The map must have one on this line.
    MapPoint landing = MapPoint::of(place.pointNamed("entry")), roof = landing;
    while (place.canStandAt(roof.point())) roof.posX += 10;
    peer->send(CS_MAP_PLAYERMOVE{.moveType = ROLE_MOVE_TYPE_JUMP, .path = {landing}});
    // A position on the roof during the jump is no error, but the server keeps the landing point
    // that the jump has announced.
    peer->send(CS_MAP_PLAYERMOVESTEP{roof.posX, roof.posY, ROLE_MOVE_TYPE_JUMP});
    wait(0.1);
    EXPECT_EQ(player.where().at, landing.point());
    // A flight that would end on the roof is another matter: the player stays where he was.
    peer->send(CS_MAP_PLAYERMOVE{.moveType = ROLE_MOVE_TYPE_FLY, .path = {roof}});
    wait(0.1);
    EXPECT_EQ(player.where().at, landing.point());
}

TEST_F(ServerWorld, AnEarlyRequestToReviveWaitsForItsTime) {
    // Set after the play has begun, which is early enough because the wait matters only once the
    // player is dead.
    game.begin<Den>(player).reviveSeconds = 5;
    buildMap();
    game.command("die");
    peer->send(CS_PLAYER_RELIVE{RELIVE_AT_HOME});
    // The early request isn't lost: the player asks once, right after his death, and is revived
    // between 4.5 and 5.5 seconds later.
    EXPECT_FALSE(peer->next<SC_PLAYER_RELIVE>(4.5));
    EXPECT_TRUE(peer->next<SC_PLAYER_RELIVE>(1));
}

TEST_F(ServerWorld, BotsSpareARevivedPlayerUntilHeAttacks) {
    Brawl& brawl = game.begin<Brawl>();
    Player& bot = *freeBots(player).front();
    auto isHitWithin = [&](double seconds) {
        brawl.struck.clear();
        wait(seconds);
        return contains(brawl.struck, &player);
    };
    auto revive = [&] {
        game.command("die");
        peer->ask<SC_PLAYER_RELIVE>(CS_PLAYER_RELIVE{RELIVE_AT_HOME});
        // Brings the bot to the spot where the player has revived, so that distance can't be what
        // keeps it from attacking.
        travel(bot, brawl.spot(hall, player.where().at));
    };
    travel(player, brawl.spot(hall, "entry"));
    travel(bot, brawl.spot(hall, "entry"));
    buildMap();
    EXPECT_TRUE(isHitWithin(5));
    revive();
    // The protection ends between these two waits: no hit in the first 9 seconds, one in the 5
    // after them.
    EXPECT_FALSE(isHitWithin(9));
    EXPECT_TRUE(isHitWithin(5));
    revive();
    // use() takes a monster, so one is made up with the bot's id and the player's position. The
    // attack ends his protection early, and he is hit within 5 seconds instead of being spared for
    // 9.
    use(1, {.monId = bot.actorId(), .actor = {.posX = int(player.data.x), .posY = int(player.data.y)}});
    EXPECT_TRUE(isHitWithin(5));
}

TEST_F(ServerWorld, BotsStopFightingAPlayerWhoComesToTheirSide) {
    Hunt& battle = game.begin<Hunt>();
    Player& bot = *freeBots(player).front();
    for (Player* one : {&player, &bot}) travel(*one, battle.spot(hall, "entry"));
    buildMap();
    // Enough health to survive the whole test, as a death would end the fight for another reason.
    player.data.hp = player.data.maxHp = 1'000'000'000;
    player.data.camp = 2;
    auto isHitOnSide = [&](int camp) {
        bot.data.camp = camp;
        battle.struck.clear();
        wait(5);
        return contains(battle.struck, &player);
    };
    // The order matters: here the bot takes the player as its enemy, so the next line shows that
    // it drops an enemy it already has.
    EXPECT_TRUE(isHitOnSide(3));
    EXPECT_FALSE(isHitOnSide(2));
}

TEST_F(ServerWorld, BotsHaveNoPetsOnMapsWherePlayersHaveNone) {
    Brawl& brawl = game.begin<Brawl>();
    Player& bot = *freeBots(player).front();
    for (Player* one : {&player, &bot}) travel(*one, brawl.spot(hall, "entry"));
    buildMap();
    player.data.hp = player.data.maxHp = 1'000'000'000;
    bot.data.petFigure = 10001;
    EXPECT_TRUE(peer->next<SC_BATTLE_SEEPETSKILL>(5));
    // Changes the map's row in the shared table, so the usual type has to be put back.
    // EXPECT_FALSE doesn't leave the test when it fails, so the last line is reached in that case
    // too.
    auto& map = const_cast<SceneRow&>(conf::scene().at(hall));
    int usual = std::exchange(map.maptype, MAP_TYPE_CITY_BATTLE);
    EXPECT_FALSE(peer->next<SC_BATTLE_SEEPETSKILL>(5));
    map.maptype = usual;
}

// In PK mode "all" an area attack on monsters hits bots too.
TEST_F(ServerWorld, HuntingBotsOnlyFightBackAgainstAimedAttacks) {
    constexpr int hare = 1001;
    Player& bot = *game.find("燕归南");
    player.data.level = minLevelToBeAttacked;
    moveTo(player, anyOf(hare)->where().at);
    travel(bot, player.where());
    buildMap();
    player.data.pkMode = PK_MODE_ALL;
    bot.body->isPeaceful = true;
    for (Player* one : {&player, &bot}) one->data.hp = one->data.maxHp = 1'000'000'000;
    ActorId hareId = anyOf(hare)->actorId(), botId = bot.actorId();
    anyOf(hare)->data.hp = anyOf(hare)->data.maxHp = 1'000'000'000;
    // Sends attacks a second apart, all with the same targets, and tells whether the bot has
    // turned against the player.
    auto isEnemyAfter = [&](int hits, const std::vector<ActorId>& targets) {
        MapPoint at = MapPoint::of(player.where().at);
        for (; hits > 0; --hits) {
            peer->send(CS_BATTLE_USESKILL{
                .skillId = 1, .aimX = at.posX, .aimY = at.posY, .x = at.posX, .y = at.posY, .targets = targets});
            wait(1);
        }
        return bot.body->enemy == player.actorId();
    };
    EXPECT_FALSE(isEnemyAfter(8, {botId, hareId}));
    EXPECT_FALSE(isEnemyAfter(3, {botId}));
    // An attack on the hare starts the count of aimed ones anew. Three before it and three after
    // it make six, yet the bot stays calm; the fourth or fifth in a row makes it fight. Attacks
    // that also hit the hare don't count, nor does the damage from hurt().
    EXPECT_FALSE(isEnemyAfter(1, {hareId}));
    hurt(bot, player, 100);  // damage over time
    EXPECT_FALSE(isEnemyAfter(3, {botId}));
    EXPECT_TRUE(isEnemyAfter(2, {botId}));
}

TEST_F(ServerWorld, HuntingBotsNeverAttackAPlayerFirst) {
    constexpr int hare = 1001;
    Player& bot = *game.find("燕归南");
    player.data.level = minLevelToBeAttacked;
    moveTo(player, anyOf(hare)->where().at);  // outside the safe ground
    travel(bot, player.where());
    buildMap();
    // Without monsters the bot has nothing else to fight, so it isn't mere distraction that spares
    // the player.
    for (Actor* other : player.where().place->actors()) {
        if (other->monster()) other->monster()->remove();
    }
    player.data.hp = player.data.maxHp = 1'000'000'000;
    bot.data.pkMode = PK_MODE_ALL;
    // Cleared so that it can't be the reason for the calm: the bot leaves the player alone because
    // it is a hunter, until sendTo() gives it another task.
    bot.body->isPeaceful = false;
    wait(3);
    EXPECT_NE(bot.body->enemy, player.actorId());
    bot.sendTo(player.where());  // a bot that was sent somewhere fights there
    wait(3);
    EXPECT_EQ(bot.body->enemy, player.actorId());
}

TEST_F(ServerWorld, OnlyLearntAndReadySkillsHit) {
    constexpr int learnt = 2, notYetLearnt = 4;
    auto attacks = [&](int skill) {
        use(skill, first(1004));
        // Skips attacks by others, and gives up once 0.3 seconds bring no further one.
        while (auto hit = peer->next<SC_BATTLE_SEESKILL>(0.3)) {
            if (hit->attackerId == player.actorId()) return true;
        }
        return false;
    };
    EXPECT_FALSE(attacks(notYetLearnt));
    EXPECT_TRUE(attacks(learnt));
    // The second use falls into the cooldown of the first. The new connection below mustn't
    // shorten that cooldown.
    EXPECT_FALSE(attacks(learnt));
    peer.emplace(game);  // a new connection gets the rest of the cooldown
    game.enter(*peer->session, player);
    std::vector<SkillData> skills = peer->next<SC_PLAYER_SKILL_LIST>()->list;
    EXPECT_GT(std::ranges::find(skills, learnt, &SkillData::skillId)->cd, 0);
    buildMap();
    // The table has milliseconds. The whole cooldown is more than enough, since a part of it has
    // already passed.
    wait(conf::skill().at(learnt).cd / 1000.0);
    EXPECT_TRUE(attacks(learnt));
}

TEST_F(ServerWorld, EachAttackOfTheMagicWeaponHits) {
    constexpr double betweenAttacks = EXTKUNG_ATTACK_SPEED + EXTKUNG_ATTACK_NETWORK_DELAY;
    player.data.extkungFigure = 10001;
    // Keeps the monster alive through all three attacks, so that each has a target.
    anyOf(1004)->data.hp = 1'000'000'000;
    for (int i = 0; i < 3; ++i) {
        peer->send(CS_BATTLE_FBSKILL{4001, {anyOf(1004)->actorId()}});
        EXPECT_TRUE(peer->next<SC_BATTLE_SEEFBSKILL>()) << i;
        wait(betweenAttacks - 0.1);
    }
}

TEST_F(ServerWorld, PlayersAreEnemiesByModeLevelAndArea) {
    Player &grown = *game.find("东方月初"), &young = *game.find("阿七");
    SeenMonster far = first(1004);
    // A place where a monster stands lies outside the village's safe area, so that area can't
    // decide the cases.
    Vec2 open{float(far.actor.posX), float(far.actor.posY)};
    // The second case is the one with enemies, and each of the others changes one thing in it: the
    // mode, the other player or the map. The player himself is of level 8, so the lower limit of
    // the level protects the one who is attacked, not the attacker.
    struct {
        PkMode mode;
        Player& other;
        int map;
        bool enemies;
    } cases[] = {{PK_MODE_PEACE, grown, village, false},
                 {PK_MODE_ALL, grown, village, true},
                 {PK_MODE_ALL, young, village, false},
                 {PK_MODE_EVIL, grown, village, false},
                 {PK_MODE_ALL, grown, 103, false}};
    for (auto [mode, other, map, enemies] : cases) {
        player.set(UPDATE_PK_MODE, mode);
        travel(player, commonSpot(game, map, open));
        travel(other, commonSpot(game, map, open));
        EXPECT_EQ(areEnemies(player, other), enemies) << mode << " " << other.data.playerName << " " << map;
    }
}

TEST_F(ServerWorld, PlayersDontFightAcrossTheEdgeOfASafeArea) {
    constexpr float step = 40;
    Place& map = *player.where().place;
    Vec2 outside = anyOf(1001)->where().at, inside = outside;
    for (Vec2 corner : map.wayBetween(outside, map.pointNamed("entry"))) {
        while (!map.isSafe(inside) && (corner - inside).length() > step) {
            // Walks towards the entry in steps of 40; `outside` gets the point just left and
            // `inside` the next one. It stops at the first safe point, so the two lie 40 units
            // apart on both sides of the edge, close enough for a fight.
            outside = std::exchange(inside, inside + (corner - inside) * (step / (corner - inside).length()));
        }
    }
    ASSERT_TRUE(map.isSafe(inside) && !map.isSafe(outside));
    Player& bot = *game.find("燕归南");
    player.data.hp = player.data.maxHp = 1'000'000'000;
    struct {
        Vec2 player, bot;
        bool attacks;
    } cases[] = {{outside, outside, true}, {outside, inside, false}, {inside, outside, false}};
    for (auto [at, botsPlace, attacks] : cases) {
        moveTo(player, at);
        travel(bot, {&map, botsPlace});
        bot.body->isPeaceful = true;
        bot.setEnemy(player);
        // The count goes on through all cases, so just its growth during this one tells whether
        // the bot attacked.
        int before = bot.body->attackCount;
        wait(3);
        EXPECT_EQ(bot.body->attackCount > before, attacks) << "at " << at.x << ", bot at " << botsPlace.x;
    }
}

TEST_F(ServerWorld, KillingAnAttackerIsntEvil) {
    Player& other = *game.find("东方月初");
    SeenMonster far = first(1004);
    player.data.level = minLevelToBeAttacked;
    player.data.hp = player.data.maxHp = 1'000'000'000;
    other.data.pkMode = PK_MODE_ALL;
    moveTo(player, {float(far.actor.posX), float(far.actor.posY)});
    for (bool hasAttacked : {false, true}) {
        travel(other, player.where());
        MapPoint at = MapPoint::of(player.where().at);
        if (hasAttacked)
            other.ask(CS_BATTLE_USESKILL{.skillId = 1,
                                         .aimX = at.posX,
                                         .aimY = at.posY,
                                         .x = at.posX,
                                         .y = at.posY,
                                         .targets = {player.actorId()}});
        // Read anew in each round, because the kill in the first one raises it.
        std::int64_t before = player.data.evil;
        hurt(other, player, other.data.hp);
        ASSERT_TRUE(other.isDead());
        EXPECT_EQ(player.data.evil > before, !hasAttacked);
    }
}

TEST_F(ServerWorld, ARevivedPlayerCantBeAttackedForAWhile) {
    Player& other = *game.find("东方月初");
    other.data.pkMode = PK_MODE_ALL;
    player.data.level = minLevelToBeAttacked;
    SeenMonster far = first(1004);
    moveTo(player, {float(far.actor.posX), float(far.actor.posY)});
    travel(other, player.where());
    EXPECT_TRUE(areEnemies(other, player));
    relive(player, player.where());
    // They were enemies a line before and nothing but the revival has changed. The protection
    // lasts up to 10 seconds, as the check after 10.1 shows.
    EXPECT_FALSE(areEnemies(other, player));
    wait(10.1);
    EXPECT_TRUE(areEnemies(other, player));
}

TEST_F(ServerWorld, ABuffChangesAttributesUntilItEnds) {
    std::int64_t fight = player.data.fight;
    player.addBuff(1101);
    // The buff takes 30 percent off the usual speed of 200. The fight value stays the same, so a
    // passing effect doesn't change the player's shown power.
    EXPECT_EQ(player.data.moveSpeed, 140);
    EXPECT_EQ(player.data.fight, fight);
    EXPECT_EQ(peer->next<SC_PLAYER_REMOVE_BUFF>(4).value().buffId, 1101);
    EXPECT_EQ(player.data.moveSpeed, 200);
}

TEST_F(ServerWorld, AStunnedPlayerCanFightBackBeforeTheNextStun) {
    constexpr int stunningSkill = 5;
    inflictBuffs(player, player, stunningSkill);
    EXPECT_TRUE(isStunned(player));
    wait(4);
    inflictBuffs(player, player, stunningSkill);
    // Four seconds later the first stun is over, and a new one has no effect yet. After five more
    // seconds the same skill stuns again.
    EXPECT_FALSE(isStunned(player));
    wait(5);
    inflictBuffs(player, player, stunningSkill);
    EXPECT_TRUE(isStunned(player));
}

TEST_F(ServerWorld, AnActivityOpensByTheTimetableAndItsPlayEndsWithIt) {
    EXPECT_FALSE(game.running<Fair>());
    game.command("activity 300");
    EXPECT_EQ(game.now() - game.dayStart(), 13 * 3600);
    EXPECT_EQ(peer->next<SC_SYS_DATE>().value().serverTime, game.now());
    EXPECT_EQ(peer->next<SC_ACTIVITY_DATA>().value().list, list(ActivityStateRecord{300, ACTIVITY_STATE_OPEN, 9000}));
    // Ends the play but not the activity, so the game has to begin another while the activity is
    // open. After "activity end" none may follow.
    game.running<Fair>()->end();
    wait(1.1);
    ASSERT_TRUE(game.running<Fair>());  // a new one has begun for the next players
    game.command("activity end");
    EXPECT_EQ(peer->next<SC_ACTIVITY_DATA>().value().list.at(0).state, ACTIVITY_STATE_FINISH);
    EXPECT_FALSE(game.running<Fair>());
}

TEST_F(ServerWorld, BotsRoamIfTheServerIsLively) {
    EXPECT_FALSE(peer->next<SC_MAP_SEEPLAYER>(3));
    game.lively = true;
    EXPECT_TRUE(peer->next<SC_MAP_SEEPLAYER>(2));
    EXPECT_TRUE(peer->next<SC_MAP_PLAYERMOVE>(20));
    EXPECT_TRUE(peer->next<SC_BATTLE_SEESKILL>(20));
    for (Player* bot : game.bots()) {
        // Bots that count as away have no place, and the others must have one, on a map whose
        // lowest level they have reached.
        ASSERT_EQ(bot->where().place == nullptr, isAwayBot(*bot));
        if (bot->where().place) EXPECT_GE(bot->data.level, bot->where().place->row.lowlevel) << bot->data.playerName;
    }
}

// Monsters are balanced for characters of this power.
TEST_F(ServerWorld, CharactersOfAnyLevelHaveAboutTheExpectedPower) {
    for (int level : {1, 10, 20, 35, 60, 90}) {
        Player& grown = *game.create(game.store.account("b"), std::to_string(level), SEX_WOMAN, level);
        // The range is uneven: a character may have up to twice the expected power, but hardly
        // less than it.
        double ratio = double(grown.data.fight) / double(expectedFight(level));
        EXPECT_TRUE(ratio > 0.9 && ratio < 2) << "level " << level << ": " << ratio;
    }
}

TEST_F(ServerWorld, TalliesAndAttemptsChangeWithDaysAndWeeks) {
    constexpr Attempts attempts{.function = 1, .free = 1};
    did(player, {Did::wave, 5, 3});
    // Two entries with different ids. Without an id the tally adds them up, 3 + 4 = 7, while
    // `best` is the larger one, 4.
    did(player, {Did::wave, 6, 4});
    EXPECT_TRUE(attempts.use(player) && !attempts.use(player));
    // The purchase may be made once a day and costs 10. The second is refused and costs nothing,
    // as the tally of spent gold shows.
    EXPECT_TRUE(attempts.buy(player, 1, 10) && !attempts.buy(player, 1, 10) && attempts.use(player));
    EXPECT_EQ(tally(player, Did::spend, UPDATE_GOLD).today, 10);
    game.skip(86400);
    EXPECT_EQ(tally(player, Did::wave), (Tally{.yesterday = 7, .week = 7, .ever = 7, .best = 4}));
    EXPECT_EQ(attempts.left(player), 1);
    EXPECT_TRUE(attempts.use(player) && attempts.buy(player, 1, 10));
    // Five days after the Wednesday of the start a new week has begun, so the entries now count
    // for last week.
    game.skip(4 * 86400);
    // The free attempt comes back each day and doesn't pile up, but the one bought on the second
    // day is still there: 1 + 1 = 2. The count of purchases starts at 0 again.
    EXPECT_EQ(attempts.left(player), 2) << "he has paid for one of them";
    EXPECT_EQ(attempts.bought(player), 0);
    EXPECT_EQ(tally(player, Did::wave, 5), (Tally{.lastWeek = 3, .ever = 3, .best = 3}));
    // times() counts the entries and not their amounts: two calls of did(), though their sum is 7.
    EXPECT_EQ(times(player, Did::wave).ever, 2);
}
