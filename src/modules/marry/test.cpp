/*
 * Plays marriages through the real windows with a server in the same process, and checks both
 * sides: what the client shows and what the server has stored. Most tests use ChatGame with a
 * second player, and EngagedGame where the two must be ready to marry. Time passes only through
 * run, until or the helpers that call them, so a step which needs an answer has to let some pass.
 * The switches slow and silent delay or swallow the server's answers, and dropAll cuts the
 * connection.
 */
#include "core/ui/PopUps.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatFixture.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/item/Needed.h"
#include "modules/marry/Marry.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/marry/yinyuan/YinyuanInterface.h"
#include "modules/marry/yinyuan/YinyuanServer.h"
#include "modules/master/Master.h"
#include "modules/task/Task.h"
#include "modules/title/TitleServer.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/MailProtocol.h"
#include "protocol/ShopProtocol.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "server/Awards.h"
#include "tests/TestWorld.h"

// The player and a friend, with everything that is needed to marry.
struct EngagedGame : ChatGame {
    EngagedGame() {
        // Meets the conditions of checkProposal that concern friendship and rings. Money is
        // missing on purpose: the tests set the amount they need.
        server::makeFriends(player, other);
        server::addIntimacy(player, other, 100);
        server::giveRing(player);
        server::giveRing(other);
        // Lets the client hear of the friend and the rings before a test looks at its windows.
        run(0.2);
    }
};

static void tapAndWait(TestGame& game, const std::string& path, double seconds = 0.5) {
    game.hand.tap(path);
    game.run(seconds);
}

static void talkToNpc(TestGame& game) {
    // Stands in for a tap on the NPC in the scene, so the player needn't walk there.
    eventBus().dispatch(Event::NPCClicked{MarryDefine::MARRY_NPC});
    game.run(0.1);
}

TEST(Marriage, FromFlowersToTheWeddingAndADivorce) {
    ChatGame game;
    server::Player& bride = *game.server.find("苏浅雪");
    for (const char* name :
         {"苏浅雪", "洛青鸾", "小满", "顾长风"}) {  // all but the first are married, below the level, or a man
        server::makeFriends(game.player, *game.server.find(name));
    }
    server::giveItem(game.player, 17010002, 1, BagSource::OTHER);
    game.run(0.2);

    talkToNpc(game);
    tapAndWait(game, "MarryEntryUI/marry");
    tapAndWait(game, "MarryMainUI/target/own/buy");
    tapAndWait(game, "ShopQuickBuyUI/ui/buy");
    EXPECT_EQ(yinyuanInfo().getRingLv(), 1);

    tapAndWait(game, "MarryMainUI/target/other/add");
    // Of the four friends only the first can be chosen, for the reasons given above.
    EXPECT_EQ(dynamic_cast<ListView&>(game.hand.find("MarryTargetListUI/list")).getItemNum(), 1);
    tapAndWait(game, "MarryTargetListUI/list/inner/item1/name");
    // The same friend is tapped twice. Here the two aren't close enough; after the flowers the tap
    // succeeds.
    EXPECT_THAT(game.said(), Contains(HasSubstr("亲密度须达 100")));
    tapAndWait(game, "MarryTargetListUI/list/inner/item1/flower");
    tapAndWait(game, "PresentFlowerUI/selectinfo/send");
    tapAndWait(game, "PresentFlowerUI/close");
    tapAndWait(game, "MarryTargetListUI/list/inner/item1/name");

    tapAndWait(game, "MarryMainUI/target/next");
    // The player has a ring by now, so it is the partner's that keeps the page from moving on.
    EXPECT_THAT(game.said(), Contains("对方还没有同心戒"));
    tapAndWait(game, "MarryMainUI/target/other/buy");
    // The answer is late enough for the second tap to fall before it. A second request would find
    // the ring already given and bring the error that is ruled out below.
    game.server.switches.slow = 0.4;
    game.hand.rush("ShopQuickBuyUI/ui/buy", 2);
    game.run(1.5);
    game.server.switches.slow = 0;
    EXPECT_THAT(game.said(), Not(Contains("对方已经有同心戒了"))) << "the second tap asks for nothing";
    tapAndWait(game, "MarryMainUI/target/next");

    // Read after the rings were bought, so that the difference is the price of the wedding alone.
    std::int64_t gold = game.player.data.gold;
    tapAndWait(game, "MarryMainUI/wedding/xiqing/cost");
    tapAndWait(game, "MarryMainUI/wedding/propose");
    EXPECT_THAT(game.text("TipsUI/ui/rttipcontent"), HasSubstr("520 元宝"));
    // Longer than the usual wait, as the bride has to answer and the wedding must be held.
    tapAndWait(game, "TipsUI/ui/yes", 1.5);
    EXPECT_EQ(game.player.data.gold, gold - 520);
    EXPECT_EQ(bride.data.mateRoleId, game.player.id);
    // Closing the costume dialog is what opens the marriage window at its result, in showCouple.
    uiManager().closeUI("DressGetUI");
    game.run(0.2);
    EXPECT_EQ(game.text("MarryMainUI/result/other/name"), "苏浅雪");
    EXPECT_EQ(game.player.data.dressId, MarryDefine::MAN_MARRY_DRESS);
    tapAndWait(game, "MarryMainUI/close");

    talkToNpc(game);
    tapAndWait(game, "MarryEntryUI/divorce");
    tapAndWait(game, "TipsUI/ui/yes");
    EXPECT_FALSE(Marry::hasMate());
    // The divorce was asked for by one side only; the bride's data shows that the other was
    // changed too.
    EXPECT_EQ(bride.data.mateName, "");
    EXPECT_FALSE(server::ownsTitle(game.player, 5018));
}

TEST(Marriage, TheWeddingNpcAlsoWorksDuringHerQuest) {
    TestWorld game(35);
    game.server.command("go 103");
    ASSERT_TRUE(game.until([] { return master().getCurMapId() == 103; }));
    game.run(1);
    // Makes sure that the test meets its case: a quest that can be accepted, but isn't finished,
    // must not keep the entry window closed.
    ASSERT_EQ(Task::getNpcStatus(MarryDefine::MARRY_NPC), NPC_STATUS_ACCEPT);
    talkToNpc(game);
    EXPECT_TRUE(uiManager().isUIOpened("MarryEntryUI"));
    uiManager().closeWindows();
    // Gives the quest's dialog time to appear, should the click have led there as well.
    game.run(3);
    EXPECT_FALSE(uiManager().isUIOpened("TaskSubmitUI"));
}

TEST(Marriage, ARingFromAMailIsPutOn) {
    ChatGame game;
    server::sendMail(game.player, "", "", {{MarryDefine::MARRY_NO_WEDDING_RING_ID, 1}});
    network().sendMsg(CS_MAIL_RECEIVE{});
    game.run(0.2);
    // The level is that of a worn ring, so the mail must not just leave the ring in the bag.
    EXPECT_EQ(yinyuanInfo().getRingLv(), 1);
}

TEST(Marriage, ASecondRingCanBeGivenAway) {
    ChatGame game;
    server::makeFriends(game.player, game.other);
    // A known amount, to show at the end that the ring came from the bag and wasn't paid for.
    game.player.set(UPDATE_GOLD, 100);
    // The first ring is put on and the second stays in the bag.
    for (int ring = 0; ring < 2; ++ring) {
        server::grant(game.player, {{MarryDefine::MARRY_NO_WEDDING_RING_ID, 1}}, BagSource::SHOP_BUY);
    }
    game.run(0.2);
    Marry::openMarryMainUI();
    uiManager().opened<MarryMainUI>()->target.updateTargetInfo({game.other.id, "故人", 0}, false);
    tapAndWait(game, "MarryMainUI/target/other/buy");
    // With a spare ring the window asks before giving it away. Nothing may be sent until the
    // player confirms.
    EXPECT_TRUE(game.sent<CS_BUY_RING>().empty());
    tapAndWait(game, "TipsUI/ui/yes");
    EXPECT_EQ(server::ringLevelOf(game.other), 1);
    EXPECT_EQ(server::countItem(game.player, MarryDefine::MARRY_NO_WEDDING_RING_ID), 0);
    EXPECT_EQ(game.player.data.gold, 100);
}

TEST(Marriage, ARingIsBoughtOnceIfTheAnswerIsLost) {
    ChatGame game;
    game.logIn();
    server::makeFriends(game.player, game.other);
    game.player.set(UPDATE_GOLD, 5000);
    game.run(0.6);
    Marry::openMarryMainUI();
    uiManager().opened<MarryMainUI>()->target.updateTargetInfo({game.other.id, "故人", 0}, false);
    tapAndWait(game, "MarryMainUI/target/other/buy");
    // The server still carries out the purchase, but its answer doesn't reach the client.
    game.server.switches.silent = true;
    tapAndWait(game, "ShopQuickBuyUI/ui/buy");
    // The ring is there although the dialog is still waiting. After the reconnect the client has
    // to find this out and close the dialog, without a second purchase.
    EXPECT_EQ(server::ringLevelOf(game.other), 1);
    game.server.switches.silent = false;
    game.reconnect();
    EXPECT_TRUE(game.until([&] { return !game.isOpen("ShopQuickBuyUI"); }));
    EXPECT_FALSE(game.hand.find("MarryMainUI/target/other/buy").isShown());
}

TEST(Marriage, AProposalGetsExactlyOneAnswer) {
    // No server takes part: the test delivers the messages itself and looks at what the client
    // sends.
    TestClient game;
    // Opens a new proposal, lets act end it, and returns the answers sent. A list rather than a
    // single value shows both a missing and a doubled answer.
    auto answersAfter = [&](const Call<void()>& act) {
        game.receive(SC_PROPOSE_TARGET{.roleId = PlayerId(5), .intimate = 100, .name = "过客", .weddingType = 2});
        act();
        std::vector<int> answers;
        for (const CS_PROPOSE_REPLY& reply : game.sent<CS_PROPOSE_REPLY>()) answers.push_back(reply.answer);
        return answers;
    };
    EXPECT_EQ(answersAfter([&] { game.hand.tap("agree"); }), list(PROPOSAL_AGREE));
    EXPECT_EQ(answersAfter([&] { game.hand.tap("refuse"); }), list(PROPOSAL_REFUSE));
    // A withdrawal closes the dialog, and closing it without a choice sends a refusal. The server
    // ignores that one, as the proposal is gone.
    EXPECT_EQ(answersAfter([&] { game.receive(SC_REPLY_TARGET{ProposalReply::withdrawn}); }), list(PROPOSAL_REFUSE));
}

TEST(Marriage, AProposalSurvivesTheBackKeyAndALostConnection) {
    ChatGame game;
    game.logIn();
    game.server.command("propose");
    game.run(0.2);
    // The back key would close an ordinary window, but must not count as an answer here.
    game.hand.run("key back");
    EXPECT_TRUE(game.isOpen("ProposeUI"));
    game.server.dropAll();
    // Waits for the dialog to go first. Otherwise the next line could be satisfied by the old
    // dialog, before the connection was even lost.
    EXPECT_TRUE(game.until([&] { return !game.isOpen("ProposeUI"); }));
    ASSERT_TRUE(game.until([&] { return game.isOpen("ProposeUI"); }));
    tapAndWait(game, "ProposeUI/agree");
    EXPECT_TRUE(Marry::hasMate());
}

TEST(Marriage, AProposalShowsTheRemainingTime) {
    ChatGame game;
    game.logIn();
    bool fights = true;
    // The lambda refers to the local variable, so changing it later ends the fight.
    popUps().fight = [&fights] { return fights ? Fight::battle : Fight::none; };
    game.server.command("propose");
    // Half of the limit passes while the fight holds the dialog back.
    game.run(30);
    fights = false;
    ASSERT_TRUE(game.until([&] { return game.isOpen("ProposeUI"); }));
    auto secondsLeft = [&] {
        // The caption ends with the seconds in brackets. stoi reads from behind the last bracket
        // and stops at the first character that isn't a digit.
        std::string caption = game.text("ProposeUI/refuse/caption");
        return std::stoi(caption.substr(caption.rfind('(') + 1));
    };
    // Of 60 seconds at most 30 are left. The lower bound leaves some room for the dialog to
    // appear, but fails if time is counted wrongly.
    EXPECT_LE(secondsLeft(), 30);
    EXPECT_GE(secondsLeft(), 20);
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.isOpen("ProposeUI"); }));
    ASSERT_TRUE(game.until([&] { return game.isOpen("ProposeUI"); }));
    // Together with the first 30 seconds this is past the original end, so the dialog can be open
    // only if the limit began anew.
    game.run(45);
    EXPECT_TRUE(game.isOpen("ProposeUI")) << "he has the whole minute again";
    // Now 65 seconds have passed since the dialog came back, which is more than the new limit.
    game.run(20);
    EXPECT_FALSE(game.isOpen("ProposeUI"));
}

TEST(Marriage, AProposalIsShownAboveOpenWindows) {
    ChatGame game;
    // The window stays open, and the proposal has to come up over it to be tapped.
    uiManager().openUI(Screen::MarryEntryUI);
    game.server.command("propose");
    game.run(2);
    tapAndWait(game, "ProposeUI/agree");
    EXPECT_TRUE(Marry::hasMate());
}

// The dialog isn't shown during a fight, and may expire while the player is away.
TEST(Marriage, AMissedProposalIsReportedInTheChat) {
    // Without a fight the dialog opens and is left unanswered; with one it isn't seen at all. The
    // report must come in both cases.
    for (bool fights : {true, false}) {
        ChatGame game;
        popUps().fight = [fights] { return fights ? Fight::battle : Fight::none; };
        game.server.command("propose");
        game.run(2);
        EXPECT_EQ(game.isOpen("ProposeUI"), !fights);
        // With the 2 seconds above, 62 have passed, just more than the limit.
        game.run(60);
        EXPECT_FALSE(game.isOpen("ProposeUI"));
        game.openChat(ChannelType::SYSTEM);
        EXPECT_THAT(game.chatText(game.lastRow("system") + "/listviewsystemconent"), HasSubstr("曾向你求婚"));
    }
}

TEST(Marriage, AProposalThatEndsWhileThePlayerIsAwayIsntShownAfterHisFight) {
    ChatGame game;
    game.logIn();
    bool fights = true;
    popUps().fight = [&fights] { return fights ? Fight::battle : Fight::none; };
    game.server.command("propose");
    game.run(1);
    // The player is away for longer than the limit, so the server has nothing to repeat when he
    // returns. A dialog that still waited for the end of the fight must not appear either.
    game.reconnect(62);
    fights = false;
    game.run(3);
    EXPECT_FALSE(game.isOpen("ProposeUI"));
}

TEST(Marriage, AProposalMissedOfflineIsReportedLater) {
    EngagedGame game;
    game.player.set(UPDATE_GOLD, 1314);
    // Asks the server directly, as only the other player's side matters here.
    game.player.ask(CS_PROPOSE_MARRY{game.other.id, 1});
    game.run(1);
    game.otherLeaves();
    // The timer keeps running for a player who has left, so the proposal ends before he returns.
    game.run(61);
    game.otherEnters();
    auto message = game.peer->next<SC_CHAT_SYSTEM>();
    ASSERT_TRUE(message);
    EXPECT_THAT(message->content, HasSubstr("曾向你求婚"));
}

TEST(Marriage, AnAcceptedProposalIsShownAfterALostConnection) {
    EngagedGame game;
    game.logIn();
    Marry::openMarryMainUI();
    tapAndWait(game, "MarryMainUI/target/other/add");
    tapAndWait(game, "MarryTargetListUI/list/inner/item1/name");
    tapAndWait(game, "MarryMainUI/target/next");
    game.player.set(UPDATE_BIND_GOLD, 1314);
    game.run(0.6);
    tapAndWait(game, "MarryMainUI/wedding/propose");
    tapAndWait(game, "TipsUI/ui/yes");
    // Makes sure that the proposal is out and the window waits for its answer.
    ASSERT_TRUE(game.hand.find("MarryMainUI/wedding/waiting").isShown());
    // The other agrees while nothing gets through, so the client misses both the reply and the
    // news of the mate. On the reconnect the server sends only the mate, and the waiting window
    // must turn to the result from that alone.
    game.server.switches.silent = true;
    game.other.ask(CS_PROPOSE_REPLY{PROPOSAL_AGREE, {}, game.player.id});
    game.run(0.2);
    game.server.switches.silent = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([] { return Marry::hasMate(); }));
    EXPECT_TRUE(game.hand.find("MarryMainUI/result").isShown());
}

TEST(Marriage, AWeddingEndsARivalsProposal) {
    EngagedGame game;
    game.other.set(UPDATE_GOLD, 1314);
    game.other.ask(CS_PROPOSE_MARRY{game.player.id, 1});
    game.run(0.2);
    ASSERT_TRUE(game.isOpen("ProposeUI"));
    // Marries the player to a bot, while the friend's proposal is still open.
    game.server.command("marry");
    game.run(1);
    EXPECT_TRUE(Marry::hasMate());
    EXPECT_FALSE(game.isOpen("ProposeUI"));
}

TEST(Marriage, ARefusalEndsTheProposalAndAWeddingMustBePaid) {
    EngagedGame game;
    Marry::openMarryMainUI();
    tapAndWait(game, "MarryMainUI/target/other/add");
    tapAndWait(game, "MarryTargetListUI/list/inner/item1/name");
    tapAndWait(game, "MarryMainUI/target/next");

    // The first round tests a plain refusal, the second an agreement that fails for lack of money.
    // Both must end the waiting and leave the player unmarried.
    for (int answer : {PROPOSAL_REFUSE, PROPOSAL_AGREE}) {
        // Set anew in each round, as the player could otherwise not propose a second time.
        game.player.set(UPDATE_BIND_GOLD, 1314);
        game.run(0.6);
        tapAndWait(game, "MarryMainUI/wedding/propose");
        tapAndWait(game, "TipsUI/ui/yes");
        EXPECT_TRUE(game.hand.find("MarryMainUI/wedding/waiting").isShown());
        // The money goes after the proposal passed its first check, so only the second one, at the
        // answer, can notice.
        game.player.set(UPDATE_BIND_GOLD, 0);
        game.other.ask(CS_PROPOSE_REPLY{answer, {}, game.player.id});
        game.run(0.2);
        EXPECT_FALSE(game.hand.find("MarryMainUI/wedding/waiting").isShown());
        EXPECT_FALSE(Marry::hasMate());
    }
}

TEST(Marriage, TheShopSellsOnlyRingsThatAreNeeded) {
    constexpr int ring = MarryDefine::MARRY_NO_WEDDING_RING_ID, rowOfRing = 1010;
    ChatGame game;
    // One for the player and one for the future partner. Each ring given lowers the number, and a
    // marriage leaves nothing to buy.
    EXPECT_EQ(Item::stillNeeded(ring), 2);
    server::giveRing(game.player);
    game.run(0.2);
    EXPECT_EQ(Item::stillNeeded(ring), 1);  // for the player's future wife
    game.server.command("marry");
    game.run(0.2);
    EXPECT_EQ(Item::stillNeeded(ring), 0);
    game.player.set(UPDATE_GOLD, 5000);
    // Sent past the shop's window, so the server itself has to refuse. The player has plenty of
    // gold, which must stay untouched.
    network().sendMsg(CS_SHOP_BUY{.id = rowOfRing, .count = 1});
    game.run(0.2);
    EXPECT_EQ(game.player.data.gold, 5000);
}

TEST(Marriage, RingAndBondAreUpgradedAndAddPower) {
    EngagedGame game;
    game.other.ask(CS_PROPOSE_MARRY{game.player.id, 1});
    game.run(0.2);
    tapAndWait(game, "ProposeUI/agree");
    // The costume dialog goes first, because closing it opens the marriage window, which then has
    // to be closed too.
    uiManager().closeUI("DressGetUI");
    uiManager().closeUI(Screen::MarryMainUI);
    game.run(0.5);
    ASSERT_TRUE(YinyuanInterface::canUpgradeKnot());

    // Taken after the wedding, so that its gifts don't count as gains from the upgrades.
    std::int64_t attack = game.player.data.attack, bindGold = game.player.data.bindGold;
    YinyuanInterface::onOpenPanelHandler();
    game.run(1);
    game.hand.run("rush YinyuanUI/ring/button 3");  // repeated taps buy only one level
    game.run(0.5);
    tapAndWait(game, "YinyuanUI/knot/button");
    // Goes straight to the server, which has to refuse by itself. The bond therefore stays at
    // level 1.
    game.player.ask(CS_YINYUAN_UPGRADE{});  // the couple isn't close enough for the next level
    game.run(0.2);
    EXPECT_EQ(game.text("YinyuanUI/ring/level"), "2 级");
    EXPECT_EQ(game.text("YinyuanUI/knot/level"), "1 级");
    EXPECT_GT(game.player.data.attack, attack);
    // The price of one ring level and one bond level together. A second ring level from the
    // repeated taps would show here.
    EXPECT_EQ(game.player.data.bindGold, bindGold - 200);
}

TEST(Marriage, TheMatesInvitationLeadsIntoTheirDungeon) {
    ChatGame game;
    game.server.command("marry");
    game.run(0.2);
    uiManager().closeUI("DressGetUI");
    uiManager().closeUI(Screen::MarryMainUI);

    // The invitation is handed to the client directly; the mate is a bot and doesn't send one.
    game.receive(SC_DUP_MARRY_INVITE{6100});
    game.press("bottommid/chat/newinvite");
    tapAndWait(game, "TipsUI/ui/yes");
    // The map is read from the server's data, so the player has really been moved and not just
    // shown another scene.
    EXPECT_TRUE(game.until([&] { return game.player.data.mapId == 6100; }, 5));
    // An accepted invitation must not leave its icon behind.
    EXPECT_FALSE(hud().shownMessages.contains(MessageIcon::newinvite));
}
