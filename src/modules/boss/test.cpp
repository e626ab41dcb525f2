/*
 * Plays boss fights through the game's own panels against a server that the test controls: world,
 * elite, cross-server and VIP bosses. A test usually begins an activity, brings the player to the
 * boss by taps or by a direct request, waits for the arrival, deals damage on the server and then
 * checks panels, items or counters. The fixture Bosses supplies a level 60 player and the shared
 * steps. The last two tests build their own TestHud, one with another number and one with a file
 * that outlives it.
 */
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/CrossServerBossInfo.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/world/BossServer.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/WorldBossInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/dup/Dup.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "server/Deeds.h"
#include "tests/Peer.h"
#include "tests/TempFolder.h"

namespace {

// The tests meet them on maps 7001, 7011 and 7101. Ids just above these belong to further bosses,
// which some tests use as well.
constexpr int stoneGiant = 1620701, oldApe = 1620711, palaceGuard = 1610301;

struct Bosses : testing::Test {
    Bosses() {
        // Level 60 is enough for the first world boss but not for the third, which asks for 70.
        game.player.setLevel(60);
        game.run(0.2);
    }
    // The path of a list's row, from 1.
    std::string row(const std::string& list, int number) {
        // Looks up the row's node name by its number, so the list must be filled before the call.
        // The cast to a reference throws if the path leads to something other than a ListView.
        return list + "/inner/" + dynamic_cast<ListView&>(game.hand.find(list)).getItem(number)->getName() + "/";
    }
    bool opens(auto screen) {
        // Waits for the screen instead of looking once, since panels open some time after the
        // event that causes them.
        return game.until([&] { return uiManager().isUIOpened(screen); });
    }
    bool arrives(int mapId) {
        // The result is taken before the extra time runs, so it tells about the arrival and not
        // about what happens afterwards.
        bool isThere = game.untilOn(mapId);
        game.run(1.2);
        return isThere;
    }
    // To the map from which players reach the cross-server bosses.
    bool entersCrossBossLobby() {
        // Takes the player's own way: the hall's page, its button, the flight and the list that
        // opens on arrival. If the flight fails, the list isn't waited for.
        game.begin(ACTIVITY_ID::CROSS_SERVER_BOSS_2);
        game.run(1.1);
        PlayHall::jumpToFunc(ACTIVITY_ID::CROSS_SERVER_BOSS_2);
        game.run(0.3);
        game.hand.tap("BossHallUI/page:crossServerBoss/btnGoto");
        bool isThere = arrives(7105) && opens(Screen::CrossServerBossListUI);
        game.run(2);
        return isThere;
    }
    void attack(int percent) {
        // Throws when no monster is alive, so the boss has to be on the map before the call.
        server::Monster& boss = *game.player.currentPlay()->livingMonsters().at(0);
        // Multiplies before dividing, as 55 / 100 alone would be 0 in whole numbers. A boss with
        // 1000 life loses 1000 * 55 / 100 = 550.
        server::hurt(boss, game.player, boss.data.maxHp * percent / 100);
        game.run(2.1);
    }
    bool showsARivalsThrow() const { return game.text("WorldBossDiceUI/ui/txtBest") != lang(50109008); }
    bool questsShow() { return !BattleUIInterface::isHidden(BattleUIInterface::Area::task); }

    TestHud game;
};

}

TEST_F(Bosses, AWorldBossIsFoughtBesideRivals) {
    // Before the activity begins no world boss can be fought, which counts as all of them being
    // killed.
    EXPECT_TRUE(WorldBoss::isAllBossKilled());
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    ASSERT_TRUE(opens(Screen::ActivityOpenUI));
    game.run(1.1);
    EXPECT_FALSE(WorldBoss::isAllBossKilled());
    EXPECT_TRUE(game.shows("topright/timetable/preshow/imgInRunning"));
    game.hand.tap("ActivityOpenUI/ui/goto");
    std::string bosses = "BossHallUI/page:worldboss/bossList";
    // The third boss needs level 70 and the player has 60, so the tap only brings a message and
    // the hall stays open for the next tap.
    game.hand.tap(row(bosses, 3) + "btnGo");
    EXPECT_EQ(game.said().back(), lang(13503, 70));
    game.hand.tap(row(bosses, 1) + "btnGo");
    ASSERT_TRUE(arrives(7001));
    EXPECT_EQ(game.player.currentPlay()->players().size(), 5u);
    EXPECT_FALSE(questsShow());

    std::string panel = "WorldBossDamageRankUI/panel/";
    // One blow of 55 percent puts the player at the top of the ranking and brings up both the
    // shield and the dice.
    attack(55);
    EXPECT_EQ(game.text(row(panel + "ranklist", 1) + "txtname"), game.player.data.playerName);
    EXPECT_TRUE(game.hand.find(panel + "shield").isShown());
    game.hand.tap("WorldBossDiceUI/ui/btnShake");
    game.run(0.2);
    // The field shows "?" until the player has thrown.
    EXPECT_NE(game.text("WorldBossDiceUI/ui/txtPoint"), "?");

    game.server.command("die");
    ASSERT_TRUE(opens(Screen::WorldBossTipsUI));
    // The panel closes without a tap, and by then the player must be alive again.
    ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::WorldBossTipsUI); }));
    EXPECT_FALSE(game.player.isDead());

    // Counted just before the kill, so that only this boss's award makes the difference.
    std::int64_t fragments = Bag::getCntByItemTId(28010001);
    // More than a full life, so the boss dies however much it has left.
    attack(200);
    EXPECT_EQ(Bag::getCntByItemTId(28010001), fragments + 4);  // the award's two, doubled for the first rank
    ASSERT_TRUE(opens(Screen::WorldBossREUI));
    game.run(0.5);
    std::int64_t purse = game.player.data.bindGold;
    game.hand.tap("WorldBossREUI/closed/btnGrab");
    game.run(0.2);
    // Checks only that the purse has grown, not by how much.
    EXPECT_GT(game.player.data.bindGold, purse);
    uiManager().closeUI(Screen::WorldBossREUI);

    game.hand.tap("WorldBossDamageRankUI/close");
    ASSERT_TRUE(arrives(TestWorld::village));
    EXPECT_TRUE(questsShow());
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});  // the boss has died in this round already
    // No current play means that the server didn't let the player in.
    EXPECT_FALSE(game.player.currentPlay());
}

TEST_F(Bosses, ADeadPlayersDiceShowTheRemainingTime) {
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1);
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    game.server.command("die");
    ASSERT_TRUE(opens(Screen::WorldBossTipsUI));
    // The blow is dealt on the server in the player's name, so it counts although he is dead.
    attack(55);
    ASSERT_TRUE(opens(Screen::WorldBossDiceUI));
    // The dice began while he lay dead. Their time must have run on meanwhile instead of starting
    // afresh when the panel opens.
    EXPECT_LT(std::stoi(game.text("WorldBossDiceUI/ui/txtTime")), 13);
    EXPECT_TRUE(showsARivalsThrow());
}

TEST_F(Bosses, TheHallsGuideRunsOnceAndEnds) {
    guideInfo().setGuide(true);
    guideInfo().setCurGuideStep(GUIDE_ID::BOSS_HALL, 1);
    BossHallInterface::openBossHallUI();
    // The guide starts at step 1, and each of the four rounds finds its highlight inside the
    // window and then taps.
    for (int part = 2; part <= 5; ++part) {
        game.run(1);
        DisplayObject* light = mainScene().uiLayer().getChild("middleLayer");
        ASSERT_TRUE(light && isInWindow(*light)) << part;
        // Taps a fixed point of the screen, not a node, to move the guide on.
        game.hand.tap("640,700");
    }
    game.run(1);
    EXPECT_FALSE(mainScene().uiLayer().getChild("middleLayer"));
    // The highlight has gone by now, but the guide is checked for its end only after the hall has
    // closed.
    uiManager().closeUI("BossHallUI");
    game.run(1);
    EXPECT_FALSE(guideInfo().isGuide());
}

TEST_F(Bosses, TheGuidesLastStepLeadsToTheBoss) {
    guideInfo().setGuide(true);
    // Starts at the step under test, so the earlier ones needn't be tapped through.
    guideInfo().setCurGuideStep(GUIDE_ID::BOSS_HALL, 4);
    BossHallInterface::openBossHallUI();
    game.run(1);
    game.hand.tap(row("BossHallUI/page:eliteBoss/bossList", 1) + "btnGo");
    EXPECT_TRUE(arrives(7011));
}

TEST_F(Bosses, AFollowedEliteBossIsAnnouncedUntilAllBoxesAreTaken) {
    BossHallInterface::openBossHallUI();
    game.run(0.3);
    std::string card = row("BossHallUI/page:eliteBoss/bossList", 1);
    game.hand.tap(card + "follow");
    game.hand.tap(card + "btnGo");
    ASSERT_TRUE(game.untilOn(7011));
    EXPECT_EQ(popUps().fight(), Fight::battle);  // even before the player sees the boss
    game.run(1.2);
    EXPECT_TRUE(MapTypeUtil::isInUnionBoss());
    // Four kills for three boxes: the number goes 1, 2, 3 and stays at 3, while the tally of
    // fights below counts all 4.
    for (int kills = 1; kills <= 4; ++kills) {
        attack(100);
        EXPECT_EQ(WorldBoss::getBossNum(), std::min(kills, 3));
        // Moves time on so that the boss is back for the next round; attack needs a living one.
        game.server.command("skip 90");
        game.run(1.1);
    }
    EXPECT_FALSE(BossHallInterface::checkBossRedDot());
    EXPECT_EQ(server::tally(game.player, server::Did::fightBoss, oldApe).today, 4);

    uiManager().closeUI("ItemFastUseUI");  // one of the boxes may have held a better rune
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));  // not while the player is at the boss
    game.goTo(TestWorld::village, TestWorld::square);  // leaves the boss, as nothing is announced during a fight
    // Sent straight to the client, so the announcement is tested without waiting for the boss's
    // real return.
    game.player.send(SC_ELITE_BOSS_REFRESH{oldApe});
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));  // the player has had all of today's boxes
    // An empty message sets the client's count of boxes back, after which the same boss is
    // announced again.
    game.player.send(SC_ELITE_BOX_NUM{});
    game.player.send(SC_ELITE_BOSS_REFRESH{oldApe});
    ASSERT_TRUE(opens(Screen::ActivityBossOpenUI));
    game.hand.tap("ActivityBossOpenUI/ui/goto");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::BossHallUI));
    uiManager().closeUI(Screen::BossHallUI);
    // Opens the announcement once more, so that there is one for the boss's death to close.
    game.player.send(SC_ELITE_BOSS_REFRESH{oldApe});
    ASSERT_TRUE(opens(Screen::ActivityBossOpenUI));
    // killed by other players
    game.player.send(SC_UPDATE_BOSS_STATE{{.bossTId = oldApe, .killed = WORLD_BOSS_STATE_DEAD}});
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));
    game.player.send(SC_ELITE_BOSS_REFRESH{oldApe});  // the boss is still marked as dead
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));
    game.player.send(SC_ELITE_BOSS_REFRESH{oldApe + 1});  // not followed
    game.run(0.1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));
}

TEST_F(Bosses, AFollowedBossThatReturnsDuringALostConnectionIsAnnouncedOnce) {
    game.logIn();
    WorldBossInfo::setFollowed(oldApe, true);
    // The boss has to be dead first, or its coming back would be no news.
    server::noteBossDeath(game.server, conf::worldboss().at(oldApe), "过客");
    game.run(1.1);
    game.server.switches.blackout = 8;  // nobody notices yet
    game.run(0.5);
    // Brings the boss back while the connection is silent, so the client can learn of it only
    // later.
    game.server.command("boss " + std::to_string(oldApe));
    ASSERT_TRUE(opens(Screen::ActivityBossOpenUI));
    uiManager().closeUI(Screen::ActivityBossOpenUI);
    // A second reconnection with the boss still there must not repeat the announcement that was
    // just closed.
    game.reconnect();
    game.run(3);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityBossOpenUI));
}

TEST_F(Bosses, TheWayToACrossServerBossAndBack) {
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);  // the flight there is free, as no path leads to that map
    // Leaves a window open on purpose: the trip has to close it, as the check for open windows
    // after the arrival shows.
    uiManager().openUI("EquipUI", {});          // one of its materials leads to these bosses
    EXPECT_TRUE(activities().wantsNotice(ACTIVITY_ID::CROSS_SERVER_BOSS_1));
    ASSERT_TRUE(entersCrossBossLobby());
    EXPECT_FALSE(activities().wantsNotice(ACTIVITY_ID::CROSS_SERVER_BOSS_1)) << "he is there";
    EXPECT_FALSE(questsShow() || uiManager().isInAWindow());
    constexpr int textNobodyHere = 50108029;
    // With nothing to fight in the lobby, the button must answer with a message and leave
    // auto-fight off.
    game.press("bottomright/skill/hook");
    EXPECT_THAT(game.said(), testing::Contains(lang(textNobodyHere)));
    EXPECT_FALSE(onHook().getIsAutoBattle());

    std::string list = "CrossServerBossListUI/panel/tbList";
    game.hand.tap(row(list, 1) + "go");
    ASSERT_TRUE(arrives(7101));
    // Nobody presses the button here; auto-fight has to start by itself after the arrival.
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 3));
    attack(100);
    EXPECT_TRUE(game.hand.find("CrossServerBossTraceUI/panel/sprKill").isShown());
    ASSERT_TRUE(opens(Screen::WorldBossREUI));
    uiManager().closeUI(Screen::WorldBossREUI);
    ChatInterface::openFirstRedPacket();  // the red packet is still there
    EXPECT_TRUE(uiManager().isUIOpened(Screen::WorldBossREUI));
    uiManager().closeUI(Screen::WorldBossREUI);
    game.hand.tap("CrossServerBossTraceUI/close");
    ASSERT_TRUE(arrives(7105));
    // The row has gone from saying that the boss is there to its next time, and the killer is now
    // the test's player.
    EXPECT_EQ(game.text(row(list, 1) + "lblTips"), "20:00刷新");
    EXPECT_EQ(game.text(row(list, 1) + "lblKiller"), game.player.data.playerName);

    game.hand.tap(row(list, 1) + "go");  // players may go there while the boss is dead
    ASSERT_TRUE(arrives(7101));
    // Compares the whole list of messages, so a second message beside this one would fail the
    // test.
    EXPECT_TRUE(game.until([&] { return game.said() == std::vector{lang(50109004)}; }, 6));
    game.hand.tap("CrossServerBossTraceUI/close");
    ASSERT_TRUE(arrives(7105));

    // Quitting flies to the capital, where the quest panel returns and the list must be gone.
    game.hand.tap("CrossServerBossListUI/btnQuit");
    ASSERT_TRUE(arrives(103));
    EXPECT_TRUE(questsShow());
    EXPECT_FALSE(uiManager().isUIOpened(Screen::CrossServerBossListUI));
}

TEST_F(Bosses, BesideTheCrossServerBossesTheHallOnlyCloses) {
    ASSERT_TRUE(entersCrossBossLobby());
    // Steps aside from the landing point. Otherwise a needless flight to the same map would end
    // where the player already stands and go unnoticed.
    sceneProxy().playerMoveTo({}, game.here() + Vec2{200, 0}, {});
    game.run(3);
    Vec2 here = game.here();
    BossHallInterface::openBossHallUI(CROSS_BOSS);
    game.run(0.5);
    game.hand.tap("BossHallUI/page:crossServerBoss/btnGoto");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::BossHallUI));
    game.run(3);
    // The button may close the hall but must not move a player who is already on the lobby map.
    EXPECT_EQ(game.here(), here);
}

TEST_F(Bosses, AfterACrossServerBossPlayersGoBackToItsForecourt) {
    ASSERT_TRUE(entersCrossBossLobby());
    game.hand.tap(row("CrossServerBossListUI/panel/tbList", 1) + "go");
    ASSERT_TRUE(arrives(7101));
    attack(100);
    auto isWarned = [&] { return game.said() == std::vector{lang(50109019, 10)}; };
    // The warning comes when ten seconds are left, and the panel's countdown has to agree with it.
    EXPECT_TRUE(game.until(isWarned, 55));
    EXPECT_EQ(game.text("CrossServerBossTraceUI/txtExit"), "00:10");
    EXPECT_TRUE(game.until([] { return master().getCurMapId() == 7105; }, 15));
    // Runs on after the return, to catch a player who is led straight back to the boss.
    game.run(3);
    EXPECT_EQ(master().getCurMapId(), 7105) << "the exit leads back to the boss";
}

// CrossServerBossTraceUI starts auto-fight when the player arrives, and opens again after each login.
TEST_F(Bosses, StoppedAutoFightStaysOffAfterALostConnection) {
    game.logIn();
    game.begin(ACTIVITY_ID::CROSS_SERVER_BOSS_2);
    game.run(1.1);
    // Puts the player into the lair on the server, without the walk through the lobby.
    server::enterLair(game.player, conf::kuafu_boss_config().at(palaceGuard));
    ASSERT_TRUE(arrives(7101));
    // The first round leaves auto-fight on and expects it back after the reconnection; the second
    // stops it and expects it to stay off. The order matters, because each round begins by waiting
    // for auto-fight to run.
    for (bool stops : {false, true}) {
        SCOPED_TRACE(stops);
        ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 5));
        if (stops) game.hand.tap("BattleUI/bottomright/skill/hook");
        game.reconnect();
        game.run(4);
        EXPECT_EQ(onHook().getIsAutoBattle(), !stops);
    }
    // Ending the activity takes the boss away without a kill, so the panel must say that it isn't
    // there.
    game.server.command("activity end");
    EXPECT_TRUE(game.until([&] { return game.said() == std::vector{lang(50109018)}; }, 6));
    game.run(1.1);
    EXPECT_EQ(game.text("CrossServerBossTraceUI/panel/txtdamage"), lang(50109004));
}

TEST_F(Bosses, NoLifeIsShownOnceTheBossHasLeft) {
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    // Leaves the boss alive, so the panel has a percentage to show before the activity ends.
    attack(20);
    EXPECT_THAT(game.text("WorldBossDamageRankUI/panel/txtdamage"), testing::HasSubstr("%"));
    game.server.command("activity end");
    game.run(2.1);
    EXPECT_EQ(game.text("WorldBossDamageRankUI/panel/txtdamage"), lang(50109004));
}

TEST_F(Bosses, AfterAWorldBossPlayersGoHomeButTheyMayWaitForAnEliteOne) {
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    // Both bosses go through the same steps, and only the outcome differs: 65 seconds after the
    // kill the player is out of the stone giant's play but still in the old ape's.
    for (int boss : {stoneGiant, oldApe}) {
        game.player.ask(CS_WORLD_BOSS_ENTER{boss});
        ASSERT_TRUE(arrives(conf::worldboss().at(boss).map_id));
        attack(100);
        game.run(65);
        EXPECT_EQ(game.player.currentPlay() == nullptr, boss == stoneGiant);
    }
}

TEST_F(Bosses, LeavingAtOnceKeepsTheRedPacket) {
    ASSERT_TRUE(entersCrossBossLobby());
    game.hand.tap(row("CrossServerBossListUI/panel/tbList", 1) + "go");
    ASSERT_TRUE(arrives(7101));
    attack(100);
    // Leaves right after the kill, so the red packet has to open on the lobby map.
    game.hand.tap("CrossServerBossTraceUI/close");
    ASSERT_TRUE(arrives(7105));
    EXPECT_TRUE(opens(Screen::WorldBossREUI));
}

TEST_F(Bosses, TheRedPacketIsThereAfterADisconnect) {
    game.logIn();
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    attack(100);
    game.reconnect(6);
    game.run(1);
    // Opens the packet from the chat, which shows that it was kept and not merely displayed before
    // the connection broke.
    ChatInterface::openFirstRedPacket();
    EXPECT_TRUE(opens(Screen::WorldBossREUI));

    uiManager().closeUI(Screen::WorldBossREUI);
    game.logIn();  // opens after a new login, too
    ChatInterface::openFirstRedPacket();
    EXPECT_TRUE(opens(Screen::WorldBossREUI));
}

TEST_F(Bosses, CrossServerBossesAreSortedAndShareTheirNextTime) {
    CrossServerBossInfo& info = kept<CrossServerBossInfo>();
    // Sets the level and the boss state directly; this test needs no fight and no panel.
    master().attributes().level = 70;
    info.synBossState({.refreshTimeList = {{12, 0}, {14, 0}, {22, 0}},
                       .bossState = {{palaceGuard + 2, BOSS_STATE_REFRESH},
                                     {palaceGuard, BOSS_STATE_DEAD},
                                     {999, BOSS_STATE_REFRESH},
                                     {palaceGuard + 1, BOSS_STATE_REFRESH}}});
    std::vector<int> order;
    for (const CrossBossState& state : info.getBossListBySort()) order.push_back(state.bossTId);
    // The living boss within reach comes first and the dead one second. The one with the highest
    // id is last although it is there, and the unknown 999 is left out.
    EXPECT_EQ(order, list(palaceGuard + 1, palaceGuard, palaceGuard + 2));
    EXPECT_TRUE(info.checkHaveBossToOperate());
    // Ten levels lower, the boss that could be fought a moment ago is out of reach as well.
    master().attributes().level = 60;
    EXPECT_FALSE(info.checkHaveBossToOperate());

    // A time counts as past once it is reached: 11:59 gives 12:00, but 12:00 itself gives 14:00.
    // After the last time of the day the search starts again, so 22:00 gives 12:00.
    for (auto [minute, next] : {std::pair(11 * 60 + 59, "12:00"), {12 * 60, "14:00"}, {22 * 60, "12:00"}}) {
        ServerTime now = gameClock().getServerTime();
        // Shifts the clock to the given minute of the same day. For 12:00 that is the day's start
        // plus 720 * 60 = 43200 seconds, less the present time.
        gameClock().serverTimeOffset += Time::getZoreTime(now) + minute * 60 - now;
        EXPECT_EQ(getNextBossShowTime(info.refreshTimeList), next);
    }
}

TEST_F(Bosses, AVipBossIsBeatenAndMarkedAsPassed) {
    game.player.set(UPDATE_VIP, 1);
    // Makes the client look at its dungeons again now that the VIP level has changed.
    eventBus().dispatch(Event::AllDupInfoRefresh{});
    BossHallInterface::openBossHallUI(DUP_VIP);
    game.run(0.5);
    std::string cards = "BossHallUI/page:dupVipUI/itemList";
    // VIP level 1 opens the first card only; the second still shows its disabled text.
    EXPECT_TRUE(game.hand.find(row(cards, 2) + "btnDisanbleTxt").isShown());
    game.hand.tap(row(cards, 1) + "fight");
    ASSERT_TRUE(arrives(4001));
    game.run(3);
    game.server.command("slay");
    ASSERT_TRUE(game.until([] { return master().getCurMapId() == TestWorld::village; }, 40));
    // The hall comes back by itself after the fight, with the beaten boss marked.
    ASSERT_TRUE(opens(Screen::BossHallUI));
    game.run(0.5);
    EXPECT_TRUE(game.hand.find(row(cards, 1) + "alreadyPass").isShown());
}

TEST_F(Bosses, DiceAreOfferedAgainAfterALostConnection) {
    game.logIn();
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1);
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    attack(55);
    // Closed by hand, so that only the lost connection can bring the panel back.
    uiManager().closeUI(Screen::WorldBossDiceUI);
    game.server.dropAll();
    // Waits until the server has really lost the session, so the panel found next belongs to the
    // new one.
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    ASSERT_TRUE(opens(Screen::WorldBossDiceUI));
    EXPECT_LE(std::stoi(game.text("WorldBossDiceUI/ui/txtTime")), 13);
    game.run(0.1);
    EXPECT_TRUE(showsARivalsThrow());
}

TEST_F(Bosses, TheFightGoesOnAfterALostConnection) {
    game.logIn();
    game.player.ask(CS_WORLD_BOSS_ENTER{oldApe});
    ASSERT_TRUE(arrives(7011));
    // Leaves the boss alive, so there is a fight to return to.
    attack(30);
    game.reconnect();
    game.run(3);
    EXPECT_EQ(master().getCurMapId(), 7011);
    EXPECT_EQ(game.text(row("WorldBossDamageRankUI/panel/ranklist", 1) + "txtname"), game.player.data.playerName);
    EXPECT_FALSE(questsShow());
}

TEST_F(Bosses, ABossKeepsItsDamageAndGivesDiceOnce) {
    constexpr int diceAward = 8010003;
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    server::Monster& boss = *game.player.currentPlay()->livingMonsters().at(0);
    // Hurts the boss without letting time run, so the throw and the leaving follow at once.
    server::hurt(boss, game.player, boss.data.maxHp * 55 / 100);
    game.player.ask(CS_SHAKE_DICE{});
    // Nobody else is there to throw, so leaving ends the dice and pays the prize.
    game.player.ask(CS_WORLD_BOSS_LEAVE{});
    game.run(3);
    int won = server::countItem(game.player, diceAward);
    EXPECT_EQ(won, 1);

    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    const PlayerData& again = game.player.currentPlay()->livingMonsters().at(0)->data;
    // After 55 percent of damage 45 percent is left, which is under half; a boss that had been
    // renewed would be full again.
    EXPECT_LT(again.hp, again.maxHp / 2);
    // Takes the boss from 45 to 15 percent. It stays alive, and the dice must not be offered a
    // second time.
    attack(30);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::WorldBossDiceUI));
    game.player.ask(CS_WORLD_BOSS_LEAVE{});
    game.run(3);
    EXPECT_EQ(server::countItem(game.player, diceAward), won);
}

TEST_F(Bosses, TheBestThrowIsPaidOnlyWhenTheDiceAreOver) {
    constexpr int diceAward = 8010003;
    server::Player& other = *game.server.create(game.server.store.account("other"), "故人", SEX_WOMAN);
    other.setLevel(60);
    // The second player has no screen of his own; this peer is his connection to the server.
    Peer peer(game.server);
    game.server.enter(*peer.session, other);
    peer.send(CS_MAP_ENTER{});
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    for (server::Player* one : {&game.player, &other}) one->ask(CS_WORLD_BOSS_ENTER{stoneGiant});
    ASSERT_TRUE(arrives(7001));
    server::Monster& boss = *game.player.currentPlay()->livingMonsters().at(0);
    server::hurt(boss, game.player, boss.data.maxHp * 55 / 100);
    // Only this player throws, so his throw is the best one whatever it shows.
    other.ask(CS_SHAKE_DICE{});
    other.ask(CS_WORLD_BOSS_LEAVE{});
    // A new login while the dice are still open must not pay the prize early.
    Peer again(game.server);
    game.server.enter(*again.session, other);
    EXPECT_EQ(server::countItem(other, diceAward), 0) << "somebody may throw more";
    // With the last player who could still throw gone, the dice are over and the prize is due.
    game.player.ask(CS_WORLD_BOSS_LEAVE{});
    game.run(3);
    EXPECT_EQ(server::countItem(other, diceAward), 1);
}

TEST_F(Bosses, APlayerWhoLeadsTheDiceOfTwoBossesGetsBothPrizes) {
    constexpr int diceAward = 8010003;
    server::Player& other = *game.server.create(game.server.store.account("other"), "故人", SEX_WOMAN);
    other.setLevel(60);
    Peer peer(game.server);
    game.server.enter(*peer.session, other);
    peer.send(CS_MAP_ENTER{});
    game.begin(ACTIVITY_ID::WORLD_BOSS2);
    game.run(1.1);
    // Everything happens on the server in one go, so the player has thrown and left before time
    // moves on.
    auto lead = [&other](int bossId) {
        other.ask(CS_WORLD_BOSS_ENTER{bossId});
        server::Monster& boss = *other.currentPlay()->livingMonsters().at(0);
        server::hurt(boss, other, boss.data.maxHp * 55 / 100);
        other.ask(CS_SHAKE_DICE{});
        other.ask(CS_WORLD_BOSS_LEAVE{});
    };
    game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});  // while somebody is there, the dice aren't over
    ASSERT_TRUE(arrives(7001));
    lead(stoneGiant);
    EXPECT_EQ(server::countItem(other, diceAward), 0);
    // The first boss's prize is still open at this point, so the second one must not replace it.
    lead(1620702);
    game.player.ask(CS_WORLD_BOSS_LEAVE{});
    game.run(3);
    EXPECT_EQ(server::countItem(other, diceAward), 2);
}

TEST(BossStory, AfterTheLastBoxOfAnEliteBossTheFirstChaptersGoOn) {
    TestHud game(45);
    game.player.ask(CS_WORLD_BOSS_ENTER{oldApe});
    ASSERT_TRUE(game.untilOn(7011));
    // Three kills use up the boxes. After the first two the player must still be in the play when
    // the wait of 20 seconds ends; only the third takes him out.
    for (int boxesLeft = 2; boxesLeft >= 0; --boxesLeft) {
        game.run(2);
        game.server.command("slay");
        EXPECT_EQ(game.until([&] { return !game.player.currentPlay(); }, 20), boxesLeft == 0) << boxesLeft;
        game.server.command("skip 90");
    }

    // Now he comes back with no boxes left, and the same wait must not send him away.
    game.player.ask(CS_WORLD_BOSS_ENTER{oldApe});
    ASSERT_TRUE(game.untilOn(7011));
    game.run(20);
    EXPECT_TRUE(game.player.currentPlay()) << "he waits for the boss";
}

TEST(BossRestart, DicePrizeAndRedPacketSurviveARestart) {
    constexpr int diceAward = 8010003;
    // Declared before both games, so the folder outlives them and the second finds the first one's
    // file.
    TempFolder folder;
    std::int64_t before = 0;
    {
        // The inner block ends this game before the next one opens the same file, which is what
        // makes it a restart.
        TestHud game(60, folder / "players.db");
        before = server::countItem(game.player, diceAward);
        game.begin(ACTIVITY_ID::WORLD_BOSS2);
        game.run(1.1);
        game.player.ask(CS_WORLD_BOSS_ENTER{stoneGiant});
        ASSERT_TRUE(game.untilOn(7001));
        game.run(1.2);
        server::Monster& boss = *game.player.currentPlay()->livingMonsters().at(0);
        server::hurt(boss, game.player, boss.data.maxHp * 55 / 100);
        game.player.ask(CS_SHAKE_DICE{});
        // Kills the boss right after the throw, so the game ends while the prize is still unpaid.
        server::hurt(boss, game.player, boss.data.maxHp);
        game.run(0.2);
        EXPECT_EQ(server::countItem(game.player, diceAward), before);
    }
    TestHud game(60, folder / "players.db");
    // The unpaid prize is handed out when the second game starts.
    EXPECT_EQ(server::countItem(game.player, diceAward), before + 1);
    ChatInterface::openFirstRedPacket();
    EXPECT_TRUE(uiManager().isUIOpened(Screen::WorldBossREUI));
    // One more login must not pay the same prize twice.
    game.logIn();
    EXPECT_EQ(server::countItem(game.player, diceAward), before + 1);
}
