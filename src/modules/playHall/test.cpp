/*
 * Drives the activity logic through a test client: packets or server commands announce states, the
 * clock or run() moves time on, and the tests check what the player would get. The
 * ScheduledActivities tests use a bare client and replace the way to each activity with a handler
 * that only records its id. The tests with a TestHud also have windows, maps and the card; they
 * wait with until() or run(), since a card may come up some time after its packet.
 */
#include "config/LanguageRow.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/CrossServerArena/CrossServerArena.h"
#include "modules/battleScene/TestHud.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/dup/Dup.h"
#include "modules/exploration/Exploration.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/playHall/ui/ActivityOpenUI.h"
#include "modules/union/Union.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/control/OnHookController.h"

#include <regex>

namespace {

namespace Id = ACTIVITY_ID;
constexpr auto READY = ACTIVITY_STATE_READY, OPEN = ACTIVITY_STATE_OPEN, FINISH = ACTIVITY_STATE_FINISH;

struct ScheduledActivities : testing::Test {
    // The handlers hold a pointer to the fixture and a reference to their table row, and may run
    // only while both exist.
    ScheduledActivities() {
        for (const ActivityRow& row : conf::activity_all().rows()) {
            activities().add({row.id}, {.go = [this, &row] { went = row.id; }});
        }
    }
    void tell(std::vector<ActivityStateRecord> records) { game.receive(SC_ACTIVITY_DATA{records}); }
    // Moves the clock within the current day, forwards or back: 12:49 is (12 * 60 + 49) * 60 =
    // 46140 seconds after midnight.
    void setClock(int hour, int minute) {
        ServerTime now = gameClock().getServerTime();
        gameClock().serverTimeOffset += Time::getZoreTime(now) + (hour * 60 + minute) * 60 - now;
    }
    // 0 stands for an empty banner, since the default record's id is 0.
    int advertised(bool preferFirst) {
        return hall.getRunningActivity(preferFirst).value_or(RunningActivityRecord{}).activityId;
    }

    // Must stay before hall: members are initialised in this order, and playHallInfo() is to be
    // called with the client already there.
    TestClient game;
    PlayHallInfo& hall = playHallInfo();
    int went = 0;
};

}

TEST_F(ScheduledActivities, StatesFollowTheServer) {
    EXPECT_FALSE(PlayHall::checkActivityOpen(Id::EXAM));
    tell({{Id::EXAM, READY, 600}, {9999, OPEN, 5}});
    EXPECT_TRUE(PlayHall::checkActivityOpen(Id::EXAM));
    EXPECT_FALSE(hall.hasBegun(Id::EXAM));
    EXPECT_FALSE(PlayHall::checkActivityOpen(9999));

    PlayHall::jumpToFunc(Id::EXAM);
    EXPECT_EQ(went, Id::EXAM);
    tell({{Id::EXAM, OPEN, 900}});
    // The end brings 5 seconds of its own, which must not replace the 900 of the opening before
    // it.
    tell({{Id::EXAM, FINISH, 5}});
    EXPECT_EQ(hall.getTime(Id::EXAM), gameClock().getServerTime() + 900);

    FuncOpen::notifyFuncStateChange(CAMP, false);
    PlayHall::jumpToFunc(Id::CAMP);
    EXPECT_EQ(went, Id::EXAM);
    EXPECT_EQ(game.said(), list(FuncOpen::getOpenCondition(CAMP)));
}

TEST_F(ScheduledActivities, OneActivityIsAdvertised) {
    activities().add({Id::MAZE1, Id::MAZE2}, {.go = [] {}, .mayAdvertise = [] { return false; }});
    EXPECT_EQ(advertised(false), 0);
    // TREASURE and CATCH_MICE2 get the same 9000 seconds, so their times alone can't decide
    // between them below.
    tell({{Id::WORLD_BOSS2, OPEN, 50}, {Id::TREASURE, OPEN, 9000}, {Id::CATCH_MICE2, READY, 9000}});
    EXPECT_EQ(advertised(false), Id::WORLD_BOSS2);
    EXPECT_EQ(hall.getRunningActivity(false)->iconPath, "playhallicon_305");
    // WORLD_BOSS2's 50 seconds are now over without a FINISH from the server; the clock alone must
    // take it off the banner.
    gameClock().serverTimeOffset += 50;
    EXPECT_EQ(advertised(false), Id::CATCH_MICE2);
    tell({{Id::WORLD_BOSS2, FINISH, 0}});
    EXPECT_EQ(advertised(true), Id::TREASURE);  // not CATCH_MICE2, which isn't open yet

    // EXAM changes in 100 seconds and CONVOY1 in 500, so getFirstActivityCanShow() picks EXAM.
    // With preferFirst there is no second choice, and the banner stays empty.
    tell({{Id::CONVOY1, OPEN, 500}, {Id::EXAM, OPEN, 100}});
    EXPECT_EQ(advertised(false), Id::CONVOY1);
    EXPECT_EQ(advertised(true), 0);  // the next to change is the quiz, which is never advertised
}

TEST_F(ScheduledActivities, TheTimetableShowsTheNextStart) {
    // The rows sit on both edges of readiness: it holds from 12:50 and still at 13:00, when the
    // next start is already another activity, but no longer at 13:01.
    const struct {
        int hour, minute, next;
        bool campIsReady;
    } cases[] = {{12, 49, Id::CAMP, false},
                 {12, 50, Id::CAMP, true},
                 {13, 0, Id::CATCH_MICE2, true},
                 {13, 1, Id::CATCH_MICE2, false},
                 {22, 30, Id::WORLD_BOSS1, false}};
    for (auto [hour, minute, next, campIsReady] : cases) {
        setClock(hour, minute);
        EXPECT_EQ(hall.getNearestUnOpenActivity()->funcId, next) << hour << ":" << minute;
        EXPECT_EQ(hall.getWarDate().front().ready, campIsReady) << hour << ":" << minute;
    }
}

TEST_F(ScheduledActivities, NoticesWaitForTheMainScreenUntilTheirActivityEnds) {
    // CONVOY1 refuses a notice through wantsNotice, and the quiz counts as announced today, so
    // neither may be among the waiting notices.
    activities().add({Id::CONVOY1}, {.go = [] {}, .wantsNotice = [] { return false; }});
    PlayHallInfo::recordActivityOpenShow(Id::EXAM);
    tell(
        {{Id::CONVOY1, OPEN, 9}, {Id::CAMP, OPEN, 9}, {Id::EXAM, OPEN, 9}, {Id::ARENA, OPEN, 9}, {Id::FEAST, OPEN, 9}});
    tell({{Id::CAMP, OPEN, 9}, {Id::MAZE1, READY, 9}});
    EXPECT_EQ(kept<Openings>().getActivityOpenData(), list(Id::CAMP, Id::FEAST)) << "the latest opening first";
    // A day later the quiz's record no longer counts, so its notice may wait again, while the end
    // of CAMP removes CAMP's.
    gameClock().serverTimeOffset += 86400;
    tell({{Id::CAMP, FINISH, 0}, {Id::EXAM, OPEN, 9}});
    EXPECT_EQ(kept<Openings>().getActivityOpenData(), list(Id::EXAM, Id::FEAST));
}

// Opens the level window only if it isn't open yet. On the second call, bringing it to the front
// is left to ShowDupByType(), which is what the test below checks.
static void openAdvanceLevels() {
    ScreenName<void(DupType)> levels = Screen::DupAdvanceLevelUI;
    if (!uiManager().isUIOpened(levels)) uiManager().openUI(levels, DupType::ADVANCEzhanji);
    Dup::ShowDupByType(DupType::ADVANCE);
}

TEST(PlayHall, AWindowBehindAnotherComesToTheFront) {
    TestHud game(60);
    const std::pair<std::string, Call<void()>> windows[] = {
        {"PlayHallUI", [] { PlayHall::OpenPlayHall(); }},
        {"BossHallUI", [] { BossHallInterface::openBossHallUI(); }},
        {"RechargeUI", [] { master().openRechargeUI(); }},
        {"CrossServerArenaWindowUI", CrossServerArena::openWindow},
        {"ExplorationBattleUI", Exploration::openExplorationBattleUI},
        {"UnionUI", [] { Union::openUnionUI("battle"); }},
        {"DupUI", [] { Dup::ShowDupByType(DupType::ADVANCE); }},
        {"DupAdvanceLevelUI", openAdvanceLevels},
    };
    for (const auto& [window, open] : windows) {
        open();
        ASSERT_TRUE(game.until([&] { return uiManager().isUIOpened(window); }, 3)) << window;
        uiManager().openUI("ShopUI", {});
        game.run(0.5);
        open();
        EXPECT_TRUE(uiManager().isUIOnTopByName(window));
        uiManager().closeWindows();
    }
}

// The check comes right after go(), with no run() between, so the windows must close within the
// call.
TEST(PlayHall, SettingOutForAnActivityClosesAllWindows) {
    TestHud game(60);
    game.goTo(104, {1500, 900});
    for (int activity : {Id::CATCH_MICE1, Id::FEAST}) {
        game.server.command("activity " + std::to_string(activity));
        game.run(1);
        uiManager().openUI("EquipUI", {});
        PlayHall::OpenPlayHall();
        activities().go(activity);
        EXPECT_FALSE(uiManager().isInAWindow()) << activity;
    }
}

// The reported battle holds the card back while its activity opens and ends. If onShow() is still
// called once there is peace, it finds a state other than OPEN and the card closes itself.
TEST(ActivityCard, DoesNotComeAfterItsActivityHasEnded) {
    TestHud game(60);
    bool isPeace = false;
    popUps().fight = [&isPeace] { return isPeace ? Fight::none : Fight::battle; };
    auto tell = [&](ActivityState state) { game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, state, 900}}}); };
    tell(OPEN);
    game.run(2);
    tell(FINISH);
    isPeace = true;
    EXPECT_FALSE(game.until([] { return uiManager().isUIOpened(Screen::ActivityOpenUI); }, 5));
}

// refreshUI() drops an activity only on FINISH, so a change from OPEN to READY must also count as
// an end for the card.
TEST(ActivityCard, ClosesOnceItsActivityPreparesForTheNextOpening) {
    TestHud game(60);
    game.logIn();
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    ASSERT_TRUE(game.until(isUp, 10));
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, ACTIVITY_STATE_READY, 540}}});
    EXPECT_FALSE(isUp());
}

// Each login sends the open activities again.
TEST(ActivityCard, AClosedCardDoesNotReturnBeforeTheNextOpening) {
    TestHud game(60);
    game.logIn();
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    auto comes = [&] { return game.until(isUp, 10); };
    // In the first round the player taps the card away, in the second he lets it run out; either
    // way the notice must count as seen after the reconnect. Tapping repeats because closing one
    // activity can bring up the next in the card's list.
    for (bool heClosesIt : {true, false}) {
        game.begin(ACTIVITY_ID::CONVOY2);
        ASSERT_TRUE(comes());
        game.run(1);
        while (heClosesIt && isUp()) game.hand.run("tap ActivityOpenUI/ui/close; wait 1");
        ASSERT_TRUE(game.until([&] { return !isUp(); }, 120));
        game.reconnect();
        EXPECT_FALSE(comes());
        game.server.command("activity end");
        game.run(1);
    }
    game.begin(ACTIVITY_ID::CONVOY2);
    ASSERT_TRUE(comes());
    while (isUp()) game.hand.run("wait 1; tap ActivityOpenUI/ui/close; wait 1");
    game.server.command("activity end");
    game.run(1);
    game.begin(ACTIVITY_ID::CONVOY2);
    EXPECT_TRUE(comes());
}

TEST(ActivityCard, ComesAfterALoginForWhatAlreadyRuns) {
    for (int activity : {Id::CAMP, Id::GUILD_WAR}) {
        TestHud game(60);
        game.begin(activity);
        game.returnToTitle();
        game.logIn();
        // Looks in the card's whole list, not just at the activity shown, as others may have
        // opened later.
        auto isUp = [activity] {
            auto* card = uiManager().opened<ActivityOpenUI>();
            return card && contains(card->activities(), activity);
        };
        EXPECT_TRUE(game.until(isUp, 10)) << activity;
    }
}

// jumpToFunc() isn't called by the card here, yet it must close the card and mark the notice as
// seen, so that the same state sent again brings nothing back.
TEST(ActivityCard, IsNotShownIfThePlayerGoesThereFromTheTimetable) {
    TestHud game(60);
    game.logIn();
    auto invites = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    ASSERT_TRUE(game.until(invites, 10));
    PlayHall::jumpToFunc(Id::FEAST);
    game.run(1);
    EXPECT_FALSE(invites());
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    EXPECT_FALSE(game.until(invites, 10));
}

TEST(ActivityCard, WaitsForTheEndOfAnEscort) {
    TestHud game(60);
    game.logIn();
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    ASSERT_TRUE(game.until(isUp, 10));
    // The state changes before the event is sent, so a listener that reads it on the event finds
    // the new value.
    kept<EscortState>().isGuarding = true;
    eventBus().dispatch(Event::MainUIConvoyEffect{true});
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::CAMP, OPEN, 900}}});
    // Would succeed if the FEAST card were still up, so this also shows that the escort has taken
    // it down, not merely that CAMP waits.
    EXPECT_FALSE(game.until(isUp, 5));
    kept<EscortState>() = {};
    eventBus().dispatch(Event::MainUIConvoyEffect{false});
    EXPECT_TRUE(game.until(isUp, 10));
}

TEST(ActivityCard, StaysOnTheNextMapAndWaitsDuringADungeon) {
    TestHud game(60);
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    ASSERT_TRUE(game.until(isUp, 10));
    game.goTo(104, {1000, 1000});
    game.run(1);
    EXPECT_TRUE(isUp());
    // The dungeon takes the card down without the player having dealt with it, so its notice must
    // go on waiting.
    game.server.command("dup 3001");
    game.run(3);
    EXPECT_FALSE(isUp());
    game.goTo(104, {1000, 1000});
    EXPECT_TRUE(game.until(isUp, 10));
}

TEST(ActivityCard, ClosesAfterAWhileAlsoBesideTheChat) {
    TestHud game(60);
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::FEAST, OPEN, 900}}});
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    ASSERT_TRUE(game.until(isUp, 10));
    uiManager().openUI(Screen::ChatUI, ChannelType::WORLD);
    // Longer than a card stays up, but far less than the activity's 900 seconds, so it is the
    // card's own time that runs out.
    game.run(35);
    EXPECT_FALSE(isUp());
}

TEST(ActivityCard, ClosesWhenThePlayerArrivesThere) {
    TestHud game(60);
    game.receive(SC_ACTIVITY_DATA{.list = {{Id::CATCH_MICE1, OPEN, 900}}});
    auto isUp = [] { return uiManager().isUIOpened(Screen::ActivityOpenUI); };
    ASSERT_TRUE(game.until(isUp, 10));
    game.goTo(103, {1800, 1140});
    game.run(1);
    EXPECT_FALSE(isUp());
}

TEST(ActivityCard, TheNextActivityHasItsOwnTimeAndStaysWhenTheListIsSentAgain) {
    TestHud game(60);
    auto tell = [&](std::vector<int> open) {
        SC_ACTIVITY_DATA packet;
        for (int activity : open) packet.list.push_back({activity, OPEN, 900});
        game.receive(packet);
    };
    auto shown = [&] { return game.text("ActivityOpenUI/ui/txttitle"); };
    // Sent one by one to fix the order of opening: CONVOY1 is the latest and is shown first, then
    // CAMP, then FEAST.
    for (int activity : {Id::FEAST, Id::CAMP, Id::CONVOY1}) tell({activity});
    game.run(27);
    game.hand.tap("ActivityOpenUI/ui/close");
    std::string next = shown();
    EXPECT_THAT(next, testing::HasSubstr(PlayHallInfo::getActivityName(Id::CAMP)));
    // About 33 seconds after the first card came, CAMP has had only 6 of its own, so it must still
    // be there.
    game.run(6);
    EXPECT_EQ(shown(), next);
    tell({Id::CAMP, Id::CONVOY1, Id::FEAST});  // after a login, the server lists them in this order
    EXPECT_EQ(shown(), next);
    game.run(30);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ActivityOpenUI)) << "he has let it pass, and so isn't shown the third";
}

// Only in a battle does auto-fight wait until the player has read the rules.
TEST(BattlefieldRules, AutoFightContinuesBehindThemAfterAReconnect) {
    TestHud game(60);
    game.logIn();
    game.goToTheWild();
    onHook().startOnHook();
    PlayHall::openBattleFieldDescUI(ACTIVITY_ID::CAMP, nullptr);
    game.run(1);
    game.server.dropAll();
    // Waits for the loss first, since the next check could otherwise pass on the state from before
    // the connection dropped.
    ASSERT_TRUE(game.until([&] { return !network().isLoginDataComplete(); }));
    EXPECT_TRUE(game.until([] { return network().isLoginDataComplete() && OnHookController::isActive(); }, 10));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::BattleFieldDescUI));
}

TEST(Texts, NameTheHoursOfTheActivities) {
    TestClient game;
    std::string hours;
    for (const ActivityRow& row : conf::activity_all().rows()) hours += row.open_notetime + " ";
    // Finds spans such as 06:00-10:00; one written 6:00-10:00, or with blanks around the dash,
    // isn't recognised and so isn't checked.
    const std::regex span("[0-9]{2}:[0-9]{2}-[0-9]{2}:[0-9]{2}");
    for (const LanguageRow& text : conf::language().rows()) {
        for (std::sregex_iterator hour(text.language.begin(), text.language.end(), span), end; hour != end; ++hour) {
            EXPECT_THAT(hours, testing::HasSubstr(hour->str())) << text.id;
        }
    }
}
