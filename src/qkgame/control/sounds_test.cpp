/*
 * Checks which sounds hits, deaths, refused attacks, crowds and walks make, in the newer and the
 * earlier world alike. The audio's hook counts what is played, and heard() hands over the counts
 * and starts anew. So a test calls it once to drop earlier sounds and again to get its own.
 */
#include "core/Platform.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Audio.h"
#include "protocol/BattleProtocol.h"
#include "tests/TestWorld.h"

namespace {

constexpr int wolf = 1004, bandit = 1005, plainHit = 1;

template <class World> struct WorldSounds : testing::Test {
    WorldSounds() {
        game.run(1);
        // Cuts the path at the first "_" or ".", so the numbered variants of a sound count as one:
        // "sound/sword_2.mp3" would be "sound/sword".
        audio().onPlay = [this](const std::string& path) { ++played[path.substr(0, path.find_first_of("_."))]; };
    }
    std::map<std::string, int> heard() { return std::exchange(played, {}); }

    // `away` shifts the place that the packet names, measured from the player, and not the
    // attacker's figure. With `lifeLeft` 0 the hit kills.
    void attack(ActorId attacker, ActorId victim, Vec2 away = {}, std::int64_t lifeLeft = 50) {
        Vec2 from = game.here() + away;
        game.receive(SC_BATTLE_SEESKILL{.attackerId = attacker,
                                        .x = int(from.x),
                                        .y = int(from.y),
                                        .skillId = plainHit,
                                        .results = {{.targetId = victim, .hp = lifeLeft}},
                                        .targetId = victim});
    }

    // Must stand before `game`, as members are built in this order and the world has to be chosen
    // before it starts.
    World setting;
    TestWorld game;
    std::map<std::string, int> played;
};
using BothWorlds = testing::Types<InNewerWorld, InEarlierWorld>;
TYPED_TEST_SUITE(WorldSounds, BothWorlds);

}

TYPED_TEST(WorldSounds, HitsMakeASoundAndMonstersCryWhenTheyDie) {
    auto& game = this->game;
    ActorId me = actorId(game.player.id), beast = game.spawn(wolf, {150, 0});
    this->heard();
    this->attack(me, beast);
    // Kept in a variable, because a second call of heard() would return nothing.
    auto landed = this->heard();
    EXPECT_EQ(landed["sound/sword"], 1);
    EXPECT_EQ(landed["sound/growl"], 0);
    this->attack(me, beast, {}, 0);
    EXPECT_EQ(this->heard()["sound/growl"], 1);
}

TYPED_TEST(WorldSounds, ADeathByBleedingIsHeard) {
    this->heard();
    this->game.receive(SC_BATTLE_SKILLRESULT{.actorId = actorId(this->game.player.id), .hp = 0});
    EXPECT_EQ(this->heard()["sound/death"], 1);
}

// In a fight, players tap again and again.
TYPED_TEST(WorldSounds, AttacksDuringAStunArentRefusedAloud) {
    constexpr int stun = 1303;
    this->game.player.addBuff(stun);
    this->game.run(0.1);
    this->heard();
    for (int i = 0; i < 3; ++i) sceneProxy().useSkill(plainHit);
    EXPECT_EQ(this->heard()["sound/error"], 0);
}

TYPED_TEST(WorldSounds, OnlySomeOfACrowdAreHeardAndNobodyFarAway) {
    auto& game = this->game;
    std::vector<ActorId> bandits;
    for (int i = 0; i < 12; ++i) bandits.push_back(game.spawn(bandit, {250, 0}));
    auto allAttack = [&](float away) {
        this->heard();
        // Twelve attacks arrive without a frame between them, and one sound is expected for all.
        for (ActorId one : bandits) this->attack(one, bandits[0], {away, 0});
        return this->heard()["sound/sword"];
    };
    EXPECT_EQ(allAttack(300), 1);
    // Time passes, so that the sound just played can't be the reason for the silence that follows.
    game.run(0.5);
    EXPECT_EQ(allAttack(2000), 0);
    Settings::force(SETTINGS_ID_MASK_EFFECT, true);
    EXPECT_EQ(allAttack(300), 0);
}

TYPED_TEST(WorldSounds, AWalkWithBendsIsOneSound) {
    auto& game = this->game;
    this->heard();
    // Each tap comes 0.3 seconds after the one before and turns the walk, which must not start the
    // sound again.
    for (Vec2 way : {Vec2{120, 0}, Vec2{120, 90}, Vec2{0, 90}}) {
        game.tapGround(game.here() + way);
        game.run(0.3);
    }
    EXPECT_EQ(this->heard()["sound/walk"], 1);
}

TYPED_TEST(WorldSounds, TheSwordIsHeardOncePerAttack) {
    this->heard();
    sceneProxy().useSkill(plainHit);
    this->game.run(0.2);
    EXPECT_EQ(this->heard()["sound/sword"], 1);
}
