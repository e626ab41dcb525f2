/*
 * Plays clients against a game with an in-memory store, and checks the way from login to the first
 * data. The tests cover reconnecting with old and new keys, the rules for names and ownership,
 * separate characters on each server, and the faults that can be switched on. Peers send requests
 * and look at the answers, while game.pass() moves the game on without moving the clock.
 */
#include "protocol/FuncOpenProtocol.h"
#include "protocol/MapProtocol.h"
#include "protocol/Names.h"
#include "protocol/SystemProtocol.h"
#include "protocol/TaskProtocol.h"
#include "tests/Peer.h"
#include "tests/TestClient.h"

namespace {

// The game's clock reads this and nothing here advances it, so times can be compared exactly.
std::int64_t clockTime = 1714528800;

struct ServerLogin : testing::Test {
    // Must stay above the game: members are constructed in the order of their declaration, and the
    // tables have to be there first.
    TestClient client;  // the server reads its data tables
    server::Game game{":memory:", [] { return clockTime; }};
};

}

TEST_F(ServerLogin, LoginAndReconnect) {
    Peer peer(game);
    AccountId account = peer.login("李白");
    EXPECT_TRUE(peer.ask<SC_ACCOUNT_PLAYER_LIST>(CS_ACCOUNT_PLAYER_LIST{})->list.empty());
    auto created = peer.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"青莲", SEX_MAN});
    ASSERT_EQ(created->result, CREATE_OK);
    EXPECT_EQ(created->createTime, clockTime);
    auto entered = peer.next<SC_ENTER_GAME>();  // without a request
    ASSERT_TRUE(entered);
    EXPECT_EQ(peer.next<SC_PLAYER_DATA>()->data.playerName, "青莲");
    EXPECT_TRUE(peer.next<SC_PLAYER_END_DATA>());

    // Cuts the connection without a goodbye. The next pass has to notice it and take the player
    // offline.
    peer.transport = nullptr;
    game.pass(0.1);
    EXPECT_TRUE(game.online().empty());

    // Account and player are right and only the key is wrong, so the refusal can come from nothing
    // else.
    Peer stranger(game);
    CS_ACCOUNT_RELOGIN wrong{.accountId = account,
                             .playerId = created->playerId,
                             .session = std::string("guessed"),
                             .account = "李白",
                             .fcm = 2};
    EXPECT_NE(stranger.ask<SC_ENTER_GAME>(wrong)->result, Refused::no);
    Peer again(game);
    CS_ACCOUNT_RELOGIN right{
        .accountId = account, .playerId = created->playerId, .session = entered->session, .account = "李白", .fcm = 2};
    EXPECT_EQ(again.ask<SC_ENTER_GAME>(right)->result, Refused::no);
    // The client may not have received its new session key: the old one still works.
    CS_ACCOUNT_RELOGIN next = right;
    // The first key is used a second time here, and the answer brings a newer one. Reconnecting
    // with that on the next line makes it lastUsed, which pushes the first key out.
    next.session = Peer(game).ask<SC_ENTER_GAME>(right)->session;
    EXPECT_EQ(Peer(game).ask<SC_ENTER_GAME>(next)->result, Refused::no);
    // Now the new key has arrived, and the old one is invalid.
    EXPECT_NE(stranger.ask<SC_ENTER_GAME>(right)->result, Refused::no);
}

TEST_F(ServerLogin, NamesAreTakenOnceAndPlayersBelongToTheirAccounts) {
    Peer first(game), second(game);
    first.login("a");
    second.login("b");
    PlayerId player = first.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"青莲", SEX_WOMAN})->playerId;
    // Names are unique among all accounts, not just within one.
    EXPECT_EQ(second.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"青莲", SEX_MAN})->result, CREATE_NAME_TAKEN);
    EXPECT_EQ(second.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"", SEX_MAN})->result, CREATE_NAME_LENGTH);
    EXPECT_EQ(second.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"阿七", SEX_MAN})->result,
              CREATE_NAME_TAKEN);  // a bot has this name
    // Blank and invisible characters, markup, a character cut off after two of its three bytes,
    // and names that sound like staff, also with spaces or wide letters in between.
    for (std::string name : {" ", "\u3000", "青\u200b莲", "\u3164", "<br/>", "\xe4\xb8", "青莲 ", "s1.李", "李#&x",
                             "系统", "官 方", "ＧＭ", "gm小七", "GM Bob", "a G M"}) {
        EXPECT_EQ(second.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{name})->result, CREATE_NAME_FORBIDDEN) << name;
    }
    // In these a G is followed by an M too, but as part of other words, so they must pass.
    for (std::string name : {"Sigma", "Big M", "G Man"}) EXPECT_TRUE(isValidName(name)) << name;
    // The length is given because the text would otherwise end at the zero byte, leaving a plain
    // "a".
    EXPECT_EQ(second.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{{"a\0b", 3}})->result, CREATE_NAME_FORBIDDEN);
    EXPECT_NE(second.ask<SC_ENTER_GAME>(CS_ACCOUNT_SELECT_PLAYER{player})->result, Refused::no);
    // This peer never logged in, so its session has no account to own a character.
    EXPECT_EQ(Peer(game).ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"无名", SEX_MAN})->result, CREATE_REFUSED);

    // The same account on a second connection takes the player over: the first connection is told
    // the reason and closed, and the player is still online just once.
    Peer elsewhere(game);
    elsewhere.login("a");
    EXPECT_EQ(elsewhere.ask<SC_ENTER_GAME>(CS_ACCOUNT_SELECT_PLAYER{player})->result, Refused::no);
    EXPECT_EQ(first.next<SC_SYS_KICK>()->kind, 1);
    EXPECT_EQ(first.transport->state(), zr::Transport::State::Closed);
    EXPECT_EQ(game.online().size(), 1u);
}

TEST_F(ServerLogin, AnAccountHasItsOwnCharactersOnEachServer) {
    // Returns the first name that was in the list on arrival, so a visit that has to create its
    // character returns an empty text. The later visits find one and need no name to create.
    auto visit = [this](int serverId, const char* created) {
        Peer peer(game);
        peer.ask<SC_ACCOUNT_LOGIN>(CS_ACCOUNT_LOGIN{.serverId = serverId, .account = "李白"});
        auto own = peer.ask<SC_ACCOUNT_PLAYER_LIST>(CS_ACCOUNT_PLAYER_LIST{})->list;
        if (own.empty()) peer.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{created, SEX_MAN});
        return own.empty() ? "" : own.front().name;
    };
    EXPECT_EQ(visit(4, "青莲"), "");
    EXPECT_EQ(visit(8, "少陵"), "");
    EXPECT_EQ(visit(4, ""), "青莲");
    EXPECT_EQ(visit(8, ""), "少陵");
}

TEST_F(ServerLogin, TheClientsFirstRequestsAreAnswered) {
    Peer first(game), second(game);
    first.login("a");
    second.login("b");
    EXPECT_FALSE(first.ask<SC_TASK_INFO>(CS_TASK_INFO{}));  // no answer before a player is in the game
    // Waiting for the end mark makes sure that all the first data has been sent before the next
    // requests.
    first.ask<SC_PLAYER_END_DATA>(CS_CREATE_PLAYER{"青莲", SEX_MAN});
    second.ask<SC_PLAYER_END_DATA>(CS_CREATE_PLAYER{"少陵", SEX_MAN});
    EXPECT_TRUE(first.ask<SC_TASK_INFO>(CS_TASK_INFO{}));
    EXPECT_TRUE(first.ask<SC_FUNCTION_OPEN_LIST>(CS_FUNCTION_OPENLIST{}));
    EXPECT_TRUE(first.ask<SC_FUNCTION_NOTICE>(CS_FUNCTION_NOTICE{}));
    EXPECT_TRUE(second.ask<SC_MAP_SEEMONSTERLIST>(CS_MAP_ENTER{}));
    auto seen = first.ask<SC_MAP_SEEPLAYERLIST>(CS_MAP_ENTER{}).value().list;
    // The list holds the other player only, not the one who asks.
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_EQ(seen[0].playerName, "少陵");
}

TEST_F(ServerLogin, FaultsOnPurpose) {
    Peer peer(game);
    game.switches.refuseLogin = 4;
    EXPECT_EQ(peer.ask<SC_ACCOUNT_LOGIN>(CS_ACCOUNT_LOGIN{.account = "a"})->result, 4);
    // Assigning a whole new set of switches also ends the fault before it, here the refused login.
    game.switches = {.silent = true};
    EXPECT_FALSE(peer.ask<SC_SYS_PING>(CS_SYS_PING{}));
    game.switches = {.slow = 0.25};
    EXPECT_FALSE(peer.ask<SC_SYS_PING>(CS_SYS_PING{}));
    // Unlike the silent case, the answer is only held back, and arrives once enough time has
    // passed.
    game.pass(0.2);
    EXPECT_EQ(peer.next<SC_SYS_PING>()->serverTime, clockTime);
}
