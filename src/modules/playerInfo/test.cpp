/*
 * Sends each kind of request about single players to a running test server, then checks what the
 * client stored, which events it raised and which messages it showed.
 */
#include "core/utils/Lang.h"
#include "modules/chat/ChatInfo.h"
#include "modules/mount/MountDefine.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "tests/TestGame.h"

TEST(PlayerInfo, TheServerDescribesOnlineAndOfflinePlayers) {
    TestGame game;
    server::Player& friend_ = *game.server.create(game.server.store.account("friend"), "故人", SEX_WOMAN);
    friend_.set(UPDATE_ATTACK, 777);
    Scope listening;
    std::vector<std::int64_t> dresses;
    int cards = 0;
    eventBus().listen<Event::OtherFigure>(listening, [&](const auto& event) { dresses.push_back(event.data.dressId); });
    eventBus().listen<Event::OtherPlayerCard>(listening, [&](const auto&) { ++cards; });

    network().sendMsg(CS_OTHER_PLAYER_INFO{friend_.id});
    network().sendMsg(CS_OTHER_PLAYER_FIGURE{friend_.id});
    network().sendMsg(CS_OTHER_PLAYER_INFO_CHAT{friend_.id});
    // This card is for the menu, the one before for the chat. Both raise OtherPlayerCard, hence
    // the 2 cards expected below.
    network().sendMsg(CS_OTHER_PLAYER_INFO_CHAT{FIRST_BOT, CARD_FOR_MENU});
    // Nobody has the id 12345, so the server answers before it looks at the line. This is the only
    // request that leads to a message.
    network().sendMsg(CS_OTHER_PLAYER_INFO{PlayerId(12345), MountDefine::kindOf(TYPE_ZQ).otherInfoType});
    game.run(0.2);
    const OtherPlayerData& seen = kept<PlayerInfo>().character;
    EXPECT_EQ(seen.attack, 777);
    EXPECT_EQ(seen.equipList.size(), 8u);
    EXPECT_EQ(dresses, list(friend_.data.dressId));
    EXPECT_EQ(kept<ChatInfo>().playerInfoCache.at(friend_.id).playerName, "故人");
    EXPECT_EQ(cards, 2);
    EXPECT_EQ(game.said(), list(lang(50164001)));
}
