/*
 * Tests friendships, requests and black lists through the client's windows and menus, and on the
 * server behind them. Tests with ChatGame or TestGame play against a server where a second player
 * or bots act, and often compare both ends. Tests with TestClient hand messages to the client and
 * look at its lists and at what it sends. Messages and windows need time, so game.run stands
 * between an action and the check of its effect.
 */
#include "core/dialogs/PlayerMenuUI.h"
#include "core/scene/MainScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ChatFixture.h"
#include "modules/friend/FriendInterface.h"
#include "modules/friend/FriendServer.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/settings/Settings.h"

static std::vector<int> idsOf(const std::vector<FriendVo>& players) {
    std::vector<int> ids;
    for (const FriendVo& player : players) ids.push_back(int(player.role_id));
    return ids;
}

// Goes to the client alone: the server has no such asker stored, so these requests serve to test
// what the client lists and shows.
static SC_FRIEND_ADD_REQUEST requestOf(int id) { return {PlayerId(id), "过客", 20, 0, ""}; }

// Starts the action as the player menu would, but without opening the menu, and passes just the
// id.
static void chooseAction(PlayerMenu what, PlayerId id) { runPlayerAction(what, {.playerId = id}); }

TEST(Friends, AreMadeByRequestAndLostToTheBlackList) {
    ChatGame game;
    // onCSFriendAddReply finds no stored asker to erase and returns before it makes a friendship.
    game.other.ask(CS_FRIEND_ADD_REPLY{game.player.id, FRIEND_ACCEPT});  // refused: the player has sent no request
    EXPECT_FALSE(server::areFriends(game.player, game.other));

    game.other.ask(CS_FRIEND_ADD_REQUEST{game.player.id});
    game.run(1);
    game.press("bottommid/chat/newfriend");
    game.run(0.6);
    game.touch("conent/friendapplication/inner/item1/consent");
    ASSERT_TRUE(FriendInterface::getFriendById(game.other.id));
    EXPECT_THAT(game.said(), Contains("你与故人成为了好友"));
    EXPECT_TRUE(FriendInterface::getFriendById(game.other.id)->isOnLine);

    // Leaving and entering are told at once by SC_FRIEND_ON_OFF. The regular round of
    // tellOfChanges would be too slow for these short waits.
    game.otherLeaves();
    EXPECT_FALSE(FriendInterface::getFriendById(game.other.id)->isOnLine);
    game.otherEnters();
    game.run(0.1);
    EXPECT_TRUE(FriendInterface::getFriendById(game.other.id)->isOnLine);

    chooseAction(PlayerMenu::BlackName, game.other.id);
    game.run(0.1);
    // The black-listed player asks again. whyNotFriends turns him away before he is stored among
    // the askers, so no request may show up below.
    game.other.ask(CS_FRIEND_ADD_REQUEST{game.player.id});
    game.run(0.1);
    EXPECT_TRUE(FriendUtil::isInBlackList(game.other.id));
    EXPECT_EQ(friendInfo().getFriendNum(), 0);
    // Looked at from the other player's side, to show that black-listing ended both halves of the
    // friendship.
    EXPECT_FALSE(server::areFriends(game.other, game.player));
    EXPECT_FALSE(friendInfo().hasNewFriendApply());
}

TEST(Friends, ABlackListedPlayersRequestIsRemoved) {
    ChatGame game;
    // The request comes before the black-listing here, so it is already stored and shown. Both the
    // entry in the list and the icon on the main screen have to go.
    game.other.ask(CS_FRIEND_ADD_REQUEST{game.player.id});
    game.run(0.2);
    ASSERT_TRUE(friendInfo().hasNewFriendApply());
    chooseAction(PlayerMenu::BlackName, game.other.id);
    game.run(0.2);
    EXPECT_FALSE(friendInfo().hasNewFriendApply());
    EXPECT_FALSE(hud().shownMessages.contains(MessageIcon::newfriend));
}

TEST(Friends, RepeatedTapsAnswerOneRequestOnly) {
    ChatGame game;
    for (int id = 1; id <= 4; ++id) game.receive(requestOf(id));
    game.openChat(ChannelType::FRIEND);
    game.touch("input/friendlist/application");
    game.run(1);
    // The place is worked out once, before the first tap. When a row goes, the next one can move
    // under the same spot, and quick taps there mustn't refuse it as well.
    Vec2 refuse = game.hand.place("ChatUI/conent/friendapplication/inner/item1/refuse");
    for (int tap = 1; tap <= 5; ++tap) {
        game.hand.rush(std::to_string(refuse.x) + "," + std::to_string(refuse.y));
        game.run(0.1);
    }
    // Five taps on four requests may answer just one: 4 - 1 = 3.
    EXPECT_EQ(friendInfo().getApplyList().size(), 3u);
}

TEST(Friends, ABotAcceptsAndCanBeRemoved) {
    TestGame game;
    // This second request stays open during the whole test, so the icon has to remain after the
    // bot has accepted.
    game.receive(requestOf(4711));
    chooseAction(PlayerMenu::AddFriend, FIRST_BOT);
    // Counts on acceptRequest, which answers at once on a server that isn't lively. On a lively
    // one the answer would come at a random later time.
    game.run(1.5);
    EXPECT_EQ(friendInfo().getFriendNum(), 1);
    EXPECT_TRUE(hud().shownMessages.contains(MessageIcon::newfriend)) << "somebody else still asks";
    chooseAction(PlayerMenu::FriendDel, FIRST_BOT);
    game.run(0.2);
    EXPECT_EQ(friendInfo().getFriendNum(), 0);
}

TEST(Friends, RefusedAndRemovedPlayersDontAskAgain) {
    TestGame game;
    // Lets a bot ask, answers the last request in the list and returns the asker's id, so that the
    // ids of several rounds can be compared.
    auto answerNextAsker = [&](int answer) {
        game.server.command("befriend");
        game.run(0.2);
        PlayerId asker = friendInfo().getApplyList().back().role_id;
        friendInfo().reqRespondAddFriend(asker, answer);
        game.run(0.2);
        return asker;
    };
    // The two calls run from left to right, so the bot that is refused has been dealt with before
    // the next one asks.
    PlayerId refused = answerNextAsker(FRIEND_REFUSE), removed = answerNextAsker(FRIEND_ACCEPT);
    chooseAction(PlayerMenu::FriendDel, removed);
    game.run(0.2);
    PlayerId third = answerNextAsker(FRIEND_REFUSE);
    // If the refused or the removed bot asked again, two of the ids would be equal and the set
    // would hold fewer than three.
    EXPECT_EQ((std::set{refused, removed, third}).size(), 3u);
}

// At each login the server sends the requests that are still unanswered.
TEST(Friends, AnAnsweredRequestDoesntReturnAtTheNextLogin) {
    // Three ways to settle a request: accepting it, asking the asker in return and being accepted,
    // and accepting while the connection is lost without the client knowing. Each way gets a new
    // game.
    enum Way { accepts, asksBack, acceptsUnheard };
    for (Way way : {accepts, asksBack, acceptsUnheard}) {
        ChatGame game;
        game.logIn();
        game.run(1);
        game.other.ask(CS_FRIEND_ADD_REQUEST{game.player.id});
        game.run(0.5);
        ASSERT_TRUE(friendInfo().hasNewFriendApply());
        if (way == asksBack) {
            // The player doesn't answer the open request here. It has to vanish because
            // addFriendTo clears the askers on both sides once the other player accepts.
            chooseAction(PlayerMenu::AddFriend, game.other.id);
            game.run(0.5);
            game.other.ask(CS_FRIEND_ADD_REPLY{game.player.id, FRIEND_ACCEPT});
        } else {
            if (way == acceptsUnheard) game.server.switches.blackout = 100;  // a lost connection, not noticed yet
            game.openChat(ChannelType::FRIEND);
            game.touch("input/friendlist/application");
            game.touch("conent/friendapplication/inner/item1/consent");
        }
        game.run(1);
        // Must hold even for acceptsUnheard: the client takes the request off its list although
        // the server can't have heard the answer yet.
        EXPECT_FALSE(friendInfo().hasNewFriendApply()) << way;
        // The blackout ends before the reconnect, so the messages can get through again.
        game.server.switches = {};
        game.reconnect();
        game.run(1);
        // For acceptsUnheard this shows that the answer wasn't lost: it has to reach the server
        // around the reconnect, or the request would still be open and be sent again.
        EXPECT_TRUE(server::areFriends(game.player, game.other)) << way;
        EXPECT_FALSE(friendInfo().hasNewFriendApply()) << way;
    }
}

TEST(Friends, TabAndBackKeyLeadBackFromTheRequests) {
    ChatGame game;
    game.openChat(ChannelType::FRIEND);
    for (const char* way : {"tab", "key"}) {
        game.touch("input/friendlist/application");
        game.run(0.3);
        // Both ways have to lead from the requests to the friend list and leave the chat window
        // open.
        if (std::string(way) == "tab") game.tapTab(ChannelType::FRIEND);
        else game.hand.run("key back");
        game.run(0.3);
        EXPECT_TRUE(game.hand.find("ChatUI/conent/friendlist").isVisible()) << way;
    }
    // Pressed on the friend list itself, the back key closes the whole window.
    game.hand.run("key back");
    game.run(0.3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ChatUI));
}

TEST(Friends, RemovingACloseFriendAsksFirst) {
    ChatGame game;
    // Made directly on the server, without requests. The intimacy has to be added afterwards,
    // since addIntimacy skips players who aren't friends.
    server::makeFriends(game.player, game.other);
    server::addIntimacy(game.player, game.other, 520);
    game.run(0.2);
    openShowInfoUI(game.other.id);
    game.run(0.5);
    // The reference is used until the end of the test, so this window has to stay open. The button
    // is disabled during the friendship and must become usable when it ends.
    const auto& befriend = dynamic_cast<Button&>(game.hand.find("PlayerInfoUI/page:char/right/operateatt/addfriend"));
    EXPECT_EQ(befriend.getState(), "disable");
    // The order counts: the black list comes first and is answered with no, which leaves the
    // friendship for the second round, where yes ends it.
    for (PlayerMenu parting : {PlayerMenu::BlackName, PlayerMenu::FriendDel}) {
        chooseAction(parting, game.other.id);
        game.run(0.2);
        EXPECT_THAT(game.text("TipsUI/ui/rttipcontent"), testing::HasSubstr("520"));
        // While the question is open, nothing may have happened on the server yet.
        EXPECT_TRUE(server::areFriends(game.player, game.other));
        if (parting == PlayerMenu::BlackName) game.hand.tap("TipsUI/ui/no");
        else game.hand.tap("TipsUI/ui/yes");
        game.run(0.2);
    }
    EXPECT_FALSE(server::areFriends(game.player, game.other));
    EXPECT_EQ(befriend.getState(), "normal");
}

TEST(Friends, AMateCantBeRemovedAndNoQuestionIsAsked) {
    ChatGame game;
    game.server.command("marry");
    game.run(0.5);
    for (PlayerMenu parting : {PlayerMenu::BlackName, PlayerMenu::FriendDel}) {
        // The command gives the player a mate, whose id is read from his data. The client has to
        // skip the question for this id, and the server then refuses with keepMate, whose text is
        // looked for below.
        chooseAction(parting, game.player.data.mateRoleId);
        game.run(0.2);
        EXPECT_FALSE(uiManager().isUIOpened("TipsUI"));
    }
    EXPECT_THAT(game.said(), testing::Contains(testing::HasSubstr("是你的仙侣")));
}

TEST(Friends, OfflineTheMenuSaysToWait) {
    constexpr int textWait = 68030;
    for (PlayerMenu action : {PlayerMenu::AddFriend, PlayerMenu::BlackName, PlayerMenu::FriendDel}) {
        // Each action gets a new game, so a text said for one action can't count for the next.
        ChatGame game;
        server::makeFriends(game.player, game.other);
        game.run(0.2);
        // Both the network flag and the login status are set, so that the client knows it is
        // offline.
        network().isEnterGame = false;
        master().login().loginStatus = LOGIN_STATUS_DISCONNECT;
        chooseAction(action, game.other.id);
        EXPECT_TRUE(game.hasSaid(textWait));
    }
}

TEST(Friends, TheFriendWindowAlsoAsksBeforeRemovingACloseFriend) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    server::addIntimacy(game.player, game.other, 520);
    uiManager().openUI(Screen::FriendUI, FriendDefine::FRIEND);
    game.run(0.5);
    // Unlike the test above that starts from the player's info, this one has the friend window
    // open with a row chosen when the friend is removed.
    game.hand.tap("pagefriend/list/inner/item1");
    game.run(0.5);
    chooseAction(PlayerMenu::FriendDel, game.other.id);
    game.run(0.2);
    EXPECT_TRUE(server::areFriends(game.player, game.other));
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.2);
    EXPECT_FALSE(server::areFriends(game.player, game.other));
    EXPECT_EQ(friendInfo().getFriendNum(), 0);
}

TEST(Friends, AcceptingAnInvitationShowsTheNewMemberAtOnce) {
    TestGame game(60);
    // No step here makes friends. They have to come from settleFriends, which gives some to a
    // character of level 30 or more.
    game.run(0.2);
    auto* free = findIn(friendInfo().getFriendList(), "", &FriendVo::guild_name);
    ASSERT_TRUE(free);
    // The pointer leads into the friend list, which may change during the run, so only the id is
    // kept.
    PlayerId id = free->role_id;
    chooseAction(PlayerMenu::InviteGuild, id);
    game.run(1.5);
    // A new guild name alone doesn't set off tellOfChanges, so the entry has to be refreshed as
    // part of joining.
    EXPECT_EQ(FriendInterface::getFriendById(id)->guild_name, game.player.data.guildName);
}

TEST(Friends, ListsKeepTheirOrders) {
    TestClient game;
    game.receive(SC_FRIEND_LIST{{{.roleId = PlayerId(1), .vip = 10},
                                 {.roleId = PlayerId(2), .vip = 2, .intimate = 900, .onLine = 1},
                                 {.roleId = PlayerId(3), .vip = 3, .onLine = 1},
                                 {.roleId = PlayerId(4), .vip = 3, .fight = 5, .onLine = 1}}});
    // Friends who are online come first, which puts 1 last in spite of vip 10. Then vip counts
    // before intimacy, so 3 stands before 2 with its 900, and between equal vips the power puts 4
    // before 3.
    EXPECT_EQ(idsOf(friendInfo().getFriendList()), list(4, 3, 2, 1));

    // Player 9 is in no list, so he isn't added. Adding 1 a second time moves him to the front
    // instead of listing him twice.
    for (int id : {1, 2, 9, 1}) FriendInterface::addRecentChat(PlayerId(id));
    game.receive(SC_FRIEND_LIST{{{.roleId = PlayerId(1)}}});  // as after a reconnect
    game.receive(SC_FRIEND_QINMI_UPDATE{PlayerId(1), 77});
    game.receive(SC_FRIEND_DEL{PlayerId(1)});
    // Recent partners stay when the friend list is replaced or a friend is removed: 2 is missing
    // from the new list, and 1 is deleted after his intimacy has become 77.
    EXPECT_EQ(idsOf(friendInfo().getRecentList()), list(1, 2));
    EXPECT_EQ(friendInfo().getRecentList().front().intimate, 77);
}

TEST(Friends, RequestsAreListedOnceAndNotFromTheBlackList) {
    TestClient game;
    game.receive(SC_BLACK_LIST{{{.roleId = PlayerId(7)}}});
    // The second 5 is a duplicate and 7 is black-listed, so 5 and 6 remain. Then 8 is dropped
    // because of the setting and 6 because he becomes a friend, which leaves 5.
    for (int id : {5, 5, 7, 6}) game.receive(requestOf(id));
    kept<SettingsInfo>().setSysServerSettings(SETTINGS_ID_MASK_FRIEND, true);
    game.receive(requestOf(8));
    game.receive(SC_FRIEND_UPDATE{{{.roleId = PlayerId(6)}}});
    EXPECT_EQ(idsOf(friendInfo().getApplyList()), list(5));

    // The client refuses by itself here: it says the text without sending a request to the server.
    FriendInterface::addFriend(PlayerId(7));
    EXPECT_THAT(game.sent<CS_FRIEND_ADD_REQUEST>(), testing::IsEmpty());
    EXPECT_THAT(game.said(), Contains(lang(FriendDefine::textIsOnBlackList)));
}

TEST(FriendWindow, AcceptsAllFromTheLatestAndClearsTheBlackList) {
    TestClient game;
    game.receive(SC_BLACK_LIST{{{.roleId = PlayerId(7)}, {.roleId = PlayerId(8)}}});
    for (int id : {3, 4, 5}) game.receive(requestOf(id));
    eventBus().dispatch(Event::OpenFriendPanel{FriendDefine::APPLY});
    EXPECT_EQ(game.text("pageapply/list/inner/item1/txtguildname"), "无");

    game.hand.tap("pageapply/allagree");
    game.run(0.2);
    using Reply = CS_FRIEND_ADD_REPLY;
    // Every request gets its own reply, beginning with the one that came last.
    EXPECT_EQ(game.sent<Reply>(), list(Reply{PlayerId(5), 1}, Reply{PlayerId(4), 1}, Reply{PlayerId(3), 1}));
    EXPECT_TRUE(game.hand.find("pageapply/noapplytip").isShown());

    game.hand.tap("tabbar/4");
    // Offline, the button must leave the list as it is, because the server can't be told. The same
    // tap with a connection sends one message for each of the two players.
    network().isEnterGame = false;
    game.hand.tap("pageblacklist/allremove");
    EXPECT_EQ(game.text("pageblacklist/txtblacknum"), "2/200") << "without a connection all stay on it";
    network().isEnterGame = true;
    game.hand.tap("pageblacklist/allremove");
    EXPECT_EQ(game.sent<CS_BLACK_DEL>().size(), 2u);
    EXPECT_EQ(game.text("pageblacklist/txtblacknum"), "0/200");
}

TEST(FriendWindow, DeletingOnTheRecentPageKeepsTheFriend) {
    TestClient game;
    game.receive(SC_FRIEND_LIST{{{.roleId = PlayerId(3), .name = "过客", .lv = 42}}});
    FriendInterface::addRecentChat(PlayerId(3));
    // The open page decides what deleting means: on the recent page it removes the entry there and
    // sends nothing to the server.
    eventBus().dispatch(Event::OpenFriendPanel{FriendDefine::RECENT});
    game.hand.tap("pagerecent/list/inner/item1/txtname");
    ASSERT_EQ(getCurPlayerId(), PlayerId(3));
    EXPECT_EQ(game.text("PlayerMenuUI/content/infoCon/lvTxt"), "42");

    chooseAction(PlayerMenu::FriendDel, PlayerId(3));
    EXPECT_THAT(friendInfo().getRecentList(), testing::IsEmpty());
    EXPECT_THAT(game.sent<CS_FRIEND_DEL>(), testing::IsEmpty());
}

// ---- the chat window's page

static std::string inFirstRow(const std::string& list, const std::string& part) {
    return "conent/" + list + "/inner/item1/" + part;
}

TEST(FriendPage, ARowLeadsToChatFlowersAndTheBlackList) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    game.openChat(ChannelType::FRIEND);

    game.touch(inFirstRow("friendlist", "chat"));
    game.typeAndSend("别来无恙");
    EXPECT_EQ(kept<ChatInfo>().shownPartner, game.other.id);
    EXPECT_THAT(game.chatText(game.lastRow("privatechat") + "/bubble/chatconent"), HasSubstr("别来无恙"));

    // The flower dialog needs a flower in the bag.
    server::giveItem(game.player, 17010002, 1, BagSource::OTHER);
    game.tapTab(ChannelType::FRIEND);
    game.touch(inFirstRow("friendlist", "gift"));
    game.hand.tap("PresentFlowerUI/selectinfo/send");
    game.run(0.2);
    game.hand.tap("PresentFlowerUI/close");
    game.run(0.2);
    // A new friendship starts with intimacy 0, so the 100 comes from the gift alone.
    EXPECT_THAT(game.chatText(inFirstRow("friendlist", "closetxt")), HasSubstr("100"));

    game.touch(inFirstRow("friendlist", "head"));
    game.hand.tap("PlayerMenuUI/content/btnCon/4");  // the black list
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.2);
    // The friend list has lost its only row, and its detail element is expected in place of it.
    // The black list is tested in the same way after its row is gone.
    EXPECT_TRUE(game.sees("conent/friendlist/detail"));

    game.touch("input/friendlist/blacklist");
    EXPECT_EQ(game.chatText(inFirstRow("blacklist", "nametxt")), "故人");
    game.touch(inFirstRow("blacklist", "bringback"));
    EXPECT_TRUE(game.sees("conent/blacklist/detail"));
    // Taking somebody off the black list is checked on the server too. It doesn't restore the
    // friendship.
    EXPECT_FALSE(server::hasBlackListed(game.player, game.other));
}

TEST(FriendPage, RequestsAreAnsweredOneByOneOrAllAtOnce) {
    ChatGame game;
    auto threeAsk = [&] {
        // No time has to pass between the commands: each asker is stored at once, so strangersTo
        // picks a different bot for the next one.
        for (int asker = 0; asker < 3; ++asker) game.server.command("befriend");
        game.run(0.2);
        game.touch("input/friendlist/application");
    };
    game.openChat(ChannelType::FRIEND);

    threeAsk();
    game.touch(inFirstRow("friendapplication", "head"));
    EXPECT_EQ(game.text("PlayerMenuUI/content/btnCon/3/btnTxt"), "加为好友");  // they aren't friends yet
    uiManager().closeUI(Screen::PlayerMenuUI);
    game.touch(inFirstRow("friendapplication", "refuse"));
    // One of three requests is refused, the other two are accepted together and become the two
    // friends.
    EXPECT_EQ(game.rowCount("friendapplication"), 2);
    game.touch("input/friendapplication/allconsent");
    EXPECT_EQ(game.rowCount("friendlist"), 2);

    // These are three new bots, since two are friends by now and one was turned away. After all
    // are refused, the server must still count two friends.
    threeAsk();
    game.touch("input/friendapplication/allrefuse");
    EXPECT_EQ(server::friendsOf(game.player).size(), 2u);
    EXPECT_FALSE(game.sees("input/friendlist/friendapplyredpt"));
    EXPECT_FALSE(hud().shownMessages.contains(MessageIcon::newfriend));
}

TEST(FriendPage, ARequestAnsweredOfflineStays) {
    ChatGame game;
    game.receive(requestOf(3));
    game.openChat(ChannelType::FRIEND);
    game.touch("input/friendlist/application");
    network().isEnterGame = false;
    // Here the client knows that it is offline. In the blackout test above it doesn't, and there
    // the request goes from the list.
    master().login().loginStatus = LOGIN_STATUS_DISCONNECT;
    game.touch("conent/friendapplication/inner/item1/consent");
    EXPECT_TRUE(game.hasSaid(68030));
    EXPECT_EQ(game.rowCount("friendapplication"), 1);
}
