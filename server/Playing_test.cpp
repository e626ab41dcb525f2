/*
 * Plays short scenes with a client and a server together, and checks what comes of them after some
 * game time: skills learned, a dungeon cleared, and the places that attackers take up.
 */
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
#include "server/Deeds.h"
#include "server/World.h"
#include "tests/TestWorld.h"

TEST(ServerPlaying, ANewcomerLearnsHisSkillsAsHeGrows) {
    auto buttons = [] {
        return std::ranges::count_if(master().skills().skillList, [](auto& skill) { return skill.first < 10; });
    };
    TestGame game(1);
    EXPECT_EQ(buttons(), 1);
    game.player.setLevel(8);
    game.run(0.6);
    EXPECT_EQ(buttons(), 3);
}

TEST(ServerPlaying, AutoFightFindsMonstersAtTheFarEndOfADungeon) {
    TestWorld game(30);
    auto& play = game.server.begin<server::Play>();
    server::travel(game.player, play.spot(3001, "entry"));
    play.spawn(1005, play.spot(3001, "boss"), 3);
    // Travelling isn't finished when travel() returns, so auto-fight starts only once the arrival
    // has been counted.
    ASSERT_TRUE(game.until([&] { return server::tally(game.player, server::Did::enterMap, 3001).ever > 0; }));
    onHook().startOnHook();
    EXPECT_TRUE(game.until([&] { return play.livingMonsters().empty(); }));
}

TEST(ServerPlaying, MonstersSurroundThePlayerAndABossStandsBesideHim) {
    constexpr int bandit = 1005, giant = 1201;
    TestWorld game(30);
    game.goTo(TestWorld::village, {2500, 600});  // open ground outside the village's safe area
    auto attacker = [&](int row, Vec2 away) {
        server::Monster& monster = *game.monster(game.spawn(row, away));
        monster.setEnemy(game.player);
        return &monster;
    };
    std::vector<server::Monster*> pack;
    // They start only 12 apart, so the gaps of more than 40 checked below must come from spreading
    // out.
    for (float aside : {-12.f, 0.f, 12.f}) pack.push_back(attacker(bandit, {200, aside}));
    game.run(4);
    for (std::size_t i = 0; i < pack.size(); ++i) {
        EXPECT_LT((pack[i]->body->at - game.here()).length(), 110);
        // The remainder pairs the last with the first, so all three pairs are compared.
        EXPECT_GT((pack[i]->body->at - pack[(i + 1) % pack.size()]->body->at).length(), 40);
    }

    // It starts with no sideways distance, so it must step aside to pass.
    server::Monster* boss = attacker(giant, {0, 100});
    game.run(4);
    EXPECT_GT(std::abs(boss->body->at.x - game.here().x), 70) << "neither hides the other";
}
