#include "modules/bag/BagServer.h"
#include "modules/luomo/LuoMoInfo.h"
#include "modules/luomo/LuoMoServer.h"
#include "modules/master/Master.h"
#include "modules/master/SkillServer.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static LuoMoInfo& arts() { return moduleInfo<LuoMoInfo>(); }

TEST(LuoMo, EachOfItsConditionsBringsAnArtWithinReach) {
    TestGame game;
    auto reached = [] {
        std::vector<int> list;
        for (const LuoMoRow& row : conf::neigong().rows()) {
            if (arts().getStatus(row.id) == CAN_GETED) list.push_back(row.id);
        }
        return list;
    };
    EXPECT_EQ(master().getLoginDays(), 1);
    EXPECT_EQ(reached(), list(1));
    EXPECT_EQ(arts().getItemConditionStr(4), "再登录 2 天可领悟");

    server::giveItem(game.player, 1010003, 1, BagSource::OTHER);
    game.run(0.2);
    EXPECT_EQ(reached(), list(1, 2));
    server::takeItem(game.player, 1010003, 1);
    for (int day = 0; day < 2; ++day) {
        game.server.skip(86400);
        game.run(1.5);
    }
    EXPECT_EQ(master().getLoginDays(), 3);
    EXPECT_EQ(reached(), list(1, 4));
}
