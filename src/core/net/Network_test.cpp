#include "core/Client.h"
#include "core/net/WindowQuestions.h"
#include "protocol/LoginProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/ShopProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestClient.h"

TEST(Network, BeforeTheGameIsEnteredOnlyLoginPacketsGoOut) {
    TestClient game;
    int waits = 0;
    network().addMsgWaitting = [&](PacketId, std::string_view) { ++waits; };
    network().isEnterGame = false;
    network().sendMsg(CS_PLAYER_ENTER_SCENE_SUCCESS{});
    network().sendMsg(CS_ACCOUNT_PLAYER_LIST{});
    EXPECT_TRUE(game.sent<CS_PLAYER_ENTER_SCENE_SUCCESS>().empty());
    EXPECT_EQ(game.sent<CS_ACCOUNT_PLAYER_LIST>().size(), 1u);
    EXPECT_EQ(waits, 1);
}

TEST(Network, PrintsNoSecretsAndNothingThatComesAllTheTime) {
    TestClient game;
    network().debug = true;
    testing::internal::CaptureStdout();
    network().sendMsg(CS_ACCOUNT_LOGIN{.account = "李白", .token = std::string("hidden")});
    network().sendMsg(CS_SYS_PING{});
    std::string lines = testing::internal::GetCapturedStdout();
    EXPECT_NE(lines.find("account \"李白\""), lines.npos) << lines;
    EXPECT_NE(lines.find("token ***"), lines.npos) << lines;
    EXPECT_EQ(lines.find("hidden"), lines.npos);
    EXPECT_EQ(std::ranges::count(lines, '\n'), 1);
}

struct SC_TEST_LOCAL {
    static constexpr PacketKind packetKind = LOCAL;
    RECORD()
};
static int connects = 0;

// What only the connection itself may say, a server can't.
TEST(Network, LocalPacketsAreNotTakenFromOutside) {
    TestClient game;
    connects = 0;
    game.client.on<SC_TEST_LOCAL>([](const SC_TEST_LOCAL&) { ++connects; });
    game.receive(SC_TEST_LOCAL{});
    EXPECT_EQ(connects, 0);
    network().raise(SC_TEST_LOCAL{});
    EXPECT_EQ(connects, 1);
}

TEST(Network, ASecondTapSendsNothingUntilTheAnswerHasCome) {
    TestClient game;
    auto ask = [&](int goods) {
        network().askOnce<SC_SHOP_BUY>(CS_SHOP_BUY{.id = goods, .count = 1});
        return game.sent<CS_SHOP_BUY>().size();
    };
    EXPECT_EQ(ask(1), 1u);
    EXPECT_EQ(ask(1), 0u);
    EXPECT_EQ(ask(2), 1u);  // another question
    game.receive(SC_SYS_DATE{});
    EXPECT_EQ(ask(1), 0u);
    game.receive(SC_SHOP_BUY{});
    EXPECT_EQ(ask(1), 1u);
    game.receive(SC_SYS_ERROR{});  // refused
    EXPECT_EQ(ask(1), 1u);
    game.run(2.9);
    EXPECT_EQ(ask(1), 0u);
    game.run(0.2);  // nobody answers
    EXPECT_EQ(ask(1), 1u);
    network().connection.onDisconnect(0);
    network().isEnterGame = true;
    EXPECT_EQ(ask(1), 1u);
}

// It went nowhere. Who is back may ask at once.
TEST(Network, AQuestionWithoutAConnectionIsForgotten) {
    TestClient game;
    auto ask = [&] {
        network().askOnce<SC_SHOP_BUY>(CS_SHOP_BUY{.id = 1, .count = 1});
        return game.sent<CS_SHOP_BUY>().size();
    };
    network().connection.onDisconnect(0);
    EXPECT_EQ(ask(), 0u);
    network().isEnterGame = true;
    EXPECT_EQ(ask(), 1u);
}

// The first talk with somebody stops him, which tells where he stood then.
TEST(Network, AWindowAsksAgainAfterAReconnectAndRepeatsNoStep) {
    TestClient game;
    Scope shown;
    network().isEnterGame = true;
    {
        OpeningWindow opening(shown);
        network().sendMsg(CS_MAIL_LIST{});
        network().sendMsg(CS_MAP_PLAYERMOVESTEP{});
    }
    eventBus().dispatch(Event::ConnectionIsBack{});
    EXPECT_EQ(game.sent<CS_MAIL_LIST>().size(), 2u);
    EXPECT_EQ(game.sent<CS_MAP_PLAYERMOVESTEP>().size(), 1u);
}

// On the way there the window that leads to it can still be seen.
TEST(Network, WhoIsOnHisWayToAMapDoesntAskToGoThereAgain) {
    TestClient game;
    auto ask = [&] {
        network().askOnce<CS_MAP_ENTER>(CS_MAP_FLYMAP{});
        return game.sent<CS_MAP_FLYMAP>().size();
    };
    EXPECT_EQ(ask(), 1u);
    game.receive(SC_MAP_LEAVE{});
    EXPECT_EQ(ask(), 0u);
    network().sendMsg(CS_MAP_ENTER{});
    EXPECT_EQ(ask(), 1u);
}
