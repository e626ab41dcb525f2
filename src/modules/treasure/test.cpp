/*
 * Plays the digging for treasure from end to end: a test gives maps to a player on a test server,
 * taps through the windows and lets game time run until the server's tally of digs, or the state
 * of auto-fight, shows the outcome. The fixture holds the game and the steps that many tests
 * share. These build on one another: the player needs a map before the window can send him off,
 * and the window must have been open before the treasure's place is read. The tests at the end
 * create their own games, one of them several in a row on the same file.
 */
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/task/TaskLogic.h"
#include "modules/treasure/Treasure.h"
#include "protocol/TaskProtocol.h"
#include "qkgame/MainUIEvents.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "server/World.h"
#include "tests/BareWorld.h"
#include "tests/TempFolder.h"

namespace {

// The steps are a chain: leaveAutoFightForTreasure calls standBesideTreasure, that calls
// standAtTreasure, and that calls openMap twice. A change to one shifts the start of many tests.
// The fixture is built anew for each test, so no maps or digs carry over.
struct Digging : testing::Test {
    // Skips to the activity's hours: at other times a question is asked first.
    void giveMaps(int count) {
        game.begin(ACTIVITY_ID::TREASURE);
        game.server.command("give 17050009 " + std::to_string(count));
    }
    void openMap() {
        uiManager().openUI(Screen::TreasureUI);
        // Gives the server time to answer the request for the treasure's place, which the window
        // sends if the place isn't known yet.
        game.run(0.5);
    }
    // Leaves the window of the treasure map open.
    void standAtTreasure() {
        // The window comes first because opening it fetches the treasure's place. Read any
        // earlier, TreasureInfo might still be without one.
        openMap();
        const TreasureInfo& spot = kept<TreasureInfo>();
        game.goTo(spot.mapId, {float(spot.posx), float(spot.posy)});
        openMap();
    }
    // Returns the treasure's position.
    Vec2 standBesideTreasure(float distance) {
        standAtTreasure();
        // He stands on the treasure now, so his own position is the treasure's.
        Vec2 spot = game.here();
        // Steps towards the side with more room. With a distance of 700, x 1500 becomes 800 and x
        // 600 becomes 1300, so x stays above 0 for distances up to 1000.
        game.goTo(game.player.data.mapId, spot + Vec2{spot.x > 1000 ? -distance : distance, 0});
        return spot;
    }
    void leaveAutoFightForTreasure() {
        standBesideTreasure(700);
        openMap();
        // Started before the tap, so that the trip has an auto-fight to interrupt and to resume
        // afterwards.
        onHook().startOnHook(0);
        game.hand.tap("TreasureUI/goto");
    }
    // Asks the server's tally rather than the client, so a dig counts even if its answer gets
    // lost.
    std::int64_t dug() { return server::tally(game.player, server::Did::dig).ever; }

    TestHud game;
};

// InEarlierWorld is the first base, so it is constructed before the game in Digging and destroyed
// after it.
struct DiggingInTheFirstWorld : InEarlierWorld, Digging {
    // Ends two seconds after the tap, early enough for a test to disturb the digging.
    void beginToDig() {
        giveMaps(1);
        standAtTreasure();
        game.server.command("slay");  // or a monster might be tapped
        game.hand.tap("TreasureUI/goto");
        game.run(2);
    }
    // The target is measured from where he stands at the moment of the tap, so it is a walk away
    // from him each time.
    void tapGround() { game.tapGround(game.here() + Vec2{120, 80}); }
};

}

TEST_F(Digging, TheDailyMapLeadsToATreasure) {
    game.begin(ACTIVITY_ID::TREASURE);
    EXPECT_EQ(kept<TreasureInfo>().awardStatus, TREASURE_AWARD_READY);  // shows a red dot
    uiManager().openUI(Screen::TreasureEntryUI);
    game.run(0.5);
    game.hand.tap("TreasureEntryUI/bottom/joinfield");
    // Without a map the button only refuses. The number is textNoMap in TreasureEntryUI.cpp.
    EXPECT_TRUE(game.hasSaid(71112));
    game.hand.tap("TreasureEntryUI/lefttop/get");
    game.run(2);
    EXPECT_TRUE(game.hand.find("TreasureEntryUI/lefttop/geticon").isShown());
    EXPECT_EQ(game.text("TreasureEntryUI/bottom/addTime/time"), "1");
    game.hand.tap("TreasureEntryUI/bottom/joinfield");
    game.run(0.5);
    game.hand.tap("TreasureUI/goto");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TreasureUI));
    // The limit covers the whole trip to the treasure as well as the digging.
    ASSERT_TRUE(game.until([&] { return uiManager().isUIOpened(Screen::TreasureResultUI); }, 400));
    EXPECT_EQ(dug(), 1);
    // The icon must be gone once no maps are left. If the treasure itself held a map, the count
    // isn't 0 and the icon may stay.
    EXPECT_FALSE(BattleUIInterface::getIconBar(BattleUIInterface::IconBar::treasure) &&
                 Treasure::getTreasureTimes() == 0);

    uiManager().closeUI(Screen::TreasureResultUI);
    uiManager().openUI(Screen::TreasureEntryUI);
    game.run(0.5);
    game.server.command("skip 86400");  // a new day brings another map while the window is open
    game.run(2);
    EXPECT_TRUE(game.hand.find("TreasureEntryUI/lefttop/get").isShown());
}

TEST_F(Digging, OutsideTheDoubleHoursOneQuestionIsAsked) {
    // The activity isn't begun here, unlike in giveMaps, so the question comes before the window.
    game.server.command("give 17050009 1");
    uiManager().openUI("BagUI", {});
    game.run(0.5);
    // The event wants the itemId, so the item is first looked up in the bag by its itemTId.
    eventBus().dispatch(Event::UseBagItem{Bag::getItemByItemTId(17050009)->itemId});
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TreasureUI));
    game.hand.tap("TopTipsUI/ui/yes");
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened("BagUI"));  // the bag would cover the place where the player digs
    game.hand.tap("TreasureUI/goto");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TreasureUI));  // the player is on his way
}

TEST_F(Digging, AfterALostConnectionTheQuestionIsntAskedAgain) {
    game.logIn();
    game.server.command("give 17050009 2");
    Treasure::openTreasureUI();
    game.run(0.5);
    game.hand.tap("TopTipsUI/ui/yes");
    // The yes must outlast the new connection. If digsAnyway were false afterwards, the tap on
    // goto would ask again through askWhetherAnyway.
    game.reconnect();
    openMap();
    game.hand.tap("TreasureUI/goto");
    EXPECT_FALSE(uiManager().isUIOpened("TopTipsUI"));
}

TEST_F(Digging, AnEarlyTapDoesntLeadToTheFormerTreasure) {
    giveMaps(2);
    standAtTreasure();
    game.hand.tap("TreasureUI/goto");
    ASSERT_TRUE(game.until([&] { return uiManager().isUIOpened(Screen::TreasureResultUI); }, 20));
    game.run(1);
    uiManager().closeUI(Screen::TreasureResultUI);
    // With slow answers, goto is tapped before the second treasure's place has arrived. The window
    // has to remember the tap and set out later, and only a second dig in the tally proves that it
    // went to the right place.
    game.server.switches.slow = 2;
    openMap();
    game.hand.tap("TreasureUI/goto");
    game.server.switches.slow = 0;
    ASSERT_TRUE(game.until([&] { return dug() == 2; }, 400));
}

TEST_F(Digging, TheOpenMapShowsTheNextTreasureAfterOneWasDugUp) {
    giveMaps(2);
    standAtTreasure();
    game.hand.tap("TreasureUI/goto");
    game.run(2);
    // Opened while the first treasure is still being dug up, so the window has to follow the
    // change to the next one without being opened again.
    openMap();
    ASSERT_TRUE(game.until([&] { return dug() == 1; }, 20));
    game.run(1);
    uiManager().closeUI(Screen::TreasureResultUI);
    game.hand.tap("TreasureUI/goto");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TreasureUI)) << "the player is on his way";
}

TEST_F(Digging, TheOpenMapPromisesDoubleAwardsOnlyDuringTheHours) {
    giveMaps(1);
    openMap();
    EXPECT_TRUE(game.hand.find("TreasureUI/doubleFlag").isShown());
    // The open window learns of this through Event::ActivityDataRefresh, which runs initShow
    // again.
    game.server.command("activity end");
    game.run(0.5);
    EXPECT_FALSE(game.hand.find("TreasureUI/doubleFlag").isShown());
}

TEST_F(Digging, TheQuestionComesBeforeTheNextMapIfTheHoursHaveEnded) {
    giveMaps(1);
    game.run(0.5);
    // A made-up answer opens the result window although nobody has dug. The map given above is
    // still in the bag, so the countdown ends by opening the treasure window.
    game.receive(SC_DIG_TREASURE_USE{.rewardList = {{1030001, 200}}});  // an earlier map has led to it
    // The hours end while the result window is still counting down, so the next map opens outside
    // them.
    game.server.command("activity end");
    ASSERT_TRUE(game.until([&] { return uiManager().isUIOpened(Screen::TreasureUI); }, 20));
    game.run(1);
    game.hand.tap("TreasureUI/goto");
    EXPECT_TRUE(uiManager().isUIOpened("TopTipsUI"));
}

TEST_F(Digging, WalkingAwayEndsTheDigging) {
    giveMaps(2);
    standAtTreasure();
    game.hand.tap("TreasureUI/goto");
    game.run(2);
    EXPECT_TRUE(game.shows("overlay/collect"));
    Vec2 away = game.here() + Vec2{120, 0};
    game.tapGround(away);
    EXPECT_TRUE(game.shows("overlay/collect")) << "the first tap only warns";
    game.tapGround(away);
    game.run(6);
    EXPECT_FALSE(game.shows("overlay/collect"));
    EXPECT_EQ(dug(), 0);

    // Later an arrow at the icon reminds the player of his maps.
    auto& icon = *BattleUIInterface::getIconBar(BattleUIInterface::IconBar::treasure);
    // He has to stand still all this time with maps left, as the arrow is meant for idle players.
    game.run(26);
    EXPECT_TRUE(GuideInterface::getGuideArrow(icon.find<Control>("icon")));
}

TEST_F(Digging, APlayerWhoWalksPastTheTreasureStopsThere) {
    giveMaps(1);
    standAtTreasure();
    // No time runs between this order to walk and the tap on goto, so digging has to take over
    // from a walk that has just begun.
    sceneProxy().playerMoveTo(103, {1800, 1100}, {.fly = false});
    game.hand.tap("TreasureUI/goto");
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 10));
}

TEST_F(DiggingInTheFirstWorld, OneTapDuringAStunDoesntEndIt) {
    constexpr int stun = 1303;
    beginToDig();
    game.player.addBuff(stun);
    game.run(0.5);
    // One tap during the digging only warns, as WalkingAwayEndsTheDigging shows, so the digging
    // must outlast both the stun and this tap.
    tapGround();
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 15));
}

TEST_F(DiggingInTheFirstWorld, AfterTwoTapsDuringAStunTheNextStunWarnsOfNothing) {
    constexpr int stun = 1303, textStopsDigging = 6014;
    beginToDig();
    // In the first round two taps end the digging. In the second round nothing is being dug any
    // more, so a tap during the stun must not bring the warning again.
    for (int taps : {2, 1}) {
        game.player.addBuff(stun);
        game.run(0.5);
        for (int i = 0; i < taps; ++i) {
            tapGround();
            game.run(0.3);
        }
        EXPECT_EQ(game.hasSaid(textStopsDigging), taps == 2);
        game.run(10);
    }
    EXPECT_EQ(dug(), 0);
}

TEST_F(Digging, DiggingCanBeStartedAgainAfterWalkingAway) {
    giveMaps(1);
    standAtTreasure();
    game.hand.tap("TreasureUI/goto");
    game.run(2);
    ASSERT_TRUE(game.shows("overlay/collect"));
    // Leaves in the middle of the digging. The longer limit below allows for the way back, perhaps
    // from another map.
    game.goTo(103, {1800, 1140});
    openMap();
    game.hand.tap("TreasureUI/goto");
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 60));
}

TEST_F(Digging, AutoFightGoesOnIfTheLastMapIsDiscardedMeanwhile) {
    giveMaps(1);
    standAtTreasure();
    onHook().startOnHook(0);
    game.run(1);
    game.hand.tap("TreasureUI/goto");
    game.run(1);
    // Takes away the map that is being used, so this digging can't succeed. Auto-fight must resume
    // all the same, or the player would stand idle.
    network().sendMsg(CS_BAG_DELETE{BagType::BAG, Bag::getItemByItemTId(17050009)->itemId});
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 10));
    EXPECT_EQ(dug(), 0);
}

TEST_F(Digging, AutoFightGoesOnAfterDigging) {
    game.player.set(UPDATE_VIP, 3);
    giveMaps(1);
    standAtTreasure();
    onHook().startOnHook(0);
    game.run(1);
    game.hand.tap("TreasureUI/goto");
    game.run(1);
    // The digging has paused auto-fight. Without this check, the last line would also pass if it
    // had never stopped.
    EXPECT_FALSE(onHook().getIsAutoBattle());
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 10));
    game.run(0.5);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST_F(Digging, ThePlayerStaysWhereTheNewsReportedAKeeper) {
    Vec2 keeper = standBesideTreasure(700);
    onHook().startOnHook(0);
    game.run(0.5);
    uiManager().openUI("ChatUI", {});  // its link leads there
    // No keeper was dug up, so this news is out of date and he finds nobody at the place.
    Treasure::treasureToMonster(game.player.data.mapId, int(keeper.x), int(keeper.y), 3211301);
    EXPECT_FALSE(uiManager().isUIOpened("ChatUI"));
    EXPECT_TRUE(game.until([&] { return (game.here() - keeper).length() < 60; }, 20));
    game.run(1.5);
    EXPECT_THAT(game.said(), testing::Contains(lang(50159003))) << "somebody has beaten it";
    // Auto-fight was on before he came. These seconds show that it doesn't draw him away again.
    game.run(4);
    EXPECT_LT((game.here() - keeper).length(), 60);
}

TEST_F(Digging, DiggingAndAutoFightGoOnAfterARespawn) {
    game.player.set(UPDATE_VIP, 0);
    giveMaps(1);
    leaveAutoFightForTreasure();
    game.run(0.3);
    game.server.command("die");
    game.run(1);
    // Makes sure that he died on the way. Had he dug before, the rest would prove nothing about
    // the respawn.
    EXPECT_EQ(dug(), 0);
    game.server.command("relive");
    ASSERT_TRUE(game.until([&] { return dug() == 1; }, 40));
    game.run(1);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

// The connection is lost on the way, and again during the digging.
TEST_F(Digging, DiggingGoesOnAfterALostConnection) {
    game.logIn();
    game.player.set(UPDATE_VIP, 0);
    giveMaps(1);
    leaveAutoFightForTreasure();
    game.run(1);
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return game.shows("overlay/collect"); }, 60));
    // Lets the digging get under way, so that the second loss falls into it.
    game.run(2);
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return dug() == 1; }, 30));
    game.run(1);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST_F(Digging, ALostRequestIsRepeated) {
    game.logIn();
    giveMaps(1);
    standAtTreasure();
    game.hand.tap("TreasureUI/goto");
    ASSERT_TRUE(game.until([&] { return game.shows("overlay/collect"); }, 10));
    Scope first;
    // Cuts the connection at the moment when the bar is full, so the request to dig up the
    // treasure never counts on the server.
    eventBus().listen<Event::CollectBarFinish>(first, [&](const auto&) { game.server.dropAll(); });
    ASSERT_TRUE(game.until([] { return !network().isEnterGame; }, 10));
    // Ends the listener after the first loss. Otherwise the repeated digging would be cut off in
    // the same way.
    first.end();
    EXPECT_EQ(dug(), 0);
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 30));
}

TEST_F(Digging, ADisconnectWhileLandingDoesntEndTheDigging) {
    game.logIn();
    giveMaps(1);
    standAtTreasure();
    // Noted before he leaves, to recognise the moment when he arrives on the treasure's map.
    int map = kept<TreasureInfo>().mapId;
    game.goTo(103, {1800, 1140});
    openMap();
    game.hand.tap("TreasureUI/goto");
    ASSERT_TRUE(game.until([&] { return sceneProxy().getCurMapId() == map; }, 10));
    // Just after the change of maps he is still landing, and that is when the connection has to
    // break.
    game.run(0.1);
    game.server.dropAll();
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 30));
}

TEST_F(Digging, DiggingStartedOfflineGoesOnOnceOnline) {
    game.logIn();
    game.player.set(UPDATE_VIP, 0);
    giveMaps(1);
    Vec2 spot = standBesideTreasure(300);
    openMap();
    // Keeps the client from connecting again, so he walks the 300 to the treasure without the
    // server knowing.
    game.reachable = false;
    game.server.dropAll();
    game.run(0.5);
    game.hand.tap("TreasureUI/goto");
    ASSERT_TRUE(game.until([&] { return (game.here() - spot).length() < 60; }, 10));
    game.reachable = true;  // the server still has the player at his old position
    EXPECT_TRUE(game.until([&] { return dug() == 1; }, 40));
}

TEST_F(Digging, ALostAnswerDoesntStopAutoFight) {
    game.logIn();
    game.player.set(UPDATE_VIP, 0);
    // The second map gives a mistaken repetition something to use: the tally would then rise to 2.
    giveMaps(2);
    leaveAutoFightForTreasure();
    ASSERT_TRUE(game.until([&] { return game.shows("overlay/collect"); }, 60));
    // Opens a gap between the dig and its answer: the server has counted it, but the connection
    // breaks before the client hears of it.
    game.server.switches.slow = 1;
    ASSERT_TRUE(game.until([&] { return dug() == 1; }, 30));
    game.server.dropAll();
    game.run(0.1);
    game.server.switches.slow = 0;
    EXPECT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    game.run(8);
    EXPECT_EQ(dug(), 1) << "he has asked for one";
}

TEST_F(Digging, AKeeperIsFoughtAndLeavesWithThePlayer) {
    game.begin(ACTIVITY_ID::TREASURE);
    // Whether a map brings a keeper varies, so digUpKeeper makes up to 30 tries. It is called
    // twice, hence 60 maps.
    game.server.command("give 17050011 60");
    auto keeper = [] { return SceneProxyInterface::getRoleIdByTemplateId(3211301); };
    auto digUpKeeper = [&] {
        for (int tries = 0; tries < 30 && keeper() == ActorId::None; ++tries) {
            standAtTreasure();
            game.hand.tap("TreasureUI/goto");
            game.run(6);
            // The cancel button runs onCloseHandler, which starts the fight if a keeper has
            // appeared.
            if (uiManager().isUIOpened(Screen::TreasureResultUI)) game.hand.tap("TreasureResultUI/btns/cancel");
            game.run(0.5);
        }
        return keeper() != ActorId::None;
    };
    ASSERT_TRUE(digUpKeeper());
    EXPECT_TRUE(onHook().getIsAutoBattle());
    auto isKeeperGone = [&] {
        game.player.data.hp = game.player.data.maxHp;  // other monsters may attack the player
        return keeper() == ActorId::None;
    };
    ASSERT_TRUE(game.until(isKeeperGone, 120));
    // A keeper that left by itself would be gone too. The tally tells that the player killed it.
    EXPECT_EQ(server::tally(game.player, server::Did::kill, 3211301).ever, 1);
    game.run(1);
    EXPECT_FALSE(onHook().getIsAutoBattle()) << "he hunted nobody before";

    ASSERT_TRUE(digUpKeeper());
    server::Actor& killer = *game.player.where().place->find(keeper());
    // Takes all of the player's hp in the keeper's name, so he dies while the keeper lives on.
    server::hurt(game.player, killer, game.player.data.hp);
    EXPECT_FALSE(killer.isDead());
    game.server.command("relive");

    int place = game.player.data.mapId;
    Vec2 here = game.here();
    game.goTo(103, {1800, 1280});
    game.run(1);  // the keeper checks once a second whether the player is still there
    // The keeper is looked up where the player is, so he must return before its absence means
    // anything.
    game.goTo(place, here);
    game.run(1);
    EXPECT_EQ(keeper(), ActorId::None);
}

TEST_F(Digging, TheKeeperIsKilledBeforeTheQuestGoesOn) {
    constexpr int quest = 30004, keeper = 3211301;
    // Raised before the quest is accepted, so that it can't be completed while the test is still
    // looking for a keeper.
    editRow(conf::task().at(quest)).goal_total = 1000;
    game.player.setLevel(60);
    game.player.set(UPDATE_VIP, 3);
    game.begin(ACTIVITY_ID::TREASURE);
    game.server.command("give 17050011 60");
    network().sendMsg(CS_TASK_ACCEPT{quest});
    game.run(0.5);
    TaskLogic::gotoTask(quest);
    auto huntsForIt = [=] { return taskInfo().getDoingTaskId() == quest && onHook().getIsAutoBattle(); };
    auto isKeeperThere = [] { return sceneProxy().getRoleIdByTemplateId(keeper) != ActorId::None; };
    for (int tries = 0; tries < 30 && !isKeeperThere(); ++tries) {
        ASSERT_TRUE(game.until(huntsForIt, 60));
        openMap();
        game.hand.tap("TreasureUI/goto");
        ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::TreasureResultUI); }, 60));
        // Nobody taps here: the window closes through its own countdown, which starts the fight or
        // opens the next map.
        ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::TreasureResultUI); }, 20));
        // Clears away the next map if the countdown has opened it, so that each try starts alike.
        uiManager().closeWindows();
    }
    ASSERT_TRUE(isKeeperThere());
    auto isBeaten = [&] {
        game.player.data.hp = game.player.data.maxHp;  // other monsters may attack the player
        return server::tally(game.player, server::Did::kill, keeper).ever == 1;
    };
    EXPECT_TRUE(game.until(isBeaten, 120));
    EXPECT_TRUE(game.until(huntsForIt, 60));
}

TEST(TreasureMap, TheKeeperReturnsAfterARestart) {
    constexpr int keeper = 3211301, map = 17050011;
    // Searches the server rather than the client, and gives null if no living keeper is found.
    auto findKeeper = [](TestGame& game) {
        return game.server.running<server::Play>([](server::Play& one) { return !one.livingMonsters(keeper).empty(); });
    };
    TempFolder folder;
    {
        // The inner block destroys this game before another one opens the same file.
        TestHud game(60, folder / "players.db");
        game.server.command("give 17050011 60");
        for (int tries = 0; tries < 30 && !findKeeper(game); ++tries) {
            game.player.ask(CS_DIG_TREASURE_INFO{});
            game.run(0.1);
            const TreasureInfo& spot = kept<TreasureInfo>();
            game.goTo(spot.mapId, {float(spot.posx), float(spot.posy)});
            game.player.ask(CS_DIG_TREASURE_USE{.itemTId = map});
        }
        ASSERT_TRUE(findKeeper(game));
    }
    enum { afterCrash, afterExit, afterVictory };
    // The order matters, as each round starts from what the one before left in the file. The
    // keeper must be back after a crash and after a proper exit, but not after its defeat.
    for (auto before : {afterCrash, afterExit, afterVictory}) {
        SCOPED_TRACE(before);
        TestGame game(folder / "players.db", 60);
        game.run(2);
        server::Play* play = findKeeper(game);
        ASSERT_EQ(bool(play), before != afterVictory);
        if (before == afterVictory) break;
        server::Monster& found = *play->livingMonsters(keeper).front();
        EXPECT_EQ(found.where().place, game.player.where().place);
        // Prepares the next round: the first one closes the world properly, the second one kills
        // the keeper.
        if (before == afterCrash) server::world(game.server).close(game.server);
        else server::hurt(found, game.player, found.data.maxHp);
    }
}

TEST(TreasureMap, InADungeonItSaysWhyNot) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::TREASURE);
    game.server.command("give 17050009 1");
    game.server.command("dup 3001");
    ASSERT_TRUE(game.until([] { return onHook().getIsAutoBattle(); }, 20));
    uiManager().openUI(Screen::TreasureUI);
    game.run(0.5);
    game.hand.tap("TreasureUI/goto");
    game.run(1);
    EXPECT_TRUE(game.hasSaid(texts::cannotGoFromHere));
    // The refused trip must not have interrupted the fight in the dungeon.
    EXPECT_TRUE(onHook().getIsAutoBattle());
}
