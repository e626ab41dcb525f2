/*
 * Drives dungeon runs through the client's own screens and checks both sides: what the panels,
 * windows and messages show, and what the player's bag, tallies and session hold on the server. A
 * typical test builds a TestDup, enters by a tap, a request or game.enter, ends the run by kills,
 * death or timeout, and then follows the result screen outside. Steps depend on game time, so run
 * and the until calls must let messages and screens arrive before a check. An ASSERT guards the
 * steps that make no sense without it, while an EXPECT lets the test go on. Clock arithmetic
 * counts from a start at 10:00.
 */
#include "core/dialogs/TipsUI.h"
#include "modules/dup/TestDup.h"
#include "modules/guide/GuideInterface.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"
#include "modules/task/Task.h"
#include "server/Deeds.h"

using namespace server;

// The pills serve as the measure of payment: a run of story pays one mountPill and a run of
// lastStory three bladePills, doubled in the double hours. The tests compare bag counts before and
// after.
static constexpr int story = 3001, lastStory = 3003, mountPill = 7120001, bladePill = 7130001;
static const std::string storyPage = "DupUI/page:DupStoryUI/";

// Reads the state from the list behind the story page. The result of find is dereferenced
// directly, so the list must have arrived and must contain dupId.
static DupState stateOf(int dupId) {
    return std::ranges::find(dupInfo().storyDupInfo->dupList, dupId, &StoryDup::dupId)->state;
}

TEST(Dup, TheWarningOfABossDoesNotCoverAWindow) {
    TestHud game;
    uiManager().openUI("ShopUI", {});
    // The shop is opened first, so the warning has a window it could cover. The shop must still be
    // on top afterwards.
    uiManager().openUI(Screen::DupWarningUI);
    EXPECT_TRUE(uiManager().isUIOnTopByName("ShopUI"));
}

TEST(Dup, AStoryDungeonIsFoughtFromItsPageAndPaysOnce) {
    TestDup game(75);
    std::int64_t pills = countItem(game.player, bladePill);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    // The third entry of the list is lastStory, the dungeon whose payment and tally are checked
    // below.
    game.hand.tap(storyPage + "dupList/inner/item3/fight");
    ASSERT_TRUE(game.untilShown("DupTraceUI/tracePanel/killList"));
    EXPECT_EQ(game.text("DupTraceUI/tracePanel/killList/inner/item1/num"), "×6");  // before the player's first hit
    game.run(1.1);
    EXPECT_EQ(game.text("DupTraceUI/tracePanel/titlegroup/title"), "九歌祭坛");
    EXPECT_TRUE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));

    game.killAll();
    EXPECT_TRUE(game.hand.find("DupTraceUI/tracePanel/killList/inner/item3/alreadyKill").isVisible());
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    // Showing the result pays nothing yet. The pills arrive only once the award is claimed, so the
    // count must still be the old one here.
    EXPECT_EQ(countItem(game.player, bladePill), pills);
    game.hand.tap("DupSuccessUI/exitGroup/exit");
    // The second tap and the message sent from outside repeat the claim. Three attempts must add
    // three pills in total, not nine, and count as one pass.
    game.hand.tap("DupSuccessUI/exitGroup/exit");
    ASSERT_TRUE(game.untilOutside());
    network().sendMsg(CS_DUP_GET_RESULT_AWARD{lastStory, 1});
    game.run(0.5);

    EXPECT_EQ(countItem(game.player, bladePill), pills + 3);
    EXPECT_EQ(tally(game.player, Did::passDup, lastStory).ever, 1);
    EXPECT_FALSE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));
    EXPECT_TRUE(game.hand.find(storyPage + "dupList/inner/item3/passed").isShown());
    EXPECT_TRUE(game.hand.find("BattleUI/topright/activity/multiCopy/multiDup/staminaFullEffect").isShown());
    // With the day's run used up, a further request must be refused with a message.
    Dup::RequsetJoinDup(lastStory);
    game.run(0.2);
    EXPECT_TRUE(game.hasSaid(70349));
}

TEST(Dup, ARunBegunInTheDoubleHoursPaysDoubleAfterTheirEnd) {
    TestDup game(75);
    // From 10:00 this leads to 23:59:30. The run begins inside the double hours, and the 60
    // seconds skipped after entering carry it past midnight before the last kill.
    game.server.skip(14 * 3600 - 30);  // the double hours end at midnight
    game.run(0.5);
    std::int64_t pills = countItem(game.player, bladePill);
    game.enter(lastStory);
    game.server.skip(60);
    game.killAll();
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    game.hand.tap("DupSuccessUI/exitGroup/exit");
    ASSERT_TRUE(game.untilOutside());
    // Twice the usual three pills: the rate is fixed by the time of entry, not by the time of the
    // kill or the claim.
    EXPECT_EQ(countItem(game.player, bladePill), pills + 6);
}

TEST(Dup, ANewLevelOpensItsDungeonOnThePageToo) {
    TestDup game(69);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    // Level 69 is just too low for the third dungeon. The number of runs is remembered because the
    // new dungeon must add exactly one to it.
    int before = dupInfo().storyTimes;
    EXPECT_FALSE(game.hand.find(storyPage + "dupList/inner/item3/fight").isShown());
    game.player.gainExp(5 * game.player.data.maxExp, 0);  // several levels at once
    game.run(0.5);
    ASSERT_GT(game.player.data.level, 70);
    // The page was opened before the level rose and isn't reopened, so the button can only appear
    // if the open page refreshes itself.
    EXPECT_TRUE(game.hand.find(storyPage + "dupList/inner/item3/fight").isShown());
    EXPECT_EQ(dupInfo().storyTimes, before + 1);
}

TEST(Dup, TheResultComparesThePowerForTheNextWaveIfThereIsOne) {
    TestDup game;
    // The waves are the entries of mission_list, so its size is the number of the last wave, after
    // which there is no next one to compare with.
    const int lastWave = int(conf::duplicate().at(DupDefine::EXP_DUP_ID).mission_list.size());
    for (int wave : {1, lastWave}) {
        Dup::showDupSuccessUI(
            {DupResult::Mode::wipe, DupType::EXP, DupDefine::EXP_DUP_ID, {{{{EXP_ITEM_TID, 100}}}}, wave});
        ASSERT_TRUE(game.untilShown("DupSuccessUI/EXP"));
        game.run(1);
        bool comparesPower =
            game.hand.find("DupSuccessUI/fight1").isShown() || game.hand.find("DupSuccessUI/fight2").isShown();
        EXPECT_EQ(comparesPower, wave < lastWave);
        // The result is closed before the second pass. Otherwise untilShown could be satisfied by
        // the screen of the first wave.
        uiManager().closeUI(Screen::DupSuccessUI);
        game.run(0.5);
    }
}

TEST(Dup, EnteringClosesAllWindows) {
    TestDup game(75);
    Dup::ShowDupByType(DupType::STORY);
    // Two windows are open at the time of the request, so the test covers the dungeon page itself
    // as well as a window unrelated to it.
    uiManager().openUI(Screen::MountUI, "");
    Dup::RequsetJoinDup(lastStory);
    ASSERT_TRUE(game.untilShown("DupTraceUI/tracePanel/killList"));
    EXPECT_FALSE(game.isOpen(Screen::DupUI) || game.isOpen(Screen::MountUI));
}

TEST(Dup, TheLobbyOpensBehindTheRecharge) {
    TestDup game(75);
    game.enter(story);
    // The recharge window is opened inside the dungeon, before leaving. The lobby that opens on
    // the way out must then go beneath it instead of taking the top.
    master().openRechargeUI();
    network().sendMsg(CS_DUP_EXIT{});
    ASSERT_TRUE(game.untilOutside());
    game.run(1);
    EXPECT_TRUE(uiManager().isUIOpened(Screen::DupUI));
    EXPECT_TRUE(uiManager().isUIOnTopByName("RechargeUI"));
}

TEST(Dup, ASweepPaysForPassedDungeonsOnceADay) {
    TestDup game;
    std::int64_t pills = countItem(game.player, mountPill);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    game.hand.tap(storyPage + "sweep");
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    ASSERT_TRUE(game.until([&] { return !game.isOpen(Screen::DupSuccessUI); }));  // the countdown claims the awards
    game.run(0.2);
    EXPECT_EQ(countItem(game.player, mountPill), pills + 1);
    // The sweep marks story as passed, just as a fought run would, but leaves a dungeon that is
    // still locked untouched.
    EXPECT_EQ(stateOf(story), DupState::passed);
    EXPECT_EQ(stateOf(lastStory), DupState::locked);
    game.hand.tap(storyPage + "sweep");
    // A second sweep on the same day finds nothing left to pay and only shows a message.
    EXPECT_TRUE(game.hasSaid(10300));

    // 86400 seconds are one day, after which the passed dungeon must be open again.
    game.server.command("skip 86400");
    game.run(1.5);
    EXPECT_EQ(stateOf(story), DupState::open);
}

TEST(Dup, InTheDoubleHoursTheSweepsListShowsWhatItPays) {
    TestDup game;
    game.server.skip(3 * 3600);  // 13:00
    game.run(0.5);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    // The list announces two pills where it shows one outside the double hours. The sweep below
    // must pay the same number, so that display and payment agree.
    EXPECT_EQ(std::ranges::find(dupInfo().storyDupInfo->award, mountPill, &Award::itemTId)->cnt, 2);
    std::int64_t pills = countItem(game.player, mountPill);
    game.hand.tap(storyPage + "sweep");
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    game.hand.tap("DupSuccessUI/exitGroup/exit");
    game.run(0.5);
    EXPECT_EQ(countItem(game.player, mountPill), pills + 2);
}

TEST(Dup, TheOpenStoryPageFollowsTheBeginningOfTheDoubleHours) {
    TestDup game;
    game.server.skip(2 * 3600 - 3);  // 11:59:57
    game.run(0.5);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    auto pills = [] { return std::ranges::find(dupInfo().storyDupInfo->award, mountPill, &Award::itemTId)->cnt; };
    // About a second has gone by since 11:59:57, so it is still before noon and the single amount
    // is expected.
    ASSERT_EQ(pills(), 1);
    // Four seconds carry the clock past 12:00 with the page left open. Its award list must be
    // renewed without another call of ShowDupByType.
    game.run(4);
    EXPECT_EQ(pills(), 2);
}

TEST(Dup, ASweepIsPaidIfAChangeOfMapClosesItsResult) {
    TestDup game;
    std::int64_t pills = countItem(game.player, mountPill);
    Dup::ShowDupByType(DupType::STORY);
    game.run(0.5);
    game.hand.tap(storyPage + "sweep");
    ASSERT_TRUE(game.untilShown("DupSuccessUI/exitGroup"));
    // The map changes while the result is still open and unclaimed. Its closing must claim the
    // award as the exit button would.
    game.server.command("go 103");
    EXPECT_TRUE(game.until([&] { return countItem(game.player, mountPill) == pills + 1; }));
    EXPECT_FALSE(game.isOpen(Screen::DupSuccessUI));
}

TEST(Dup, ADefeatIsShownOnceAndItsAdviceLeadsOutside) {
    TestDup game;
    game.enter(story);
    // Opens the question whether to leave, so that the defeat has a window to clear away.
    game.hand.tap("DupTraceUI/exit");
    game.server.command("skip 200");  // the time runs out as the player dies
    game.server.command("die");
    ASSERT_TRUE(game.untilOpen(Screen::DupFailUI));
    EXPECT_FALSE(game.isOpen(Screen::TipsUI)) << "the question whether to leave must be gone";
    game.run(0.5);
    // The first advice leads to the mount screen, which can only stay open once the player is
    // outside. Hence the wait, and the check that the defeat screen doesn't come back there.
    game.hand.tap("DupFailUI/itemList/inner/item1");
    ASSERT_TRUE(game.untilOutside());
    game.run(0.5);
    EXPECT_EQ(uiManager().getTopUIName(), "MountUI");
    EXPECT_FALSE(game.isOpen(Screen::DupFailUI));
    EXPECT_FALSE(game.player.isDead());
    // A lost run doesn't use up the dungeon: it stays open for another attempt.
    EXPECT_EQ(stateOf(story), DupState::open);
}

TEST(Dup, AnAdviceThatIsFollowedAtHomeOpensItsScreenOnce) {
    TestDup game;
    game.logIn();
    game.enter(story);
    game.server.switches.blackout = 8;
    game.run(0.5);
    game.server.command("die");
    ASSERT_TRUE(game.untilOpen(Screen::DupFailUI));
    // The defeat screen is open although the client is no longer in a dungeon scene. That is the
    // case under test: there is nothing to leave, so the advice must open its screen at once.
    ASSERT_FALSE(Dup::CheckInDupScene());
    game.run(0.5);
    game.hand.tap("DupFailUI/itemList/inner/item1");
    ASSERT_TRUE(game.isOpen(Screen::MountUI));
    uiManager().closeWindows();
    constexpr int nextMap = 102;
    // If the advice were still remembered for the next arrival on a map, this change would open
    // the mount screen a second time.
    game.goTo(nextMap, {1500, 900});
    game.run(1);
    EXPECT_FALSE(game.isOpen(Screen::MountUI));
}

TEST(Dup, ADefeatDoesNotSuggestWhatIsAtItsMaximum) {
    TestDup game;
    // With the mount line at its last step there is nothing left to improve, so the first
    // suggestion must be a different one from the mount screen that the other defeats lead to.
    server::setLineStep(game.player, TYPE_ZQ, MountDefine::kindOf(TYPE_ZQ).lastStep());
    game.enter(story);
    game.server.command("die");
    ASSERT_TRUE(game.untilOpen(Screen::DupFailUI));
    EXPECT_EQ(game.text("DupFailUI/itemList/inner/item1/name"), "装备强化");
}

TEST(Dup, ADefeatFirstSuggestsWhatThePlayerHasMaterialFor) {
    TestDup game;
    // Ten pieces of the material for TYPE_FQ must move its advice to the first place, ahead of the
    // usual order.
    server::giveItem(game.player, MountDefine::kindOf(TYPE_FQ).finerTId(), 10, BagSource::OTHER);
    game.enter(story);
    game.server.command("die");
    ASSERT_TRUE(game.untilOpen(Screen::DupFailUI));
    EXPECT_EQ(game.text("DupFailUI/itemList/inner/item1/name"), "法宝进阶");
}

// In the first chapters the story continues automatically.
TEST(Dup, ADefeatInTheStoryKeepsTheSuggestedScreenOpen) {
    for (int level : {9, 21, 40}) {
        SCOPED_TRACE(level);
        TestDup game(level);
        GuideInterface::continueRunTask();
        // The story may carry the player into its dungeon by itself within five seconds. If it
        // doesn't, the test enters the one that is the goal of the current main task.
        if (!game.until([] { return Dup::CheckInDupScene(); }, 5)) {
            game.enter(conf::task().at(taskInfo().getMainTaskId().value()).goal_target);
        }
        ASSERT_TRUE(game.untilInside());
        game.run(0.5);
        game.server.command("die");
        ASSERT_TRUE(game.untilOpen(Screen::DupFailUI));
        game.run(0.5);
        game.hand.tap("DupFailUI/itemList/inner/item1");
        ASSERT_TRUE(game.untilOutside());
        game.run(1);
        // Which screen is advised may differ by level, so its name is read instead of assumed. For
        // five more seconds the story must neither cover it nor take the player back into a
        // dungeon.
        std::string advised = uiManager().getTopUIName();
        game.run(5);
        EXPECT_FALSE(Dup::CheckInDupScene());
        EXPECT_EQ(uiManager().getTopUIName(), advised);
    }
}

TEST(Dup, ATimeoutWarnsThePlayerAndEndsTheRun) {
    TestDup game;
    game.enter(story);
    game.player.currentPlay()->fighting = false;
    // Leaves the run so little time that the countdown banner appears, which the trace panel shows
    // in the last ten seconds. Twelve seconds are then enough for the run to fail.
    game.server.command("skip 172");
    ASSERT_TRUE(game.untilOpen(Screen::DupCDUI));
    ASSERT_TRUE(game.untilOpen(Screen::DupFailUI, 12));
    EXPECT_FALSE(game.isOpen(Screen::DupCDUI));
    EXPECT_TRUE(game.untilOutside());
}

TEST(Dup, LeavingBeforeTheResultStillPays) {
    TestDup game;
    std::int64_t pills = countItem(game.player, mountPill);
    game.enter(story);
    game.killAll();
    // Leaves after the last kill but before the result has opened. The award must arrive all the
    // same, and the result must not open late, outside the dungeon.
    game.hand.tap("DupTraceUI/exit");
    game.confirm();
    ASSERT_TRUE(game.untilOutside());
    game.run(2.5);
    EXPECT_FALSE(game.isOpen(Screen::DupSuccessUI));
    EXPECT_EQ(countItem(game.player, mountPill), pills + 1);
}

TEST(Dup, AResultClosesIfTheNextFloorDoesNotCome) {
    TestDup game(32);
    game.enter(DupDefine::StressDupBeginDupId);
    game.killAll();
    ASSERT_TRUE(game.untilShown("DupSuccessUI/continueGroup"));
    // Set before the tap, so that the request for the next floor stays without an answer. The
    // result must then close within six seconds and give the exit button back to the player.
    game.server.switches.silent = true;
    game.hand.tap("DupSuccessUI/continueGroup/right");
    EXPECT_TRUE(game.until([&] { return !game.isOpen(Screen::DupSuccessUI); }, 6));
    EXPECT_TRUE(game.hand.find("DupTraceUI/exit").isShown());
}

TEST(Dup, TutorialsEndAutomaticallyAndOpenNoLobby) {
    for (int dupId : {DupDefine::GuideSkill3Dup, DupDefine::GuideXPDup}) {
        TestDup game;
        game.enter(dupId);
        game.killAll();
        // Nothing is tapped between the last kill and this wait: a tutorial has to lead outside by
        // itself and still count as passed.
        ASSERT_TRUE(game.untilOutside());
        game.run(0.5);
        EXPECT_EQ(tally(game.player, Did::passDup, dupId).ever, 1);
        for (const char* screen : {"DupUI", "DupSuccessUI", "DupTraceUI"}) EXPECT_FALSE(game.isOpen(screen)) << screen;
    }
}

TEST(Dup, AReconnectLeadsToTheRunOrHomeIfItHasEnded) {
    TestDup game;
    game.logIn();
    game.enter(story);
    game.server.command("slay");
    // Besides a kill, the run now has an open question. Both must be there after the reconnect.
    game.hand.tap("DupTraceUI/exit");
    game.run(0.3);
    game.reconnect();
    game.run(1.5);
    EXPECT_EQ(Dup::getDupId(), story);
    EXPECT_TRUE(game.hand.find("DupTraceUI/tracePanel/killList/inner/item1/alreadyKill").isVisible());
    EXPECT_TRUE(game.isOpen(Screen::TipsUI));  // the question whether to leave

    game.server.dropAll();
    // The run is ended only after the session is gone, so the client can't be told at that moment.
    // It has to learn it on its return.
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    game.player.currentPlay()->end();
    ASSERT_TRUE(game.untilOutside());
    game.run(0.5);
    // The trace panel, the open question and the hidden task area belong to the lost run, so all
    // three must be undone.
    EXPECT_FALSE(game.isOpen(Screen::DupTraceUI) || game.isOpen(Screen::TipsUI));
    EXPECT_FALSE(BattleUIInterface::isHidden(BattleUIInterface::Area::task));
    EXPECT_TRUE(game.untilOpen(Screen::DupFailUI)) << "he isn't told that the run is lost";
}

TEST(Dup, AfterAReconnectThePanelShowsTheCurrentFloor) {
    constexpr int firstFloor = 10001;
    TestDup game;
    game.logIn();
    game.enter(firstFloor);
    game.killAll();
    ASSERT_TRUE(game.untilShown("DupSuccessUI/continueGroup"));
    // Keeps the client from returning until the server has moved the player to the second floor. A
    // reconnect before that would find the old floor and prove nothing.
    game.reachable = false;
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.player.session; }));
    server::enterDup(game.player, firstFloor + 1);
    game.reachable = true;
    ASSERT_TRUE(game.until([&] { return game.player.session; }, 30));
    game.run(2);
    EXPECT_EQ(game.text("DupTraceUI/tracePanel/titlegroup/title"), conf::duplicate().at(firstFloor + 1).name);
}

TEST(Dup, RefusalsShowAMessageAndThePlayerStays) {
    TestDup game;
    const std::pair<int, int> refusals[] = {
        {lastStory, 70341}, {4001, 132062}, {77, 70342}, {6001, 70347}, {6100, 132407}};
    for (auto [dupId, text] : refusals) {
        Dup::RequsetJoinDup(dupId, true);
        game.run(0.2);
        EXPECT_TRUE(game.hasSaid(text)) << dupId;
        EXPECT_EQ(Dup::getDupId(), 0);
    }
    game.player.send(SC_DUP_ENTER_COUNTDOWN{6001, 3});  // the team starts without the player
    game.run(5);
    EXPECT_EQ(Dup::getDupId(), 0);
    game.enter(story);
    EXPECT_FALSE(dupInfo().isGuideDup);  // only the refused requests were guided
    Dup::ShowDupByType(DupType::STORY);
    EXPECT_TRUE(game.hasSaid(10598));
    game.run(5);
    // The same message is expected once more below, so the first one has to be gone, or the second
    // check would pass without a new refusal.
    ASSERT_FALSE(game.hasSaid(10598));
    game.player.ask(CS_DUP_EXP_RESET{});
    game.run(0.2);
    EXPECT_TRUE(game.hasSaid(10598));
}
