#include "core/Feature.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "platform/zr/Sqlite.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

struct CS_TEST_BUY {
    static constexpr PacketKind packetKind = SPENDS;
    int price = 0;
    bool fails = false;  // after paying, before anything is given
    // A negative price makes a single packet free although its type is marked as SPENDS, so no
    // payment is expected for it.
    bool isFree() const { return price < 0; }
    RECORD(price, fails)
};
struct CS_TEST_TAX {  // costs something, but isn't marked as SPENDS
    RECORD()
};
struct SC_TEST_BOUGHT {
    int things = 0;
    RECORD(things)
};

static int things = 0;

static const Feature testShop("testShop", [](Client& client) {
    client.on<SC_TEST_BOUGHT>([](const SC_TEST_BOUGHT& bought) { things = bought.things; });
});

namespace server {

struct TestThings {
    int count = 0;
    void begin(Player&) { count = 10; }
    RECORD(count)
};

static const Feature testShop("testShop", [](Game& game) {
    game.on<CS_TEST_BUY>([](Player& player, const CS_TEST_BUY& request) {
        if (request.price <= 0) return;  // 0: the item is sold out; below: the player only asks for the price
        if (!player.pay(UPDATE_GOLD, request.price)) return player.sayError(901);
        // Fails after the gold is taken, so the rollback has something to undo.
        require(!request.fails, "there is no such thing");
        player.send(SC_TEST_BOUGHT{++player.get<TestThings>().count});
    });
    game.on<CS_TEST_TAX>([](Player& player, const CS_TEST_TAX&) { player.pay(UPDATE_GOLD, 1); });
});

}

TEST(StandIn, PurchasesArePaidAndSaved) {
    TempFolder folder;
    std::string file = folder / "players.db";
    {
        TestGame game(file);
        game.player.set(UPDATE_GOLD, 500);
        // 500 - 400 leaves 100, so 401 is refused and 100 takes the rest. The two purchases raise
        // the count from begin()'s 10 to 12.
        for (int price : {400, 401, 100}) network().sendMsg(CS_TEST_BUY{price});
        game.run(0.2);
        EXPECT_EQ(things, 12);
        EXPECT_EQ(game.player.data.gold, 0);
    }
    {
        TestGame game(file);
        EXPECT_EQ(game.player.data.playerName, "测试");
        EXPECT_EQ(game.player.get<server::TestThings>().count, 12);
    }
}

TEST(StandIn, PacketsThatCostMustBeMarkedAsSpends) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 2);
    network().sendMsg(CS_TEST_BUY{1});
    network().sendMsg(CS_TEST_TAX{});
    game.run(0.2);
    // Only the tax is reported: the purchase pays 1 gold too, but its type is marked.
    EXPECT_EQ(game.takeErrors().size(), 1);
}

TEST(StandIn, AFailedPurchaseIsReportedEvenIfTheFeatureIsSilent) {
    TestGame game;
    game.player.set(UPDATE_GOLD, 500);
    for (int price : {100, -1}) network().sendMsg(CS_TEST_BUY{price});
    game.run(0.2);
    EXPECT_FALSE(game.hasSaid(50101062));
    // Unlike -1, a price of 0 isn't free, so returning without taking gold counts as a failed
    // purchase.
    network().sendMsg(CS_TEST_BUY{0});
    game.run(0.2);
    EXPECT_TRUE(game.hasSaid(50101062));
}

TEST(StandIn, AFailingHandlerIsRolledBackAndReported) {
    TempFolder folder;
    std::string file = folder / "players.db";
    {
        TestGame game(file);
        game.player.set(UPDATE_GOLD, 500);
        game.run(1.1);
        network().sendMsg(CS_TEST_BUY{400, true});
        game.run(0.2);
        EXPECT_EQ(game.takeErrors().size(), 1);
        EXPECT_EQ(game.player.data.gold, 500);
        EXPECT_EQ(master().attributes().gold, 500);
        EXPECT_THAT(game.said(), testing::Contains(lang(50101061)));
    }
    EXPECT_EQ(TestGame(file).player.data.gold, 500);
}

TEST(StandIn, AFailedSaveIsRepeated) {
    TempFolder folder;
    std::string file = folder / "players.db";
    {
        TestGame game(file);
        zr::Sqlite disk;
        disk.open(file);
        disk.execute("create trigger full before insert on records when new.kind like '%TestThings' "
                     "begin select raise(abort, 'the disk is full'); end");
        game.player.set(UPDATE_GOLD, 7);
        // The record must exist, since the trigger rejects only rows of this kind.
        game.player.get<server::TestThings>();
        game.player.send(SC_TEST_BOUGHT{});  // makes the server save at once
        game.run(0.1);
        EXPECT_FALSE(game.takeErrors().empty());
        // Dropped while the game still exists, so that a later save can write the 7 gold.
        disk.execute("drop trigger full");
    }
    EXPECT_EQ(TestGame(file).player.data.gold, 7);
}
