#include "protocol/LoginProtocol.h"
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
