/*
 * Checks the rules by which Network sends, holds back, repeats and confirms packets, mostly
 * through the shared network() of a TestClient. A test sends packets, plays the server with
 * game.receive(), and counts what went out with game.sent(), which also empties its record of that
 * type. SC_SYS_PING stands for the answer to a heartbeat: it confirms the packets sent before that
 * heartbeat, so the number of pings in a test matters. After onDisconnect() a test sets
 * isEnterGame itself, in place of a login.
 */
#include "core/Client.h"
#include "core/base/UserAction.h"
#include "core/net/WindowRequests.h"
#include "protocol/LoginProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/MarketProtocol.h"
#include "protocol/ShopProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestClient.h"

TEST(Network, OnlyLoginPacketsAreSentBeforeTheGameIsEntered) {
    TestClient game;
    int waits = 0;
    network().addMsgWaitting = [&](const PacketType&) { ++waits; };
    network().isEnterGame = false;
    network().sendMsg(CS_PLAYER_ENTER_SCENE_SUCCESS{});
    network().sendMsg(CS_ACCOUNT_PLAYER_LIST{});
    EXPECT_TRUE(game.sent<CS_PLAYER_ENTER_SCENE_SUCCESS>().empty());
    EXPECT_EQ(game.sent<CS_ACCOUNT_PLAYER_LIST>().size(), 1u);
    // The packet that was held back shows no waiting indicator; only the one that went out does.
    EXPECT_EQ(waits, 1);
}

TEST(Network, PrintsNoSecretsAndNoFrequentPackets) {
    TestClient game;
    network().debug = true;
    testing::internal::CaptureStdout();
    network().sendMsg(CS_ACCOUNT_LOGIN{.account = "李白", .token = std::string("hidden")});
    network().sendMsg(CS_SYS_PING{});
    std::string lines = testing::internal::GetCapturedStdout();
    EXPECT_NE(lines.find("account \"李白\""), lines.npos) << lines;
    EXPECT_NE(lines.find("token ***"), lines.npos) << lines;
    EXPECT_EQ(lines.find("hidden"), lines.npos);
    // One line for the login and none for the ping, which is a frequent packet.
    EXPECT_EQ(std::ranges::count(lines, '\n'), 1);
}

struct SC_TEST_LOCAL {
    static constexpr PacketKind packetKind = LOCAL;
    RECORD()
};
struct SC_TEST_STEP {
    RECORD()
};
static int handled = 0;

TEST(Network, LocalPacketsAreRefusedFromTheServer) {
    TestClient game;
    handled = 0;
    game.client.on<SC_TEST_LOCAL>([](const SC_TEST_LOCAL&) { ++handled; });
    // This comes in as if from the wire, where a LOCAL packet is refused. raise() passes LOCAL as
    // the origin, so the same packet reaches its handler.
    game.receive(SC_TEST_LOCAL{});
    EXPECT_EQ(handled, 0);
    network().raise(SC_TEST_LOCAL{});
    EXPECT_EQ(handled, 1);
}

TEST(Network, APurchaseIsSentOnceUntilTheServerHasHandledIt) {
    TestClient game;
    auto buy = [&](int goods) {
        network().sendMsg(CS_SHOP_BUY{.id = goods, .count = 1});
        return game.sent<CS_SHOP_BUY>().size();
    };
    // The first ping below answers this heartbeat, which says nothing about purchases made after
    // it. So goods 1 is still pending after that ping and free after the second. Goods 2 was sent
    // later than goods 1 and is still pending then.
    network().connection.sendHeartbeat();  // sent before the purchase
    EXPECT_EQ(buy(1), 1u);
    EXPECT_EQ(buy(2), 1u);
    game.receive(SC_SYS_PING{});
    EXPECT_EQ(buy(1), 0u);
    game.receive(SC_SYS_PING{});
    EXPECT_EQ(buy(2), 0u);
    EXPECT_EQ(buy(1), 1u);
    network().connection.onDisconnect(0);
    EXPECT_EQ(buy(1), 0u);  // it isn't sent
    network().isEnterGame = true;
    // The loss has ended all pending purchases, so the same goods can be bought again at once.
    EXPECT_EQ(buy(1), 1u);
}

TEST(Network, NothingIsSpentWithoutATap) {
    TestClient game;
    auto buy = [] { network().sendMsg(CS_SHOP_BUY{.id = 1, .count = 1}); };
    auto bought = [&] {
        game.run(0.2);
        return game.sent<CS_SHOP_BUY>().size();
    };
    Scope scope;
    // A timer runs outside any action of the player, so the purchase is held back. The handler of
    // a received packet below is no different, and each of the two attempts reports an error.
    timers().after(scope, 0.1, buy);
    EXPECT_EQ(bought(), 0u);
    game.client.on<SC_TEST_STEP>([](const SC_TEST_STEP&) { network().sendMsg(CS_SHOP_BUY{.id = 2, .count = 1}); });
    game.receive(SC_TEST_STEP{});
    EXPECT_EQ(bought(), 0u);
    EXPECT_EQ(game.takeErrors().size(), 2u);

    // The UserAction is made here and carried into the timer; goOn() runs the purchase as part of
    // that action, so it is sent.
    timers().after(scope, 0.1, [action = UserAction(), buy] { action.goOn(buy); });
    EXPECT_EQ(bought(), 1u);
    timers().after(scope, 0.1, [] { network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME}); });  // free
    game.run(0.2);
    EXPECT_EQ(game.sent<CS_PLAYER_RELIVE>().size(), 1u);
}

TEST(Network, AWindowRepeatsOnlyTheLastRequestIfItsTypeNamesItsAnswer) {
    TestClient game;
    Scope shown;
    {
        OpeningWindow opening(shown);
        network().sendMsg(CS_SALE_PAGE{.bigTag = 1});
        network().sendMsg(CS_MAIL_LIST{.page = 1});
    }
    for (int next : {2, 3}) {
        network().sendMsg(CS_SALE_PAGE{.bigTag = next});
        network().sendMsg(CS_MAIL_LIST{.page = next});
    }
    // Empties the record, so that the counts below hold only the repeats.
    game.sent<CS_SALE_PAGE>();
    game.sent<CS_MAIL_LIST>();
    // The sale page names an Answer, so only tag 3 is repeated. The mail list names none, so pages
    // 1, 2 and 3 all are, the latest last. The second round shows that repeating adds no further
    // requests.
    for (int times = 0; times < 2; ++times) {
        eventBus().dispatch(Event::ConnectionIsBack{});
        EXPECT_EQ(game.sent<CS_SALE_PAGE>(), list(CS_SALE_PAGE{.bigTag = 3}));
        std::vector<CS_MAIL_LIST> mails = game.sent<CS_MAIL_LIST>();
        ASSERT_EQ(mails.size(), 3u);
        EXPECT_EQ(mails.back().page, 3);
    }
}

TEST(Network, EachWindowRepeatsItsOwnRequest) {
    TestClient game;
    Scope below, above;
    // The first window has finished opening before the second starts. Both send the same type, and
    // though it names an Answer, the second request doesn't replace the first, as they belong to
    // different windows.
    for (auto [window, tag] : {std::pair(&below, 1), std::pair(&above, 2)}) {
        OpeningWindow opening(*window);
        network().sendMsg(CS_SALE_PAGE{.bigTag = tag});
    }
    std::vector<CS_SALE_PAGE> asked = game.sent<CS_SALE_PAGE>();
    eventBus().dispatch(Event::ConnectionIsBack{});
    EXPECT_EQ(game.sent<CS_SALE_PAGE>(), asked);
}

// While an NPC's window opens, the player stops walking, which sends a step.
TEST(Network, AWindowRepeatsRequestsButNoActionsAfterAReconnect) {
    TestClient game;
    Scope shown;
    network().isEnterGame = true;
    {
        OpeningWindow opening(shown);
        network().sendMsg(CS_MAIL_LIST{});
        network().sendMsg(CS_MAP_PLAYERMOVESTEP{});
    }
    eventBus().dispatch(Event::ConnectionIsBack{});
    // The record wasn't emptied before, so this counts the first sending and its repeat, while the
    // step was sent just once.
    EXPECT_EQ(game.sent<CS_MAIL_LIST>().size(), 2u);
    EXPECT_EQ(game.sent<CS_MAP_PLAYERMOVESTEP>().size(), 1u);
}

// Until the player reaches the map, he can still tap in the window that leads there.
TEST(Network, AChangeOfMapIsRequestedOnce) {
    TestClient game;
    auto ask = [&] {
        network().sendMsg(CS_MAP_FLYMAP{});
        return game.sent<CS_MAP_FLYMAP>().size();
    };
    EXPECT_EQ(ask(), 1u);
    // The server has handled the request, as the ping tells, but the player has left his map and
    // not yet arrived. The request stays pending until CS_MAP_ENTER goes out.
    game.receive(SC_MAP_LEAVE{});
    game.receive(SC_SYS_PING{});
    EXPECT_EQ(ask(), 0u);
    network().sendMsg(CS_MAP_ENTER{});
    EXPECT_EQ(ask(), 1u);
}

TEST(Network, AnAnswerToAnEarlierRequestIsIgnored) {
    TestClient game;
    static int taken = 0;
    Network net;
    // Swallows what is sent, so this Network works without a connection.
    net.connection.sendInstead = [](const std::string&) {};
    net.isEnterGame = true;
    taken = 0;
    // Appends the tag as a digit. Answer 1 is dropped because request 2 is pending, answer 2 gives
    // 2, and answer 3 gives 2 * 10 + 3 = 23.
    net.handle<SC_SALE_ITEMLIST>([](const SC_SALE_ITEMLIST& list) { taken = taken * 10 + list.bigTag; });
    auto answer = [&](int tag) { net.receive(packetBytes(SC_SALE_ITEMLIST{.bigTag = tag})); };
    net.sendMsg(CS_SALE_PAGE{.bigTag = 1});
    net.sendMsg(CS_SALE_PAGE{.bigTag = 2});
    answer(1);
    answer(2);
    answer(3);  // taken, as no later answer is awaited
    EXPECT_EQ(taken, 23);
}

TEST(Network, DoneRunsOnlyAfterTheServerHasHandledThePacket) {
    TestClient game;
    std::string done;
    auto buy = [&](int goods) {
        network().sendMsg(CS_SHOP_BUY{.id = goods}, [&done, goods] { done += std::to_string(goods); });
    };
    buy(1);
    buy(2);
    game.receive(SC_SYS_NEWS{});   // this refuses nothing
    game.receive(SC_SYS_ERROR{});  // this refuses the first request
    game.receive(SC_SYS_PING{});
    EXPECT_EQ(done, "");
    // The first ping confirmed only goods 1, whose `done` was lost to the refusal. This one
    // confirms goods 2.
    game.receive(SC_SYS_PING{});
    EXPECT_EQ(done, "2");
    buy(3);
    network().connection.onDisconnect(0);
    buy(4);
    game.receive(SC_SYS_PING{});
    // Goods 3 was lost with its connection and goods 4 never went out, so a later ping runs
    // neither `done`.
    EXPECT_EQ(done, "2");
}

TEST(Network, SendMsgTellsWhetherItWasSent) {
    TestClient game;
    auto buy = [] { return network().sendMsg(CS_SHOP_BUY{.id = 1}); };
    EXPECT_TRUE(buy());
    EXPECT_TRUE(buy()) << "the same one is on its way";
    game.receive(SC_SYS_PING{});
    UserAction run;
    auto step = [&] {
        // Stays false if goOn() doesn't run the call at all, so an interrupted run and an unsent
        // packet look the same here.
        bool went = false;
        run.goOn([&] { went = buy(); });
        // Confirms the purchase; otherwise the next step would find it pending and return true
        // without sending anything.
        game.receive(SC_SYS_PING{});
        return went;
    };
    EXPECT_TRUE(step());
    UserAction::interrupt(0);
    EXPECT_FALSE(step());
    network().connection.onDisconnect(0);
    EXPECT_FALSE(buy());
}

// During the login, the connection may be lost again, or closed by the client itself.
TEST(Network, KeptPacketsAreSentAgainAfterEachLoss) {
    TestClient game;
    network().sendMsg(CS_SALE_BUY{.saleId = 7});
    // The first pass counts the original packet. The second counts the one sent again after a lost
    // connection, the third the one after a disconnect() by the client.
    for (bool isGivenUp : {false, true, false}) {
        EXPECT_EQ(game.sent<CS_SALE_BUY>().size(), 1u);
        if (isGivenUp) network().disconnect();
        else network().connection.onDisconnect(0);
        network().isEnterGame = true;
        // The server reports that it has received 0 kept packets, so the purchase counts as lost.
        network().resendLost(0, true);
    }
}

// The answers to the login come first, then the first map, then the answers to open windows.
TEST(Network, LoginDataIsCompleteAfterAllAnswers) {
    TestClient game;
    static int times = 0;
    times = 0;
    game.client.hear<Event::LoginDataComplete>([](auto&) { ++times; });
    // Handles the ping first, then returns the count as it is afterwards.
    auto answer = [&] { return game.receive(SC_SYS_PING{}), times; };
    for (int login = 1; login <= 2; ++login) {
        // Must not run, as the connection is lost before an answer; if it did, `times` would be
        // 100 and the checks below would fail.
        network().whenHandled([] { times = 100; });
        network().connection.onDisconnect(0);
        network().isEnterGame = true;
        network().sendMsg(CS_MAIL_LIST{});
        EXPECT_EQ(answer(), login - 1);
        EXPECT_FALSE(network().isLoginDataComplete());
        network().sendMsg(CS_MAP_ENTER{});
        network().sendMsg(CS_SALE_MYOWN{});
        // This ping confirms the entry to the map, but not yet the request sent after it. The next
        // one does, and completes the login data.
        EXPECT_EQ(answer(), login - 1);
        EXPECT_EQ(answer(), login);
        EXPECT_TRUE(network().isLoginDataComplete());
        network().sendMsg(CS_MAP_ENTER{});  // a later change of map
        answer();
        EXPECT_EQ(answer(), login);
    }
}

TEST(Network, AnAutomaticRunGoesOnWithEachAnswer) {
    TestClient game;
    static UserAction action;
    action = {};  // this test may run several times
    game.client.on<SC_TEST_STEP>([](const SC_TEST_STEP&) {
        // The handler itself isn't part of a player's action, so it continues the stored one.
        action.goOn([] {
            // Both calls find the same purchase pending, so nothing goes out at once. When the
            // ping confirms it, the purchase is repeated once, not twice, and the next pass counts
            // that one.
            for (int i = 0; i < 2; ++i) network().sendMsg(CS_SHOP_BUY{.id = 1});
        });
    });
    network().sendMsg(CS_SHOP_BUY{.id = 1});
    for (int step = 0; step < 3; ++step) {
        EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 1u);
        game.client.frame(0.1);
        game.receive(SC_TEST_STEP{});
        EXPECT_EQ(game.sent<CS_SHOP_BUY>().size(), 0u);
        game.receive(SC_SYS_PING{gameClock().getServerTime().seconds});
    }
}
