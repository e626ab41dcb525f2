#include "core/Feature.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

#include <filesystem>

struct CS_TEST_BUY {
    int price = 0;
    RECORD(price)
};
struct SC_TEST_BOUGHT {
    int things = 0;
    RECORD(things)
};

static int things = 0;

static const Feature testShop{"testShop", [](Client& client) {
    client.on<SC_TEST_BOUGHT>([](const SC_TEST_BOUGHT& bought) { things = bought.things; });
}};

namespace server {

struct TestThings {
    int count = 0;
    void begin(Player&) { count = 10; }
    RECORD(count)
};

static const Feature testShop{"testShop", [](Game& game) {
    game.on<CS_TEST_BUY>([](Player& player, const CS_TEST_BUY& wish) {
        if (!player.pay(UPDATE_GOLD, wish.price)) return player.sayError(901);
        player.send(SC_TEST_BOUGHT{++player.get<TestThings>().count});
    });
}};

}

TEST(StandIn, WhatYouBuyIsPaidForAndThereNextTime) {
    auto file = std::filesystem::temp_directory_path() / ("velkaro-test-" + std::to_string(getpid()) + ".db");
    std::filesystem::remove(file);
    {
        TestGame game(file);
        game.player.set(UPDATE_GOLD, 500);
        for (int price : {400, 400, 100}) network().sendMsg(CS_TEST_BUY{price});
        game.run(0.2);
        EXPECT_EQ(things, 12);
        EXPECT_EQ(game.player.data.gold, 0);
    }
    {
        TestGame game(file);
        EXPECT_EQ(game.player.data.playerName, "测试");
        EXPECT_EQ(game.player.get<server::TestThings>().count, 12);
    }
    std::filesystem::remove(file);
}
