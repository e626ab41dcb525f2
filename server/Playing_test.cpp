// The real client in the stand-in's world.

#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/onHook/OnHook.h"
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
