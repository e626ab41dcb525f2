/*
 * Plays through the hall's pages, its battlefield windows and the activity notices as a player
 * would: server messages or config edits go in, simulated time passes, and the tests read texts
 * and tap controls by their paths. Where a tap should lead to an activity, a registered callback
 * only counts or notes the id, which proves the way without going there. The googletest fixture is
 * built anew for each test, so callbacks and clock shifts belong to one game. Waits slightly above
 * one second let displays that refresh once a second catch up.
 */
#include "core/ui/Helpers.h"
#include "modules/battleScene/TestHud.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/dailyplay/ui/PlayHallUI.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "protocol/CrossServerArenaProtocol.h"
#include "server/Activities.h"

namespace {

namespace Id = ACTIVITY_ID;

struct ActivityHall : testing::Test {
    // Delivers activity states the way the server does, then runs briefly so that the client has
    // handled them before the caller looks.
    void tell(std::vector<ActivityStateRecord> records) {
        game.player.send(SC_ACTIVITY_DATA{records});
        game.run(0.2);
    }
    // The wait gives the window time to open and fill its lists; row() needs the items to be
    // there.
    void open(const char* page) {
        uiManager().openUI(Screen::PlayHallUI, page);
        game.run(1.5);
    }
    // The path of a list's row; the first is 1.
    std::string row(const std::string& list, int number) {
        // Takes the item's name from the list itself, so tests depend on the position only. The
        // closing slash lets callers append a child's name. A path that leads to something other
        // than a ListView throws std::bad_cast.
        return list + "/inner/" + dynamic_cast<ListView&>(game.hand.find(list)).getItem(number)->getName() + "/";
    }
    bool says(const std::string& path, const std::string& words) {
        return game.text(path).find(words) != std::string::npos;
    }

    // The tests of locks rely on a player who starts below level 46: escorts and the battlefield's
    // button must be closed at first.
    TestHud game{40};
};

}

TEST_F(ActivityHall, DailyCellsShowCountsAndLocks) {
    int went = 0;
    // The end is 100 seconds away, or 01:40. After the 1.5 seconds in open() about 98 remain,
    // hence the check for "01:3", which leaves room for the last digit.
    DailyPlayState arena{.done = 3, .total = 10, .until = gameClock().getServerTime() + 100, .isRed = true};
    // The state is captured by reference, so the later assignment to arena reaches the cell
    // without a second add().
    dailyPlays().add(Id::ARENA, {.state = [&] { return arena; }, .go = [&] { ++went; }});
    // A page name that doesn't exist falls back to the daily page, as the next path shows.
    open("no such page");
    std::string first = row("PlayHallUI/page:daily/sysList", 1);
    EXPECT_TRUE(says(first + "cell1/desc1", "3/10"));
    EXPECT_TRUE(says(first + "cell1/desc2", "01:3"));
    game.hand.tap(first + "cell1");
    EXPECT_EQ(went, 1);

    // No until this time, so the second line of the cell has to become empty once the count is
    // full.
    arena = {.done = 10, .total = 10};
    game.run(1.1);
    EXPECT_TRUE(game.hand.find(first + "cell1/completeFlag").isShown());
    EXPECT_EQ(game.text(first + "cell1/desc2"), "");

    dailyPlays().add(Id::CONVOY1, {.state = [] { return DailyPlayState{}; }, .go = [&] { ++went; }});
    EXPECT_TRUE(says(first + "cell2/desc1", "48"));  // the level from which escorts are open
    game.hand.tap(first + "cell2");
    // Still 1: a locked cell must not run its go, although one is registered.
    EXPECT_EQ(went, 1);
}

TEST_F(ActivityHall, MultipleExperienceHasAWindowThatLeadsBack) {
    open("daily");
    game.hand.tap(row("PlayHallUI/page:daily/sysList", 4) + "cell2");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PlayHallUI));
    auto& button = dynamic_cast<Button&>(game.hand.find("GuajiHallWindowUI/page:page/btnFight"));
    // No state has arrived for the activity yet, so the window can be opened but its button can't
    // be used.
    EXPECT_EQ(button.getState(), "disable");
    tell({{Id::MULTIPLE_EXP_ONHOOK, ACTIVITY_STATE_OPEN, 99}});
    EXPECT_EQ(button.getState(), "normal");
    tell({{Id::MULTIPLE_EXP_ONHOOK, ACTIVITY_STATE_FINISH, 0}});
    EXPECT_EQ(button.getState(), "disable");
    // The hall was closed on the way in, so finding it open afterwards proves that the window
    // leads back.
    game.hand.tap("GuajiHallWindowUI/top/btnClose");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::PlayHallUI));
    game.run(1);
    game.hand.tap(row("PlayHallUI/page:daily/sysList", 4) + "cell2");
    uiManager().closeWindows();  // as a way to an item in its awards does, before the walk
    // Closing all windows at once must not bring the hall back, unlike the window's own close
    // button above.
    EXPECT_FALSE(uiManager().isUIOpened(Screen::PlayHallUI));
}

TEST_F(ActivityHall, ABattlefieldCountsDownByTheServersClock) {
    int went = 0;
    activities().add({Id::CAMP}, {.go = [&] { ++went; }});
    open("warPlay");
    std::string camp = row("PlayHallUI/page:warPlay/warlist", 1);
    // Before a state arrives, the card shows the start time instead of a countdown.
    EXPECT_EQ(game.text(camp + "wardesc3"), "13:00");
    tell({{Id::CAMP, ACTIVITY_STATE_OPEN, 630}});
    // Moves the server's clock without running the game: 630 - 300 leaves 330 seconds, and about
    // 1.3 seconds of running bring the text to 05:28 or 05:29.
    gameClock().serverTimeOffset += 300;
    game.run(1.1);
    EXPECT_TRUE(says(camp + "wardesc3", "05:2"));
    // Now the clock is far past the end. The text must stop at zero, not turn negative, and the
    // button must still work because no finish has been sent.
    gameClock().serverTimeOffset += 1000;
    game.run(1.1);
    EXPECT_EQ(game.text(camp + "wardesc3"), "00:00");
    game.hand.tap(camp + "check");
    EXPECT_EQ(went, 1);
}

TEST_F(ActivityHall, AWaitingRewardOfTheDuelsMarksTheirCardAndTheTab) {
    open("warPlay");
    std::vector<WarPlay> cards = PlayHallInfo::getWarDate();
    auto duels = std::ranges::find(cards, Id::CrossServerArena, [](const WarPlay& card) { return card.row->id; });
    // The cards' order comes from getWarDate, so the position is looked up; + 1 because row()
    // counts from 1.
    std::string card = row("PlayHallUI/page:warPlay/warlist", int(duels - cards.begin()) + 1);
    // The order matters: the second state checks that the mark goes away again after it was set.
    for (DuelRewardState state : {DuelRewardState::get, DuelRewardState::alreadyGet}) {
        game.receive(SC_CROSS_1V1_CHART_PANEL{.rewardState = state});
        bool waits = state == DuelRewardState::get;
        EXPECT_EQ(commonUI().isRed(dynamic_cast<Control&>(game.hand.find(card + "check"))), waits);
        EXPECT_EQ(commonUI().isRed(*uiManager().opened<PlayHallUI>()->tabItem("warPlay")), waits);
    }
}

TEST_F(ActivityHall, ABattlefieldsButtonSaysFromWhichLevelOn) {
    // The battlefield is opened first, so the level is the only thing left that can hold the
    // button back.
    tell({{Id::CAMP, ACTIVITY_STATE_OPEN, 630}});
    uiManager().openUI("CampWindowUI", {});
    game.run(1);
    auto& enter = dynamic_cast<Button&>(game.hand.find("CampWindowUI/page:page/bottom/btnEnter"));
    EXPECT_EQ(enter.label()->getString(), "46 级开启");
    // Exactly the required level, so this also checks that the limit itself is enough.
    game.player.set(UPDATE_LEVEL, 46);
    game.run(1);
    EXPECT_EQ(enter.label()->getString(), "前往");
}

TEST_F(ActivityHall, ACountdownRunsOverMidnightAndALostConnection) {
    auto turnClockTo = [&](int secondOfDay) {
        // Skips forward to the next time the clock shows this second of the day. Adding 86400
        // keeps the left side of % from being negative: from second 70000 to 3600 it gives 20000,
        // not -66400.
        game.server.skip((game.server.dayStart() + secondOfDay - game.server.now() + 86400) % 86400);
        game.run(1.1);
    };
    auto secondsShown = [&] {
        std::string text = game.text(row("PlayHallUI/page:warPlay/warlist", 1) + "wardesc3");
        // std::stoi stops at the colon, so "09:58" gives 9 * 60 + 58 = 598.
        return std::stoi(text) * 60 + std::stoi(text.substr(text.find(':') + 1));
    };
    auto secondsUntil = [&](std::int64_t time) { return double(time - game.server.now()); };
    game.logIn();

    // None of the stand-in server's activities lasts beyond midnight, so the test sends this one itself.
    turnClockTo(86400 - 6);
    // Both are taken shortly before midnight: end lies on the next day, and today lets the check
    // after the loop prove that the client's clock really went past midnight.
    std::int64_t end = game.server.now() + 600, today = game.server.dayStart();
    open("warPlay");
    game.server.switches.silent = true;
    game.receive(SC_ACTIVITY_DATA{{{Id::CAMP, ACTIVITY_STATE_OPEN, int(secondsUntil(end))}}});
    for (int second = 0; second < 6; ++second) {
        game.run(1);
        // The text has whole seconds and may lag by one refresh, hence the tolerance of 1.
        EXPECT_NEAR(secondsShown(), secondsUntil(end), 1);
    }
    EXPECT_GT(gameClock().getServerTime().seconds, today + 86400);
    game.server.switches.silent = false;

    // The server's clock jumps while the player is offline.
    game.begin(ACTIVITY_ID::CAMP);
    game.run(0.2);
    end = server::activityEnd(game.server, Id::CAMP);
    game.server.dropAll();
    // Leaves 900 seconds until the end, while the client is cut off and can't notice the jump.
    // After reconnecting and opening the page it must show about 890; with its old clock it would
    // be off by the whole skip.
    game.server.skip(end - game.server.now() - 900);
    game.run(8);
    open("warPlay");
    EXPECT_NEAR(secondsShown(), secondsUntil(end), 1);
}

TEST_F(ActivityHall, TheTimetableIsInTheOrderOfTheDay) {
    // Without a leading zero, "9:05" would come after "13:00" if times were compared as text. The
    // last check also wants it shown as "09:05".
    editRow(conf::time_table().at(3)).time = "9:05-10:00";
    // Restricts the activity to day 7, so the same row must have its name there and the other text
    // under day 1.
    editRow(conf::activity_all().at(Id::WORLD_BOSS1)).activity_type = {7};
    open("timetable");
    std::string list = "PlayHallUI/page:timetable/listView";
    EXPECT_EQ(game.text(row(list, 1) + "day7/act"), "世界首领");
    EXPECT_EQ(game.text(row(list, 1) + "day1/act"), lang(100071));
    EXPECT_EQ(game.text(row(list, 10) + "timeTxt"), "09:05");
}

TEST_F(ActivityHall, NoticesStackAndLeadToTheirActivities) {
    int went = 0;
    for (int id : {Id::EXAM, Id::MAZE1, Id::FEAST}) activities().add({id}, {.go = [&went, id] { went = id; }});
    constexpr auto OPEN = ACTIVITY_STATE_OPEN;
    // MAZE1 is reported twice but must be stacked once. The finish then removes FEAST, close
    // removes MAZE1, and goto finds EXAM; a second MAZE1 would be in its way.
    for (int id : {Id::EXAM, Id::MAZE1, Id::FEAST, Id::MAZE1}) tell({{id, OPEN, 99}});
    EXPECT_TRUE(says("ActivityOpenUI/ui/txttitle", "望月宴"));
    tell({{Id::FEAST, ACTIVITY_STATE_FINISH, 0}});
    game.hand.tap("ActivityOpenUI/ui/close");
    game.hand.tap("ActivityOpenUI/ui/goto");
    EXPECT_EQ(went, Id::EXAM);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityOpenUI));
}

TEST_F(ActivityHall, NoNoticeForAnActivityThatWasOpenedFromTheHall) {
    constexpr auto OPEN = ACTIVITY_STATE_OPEN;
    activities().add({Id::HEAVENBOX2, Id::MULTIPLE_EXP_ONHOOK}, {.go = [] {}});
    dailyPlays().add(Id::HEAVENBOX, {.state = [] { return DailyPlayState{}; }, .go = [] {}});
    tell({{Id::HEAVENBOX2, OPEN, 99}});
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ActivityOpenUI));
    open("daily");
    // The notice is for HEAVENBOX2 but the cell is HEAVENBOX: they are one activity at different
    // hours, so using the cell must settle the notice too.
    game.hand.tap(row("PlayHallUI/page:daily/sysList", 4) + "cell1");
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityOpenUI));

    game.hand.tap(row("PlayHallUI/page:daily/sysList", 4) + "cell2");
    tell({{Id::MULTIPLE_EXP_ONHOOK, OPEN, 99}});
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ActivityOpenUI));  // although the activity's own window is open
    // Only going on to the activity settles this notice; having its window open was not enough.
    game.hand.tap("GuajiHallWindowUI/page:page/btnFight");
    game.run(0.5);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityOpenUI));
}

TEST_F(ActivityHall, ANoticeWaitsUntilThePlayerHasLeftADungeon) {
    activities().add({Id::EXAM}, {.go = [] {}});
    server::Play& dungeon = game.server.begin<server::Play>();
    server::travel(game.player, dungeon.spot(3001, "entry"));
    game.run(2);
    tell({{Id::EXAM, ACTIVITY_STATE_OPEN, 99}});
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityOpenUI));
    server::goHome(game.player);
    game.run(2);
    // No second message was sent, so the notice must have been kept back in the dungeon, not
    // dropped.
    EXPECT_TRUE(uiManager().isUIOpened(Screen::ActivityOpenUI));
}
