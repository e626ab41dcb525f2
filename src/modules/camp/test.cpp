/*
 * Plays the choice of a faction and the battlefield through the client's windows, against a server
 * run by the test. TestHud holds both sides: hand taps the windows, player is the server's record,
 * and server.command or its switches bring about deaths, delays and silence. After each action the
 * game has to run for a while before the effect can be checked. The battle tests rely on the
 * server's numbers for points, awards and times.
 */
#include "config/ItemDefine.h"
#include "config/TaskDefine.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/bag/BagWindow.h"
#include "modules/battleScene/TestHud.h"
#include "modules/camp/Camp.h"
#include "modules/camp/CampInfo.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/union/Union.h"
#include "protocol/CampProtocol.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

// What the client believes, whereas game.player.data is what the server holds.
static int faction() { return int(master().attributes().unionId); }

TEST(Camp, AFactionIsChosenAtLevel46AndChangedWithAToken) {
    TestHud game(46);
    game.run(1);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::CampJoinUI));
    // The window came by itself; it is closed so that it can be opened again in the middle of a
    // hunt.
    uiManager().closeUI(Screen::CampJoinUI);
    onHook().startOnHook(0);
    ASSERT_TRUE(onHook().getIsAutoBattle());
    Camp::openCampJoinUI();
    EXPECT_FALSE(onHook().getIsAutoBattle()) << "the hero doesn't fight while the player decides";
    std::int64_t gold = game.player.data.bindGold;
    game.hand.tap("CampJoinUI/btnJoinEvil");
    game.run(0.5);
    game.hand.tap("TipsUI/ui/no");  // an accidental tap doesn't decide
    game.run(0.6);
    EXPECT_EQ(faction(), 0);
    game.hand.tap("CampJoinUI/btnJoinPositive");
    game.run(0.5);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.6);
    EXPECT_EQ(faction(), Union::UNION_JUSTIC);
    EXPECT_EQ(game.player.data.bindGold, gold + 100);
    EXPECT_THAT(game.said(), testing::Contains(lang(100700)));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CampJoinUI));
    EXPECT_TRUE(onHook().getIsAutoBattle()) << "his quest doesn't lead him away from his hunt";
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened("ShowAwardUI"); }, 20));  // a hunt delays it
    game.hand.tap("ShowAwardUI/btnOk");
    game.run(1);
    // With a faction chosen, the same call must do nothing.
    Camp::openCampJoinUI();
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CampJoinUI));

    game.player.ask(CS_SELECT_CAMP{CampChoice::evil});  // joining twice is refused
    game.run(0.2);
    EXPECT_EQ(faction(), Union::UNION_JUSTIC);

    // The token works only for a player without a guild, as the end of this test shows.
    game.player.set(UPDATE_GUILID_ID, 0);
    // One token is used up now, and the second is for the attempt that must fail.
    server::giveItem(game.player, ITEM_CHANGE_CAMP, 2, BagSource::GM);
    game.run(0.2);
    const std::vector<BagUnit>& bag = unitsOf(game.player, BagType::BAG);
    std::int64_t token = std::ranges::find(bag, ITEM_CHANGE_CAMP, &BagUnit::itemTId)->itemId;
    Bag::showChangeCampTip(token);
    game.run(0.3);
    ASSERT_TRUE(game.until([] { return !sceneProxy().playerIsChangeMapIng(); }));
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.2);
    EXPECT_EQ(faction(), Union::UNION_EVIL);

    // A guild member can't change his faction, even if the client requests it.
    game.player.set(UPDATE_GUILID_ID, 7);
    game.player.ask(CS_USE_BY_ID{token, 1});
    game.run(0.2);
    EXPECT_EQ(faction(), Union::UNION_EVIL);
    Bag::showChangeCampTip(token);
    EXPECT_EQ(game.said().back(), lang(100914));
}

TEST(Camp, TheChoiceClosesAfterALostConnection) {
    TestHud game(46);
    game.logIn();
    game.run(1);
    ASSERT_TRUE(uiManager().isUIOpened(Screen::CampJoinUI));
    game.hand.tap("CampJoinUI/btnJoinEvil");
    game.run(0.5);
    // Delays the server, so that the connection is lost while the choice is still being answered.
    // The choice must hold, and the window must not stay open waiting.
    game.server.switches.slow = 1;
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    game.server.switches.slow = 0;
    game.reconnect();
    game.run(2);
    EXPECT_EQ(faction(), Union::UNION_EVIL);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CampJoinUI));
}

TEST(Camp, ABossFightGoesOnBehindTheChoice) {
    constexpr int apeOfTheMarsh = 1203;
    TestHud game;
    game.goToTheWild();
    ActorId ape = game.spawn(apeOfTheMarsh, {100, 0});
    onHook().startOnHook();
    sceneProxy().setPlayerTargetId(ape);
    // Opened directly, because offerChoice would hold the window back during a boss fight.
    uiManager().openUI(Screen::CampJoinUI);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(CampBattle, AnItemsLinkSaysWhenItOpens) {
    constexpr int way = 95;
    // Level 30 is below the opening level of 46, so the gate has to answer instead of the window.
    TestHud game(30);
    // Makes sure that the message checked below comes from the link.
    ASSERT_TRUE(game.said().empty());
    gainWays().go(way);
    EXPECT_EQ(game.said().back(), "46 级主线任务开启");
    EXPECT_FALSE(uiManager().isInAWindow());
}

TEST(CampBattle, ABattleFromItsRulesToItsResult) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::CAMP);
    game.run(0.5);
    Camp::openEnterUI();
    game.run(0.6);
    std::int64_t feats = game.player.data.feats;
    game.hand.tap("CampWindowUI/page:page/bottom/btnEnter");
    game.run(2);
    const std::string panel = "CampFightUI/fight/";
    ASSERT_TRUE(uiManager().isUIOpened(Screen::CampFightUI));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::WarSkillUI));
    EXPECT_TRUE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));
    auto secondsLeft = playHallInfo().getTime(ACTIVITY_ID::CAMP)->seconds - gameClock().getServerTime().seconds;
    // The battle lasts 240 seconds, of which only a few have passed; the lower limit leaves room
    // for slow loading.
    EXPECT_TRUE(secondsLeft > 200 && secondsLeft <= 240) << secondsLeft;

    game.server.command("slay 3");
    game.run(0.5);
    // Even three guards would bring 3 * 8 = 24 points.
    EXPECT_GT(kept<CampInfo>().score, 20);
    EXPECT_GT(kept<CampInfo>().stage, 1);
    game.run(0.6);
    // the player is the best so far, which is shown above his head
    EXPECT_EQ(sceneProxy().getPlayer()->getTripleChop(), 1);

    // Since the tap on the button 2 + 0.5 + 0.6 + 58 = 61.1 seconds have passed, just more than
    // the 60 until the first boss.
    game.run(58);
    EXPECT_TRUE(kept<CampInfo>().isExist);
    // The player may have died during the long wait, and the tap below needs him alive.
    ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }, 60));
    game.run(1);
    game.hand.tap(panel + "btnRank");
    game.run(0.5);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::CampRankUI));
    const std::string ownScore = "CampRankUI/myRank/txtScore", before = game.text(ownScore);
    game.server.command("slay 3");
    // Nothing is tapped meanwhile. The server sends the ranking only on request, so the open
    // window has to ask again by itself.
    game.run(8);
    EXPECT_NE(game.text(ownScore), before) << "the ranking updates itself";
    game.server.command("relive");  // with full health, he lives until he has left
    game.run(0.3);
    game.hand.tap("CampRankUI/close");
    game.run(0.5);

    ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }, 60));
    server::heal(game.player, game.player.data.maxHp);  // his death would cover the question
    game.hand.tap("CampFightUI/btnExit");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(2);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CampFightUI));
    EXPECT_FALSE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::CampResultUI); }, 6));
    EXPECT_TRUE(game.hand.find("CampResultUI/bg/titleLeft").isShown());  // the battle isn't decided yet
    // He left early and got no award for his group, so the whole gain comes from his points.
    std::int64_t forScore = game.player.data.feats - feats;
    EXPECT_GT(forScore, 0);

    // Each stage is paid once: a short second visit earns nothing. Staying to the end earns the group's award.
    uiManager().closeUI(Screen::CampResultUI);
    network().sendMsg(CS_TRI_JOIN{});
    game.run(2);
    // The client emptied its data on leaving, so this stage comes from the record that the server
    // kept.
    EXPECT_GT(kept<CampInfo>().stage, 1);
    network().sendMsg(CS_TRI_LEAVE{});
    game.run(2);
    EXPECT_EQ(game.player.data.feats, feats + forScore);
    network().sendMsg(CS_TRI_JOIN{});
    // Longer than the 240 seconds of a battle, so it runs to its end with the player in it.
    game.run(250);
    // A defeat pays 50 and a victory 100, so the check holds whichever group wins.
    EXPECT_GE(game.player.data.feats, feats + forScore + 50);
}

TEST(CampBattle, BotsStrengthenTheOtherGroup) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::CAMP);
    network().sendMsg(CS_TRI_JOIN{});
    game.run(1);
    std::int64_t friends = 0, enemies = 0;
    for (server::Player* bot : game.server.bots()) {
        // Bots that aren't in a battle are left out.
        if (bot->currentPlay()) (bot->data.camp == game.player.data.camp ? friends : enemies) += bot->data.fight;
    }
    EXPECT_GT(friends, 0);
    // The server counts a real player four times when it compares the groups. The test asks for
    // twice his power only, since the bots' strengths don't add up exactly.
    EXPECT_GT(enemies, friends + 2 * game.player.data.fight);
}

TEST(CampBattle, TheGroupsAwardIsPaidOncePerOpening) {
    TestHud game(60);
    // The second round stays in the opening of the first and must not be paid again; the third has
    // a new opening.
    for (bool isPaid : {true, false, true}) {
        if (isPaid) {  // in the next opening
            game.server.command("activity end");
            game.server.command("activity 300");
        }
        game.run(2);
        network().sendMsg(CS_TRI_JOIN{});
        game.run(3);
        // Ends the battle at once, so that the test needn't wait 240 seconds for the decision.
        game.player.currentPlay()->end();
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::CampResultUI); }));
        EXPECT_EQ(game.text("CampResultUI/info/awardCamp/number") != "0", isPaid);
        uiManager().closeUI(Screen::CampResultUI);
    }
}

TEST(CampBattle, PointsArePaidAfterARestart) {
    TempFolder folder;
    std::int64_t before = 0;
    {
        // The inner block ends this game, and the next one starts from the same file, as after a
        // restart of the server.
        TestHud game(60, folder / "players.db");
        before = game.player.data.feats;
        game.begin(ACTIVITY_ID::CAMP);
        game.run(0.5);
        network().sendMsg(CS_TRI_JOIN{});
        game.run(2);
        game.server.command("slay 1");
        game.run(16);  // fights are saved every fifteen seconds
        // Points aren't paid while the battle goes on.
        EXPECT_EQ(game.player.data.feats, before);
    }
    TestHud game(60, folder / "players.db");
    // The payment comes at login. One kill brings at least 8 points, and so at least 4 feats.
    EXPECT_GT(game.player.data.feats, before);
    EXPECT_EQ(game.player.data.itto, 0) << "the next battle would begin with the strongest skill";
}

TEST(CampBattle, AfterDyingAutoFightStaysOffIfItWasOff) {
    TestHud game(47);
    game.begin(ACTIVITY_ID::CAMP);
    game.run(0.5);
    network().sendMsg(CS_TRI_JOIN{});
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));  // after the rules have been read
    // Here the player turns it off himself, and coming back to life must not turn it on again.
    onHook().stopOnHook();
    game.server.command("die");
    game.run(1);
    EXPECT_NE(game.text("BattleDeadUI/auto").find("回营复活"), std::string::npos);
    game.server.command("relive");
    game.run(1);
    EXPECT_FALSE(onHook().getIsAutoBattle());
}

TEST(CampBattle, ThePlayerFightsOnUntilTheServerLetsHimLeave) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::CAMP);
    game.run(0.5);
    network().sendMsg(CS_TRI_JOIN{});
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    // The request to leave gets no answer from now on, so the player is still in the battle and
    // has to go on fighting.
    game.server.switches.silent = true;
    game.hand.tap("CampFightUI/btnExit");
    game.run(0.3);
    game.hand.tap("TipsUI/ui/yes");
    game.run(0.5);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(CampBattle, ReadingTheResultIsntIdleTime) {
    TestHud game(47);
    game.run(1);
    int map = master().getCurMapId();
    // Opens the window with the example result it was registered with, so no battle is needed.
    game.hand.open("CampResultUI");
    // Longer than the time after which an idle player is sent on his quest. With the result open
    // it must not count.
    game.run(TaskDefine::FREE_AUTO_TASK_TIME + 5);
    game.hand.tap("CampResultUI/bg/btns/btnShop");
    game.run(1);
    game.hand.tap("ShopUI/top/closeBtn");
    // The idle time begins only now that both windows are out of the way, so 5 seconds aren't
    // enough to move him.
    game.run(5);
    EXPECT_EQ(master().getCurMapId(), map);
    game.run(TaskDefine::FREE_AUTO_TASK_TIME);
    EXPECT_NE(master().getCurMapId(), map);  // the player has been idle long enough now
}
