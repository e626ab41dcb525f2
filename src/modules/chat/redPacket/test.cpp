/*
 * Plays red packets from the sending to the last share and checks both ends: gold and answers on
 * the server, windows and texts on the client. Requests made with ask() go straight to the
 * server's rules, while receive() hands the client a packet as if the server had sent it. Several
 * cases end at getWaitGotRedBag(), the packets still on offer to the player. Time passes through
 * run() and the waits in the hand scripts, so checks on a window have to come after them.
 */
#include "config/BossRow.h"
#include "config/MonsterRow.h"
#include "core/SystemEvents.h"
#include "core/dialogs/TipsUI.h"
#include "modules/chat/ChatFixture.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/guild/GuildServer.h"
#include "modules/master/NewDay.h"
#include "protocol/BossProtocol.h"
#include "qkgame/SceneEvents.h"

TEST(RedPacket, TwoPlayersShareARedPacket) {
    ChatGame game;
    game.player.set(UPDATE_GOLD, 150);
    game.openChat(ChannelType::REDPACKET);
    game.touch("conent/send/inner/item2/btnSend");
    EXPECT_TRUE(game.hasSaid(120017));
    game.touch("conent/send/inner/item1/btnSend");
    game.hand.run("tap operate/cutBackBtn; tap operate/plusBtn; tap guild");
    EXPECT_TRUE(game.hasSaid(120020));
    game.hand.tap("confirm");
    game.run(0.2);
    EXPECT_EQ(game.player.data.gold, 50);

    RedBagVo offer = game.peer->next<SC_REDBAG_SEND>().value().packet;
    EXPECT_EQ(std::pair(offer.money, offer.num), std::pair(100l, 6));
    std::int64_t before = game.other.data.bindGold;
    std::int64_t hers = game.peer->ask<SC_REDBAG_GRAB>(CS_REDBAG_GRAB{offer.id}).value().money;
    EXPECT_EQ(game.other.data.bindGold, before + hers);
    EXPECT_EQ(game.peer->ask<SC_REDBAG_GRAB>(CS_REDBAG_GRAB{offer.id}).value().state, GrabState::gotAlready);

    EXPECT_EQ(game.chatText("redpacketpoint/numredpacketinfo"), "1");
    game.touch("input/hongbao/btnRecord");
    game.touch("conent/get/inner/item1/btnGet");
    // The size of a share isn't known beforehand. It is measured as the growth of bindGold, then
    // looked for in the texts. The summary says 2 of 6 because the other player took the first
    // share.
    before = game.player.data.bindGold;
    game.hand.run("wait 0.4; tap closed/btnGrab; wait 0.3");
    std::int64_t mine = game.player.data.bindGold - before;
    EXPECT_EQ(game.text("opened/gained"), lang(50115029, mine));
    EXPECT_EQ(game.text("opened/summary"), lang(50115027, 2, 6));
    game.hand.run("tap close; wait 0.4");
    EXPECT_FALSE(game.sees("redpacketpoint") || game.shows("bottommid/chat/redpacket"));

    EXPECT_EQ(game.chatText("conent/get/inner/item1/got/lblMoney"), std::to_string(mine));
    game.touch("conent/get/inner/item1");
    EXPECT_EQ(game.text("WorldBossREUI/opened/list/inner/item1/money"), std::to_string(hers));
}

TEST(RedPacket, APacketIsSentOnceIfItsAnswerIsLost) {
    ChatGame game;
    game.logIn();
    game.player.set(UPDATE_GOLD, 300);
    game.run(1);
    game.openChat(ChannelType::REDPACKET);
    game.touch("conent/send/inner/item1/btnSend");
    // Set before the confirmation, so that the server takes the gold but its answer doesn't
    // arrive. 300 - 100 = 200; a second sending after the reconnection would leave 100.
    game.server.switches.silent = true;
    game.hand.tap("confirm");
    game.run(0.3);
    ASSERT_EQ(game.player.data.gold, 200);
    game.server.switches.silent = false;
    game.reconnect();
    game.run(10);
    EXPECT_FALSE(game.isOpen("RedpacketTipsUI"));
    EXPECT_EQ(game.player.data.gold, 200);
}

TEST(RedPacket, SharesAddUpAndLatecomersGetNone) {
    ChatGame game;
    // 12 money in 10 shares leaves little choice: with at least 1 for each share, 2 are left to be
    // spread.
    std::int64_t id = server::handOutRedPacket(game.server, {RedPacketType::festival, "驿站", 12, 10});
    std::int64_t forGuild = server::handOutRedPacket(game.server, {RedPacketType::guild, "帮主", 50, 5, GuildId(7)});
    EXPECT_EQ(game.peer->ask<SC_REDBAG_GRAB>(CS_REDBAG_GRAB{forGuild}).value().state, GrabState::notForHim);

    game.other.ask(CS_REDBAG_GRAB{id});
    for (server::Player* bot : game.server.bots()) bot->ask(CS_REDBAG_GRAB{id});
    std::vector<RedBagShare> shares = game.peer->ask<SC_REDBAG_LOGS>(CS_REDBAG_LOGS{id}).value().details.playerArr;
    std::int64_t sum = 0;
    for (const RedBagShare& share : shares) {
        EXPECT_GE(share.money, 1);
        sum += share.money;
    }
    EXPECT_EQ(std::pair(shares.size(), sum), std::pair(10ul, 12l));

    game.run(0.2);
    // The client still offers the packet, as it hasn't heard that it is empty. The grab brings a
    // message, closes the window and takes the packet off the list.
    game.press("bottommid/chat/redpacket");
    game.hand.run("wait 0.4; tap closed/btnGrab; wait 0.5");
    EXPECT_TRUE(game.hasSaid(120025) && !game.isOpen("WorldBossREUI"));
    EXPECT_TRUE(kept<RedPacketInfo>().getWaitGotRedBag().empty());
}

TEST(RedPacket, TheDailyLimitRemovesRechargePackets) {
    TestClient game;
    using enum RedPacketType;
    // Packets 1 and 3 leave the list once the limit is reached, and 4 doesn't get in. The world
    // packet 2 isn't subject to the limit, so it stays.
    for (auto [id, type] : {std::pair(1, pay), {2, world}, {3, pay}}) game.receive(SC_REDBAG_SEND{{id, type}});
    game.receive(SC_REDBAG_GRAB{.state = GrabState::enoughForToday, .id = 1});
    game.receive(SC_REDBAG_PANEL{10});
    game.receive(SC_REDBAG_SEND{{4, pay}});
    ASSERT_EQ(kept<RedPacketInfo>().getWaitGotRedBag().size(), 1u);
    EXPECT_EQ(kept<RedPacketInfo>().getWaitGotRedBag()[0].id, 2);
    // The new day lifts the limit but doesn't bring back 1, 3 and 4: the list holds 2 and 5.
    eventBus().dispatch(Event::PassDay{});
    game.receive(SC_REDBAG_SEND{{5, pay}});
    EXPECT_EQ(kept<RedPacketInfo>().getWaitGotRedBag().size(), 2u);
}

TEST(RedPacket, TheNextCharacterHasHisOwnDailyLimit) {
    TestClient game;
    game.receive(SC_REDBAG_PANEL{10, {{}}});
    // Has to clear both the reached limit and the log entry, or the next character would inherit
    // them and be refused his first pay packet.
    eventBus().dispatch(Event::BackLogin{});
    game.receive(SC_REDBAG_SEND{{1, RedPacketType::pay}});
    EXPECT_EQ(kept<RedPacketInfo>().getWaitGotRedBag().size(), 1u);
    EXPECT_TRUE(kept<RedPacketInfo>().redBagLogList.empty());
}

TEST(RedPacket, LateSharesDontOpenASecondWindow) {
    ChatGame game;
    for (RedBagVo opened : {RedBagVo{}, RedBagVo{.id = 5}}) {
        uiManager().openUI(Screen::WorldBossREUI, opened);
        // The window closes before any time passes. If the logs had started another opening, it
        // would show up during the second that follows.
        game.receive(SC_REDBAG_LOGS{});
        uiManager().closeUI(Screen::WorldBossREUI);
        game.run(1);
        EXPECT_FALSE(game.isOpen("WorldBossREUI")) << opened.id;
    }
}

TEST(RedPacket, AShareIsShownIfItsAnswerWasLost) {
    for (RedPacketType type : {RedPacketType::festival, RedPacketType::boss}) {
        ChatGame game;
        std::int64_t id = server::handOutRedPacket(game.server, {type, "驿站", 50, 5});
        uiManager().openUI(Screen::WorldBossREUI, {.id = id, .itype = type});
        game.hand.run("wait 0.4");
        // The share is taken on the server first, so gotAlready is what a repeated request gets.
        // The window must then show the opened packet instead of message 13135.
        game.player.ask(CS_REDBAG_GRAB{id});
        game.receive(SC_REDBAG_GRAB{.state = GrabState::gotAlready, .id = id});
        game.run(0.5);
        ASSERT_TRUE(game.isOpen("WorldBossREUI")) << int(type);
        EXPECT_TRUE(game.hand.find("WorldBossREUI/opened").isShown());
        EXPECT_FALSE(game.hasSaid(13135));
    }
}

TEST(RedPacket, ALateRefusalLeavesAnotherPacketOpenOrWaiting) {
    for (auto [state, waits] : {std::pair(GrabState::empty, false),
                                {GrabState::gotAlready, false},
                                {GrabState::empty, true},
                                {GrabState::gotAlready, true}}) {
        ChatGame game;
        std::int64_t late = server::handOutRedPacket(game.server, {RedPacketType::festival, "驿站", 50, 5});
        eventBus().dispatch(Event::MapChange{.mapId = 7001});
        // With a question on the screen the boss's packet has to wait; its window opens after the
        // question is closed.
        if (waits) uiManager().openUI(Screen::TipsUI, {.text = "一个问题"});
        game.receive(SC_BEGIN_REDENVELOPE{late + 1, 100, 5});
        game.run(0.5);
        EXPECT_NE(game.isOpen("WorldBossREUI"), waits);
        // This refusal is for late, not for late + 1. It must neither close the open window nor
        // remove the waiting packet, which is shown unopened in the end.
        game.receive(SC_REDBAG_GRAB{.state = state, .id = late});
        uiManager().closeUI(Screen::TipsUI);
        game.run(0.5);
        ASSERT_TRUE(game.isOpen("WorldBossREUI")) << int(state) << waits;
        EXPECT_TRUE(game.hand.find("WorldBossREUI/closed").isShown()) << int(state) << waits;
    }
}

TEST(RedPacket, SharesOfABossesPacketArentShownInAnOlderOne) {
    ChatGame game;
    eventBus().dispatch(Event::MapChange{.mapId = 7001});
    for (std::int64_t id : {1, 2}) {
        game.receive(SC_BEGIN_REDENVELOPE{id, 100, 5});
        game.run(0.5);
        // The update is given no packet id here and counts for the newest packet: 100 - 40 = 60
        // money and 5 - 1 = 4 shares.
        if (id == 2) game.receive(SC_UPDATE_REDENVELOPE{.remain = 60, .num = 4, .playerName = "叶知秋", .robNum = 40});
        EXPECT_EQ(game.text("closed/worth"), id == 2 ? lang(50115031, 60, 4) : lang(50115026, 100, 5));
        uiManager().closeUI(Screen::WorldBossREUI);
    }
    // Opens packet 1, which was closed without a grab and still waits. The next update, 60 - 30 =
    // 30, belongs to packet 2 and must not change it.
    ChatInterface::openFirstRedPacket();
    game.receive(SC_UPDATE_REDENVELOPE{.remain = 30, .num = 3, .playerName = "故人", .robNum = 30});
    EXPECT_EQ(game.text("closed/worth"), lang(50115026, 100, 5));
}

TEST(RedPacket, ABossesPacketNamesItEvenInTheNextBossesLair) {
    ChatGame game;
    const BossRow &beaten = *conf::bossOfMap(7001), &next = *conf::bossOfMap(7002);
    // The player is already in the second map when the first boss's packet arrives, so the
    // sender's name can't be taken from the current map.
    for (const BossRow* boss : {&beaten, &next}) eventBus().dispatch(Event::MapChange{.mapId = boss->map_id});
    game.receive(SC_BEGIN_REDENVELOPE{1, 100, 5});
    game.run(0.5);
    EXPECT_THAT(game.text("sender"), HasSubstr(conf::monster().at(beaten.id).name));
    game.receive(SC_UPDATE_REDENVELOPE{.remain = 60, .num = 4, .playerName = "叶知秋", .robNum = 40});
    EXPECT_EQ(game.text("closed/worth"), lang(50115026, 100, 5)) << "a share of the next boss's packet";
}

TEST(RedPacket, WaitingPacketsAreOfferedAfterALogin) {
    ChatGame game;
    using enum RedPacketType;
    std::int64_t taken = server::handOutRedPacket(game.server, {world, "叶知秋", 100, 5});
    server::handOutRedPacket(game.server, {world, "叶知秋", 100, 5});
    game.player.ask(CS_REDBAG_GRAB{taken});
    game.logIn();
    ASSERT_EQ(kept<RedPacketInfo>().getWaitGotRedBag().size(), 1u);
    EXPECT_NE(kept<RedPacketInfo>().getWaitGotRedBag()[0].id, taken);
    EXPECT_TRUE(game.shows("bottommid/chat/redpacket"));
}

TEST(RedPacket, AGuildsPacketsAreForItsMembersOnly) {
    TestGame game(60);
    server::Guild& own = *server::guildOf(game.player);
    using enum RedPacketType;
    server::handOutRedPacket(game.server, {world, "叶知秋", 100, 5});
    server::handOutRedPacket(game.server, {guildPot, "沈听澜", 100, 5, own.id});
    // Gives the client half a second to hear of the change. The guild's packet stays on the
    // server, so entering the guild again brings it back.
    auto waiting = [&] {
        game.run(0.5);
        return kept<RedPacketInfo>().getWaitGotRedBag().size();
    };
    EXPECT_EQ(waiting(), 2u);
    server::leaveGuild(game.player);
    EXPECT_EQ(waiting(), 1u);
    server::enterGuild(game.player, own);
    EXPECT_EQ(waiting(), 2u);
}
