// The real client in the stand-in's world.

#include "modules/onHook/OnHook.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "server/Deeds.h"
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

TEST(ServerPlaying, AutoFightFindsAPlaysMonstersAtTheFarEndOfItsMap) {
    TestWorld game(30);
    auto& play = game.server.begin<server::Play>();
    server::travel(game.player, play.spot(3001, "entry"));
    play.spawn(1005, play.spot(3001, "boss"), 3);
    ASSERT_TRUE(game.until([&] { return server::tally(game.player, server::Did::enterMap, 3001).ever > 0; }));
    onHook().startOnHook();
    EXPECT_TRUE(game.until([&] { return play.alive().empty(); }));
}

#include <chrono>
#include "protocol/ShopProtocol.h"
#include "tests/Peer.h"
TEST(ServerPlaying, Temp) {
    for (auto [level, map] : {std::pair{1, 101}, {15,102}, {36, 104}, {50, 105}}) {
    TestWorld game(level);
    game.server.lively = true;
    game.server.command("go " + std::to_string(map));
    game.run(4);
    onHook().startOnHook();
    game.run(120);
    printf("L%d -> %d kills %d deaths %d hp %d%% bind %d\n", level, (int)game.player.data.level, (int)server::tally(game.player, server::Did::kill).ever, (int)server::tally(game.player, server::Did::die).ever, int(100*game.player.data.hp/game.player.data.maxHp), (int)game.player.data.bindGold);
    auto t = std::clock();
    for (int i = 0; i < 600; ++i) game.server.pass(1/60.);
    printf("pass %f ms\n", (std::clock()-t)/1000./600);
    t = std::clock();
    for (int i = 0; i < 100; ++i) game.server.confirm([&]{ game.player.add(UPDATE_GOLD, 1); });
    printf("confirm %f ms\n", (std::clock()-t)/1000./100);
    }
}
