/*
 * Tests claims, the achievement window and the timing of the pop-up, from the server's record to
 * the texts on the screen. Tests with a TestGame or TestHud let deeds and claims pass through the
 * server's code, while those with a TestClient feed in the server's messages by hand and look at
 * what was sent. Time passes through run() and until(), so many durations are chosen to fall just
 * before or after a delay in AchieveGetUI, offerAchievement() or AchieveOverview.
 */
#include "core/ui/PopUps.h"
#include "core/utils/Lang.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/battleScene/TestHud.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/onHook/OnHook.h"
#include "server/Deeds.h"

// Ids from the achievement table. The tests also rely on the goals, points and awards of these
// rows.
static constexpr int twentyKills = 4011, twoHundredKills = 4012, firstBoss = 4021;

// The pop-up starts to leave after 5 seconds and then accepts a tap on the button's old place for
// another half second.
TEST(Achievements, ATapJustAfterThePopUpBeginsToCloseStillClaims) {
    TestHud game(1);
    server::did(game.player, {server::Did::kill, 1001, 20});
    game.run(0.3);
    uiManager().openUI(Screen::AchieveGetUI, twentyKills, {});
    game.run(0.6);
    Vec2 button = game.hand.place("AchieveGetUI/tips/receive");
    // With the 0.6 seconds above this makes 5.2: the pop-up has been leaving for about 0.2
    // seconds. The tap goes to the remembered coordinates, because the button itself is shrinking
    // and flying away.
    game.run(4.6);
    game.hand.tap(std::to_string(int(button.x)) + "," + std::to_string(int(button.y)));
    game.run(0.3);
    EXPECT_EQ(achieveInfo().getAchieveStatusById(twentyKills), ACHIEVE_STATE_GOTREWARD);

    game.run(2);  // the pop-up has closed
    uiManager().openUI(Screen::AchieveGetUI, twoHundredKills, {});
    game.run(0.6);
    Vec2 next = game.hand.place("AchieveGetUI/tips/receive");
    EXPECT_TRUE(std::abs(next.x - button.x) < 2 && std::abs(next.y - button.y) < 2);
    EXPECT_GT(next.y, stage().height() / 2) << "where cards are, and not over the hero";
}

TEST(Achievements, APopUpClaimsOnceAndTheLevelCountsUp) {
    TestGame game(1);
    AchieveInfo& info = achieveInfo();
    game.run(0.3);
    server::did(game.player, {server::Did::kill, 1001, 20});
    game.run(0.3);
    uiManager().openUI(Screen::AchieveGetUI, twentyKills, {});
    game.run(0.6);
    std::int64_t gold = game.player.data.bindGold, attack = game.player.data.attack;
    game.hand.tap("AchieveGetUI/tips/receive");
    // A second claim for the same achievement, right behind that of the button. The server finds
    // it claimed already and refuses, so the gold below rises by 100 and not by 200.
    network().sendMsg(CS_ACHIEVE_AWARD{twentyKills});
    game.run(0.3);
    EXPECT_EQ(game.player.data.bindGold, gold + 100);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AchieveGetUI));

    // Kills are summed, so 20 + 180 reach the goal of 200.
    server::did(game.player, {server::Did::kill, 1001, 180});
    game.run(0.3);
    uiManager().closeUI(Screen::AchieveGetUI);
    uiManager().openUI(Screen::AchieveWindowUI);
    game.run(1);
    const std::string page = "AchieveWindowUI/page:page/", bar = page + "overview/mid/property/attrProgress/";
    // The first claim brought 20 points, and level 2 needs 25 * 1 * 2 = 50.
    EXPECT_EQ(game.text(bar + "number"), "20/50");
    game.hand.tap(page + "catalogList/inner/item4");
    game.run(0.5);
    EXPECT_EQ(game.text(page + "achieveList/inner/item2/progress/percentage"), "10%");
    // This one is not reached yet, so the tap brings a message.
    game.hand.tap(page + "achieveList/inner/item2/get");
    EXPECT_EQ(game.said().back(), lang(100765));
    game.hand.tap(page + "achieveList/inner/item1/get");
    game.run(0.3);
    EXPECT_EQ(info.getAchieveStatusById(twoHundredKills), ACHIEVE_STATE_GOTREWARD);
    // The second claim lifts the points to 50 and so the level to 2, which is worth 20 * (2 - 1)
    // attack. `attack` was read at level 1, which has no bonus.
    EXPECT_EQ(game.player.data.attack, attack + 20);

    game.hand.tap(page + "catalogList/inner/item1");
    // The page still starts from the old level, because the gain is yet to be counted up.
    EXPECT_EQ(game.text(bar + "Lv1"), "1级");
    // Counting 30 points takes 30 * 0.017 = 0.51 seconds, so one second is enough.
    game.run(1);
    EXPECT_EQ(game.text(bar + "Lv1") + " " + game.text(bar + "number"), "2级 50/150");
}

TEST(Achievements, AStartAtAHigherLevelIncludesMountAndQuestAchievements) {
    constexpr int mountOfSecondStep = 2031, twelveQuests = 3011;
    TestGame game(60);
    game.run(0.3);
    // Whether the award is claimed or still claimable does not matter here.
    for (int achievement : {mountOfSecondStep, twelveQuests})
        EXPECT_NE(achieveInfo().getAchieveStatusById(achievement), ACHIEVE_STATE_UNFINISH) << achievement;
}

TEST(Achievements, TheLatestStaysFirstAfterItsClaim) {
    TestGame game(60);
    game.run(0.3);
    AchieveInfo& info = achieveInfo();
    int latest = info.getRecentlyAchieveList().at(0).achieveId;
    // At such a start the last achievement alone is left claimable. Once it is claimed, the order
    // of reaching must keep it in front, as claimable ones no longer come first.
    ASSERT_EQ(info.getAchieveStatusById(latest), ACHIEVE_STATE_CANREWARD);
    network().sendMsg(CS_ACHIEVE_AWARD{latest});
    network().sendMsg(CS_ACHIEVE_DATA{});
    game.run(0.3);
    EXPECT_EQ(info.getRecentlyAchieveList().at(0).achieveId, latest);
}

TEST(Achievements, ARefusedClaimStaysOpen) {
    TestClient game;
    game.receive(SC_ACHIEVE_DATA{.statusList = {{firstBoss, ACHIEVE_STATE_CANREWARD}, {77, ACHIEVE_STATE_CANREWARD}}});
    uiManager().openUI(Screen::AchieveWindowUI);
    game.run(0.5);
    const char* button = "AchieveWindowUI/page:page/finishList/inner/item1/get";
    game.hand.tap(button);
    // The refusal must free the button again, or the second tap would send nothing.
    game.receive(SC_ACHIEVE_AWARD{firstBoss, Granted::no});
    game.hand.tap(button);
    EXPECT_EQ(game.sent<CS_ACHIEVE_AWARD>().size(), 2u);
}

TEST(Achievements, AClaimThatCouldNotBeSentDoesNotStopTheList) {
    TestClient game;
    game.receive(SC_ACHIEVE_DATA{.statusList = {{firstBoss, ACHIEVE_STATE_CANREWARD}}});
    uiManager().openUI(Screen::AchieveWindowUI);
    game.run(0.5);
    const std::string first = "AchieveWindowUI/page:page/finishList/inner/item1/";
    // While this is false the claim is not sent, so no answer will ever come for it. The list must
    // still take the next data.
    network().isEnterGame = false;
    game.hand.tap(first + "get");
    network().isEnterGame = true;
    ASSERT_TRUE(game.sent<CS_ACHIEVE_AWARD>().empty());
    game.receive(SC_ACHIEVE_DATA{.statusList = {{twentyKills, ACHIEVE_STATE_CANREWARD}}});
    game.run(0.5);
    EXPECT_EQ(game.text(first + "name"), conf::achievement_con().at(twentyKills).name);
}

TEST(Achievements, TheFilterShowsOnlyClaimableOnes) {
    TestClient game;
    game.receive(SC_ACHIEVE_DATA{.statusList = {{twentyKills, ACHIEVE_STATE_CANREWARD}}});
    uiManager().openUI(Screen::AchieveWindowUI);
    game.run(0.5);
    const std::string page = "AchieveWindowUI/page:page/";
    game.hand.tap(page + "catalogList/inner/item4");
    game.run(0.5);
    game.hand.tap(page + "catalogList/inner/item6");  // the bosses: nothing to claim
    game.run(0.5);
    // With the filter on, the claimable achievement shows although another category is selected.
    game.hand.tap(page + "checkShowAchieve");
    game.run(0.5);
    const std::string first = page + "achieveList/inner/item1/name";
    EXPECT_EQ(game.text(first), conf::achievement_con().at(twentyKills).name);

    game.hand.tap(page + "catalogList/inner/item4");  // folds the catalogue
    game.run(0.5);
    game.receive(SC_ACHIEVE_DATA{});
    // Off and on again, so that the filter is applied to the data that is now empty.
    game.hand.tap(page + "checkShowAchieve");
    game.run(0.5);
    game.hand.tap(page + "checkShowAchieve");
    game.run(0.5);
    EXPECT_TRUE(game.hand.find(page + "noneToClaim").isShown());
}

TEST(Achievements, AFactionAwardIsClaimedOnceHoweverThePopUpCloses) {
    TestClient game;
    std::string claimed;
    // Each claim appends its name, so `claimed` shows both a missing claim and a double one, and
    // their order.
    auto offer = [&](const char* name) {
        uiManager().openUI(Screen::AchieveGetUI, 0,
                           {.claim = [&claimed, name] { claimed += name; }, .awards = {{1030001, 5}}});
        game.run(0.6);
    };
    offer("tapped ");
    game.hand.tap("tips/receive");
    // Longer than the 5 seconds of waiting plus the 1 second of leaving, so a second claim by the
    // timer or by onHide() would show up.
    game.run(7);
    offer("replaced ");
    // Opened while the previous one is still up, so onShow() has to claim that award first.
    offer("left");
    game.run(7);
    offer(" closed");
    uiManager().closeUI(Screen::AchieveGetUI);
    EXPECT_EQ(claimed, "tapped replaced left closed");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::AchieveGetUI));
}

TEST(Achievements, APopUpDelayedByAFightOmitsWhatWasClaimedMeanwhile) {
    TestHud game(1);
    bool isFighting = true;
    popUps().fight = [&isFighting] { return isFighting ? Fight::battle : Fight::none; };
    server::did(game.player, {server::Did::kill, 1001, 20});
    // Longer than the one-second delay in offerAchievement(), so the pop-up is already queued and
    // held back by the fight when the claim arrives.
    game.run(3);
    network().sendMsg(CS_ACHIEVE_AWARD{twentyKills});
    game.run(0.5);
    isFighting = false;
    // The queued pop-up gets its turn now, but the claim has set `newest` to 0, so nothing may
    // open.
    for (int second = 0; second < 10; ++second) {
        game.run(1);
        ASSERT_FALSE(uiManager().isUIOpened(Screen::AchieveGetUI)) << second;
    }
}

TEST(Achievements, ThePopUpWaitsUntilTheFirstRechargesBubbleHasClosed) {
    TestHud game(10);
    auto isUp = [] { return uiManager().isUIOpened(Screen::AchieveGetUI); };
    uiManager().openUI(Screen::GuideFirstRechargeUI);
    eventBus().dispatch(Event::AddAchieve{twentyKills, 0});
    // The bubble closes by itself some time after these 9 seconds. Until then the offer is put off
    // by a second at a time.
    EXPECT_FALSE(game.until(isUp, 9));
    EXPECT_TRUE(game.until(isUp, 5));
    EXPECT_FALSE(uiManager().isUIOpened(Screen::GuideFirstRechargeUI));
}

TEST(Achievements, ThePopUpWaitsUntilTheDiceOfADeadBossHaveClosed) {
    TestHud game(60);
    auto isUp = [] { return uiManager().isUIOpened(Screen::AchieveGetUI); };
    uiManager().openUI(Screen::WorldBossDiceUI, 0, 15, 0);
    ASSERT_TRUE(game.until([] { return uiManager().isUIOpened(Screen::WorldBossDiceUI); }, 5));
    eventBus().dispatch(Event::AddAchieve{firstBoss, 0});
    EXPECT_FALSE(game.until(isUp, 6));
    // The next retry comes about a second later, well within the 5 seconds below.
    uiManager().closeUI(Screen::WorldBossDiceUI);
    EXPECT_TRUE(game.until(isUp, 5));
}

TEST(Achievements, ShowsOnePopUpPerMinute) {
    TestHud game(60);
    onHook().setAutoStart(false);  // auto-fight might bring another achievement
    int cards = 0;
    bool wasOpen = false;
    auto countCards = [&] {
        bool isOpen = uiManager().isUIOpened(Screen::AchieveGetUI);
        cards += isOpen && !wasOpen;
        wasOpen = isOpen;
        // Returning false makes until() run for its whole time, with openings counted on the way.
        return false;
    };
    for (int id : {twentyKills, twoHundredKills, firstBoss}) {
        eventBus().dispatch(Event::AddAchieve{id, 0});
        game.until(countCards, 9);
    }
    // The three rounds last 27 seconds, within the minute that began with the first pop-up.
    EXPECT_EQ(cards, 1);
    game.until([&] { return countCards() || cards == 2; }, 50);
    game.run(1);
    // The later event has replaced twoHundredKills as the newest, so that one gets no pop-up of
    // its own.
    EXPECT_EQ(game.text("AchieveGetUI/tips/infotxt"), conf::achievement_con().at(firstBoss).condition);
    game.until(countCards, 70);
    EXPECT_EQ(cards, 2);
}
