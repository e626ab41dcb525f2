/*
 * Tests chat from the chat window to the second player and back. What the hand types or taps
 * passes the client and the server, and the peer reads what comes out; ask() and otherSays() start
 * at the other player; receive() gives the client a packet that no rule of the server has seen.
 * What the client keeps is read from ChatInfo, what it shows from rows and labels. Windows, queues
 * and timers need run() to catch up before they are checked.
 */
#include "core/dialogs/PlayerMenuUI.h"
#include "core/ui/EditBox.h"
#include "modules/chat/ChatFixture.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/dup/DupInfo.h"
#include "modules/friend/FriendDefine.h"
#include "modules/friend/FriendInfo.h"
#include "modules/friend/FriendServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/master/ClosedEntry.h"
#include "modules/settings/Settings.h"
#include "protocol/FriendProtocol.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/SystemProtocol.h"

#include <ctime>
#include <malloc.h>

static const std::string stripLine = "bottommid/chat/chatcontent/chatitem1/txtchatcontent";
static const std::string marquee = "systemNoticeBgview/systemnoticemask/richText";

TEST(Chat, MessagesWithEmojisAndPositions) {
    ChatGame game;
    game.openChat(ChannelType::WORLD);
    game.touch("input/defaultInput/faceicon");
    game.touch("faces/f07");
    game.touch("input/defaultInput/send");
    EXPECT_EQ(game.peer->next<SC_CHAT>().value().words.content, "&07");
    EXPECT_FALSE(game.sees("faces"));
    game.touch("input/defaultInput/faceicon");
    EXPECT_TRUE(game.sees("faces"));
    game.hand.tap("900,400");
    EXPECT_FALSE(game.sees("faces"));
    game.run(0.2);
    EXPECT_THAT(game.chatText(game.lastRow("conent") + "/bubble/chatconent"), HasSubstr("<face src='f07'"));

    // Too soon after the last message, so the player is told to wait some seconds. After 5 the
    // position is sent as map, x and y.
    game.touch("input/defaultInput/sendpos");
    EXPECT_THAT(game.said().back(), HasSubstr("秒后再试"));
    game.run(5);
    game.touch("input/defaultInput/sendpos");
    EXPECT_EQ(game.peer->next<SC_CHAT>().value().words.content, "{pos;101;1515;900}");

    game.otherSays(ServerChannel::world, "<b>电话13800138000");
    game.run(1.5);
    // Markup from other players is escaped and shown as text, and of the 11 digits of a phone
    // number the first 3 remain.
    EXPECT_THAT(game.read(stripLine), testing::EndsWith("故人：</font>&lt;b&gt;电话138********"));
    EXPECT_TRUE(game.sees(game.lastRow("conent") + "/tips"));

    game.otherSays(ServerChannel::world, "{pos;101;1800;900}");
    game.run(0.3);
    // The link's text is made from the position: map 101 appears by its name. The tap makes the
    // player walk, and arriving near the target is enough, hence the 80.
    game.tapLink(game.lastRow("conent") + "/bubble/chatconent", "青岚谷(1800,900)");
    EXPECT_TRUE(game.until([&] { return (game.here() - Vec2{1800, 900}).length() < 80; }, 10));
}

TEST(Chat, TextStaysInTheInputLineWhileOffline) {
    ChatGame game;
    game.openChat(ChannelType::WORLD);
    // Makes the client believe it is outside the game. The refused text must still be in the
    // field, since the second attempt taps send without typing.
    network().isEnterGame = false;
    game.typeAndSend("有人吗");
    EXPECT_TRUE(game.hasSaid(68030));
    network().isEnterGame = true;
    game.touch("input/defaultInput/send");
    EXPECT_EQ(game.peer->next<SC_CHAT>().value().words.content, "有人吗");
}

TEST(Chat, InvisibleTextIsNotSent) {
    ChatGame game;
    game.openChat(ChannelType::WORLD);
    // An ideographic space and a zero-width space: not empty, but nothing to see. The client
    // refuses them itself.
    game.typeAndSend("\u3000\u200b");
    EXPECT_TRUE(game.hasSaid(43));
    game.other.ask(CS_SEND_CHAT{ServerChannel::world, {" \u3000"}});  // a modified client may send blank text
    EXPECT_FALSE(game.peer->next<SC_CHAT>());
}

TEST(Chat, AClosedChannelSaysWhy) {
    ChatGame game;
    // With level 39, no guild, no faction and no conversation chosen, each of the five tabs shows
    // its own bar instead of the input line.
    game.player.setLevel(39);
    game.openChat(ChannelType::WORLD);
    const std::pair<ChannelType, std::string> bars[] = {{ChannelType::UNION, "unionopen"},
                                                        {ChannelType::GUILD, "nocondition"},
                                                        {ChannelType::SCENE, "lvlnoenougth"},
                                                        {ChannelType::SYSTEM, "systeminput"},
                                                        {ChannelType::PRIVATE, "privatechatchoose"}};
    for (const auto& [channel, bar] : bars) {
        game.tapTab(channel);
        EXPECT_TRUE(game.sees("input/" + bar) && !game.sees("input/defaultInput")) << bar;
    }
    game.tapTab(ChannelType::SCENE);
    EXPECT_TRUE(game.sees("conent/silence"));
    // Someone who may not talk can still hear: the first message takes away the sign of an empty
    // channel.
    game.otherSays(ServerChannel::scene, "有人吗");
    game.run(0.3);
    EXPECT_FALSE(game.sees("conent/silence"));
    game.tapTab(ChannelType::GUILD);
    game.joinGuild();
    game.run(0.3);
    EXPECT_TRUE(game.sees("input/defaultInput")) << "as soon as he is in one";
    game.typeAndSend("卖外挂");
    // The filter works in the client: the text is refused with message 43 before a request leaves.
    EXPECT_TRUE(game.hasSaid(43) && game.sent<CS_SEND_CHAT>().empty());

    game.touch("closebtn");
    game.receive(SC_CLOSED_ENTRY{"{\"block_id\":[" + std::to_string(ENTRY_CHAT) + "]}"});
    game.openChat(ChannelType::WORLD);
    EXPECT_TRUE(game.hasSaid(10936) && !game.isOpen("ChatUI"));
}

TEST(Chat, AnAnnouncementRunsThroughTheMarqueeAndItsLinksOpenTipAndMenu) {
    using namespace server;
    constexpr int textFound = 50115008;
    ChatGame game;
    // Five go out though the marquee has room for four; the system channel lists all five.
    for (int i = 0; i < 5; ++i)
        announce(game.server, {textFound, {param::player(game.other), param::item({sample::stone})}});
    announce(game.server, {.text = textFound, .minLevel = 46});
    game.run(1);
    EXPECT_THAT(game.read(marquee), testing::AllOf(HasSubstr("故人"), HasSubstr("强化石"), Not(HasSubstr("u="))));
    // One second after the start the text must stand about 57 left of the right edge, which pins
    // down its speed.
    EXPECT_NEAR(game.node(marquee).getPositionX(), game.node(marquee).getParent()->getContentSize().width - 57, 8);

    game.openChat(ChannelType::SYSTEM);
    EXPECT_EQ(game.rowCount("system"), 5);
    std::string line = game.lastRow("system") + "/listviewsystemconent";
    game.tapLink(line, "故人");
    EXPECT_EQ(getCurPlayerId(), game.other.id);
    uiManager().closeUI(Screen::PlayerMenuUI);
    game.tapLink(line, "强化石");
    EXPECT_TRUE(game.isOpen("ItemTipUI"));

    int runs = 1;  // one runs at once and three wait; a fifth is dropped
    // Counts each change from hidden to shown during 80 seconds. The first run is already on the
    // screen, so runs starts at 1 and wasShown as true.
    for (int tenths = 0, wasShown = true; tenths < 800; ++tenths) {
        game.client.frame(0.1);
        bool isShown = game.shows("systemNoticeBgview");
        runs += isShown && !wasShown;
        wasShown = isShown;
    }
    EXPECT_EQ(runs, 4);
}

TEST(Chat, ACallForATeamLeadsIntoIt) {
    constexpr int teamDungeon = 6001;
    ChatGame game;
    for (server::Player* one : {&game.player, &game.other}) {
        one->setLevel(60);
        server::openFunction(*one, DUP_MULTI);
    }
    game.other.ask(CS_MUTIL_DUP_CREATE_TEAM{teamDungeon});
    game.openChat(ChannelType::WORLD);
    game.other.ask(CS_MULTIDUP_RECRUIT{teamDungeon, RecruitChannel::RecruitInWorld});
    game.run(0.3);

    game.tapLink(game.lastRow("conent") + "/listviewsystemconent", lang(50602));  // "go there"
    game.run(0.5);
    EXPECT_TRUE(game.isOpen("DupMultiPlayerUI"));
    // At least 2, the founder and the player, shows that the link led into the team and not just
    // to the window.
    EXPECT_GE(dupInfo().multiDupTeamPlayerList.size(), 2u);
}

TEST(Chat, WorldMessagesAreQueuedAndGuildMessagesCounted) {
    ChatGame game;
    game.joinGuild();
    ChatInfo& info = kept<ChatInfo>();
    for (int i = 1; i <= 101; ++i) game.receive(SC_CHAT{ServerChannel::crossWorld, {std::to_string(i)}});
    for (auto channel : {ServerChannel::LABA, ServerChannel(77), ServerChannel::guild, ServerChannel::guild}) {
        game.receive(SC_CHAT{channel, {"到"}});
    }
    game.run(1.05);
    // The queue lets out about ten messages a second, so a burst doesn't run through the window at
    // once.
    EXPECT_NEAR(double(info.getChannelData(ChannelType::WORLD).size()), 10, 1);
    // Moves the queue by hand instead of waiting. Message 101 was dropped, and the list keeps the
    // newest 40 of the other hundred: 61 to 100.
    for (int i = 0; i < 100; ++i) info.checkCacheMsg();
    EXPECT_EQ(info.getChannelData(ChannelType::WORLD).front().content, "61");
    EXPECT_EQ(info.getChannelData(ChannelType::WORLD).back().content, "100");

    EXPECT_TRUE(commonUI().isRed(game.node("bottommid/chat/chat")));
    game.openChat(ChannelType::WORLD);
    EXPECT_EQ(game.chatText("guildchatredpoint/nummail"), "2");
    game.tapTab(ChannelType::GUILD);
    game.run(0.3);
    EXPECT_FALSE(game.sees("guildchatredpoint"));
    EXPECT_EQ(game.rowCount("guild"), 3);  // two messages, and the time above them
}

TEST(Chat, TheTalkOfAGuildThatThePlayerHasLeftDisappears) {
    ChatGame game;
    server::Guild& guild = *server::guildsByRank(game.server).front();
    auto joinAndHear = [&](const std::string& text) {
        server::enterGuild(game.player, guild);
        game.receive(SC_CHAT{ServerChannel::guild, {text}});
        game.run(0.5);
    };
    auto leave = [&] {
        server::leaveGuild(game.player);
        game.run(0.5);
    };
    game.openChat(ChannelType::GUILD);
    joinAndHear("旧");
    EXPECT_EQ(game.rowCount("guild"), 2);  // the message, and the time above it
    leave();
    EXPECT_EQ(game.rowCount("guild"), 0);

    joinAndHear("旧");
    // This time the guild's tab is in the background, so a message is unread when the player
    // leaves; its mark has to go with the talk.
    game.tapTab(ChannelType::WORLD);
    game.receive(SC_CHAT{ServerChannel::guild, {"旧"}});
    EXPECT_TRUE(game.sees("guildchatredpoint"));
    leave();
    EXPECT_FALSE(game.sees("guildchatredpoint"));
    joinAndHear("新");
    game.tapTab(ChannelType::GUILD);
    game.run(0.5);
    // One message and its time. The old talk doesn't come back although it is the same guild.
    EXPECT_EQ(game.rowCount("guild"), 2);
}

TEST(Chat, TheTalkOfAGuildThatWasLeftDuringALostConnectionDisappears) {
    // The player ends up in no guild or in another one. In the second case the client still finds
    // itself in a guild and has to notice that it is a different one.
    for (bool joinsAnother : {false, true}) {
        SCOPED_TRACE(joinsAnother);
        ChatGame game;
        game.logIn();
        std::vector<server::Guild*> guilds = server::guildsByRank(game.server);
        server::enterGuild(game.player, *guilds.at(0));
        game.run(1);
        game.receive(SC_CHAT{ServerChannel::guild, {"旧"}});
        server::handOutRedPacket(game.server, {RedPacketType::guildPot, "沈听澜", 100, 5, guilds[0]->id});
        game.run(0.5);
        // Makes sure that there is something to lose, or the check for an empty list at the end
        // would prove nothing.
        ASSERT_EQ(kept<RedPacketInfo>().getWaitGotRedBag().size(), 1u);
        game.server.dropAll();
        // The client must have noticed the loss before the guild is changed, otherwise it could
        // still hear of the change in the usual way.
        ASSERT_TRUE(game.until([] { return !network().isEnterGame; }));
        server::leaveGuild(game.player);
        if (joinsAnother) server::enterGuild(game.player, *guilds.at(1));
        ASSERT_TRUE(game.until([] { return network().isLoginDataComplete(); }, 60));
        EXPECT_TRUE(kept<ChatInfo>().getChannelData(ChannelType::GUILD).empty());
        EXPECT_TRUE(kept<RedPacketInfo>().getWaitGotRedBag().empty());
    }
}

TEST(Chat, AnnouncementsAndMapDescriptionsAreShownOnce) {
    ChatGame game;
    std::vector<std::pair<ChannelType, bool>> heard;
    Scope listening;
    eventBus().listen<Event::NewChannelMessage>(
        listening, [&](const auto& arrived) { heard.emplace_back(arrived.data.channel, arrived.data.isShowMainUI); });
    // Five announcements lead to four events. The masks 5 = 4 + 1 and 48 = 32 + 16 have two bits
    // each, yet no channel is told twice.
    for (int mask : {5, 2, 8, 64, 48}) game.receive(SC_CHAT_SYSTEM{.content = "告示", .mask = mask});
    game.run(0.2);
    using enum ChannelType;
    EXPECT_EQ(heard, (decltype(heard){{SYSTEM, true}, {SCENE, true}, {UNION, false}, {WORLD, false}}));

    game.goTo(102, {1350, 900});
    EXPECT_THAT(kept<ChatInfo>().getChannelData(SCENE).back().content, testing::StartsWith("翠屏山："));
}

TEST(Chat, NewMessagesDontScrollWhileReadingOlderOnes) {
    ChatGame game;
    for (int i = 1; i <= 30; ++i) game.receive(SC_CHAT{ServerChannel::scene, {std::to_string(i)}});
    game.openChat(ChannelType::SCENE);
    game.run(1);
    auto firstShown = [&] { return std::stoi(game.chatText("conent/scene/inner/item1/bubble/chatconent")); };
    int first = firstShown();
    // The rows are numbered without a gap up to 30: if the first shows 11, there are 20 rows, and
    // 11 + 20 = 31. The sum stays the same while older rows are added on top.
    EXPECT_EQ(first + game.rowCount("scene"), 31);
    ASSERT_GT(first, 5);

    for (int i = 0; i < 2; ++i) game.hand.drag("350,650", "350,120");
    game.run(1.5);
    EXPECT_LT(firstShown(), first);
    EXPECT_EQ(firstShown() + game.rowCount("scene"), 31);

    DisplayObject& read = game.part("conent/scene/inner/item8");
    // The place on the screen is compared, not the place in the list, because the new rows below
    // must not push away what is being read.
    Vec2 place = read.convertToWorldSpace({});
    for (int i = 0; i < 2; ++i) game.receive(SC_CHAT{ServerChannel::scene, {"新"}});
    EXPECT_NEAR(read.convertToWorldSpace({}).y, place.y, 0.5);
    EXPECT_EQ(game.chatText("message/label"), lang(100132) + "2");
    game.touch("message");
    EXPECT_TRUE(game.part<ListView>("conent/scene").isBottom() && !game.sees("message"));
}

TEST(Chat, AListLeftWhileFillingIsCompleteLater) {
    ChatGame game;
    game.joinGuild();
    for (auto channel : {ServerChannel::scene, ServerChannel::guild}) {
        for (int i = 1; i <= 7; ++i) game.receive(SC_CHAT{channel, {std::to_string(i)}});
    }
    // Read from ChatInfo instead of taken as 7, because the scene channel may also hold the map's
    // description.
    std::size_t inScene = kept<ChatInfo>().getChannelData(ChannelType::SCENE).size();
    for (auto channel : {ChannelType::SCENE, ChannelType::GUILD, ChannelType::SCENE, ChannelType::GUILD}) {
        uiManager().openUI(Screen::ChatUI, channel);
        // Meant to be too short to fill a list, so that each is left half done and taken up again.
        game.run(0.12);
    }
    game.run(1);
    EXPECT_EQ(game.rowCount("scene"), int(inScene));
    EXPECT_EQ(game.rowCount("guild"), 8);
}

TEST(Chat, PrivateMessagesAcrossAnAbsenceUntilTheBlackList) {
    ChatGame game;
    game.otherSays(ServerChannel::world, "有人吗");
    game.openChat(ChannelType::WORLD);
    game.touch(game.lastRow("conent") + "/head");
    game.hand.tap("content/btnCon/2");
    EXPECT_EQ(game.chatText("conent/title/titletxt"), "故人");
    // From here on the server stores what is sent to him, and a note in the conversation says so.
    game.otherLeaves();
    game.typeAndSend("在的");
    EXPECT_EQ(game.chatText(game.lastRow("privatechat") + "/timetxt"), "对方不在线，上线后会看到");
    game.touch("conent/title/back");
    game.run(0.2);
    EXPECT_EQ(game.part<Label>("conent/privatechathead/inner/item1/name").getFontColor(), Color::GRAY);
    game.touch("closebtn");
    game.run(0.4);

    game.otherEnters();
    EXPECT_EQ(game.peer->next<SC_CHAT_LOG_LEN>(2).value().count, 1);
    EXPECT_EQ(game.peer->ask<SC_CHAT_PRIVATE>(CS_CHAT_LOG_INFO{}).value().list.at(0).words.content, "在的");

    game.server.skip(300);
    game.other.ask(CS_CHAT_PRIVATE{game.player.id, {"刚才不在"}});
    game.run(1);
    game.press("bottommid/chat/newprivatechat");
    game.run(0.6);
    EXPECT_EQ(game.chatText(game.lastRow("privatechat") + "/bubble/chatconent"), "刚才不在");
    // The conversation's rows are the time, the player's message, the note that the other is
    // offline, a new time after the 300 seconds, and the answer.
    EXPECT_EQ(game.chatText("conent/privatechat/inner/item1/timetxt"), "05/01 10:00");
    EXPECT_EQ(game.chatText("conent/privatechat/inner/item4/timetxt"), "05/01 10:05");

    // The client alone gets this list, so the server still passes both messages on and the client
    // has to hide them: 5 rows and 1 world message remain.
    game.receive(SC_BLACK_LIST{{{game.other.id}}});
    game.other.ask(CS_CHAT_PRIVATE{game.player.id, {"喂"}});
    game.otherSays(ServerChannel::world, "喂");
    game.run(0.5);
    EXPECT_EQ(game.rowCount("privatechat"), 5);
    EXPECT_EQ(kept<ChatInfo>().getChannelData(ChannelType::WORLD).size(), 1u);
    game.typeAndSend("算了");
    EXPECT_TRUE(game.hasSaid(FriendDefine::textIsOnBlackList));
    EXPECT_EQ(game.part<EditBox>("input/defaultInput/txtinputbgEditBox").getText(), "算了");
}

TEST(Chat, RefusedTextReturnsToTheInputLine) {
    ChatGame game;
    game.logIn();
    game.other.ask(CS_PLAYER_SETTING{SETTINGS_ID_MASK_PRIVATE_CHAT, 1});
    eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {game.other.id, "故人"}});
    game.run(1);
    game.typeAndSend("在吗");
    const EditBox& field = game.part<EditBox>("input/defaultInput/txtinputbgEditBox");
    EXPECT_EQ(field.getText(), "在吗");
    game.run(5);
    game.server.switches.blackout = 3;
    game.touch("input/defaultInput/send");
    // Sending empties the field at once; the text comes back when the refusal arrives after the
    // blackout.
    EXPECT_EQ(field.getText(), "");
    EXPECT_TRUE(game.until([&] { return field.getText() == "在吗"; }))
        << "the lost message was sent again, and refused";
}

TEST(Chat, MessagesReceivedWhileOfflineAreDelivered) {
    ChatGame game;
    game.returnToTitle();
    game.run(0.5);
    // The player is at the title, so the server stores the message. After the login its number is
    // announced with a delay, for which the 2 seconds allow.
    game.other.ask(CS_CHAT_PRIVATE{game.player.id, {"回来找我"}});
    game.logIn();
    game.run(2);
    EXPECT_TRUE(game.shows("bottommid/chat/newprivatechat"));
    game.openChat(ChannelType::PRIVATE);
    EXPECT_EQ(game.chatText("conent/privatechathead/inner/item1/wordtxt"), "回来找我");
    game.touch("conent/privatechathead/inner/item1/close");
    EXPECT_EQ(game.rowCount("privatechathead"), 0);
    EXPECT_FALSE(game.sees("conent/privatechat"));
}

TEST(Chat, UnreadMessagesAreAnnouncedAgainAfterALogin) {
    ChatGame game;
    game.other.ask(CS_CHAT_PRIVATE{game.player.id, {"回来找我"}});
    game.run(0.5);
    // In the first round the message is still unread. The tap on the conversation near the end
    // reads it, so the second login must not announce it, though the conversation itself is kept.
    for (bool isUnread : {true, false}) {
        game.returnToTitle();
        game.run(0.5);
        game.logIn();
        game.run(2);
        game.player.send(SC_CHAT_LOG_LEN{0});  // no new messages
        game.run(0.1);
        EXPECT_EQ(game.shows("bottommid/chat/newprivatechat"), isUnread);
        game.openChat(ChannelType::PRIVATE);
        EXPECT_EQ(game.chatText("conent/privatechathead/inner/item1/wordtxt"), "回来找我");
        EXPECT_EQ(game.sees("conent/privatechathead/inner/item1/redpoint"), isUnread);
        game.touch("conent/privatechathead/inner/item1");
        EXPECT_EQ(game.chatText(game.lastRow("privatechat") + "/bubble/chatconent"), "回来找我");
        game.touch("closebtn");
    }
}

TEST(Chat, TheOldestConversationMakesRoomForANewOne) {
    ChatGame game;
    constexpr int max = ChatDefine::MAX_PRIVATECHAT_NUM;
    // Conversation 1 has the earliest time, 101, and is the one that goes when the list exceeds
    // its maximum. The newest stands in front.
    for (int id = 1; id <= max + 1; ++id)
        game.receive(SC_CHAT_PRIVATE{{{.words = {"嗨"}, .sender = {PlayerId(id)}, .utfTime = 100 + id}}});
    const std::list<PrivateChatVo>& chats = kept<ChatInfo>().getPrivateChatList();
    EXPECT_EQ(chats.front().othersId, PlayerId(max + 1));
    EXPECT_EQ(chats.back().othersId, PlayerId(2));
}

TEST(Chat, RepeatedTapsDeleteOneConversationOnly) {
    ChatGame game;
    for (int id = 1; id <= 4; ++id)
        game.receive(SC_CHAT_PRIVATE{{{.words = {"嗨"}, .sender = {PlayerId(id)}, .utfTime = 100}}});
    game.openChat(ChannelType::PRIVATE);
    game.run(1);
    // Taken once, because after a deletion the next conversation may move up under the same point,
    // where the remaining taps would hit its cross.
    Vec2 cross = game.hand.place("ChatUI/conent/privatechathead/inner/item1/close");
    for (int tap = 1; tap <= 5; ++tap) {
        game.hand.rush(std::to_string(cross.x) + "," + std::to_string(cross.y));
        game.run(0.1);
    }
    EXPECT_EQ(kept<ChatInfo>().getPrivateChatList().size(), 3u);
}

TEST(Chat, UnsentTextStaysWithItsConversation) {
    ChatGame game;
    game.other.ask(CS_CHAT_PRIVATE{game.player.id, {"在吗"}});
    game.openChat(ChannelType::PRIVATE);
    game.touch("conent/privatechathead/inner/item1");
    game.touch("input/defaultInput/txtinputbgEditBox");
    game.hand.type("悄悄话");
    auto typed = [&] { return game.part<EditBox>("input/defaultInput/txtinputbgEditBox").getText(); };
    game.tapTab(ChannelType::WORLD);
    EXPECT_EQ(typed(), "");
    game.tapTab(ChannelType::PRIVATE);
    game.touch("conent/privatechathead/inner/item1");
    EXPECT_EQ(typed(), "悄悄话");

    game.server.command("go 102");  // closes the window
    game.run(3);
    eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {game.other.id, "故人"}});
    game.run(0.5);
    // The text outlives the window as well, so it can't be kept in the field alone.
    EXPECT_EQ(typed(), "悄悄话");
}

TEST(Chat, RefusedPrivateMessagesArentDelivered) {
    for (bool refusesAll : {true, false}) {
        ChatGame game;
        // Both ways of refusing give the sender the same text, so he can't tell which one was
        // used.
        if (refusesAll) game.other.ask(CS_PLAYER_SETTING{SETTINGS_ID_MASK_PRIVATE_CHAT, 1});
        else game.other.ask(CS_BLACK_ADD{game.player.id});
        eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {game.other.id, "故人"}});
        game.run(0.4);
        game.typeAndSend("你好");
        EXPECT_TRUE(game.hasSaid(50115002));
        EXPECT_FALSE(game.peer->next<SC_CHAT_PRIVATE>());
    }
}

TEST(Chat, ASixteenthConversationReplacesTheOldest) {
    TestClient game;
    for (int id = 1; id <= 16; ++id) {
        // Number 3 arrives third but carries the earliest time, 5 against 100, so it is replaced
        // and not number 1.
        game.receive(SC_CHAT_PRIVATE{{{.words = {"嗨"}, .sender = {PlayerId(id)}, .utfTime = id == 3 ? 5 : 100}}});
    }
    EXPECT_EQ(kept<ChatInfo>().getPrivateChatList().front().othersId, PlayerId(16));
    EXPECT_EQ(kept<ChatInfo>().getPrivateChatList().size(), 15u);
    EXPECT_EQ(kept<ChatInfo>().findPrivateChat(PlayerId(3)), nullptr);
}

TEST(Chat, BotsTalkAndAnswer) {
    ChatGame game;
    game.server.command("talk 2");
    game.server.command("talk 7");
    game.run(0.5);
    ChatInfo& info = kept<ChatInfo>();
    EXPECT_FALSE(info.getChannelData(ChannelType::WORLD).empty());
    // The list is a std::list, so this reference stays valid when further conversations are added.
    const PrivateChatVo& chat = info.getPrivateChatList().front();
    info.setChatMsg(ChannelType::PRIVATE, {"你在哪"}, chat.othersId);
    game.run(10);
    EXPECT_THAT(chat.messages.back().words.content, testing::StartsWith("我在 {pos;"));

    game.server.lively = true;
    info.setChatMsg(ChannelType::WORLD, {"大家好"}, {});
    auto greetsMe = [](const ChatVo& message) { return message.words.content.starts_with("测试你好"); };
    EXPECT_TRUE(game.until([&] { return std::ranges::any_of(info.getChannelData(ChannelType::WORLD), greetsMe); }, 7));
}

TEST(Chat, AGuildMasterWhoHasBeenAwayForDaysDoesntAnswer) {
    ChatGame game;
    std::vector<server::Guild*> guilds = server::guildsByRank(game.server);
    PlayerId master =
        (*std::ranges::find_if(guilds, [](auto* one) { return one->master().awaySince != 0; }))->master().id;
    kept<ChatInfo>().setChatMsg(ChannelType::PRIVATE, {"在吗"}, master);
    network().sendMsg(CS_FRIEND_ADD_REQUEST{master});
    game.run(3);
    // Just the player's own message: neither an answer nor a friendship may come from someone who
    // is away.
    EXPECT_EQ(kept<ChatInfo>().findPrivateChat(master)->messages.size(), 1u);
    EXPECT_FALSE(server::areFriends(game.player, *game.server.find(master)));
}

// Prints the times, but checks only the memory, because the machine may be busy.
TEST(Chat, AFloodOfMessagesDoesntLeakMemory) {
    ChatGame game;
    game.joinGuild();
    game.openChat(ChannelType::GUILD);
    ChatSender sender{.id = game.other.id, .name = "故人", .sex = SEX_WOMAN, .vipLv = 3};
    // Plays 360 frames, 6 seconds at 60 a second. With 50, a message arrives in the first 50 of
    // each 60 frames: 6 * 50 = 300 messages a round. The result is the average of the thread's own
    // processor time, so waiting isn't counted.
    auto millisecondsPerFrame = [&](int messagesPerSecond) {
        constexpr int frames = 360;
        timespec before, after;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &before);
        for (int frame = 0; frame < frames; ++frame) {
            if (frame % 60 < messagesPerSecond) {
                game.receive(
                    SC_CHAT{ServerChannel::guild, {"组队副本三缺一，来个能扛的&35 {pos;101;1515;900}"}, sender});
            }
            game.client.frame(1.0 / 60);
            game.client.draw();
        }
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &after);
        return (double(after.tv_sec - before.tv_sec) * 1e3 + double(after.tv_nsec - before.tv_nsec) / 1e6) / frames;
    };
    // In the first rounds the world's pictures are still loading, which takes memory. A leak would show in every round.
    double flooded = 0, minGrowth = 1e9;
    // Plays at least 3 rounds, then goes on until one of them has changed the used memory by 5000
    // bytes or less, but ends after 40.
    for (int round = 0; round < 40 && (round < 3 || minGrowth > 5000); ++round) {
        auto used = double(mallinfo2().uordblks);
        flooded = millisecondsPerFrame(50);
        // Freed memory counts as a change as well, or a round that shrinks would hide the growth
        // of the others.
        minGrowth = std::min(minGrowth, std::abs(double(mallinfo2().uordblks) - used));
    }
    std::printf("a frame: %.2f ms quiet, %.2f ms flooded\n", millisecondsPerFrame(0), flooded);
    EXPECT_LE(minGrowth, 5000) << "bytes for 300 messages";
    // At least 900 messages have come in, but the list holds on to no more than 20 rows.
    EXPECT_THAT(game.rowCount("guild"), testing::AllOf(testing::Ge(10), testing::Le(20)));
}
