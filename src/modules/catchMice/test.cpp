/*
 * Plays the mouse hunt with a client and a server together in TestHud, and checks what the player
 * sees as well as what the server pays, mails and tallies. A test usually sets the level, begins
 * an activity, moves the player to map 103, the capital, and lets game time pass with run or
 * until. Several tests also cover other activities in the capital, which share the rules on
 * invitations, waiting quests and the joining level. The waiting times depend on the server's 60
 * seconds between waves.
 */
#include "config/ActivityRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/catchMice/CatchMiceInterface.h"
#include "modules/dup/Dup.h"
#include "modules/feast/Feast.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/task/TaskInfo.h"
#include "protocol/HeavenBoxProtocol.h"
#include "server/Deeds.h"
#include "server/Place.h"

static const std::string panel = "layLeftMid/CatchMiceTraceUI/taskView/taskLayer/";

TEST(CatchMice, NothingInvitesToTheHuntOnceAllIsPaid) {
    TestHud game;
    game.player.setLevel(60);
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.run(1);
    game.hand.tap("ActivityOpenUI/ui/goto");
    ASSERT_TRUE(game.untilOn(103, 200));
    game.run(1);
    // The hunt's panel takes the place of the quests, so the quest panel must be gone while the
    // counts are shown.
    EXPECT_FALSE(game.shows("lefttask"));
    EXPECT_EQ(game.read(panel + "tips1Txt"), "0/30");
    CatchMiceInterface::gotoCatchMiceMap();
    EXPECT_TRUE(game.hasSaid(100107));

    game.goTo(103, {620, 1330});
    // Waves are 60 seconds apart and the countdown opens in the last 10, so 70 seconds are enough
    // to meet one.
    EXPECT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::DupCDUI); }, 70));  // the next wave
    game.press("bottomright/skill/hook");
    const MiceNumbers& mice = kept<CatchMiceInfo>().numbers;
    EXPECT_TRUE(game.until([&] { return mice.dieCnt == mice.dieMaxCnt && mice.attackCnt == mice.attackMaxCnt; }, 300));
    EXPECT_EQ(game.read(panel + "tips1Txt"), "30/30" + lang(89308));
    game.run(1);
    // 65 seconds span a whole interval between waves, so a countdown would have opened if
    // isMoreToCatch still held.
    EXPECT_FALSE(game.until([] { return uiManager().isUIOpened(Screen::DupCDUI); }, 65)) << "no wave matters to him";

    // He has to leave the capital first, since no notice is wanted there anyway and the check
    // below would prove nothing. The login makes the client ask for the numbers again; without the
    // answer, hasCaughtAll would be false.
    game.goTo(104, {1000, 1000});
    game.logIn();
    game.run(1);
    EXPECT_FALSE(activities().wantsNotice(ACTIVITY_ID::CATCH_MICE1)) << "nothing there would be paid";
}

TEST(CatchMice, UnopenedBoxesComeByMailOnceTheyAreGone) {
    constexpr int textMail = 50113001, mouse = 3310601, miceBox = 3310602;
    // Covers both ways to the mail: onEnd for a player who is online, and mailIfBoxesAreGone at
    // the next entry for one who was offline.
    for (bool isThereAtTheEnd : {true, false}) {
        TestHud game;
        game.player.setLevel(60);
        game.begin(ACTIVITY_ID::CATCH_MICE1);
        game.goTo(103, {620, 1330});
        auto attack = [&game](int tid, int count) {
            for (server::Actor* one : game.player.where().place->actors()) {
                // The countdown stands last in the condition, so things of another tid don't use
                // it up.
                if (one->monster() && one->monster()->tid == tid && count-- > 0)
                    server::hurt(*one, game.player, one->data.hp);
            }
            game.run(1);
        };
        attack(mouse, 5);
        ASSERT_EQ(kept<CatchMiceInfo>().numbers.dieCnt, 5);
        attack(miceBox, 1);
        // Entering the game calls mailIfBoxesAreGone, which must hold the mail back while boxes
        // are still in the scene.
        game.logIn();
        game.run(1);
        EXPECT_TRUE(game.mailed(textMail).empty()) << "they still lie there";

        game.reachable = isThereAtTheEnd;
        if (!isThereAtTheEnd) game.server.dropAll();
        game.run(1);
        game.server.skip(7 * 3600);
        game.run(2);
        game.reachable = true;
        ASSERT_TRUE(game.until([&] { return !game.mailed(textMail).empty(); }));
        std::vector<Awards> mailed = game.mailed(textMail);
        // Five catches gave five boxes and one was opened, so 5 - 1 = 4 prizes are mailed.
        EXPECT_EQ(mailed[0].at(0).cnt, 4);
    }
}

TEST(CatchMice, AnotherPlayersBoxPaysNothing) {
    constexpr int mouse = 3310601, miceBox = 3310602, prize = 19010050;
    TestHud game;
    game.player.setLevel(60);
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.goTo(103, {620, 1330});
    server::Player& other = *game.server.create(game.server.store.account("other"), "故人", SEX_WOMAN);
    auto attackOne = [&game](int tid, server::Player& attacker) {
        for (server::Actor* one : game.player.where().place->actors()) {
            if (one->monster() && one->monster()->tid == tid) return server::hurt(*one, attacker, one->data.hp);
        }
        FAIL() << tid;
    };
    // Two catches leave two boxes: the other player's blow may use up one, and the second is there
    // for the owner. The other player has no unopened box on record, so his blow grants nothing.
    for (int i = 0; i < 2; ++i) attackOne(mouse, game.player);
    attackOne(miceBox, other);
    attackOne(miceBox, game.player);
    EXPECT_EQ(server::countItem(other, prize), 0);
    EXPECT_EQ(server::countItem(game.player, prize), 1);
}

TEST(CatchMice, TheLastMinuteAnnouncesNoWave) {
    TestHud game;
    game.player.setLevel(60);
    game.goTo(103, {1800, 1140});
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    const MiceNumbers& mice = kept<CatchMiceInfo>().numbers;
    ASSERT_TRUE(game.until([&] { return mice.overTime > 0; }, 20));
    EXPECT_NE(game.read(panel + "nextTimeTxt"), "");
    // Moves the clock to 100 seconds before the end. A wave at 60 seconds left sets nextTime 60
    // seconds later, exactly at overTime, and the panel announces a wave just if it comes before
    // the end. After the 65 seconds run below, 35 remain and the text must be empty.
    game.server.command("skip " + std::to_string(mice.overTime - gameClock().getServerTime().seconds - 100));
    game.run(65);
    EXPECT_EQ(game.read(panel + "nextTimeTxt"), "");
    EXPECT_FALSE(game.until([] { return uiManager().isUIOpened(Screen::DupCDUI); }, 30));
}

TEST(CatchMice, TheCountdownClosesWhenTheHuntEnds) {
    TestHud game;
    game.player.setLevel(60);
    game.goTo(103, {1800, 1140});
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    // The first countdown is due about 50 seconds after the start, well within the 90. It was
    // opened with isMoreToCatch as its condition, which fails as soon as the activity is over.
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::DupCDUI); }, 90));
    game.server.command("activity end");
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::DupCDUI));
}

TEST(CatchMice, ItsPanelReturnsAfterTheLastHeavenBox) {
    TestHud game;
    game.player.setLevel(60);
    game.goTo(103, {1800, 1140});
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.run(1);
    ASSERT_TRUE(game.shows(panel + "numTxt"));
    // Puts the other activity's panel in the same place by hand, which hides the mice. Once that
    // activity reports 10 and 10, the mice must come back, and not the quests.
    BattleUIInterface::addUIToLayLeftMid(HeavenBoxDefine::HEAVEN_BOX_UI_NAME);
    game.run(1);
    EXPECT_FALSE(game.shows(panel + "numTxt"));
    game.receive(SC_DROP_BOX_INFO{10, 10});
    game.run(2);
    EXPECT_TRUE(game.shows(panel + "numTxt"));
    EXPECT_FALSE(game.shows("lefttask"));
}

TEST(CatchMice, EachHuntIsExplainedOnce) {
    TestHud game(60);
    game.logIn();
    game.goTo(103, {1800, 1140});
    for (int hunt : {ACTIVITY_ID::CATCH_MICE1, ACTIVITY_ID::CATCH_MICE2}) {
        game.begin(hunt);
        game.run(2);
        EXPECT_TRUE(game.shows("guideWordTips")) << hunt;
        // The hint is shown for 5 seconds, so it has run out before the reconnect and would be
        // visible afterwards just if it were shown again.
        game.run(5);
        game.reconnect();
        game.run(2);
        EXPECT_FALSE(game.shows("guideWordTips")) << hunt;
        // With neither run open, the client resets MiceHint, which lets the second hunt show its
        // hint.
        game.server.command("activity end");
        game.run(1);
    }
}

TEST(CatchMice, GoingThereEndsAutoFightElsewhere) {
    TestHud game(60);
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.goTo(104, {1500, 900});
    // Auto fight is started on another map first, to see that the trip ends it and that it doesn't
    // resume on arrival.
    onHook().startHookByCondition();
    game.run(4);
    CatchMiceInterface::gotoCatchMiceMap();
    ASSERT_TRUE(game.untilOn(103));
    game.run(5);
    EXPECT_FALSE(onHook().getIsAutoBattle());
}

TEST(CatchMice, NoInvitationToATownWhereThePlayerIs) {
    for (const char* activity : {"activity 450", "activity 340"}) {
        for (bool isThere : {false, true}) {
            TestHud game;
            game.player.setLevel(60);
            if (isThere) game.goTo(103, {1800, 1140});
            game.run(1);
            game.server.command(activity);
            game.run(1);
            // The invitation must open exactly when the player is elsewhere, so one comparison
            // covers both cases.
            EXPECT_EQ(uiManager().isUIOpened("ActivityOpenUI"), !isThere) << activity;
        }
    }
}

// Quests normally continue after a pause.
TEST(CatchMice, QuestsWaitUntilTheTownsActivityEnds) {
    for (int activity : {450, 399}) {
        TestHud game(38);
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        game.server.command("activity " + std::to_string(activity));
        game.run(1);
        activities().go(activity);
        ASSERT_TRUE(game.untilOn(103, 60));
        // Twice the time after which quests continue by themselves: a quest that wasn't held back
        // would have led the player away by now.
        game.run(2 * TaskDefine::FREE_AUTO_TASK_TIME);
        EXPECT_EQ(master().getCurMapId(), 103) << activity;
        game.server.command("activity end");
        EXPECT_TRUE(game.until([] { return taskInfo().getDoingTaskId().has_value(); },
                               2 * TaskDefine::FREE_AUTO_TASK_TIME + 5));
    }
}

TEST(CatchMice, AfterADisconnectOnTheWayNoJumpRepeatsTheTrip) {
    constexpr int textHereAlready = 100107;
    TestHud game(60);
    game.logIn();
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.goTo(102, {1500, 1360});
    CatchMiceInterface::gotoCatchMiceMap();
    // Cuts the connection shortly after setting out, while the trip is still under way.
    game.run(1.2);
    game.reconnect();
    ASSERT_TRUE(game.untilOn(103));
    game.run(5);
    sceneProxy().playerDoJump();
    game.run(3);
    // gotoCatchMiceMap says this text when the player is already in the capital, so hearing it
    // after the jump would mean that the trip was begun a second time.
    EXPECT_FALSE(game.hasSaid(textHereAlready));
}

TEST(CatchMice, AutoFightHuntsMiceThatAreOnTheSafeSquare) {
    constexpr int capital = 103, mouse = 3310601;
    TestHud game;
    game.player.setLevel(60);
    game.begin(ACTIVITY_ID::CATCH_MICE1);
    game.run(1);
    server::Spot square = server::commonSpot(game.server, capital, {1700, 1150});
    // Mice spawn outside the safe square, so they are sent onto it, and the player is placed at
    // the same spot.
    for (server::Monster* one : square.place->monsters()) {
        if (one->tid == mouse) one->sendTo(square);
    }
    game.goTo(capital, square.at);
    ASSERT_TRUE(sceneModel().isSafeGrid(game.here()));
    game.press("bottomright/skill/hook");
    EXPECT_TRUE(game.until([] { return kept<CatchMiceInfo>().numbers.dieCnt > 0; }, 30));
}

TEST(CatchMice, APlayerWhoFinishedOneRunIsInvitedToTheNext) {
    for (auto [last, next] : {std::pair(450, 451), {341, 340}}) {
        TestHud game(60);
        game.server.command("activity " + std::to_string(last));
        game.run(1);
        // Full counts, 30 of 30 and 5 of 5, make hasCaughtAll true. The client clears them when it
        // sees that no run is open; if it misses that moment, the numbers that MiceHunt sends to
        // everyone online as it begins have to replace them.
        game.receive(SC_MOUSE_INFO{{.attackCnt = 30, .attackMaxCnt = 30, .dieCnt = 5, .dieMaxCnt = 5}});
        game.receive(SC_DROP_BOX_INFO{10, 10});
        ASSERT_FALSE(activities().wantsNotice(last));
        game.server.command("activity " + std::to_string(next));  // as if the computer had slept until then
        game.run(1);
        EXPECT_TRUE(activities().wantsNotice(next)) << next;
    }
}

TEST(CatchMice, TheTownsActivitiesPayFromTheirLevelOn) {
    constexpr int mouse = 3310601;
    constexpr int things[] = {mouse, HeavenBoxDefine::HEAVEN_BOX_TID, FeastDefine::Feast_Monster_Tid1,
                              FeastDefine::Feast_Monster_Tid2};
    for (int activity : {ACTIVITY_ID::CATCH_MICE1, ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::FEAST}) {
        TestHud game;
        game.server.command("activity " + std::to_string(activity));
        game.goTo(103, {1800, 1140});
        int from = conf::activity_all().at(activity).join_level;
        // The target is looked up again for each level, since the first blow deals its full hp and
        // may have removed it.
        for (int level : {from - 1, from}) {
            game.player.setLevel(level);
            std::vector<server::Actor*> all = game.player.where().place->actors();
            auto* one = findIf(all, [&](server::Actor* actor) {
                return actor->monster() && contains(things, actor->monster()->tid) && !actor->isDead();
            });
            ASSERT_TRUE(one) << activity;
            server::hurt(*one, game.player, one->data.hp);
            game.run(0.5);
            // The comparison with a bool asks for a tally of 0 one level too low and of exactly 1
            // at the joining level.
            EXPECT_EQ(server::tally(game.player, server::Did::join, activity).ever, level == from) << activity;
        }
    }
}
