/*
 * Checks the festival window from the outside: activities are started and ended through
 * festivals(), the window is opened through FestivalActivity, and the tests read its tabs, its
 * current page and the messages the player was told. Two made-up activities serve most cases, one
 * tied to a game function and one without. The last test moves the server's date instead and looks
 * at titles and the banner.
 */
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/ui/FestivalUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestGame.h"

#include <gmock/gmock.h>

static std::vector<std::string> tabsOf(FestivalUI& window) {
    std::vector<std::string> keys;
    for (const TabCnf& tab : window.tabs()) keys.push_back(tab.pageName);
    return keys;
}

// Two activities with a page each, in place of real games.
static void addTwoGames() {
    // The page of an existing tab is borrowed, because these tests are about the tabs and not
    // about what a page shows.
    PageKind page = festivalTabs().find("PAYREWARD")->page;
    // Orders 1000 and 0 put these two at the ends of the list, around the real tabs such as the
    // digging game with 999.
    festivalTabs().add({.key = "late", .order = 1000, .name = 6372, .page = page, .function = YANHUA});
    festivalTabs().add({.key = "early", .order = 0, .name = 6372, .page = page});
}

TEST(Festival, ATabComesAndGoesWithItsActivity) {
    TestGame game;
    addTwoGames();
    // Started in the opposite order to their tabs, so the checks of front and back show that the
    // order field decides and not the time of the start.
    festivals().start("late", 7);
    festivals().start("early", 8);
    FestivalActivity::openFestivalUI("late");
    auto* window = uiManager().opened<FestivalUI>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->currentActivity(), "late");
    EXPECT_EQ(tabsOf(*window).front(), "early");
    EXPECT_EQ(tabsOf(*window).back(), "late");
    festivals().closeById(8);  // no effect: it ends only activities that have a function
    EXPECT_TRUE(festivals().isRunning("early"));
    festivals().closeById(7);
    EXPECT_EQ(window->currentActivity(), "early");
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(YANHUA));
    // tabsOf returns a copy of the keys and is called once, so the loop is not disturbed when a
    // closing activity changes the tabs or when the last one closes the window.
    for (const std::string& key : tabsOf(*window)) festivals().closeFestivalActivity(key);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FestivalUI));
}

TEST(Festival, ATapOnTheTabOfAnEndedActivityOnlyRemovesIt) {
    TestGame game;
    addTwoGames();
    festivals().start("late", 7);
    festivals().start("early", 8);
    FestivalActivity::openFestivalUI("PAYREWARD");
    auto* window = uiManager().opened<FestivalUI>();
    ASSERT_TRUE(window && window->currentActivity() == "PAYREWARD");
    // The open page belongs to another activity, so the window leaves the ended tab in place until
    // it is tapped.
    festivals().closeById(7);
    ASSERT_EQ(tabsOf(*window).back(), "late");
    window->choosePage(window->tabIndex("late"));
    EXPECT_THAT(game.said(), testing::Contains(lang(texts::activityOver)));
    EXPECT_EQ(window->currentActivity(), "PAYREWARD");
    EXPECT_THAT(tabsOf(*window), testing::Not(testing::Contains("late")));
}

// The player may follow a wheel medal's link before the wheel is open to him.
TEST(Festival, ALockedPageSaysWhenItOpens) {
    TestGame game(35);
    FestivalActivity::openFestivalPage("LUCKYTURNPLATE");
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FestivalUI));
    EXPECT_THAT(game.said(), testing::Contains(FuncOpen::getOpenCondition(TURNPLATE)));
}

// The season runs from the first second of 14 February to the end of the 27th, which makes 14
// days. The cases stand on both sides of each limit.
TEST(Festival, TheNewYearHasItsOwnTitlesForTwoWeeks) {
    TestGame game;
    struct {
        engine::DateTime day;
        bool isNewYearSeason;
    } cases[] = {
        {{2027, 2, 13, 23, 59, 59}, false}, {{2027, 2, 14}, true}, {{2027, 2, 27, 23}, true}, {{2027, 2, 28}, false}};
    for (const auto& c : cases) {
        std::int64_t now = deviceClock().time(c.day);
        game.receive(SC_SYS_DATE{now, now, 0});
        FestivalActivity::openFestivalUI("PAYREWARD");
        EXPECT_EQ(uiManager().opened<FestivalUI>()->chosenTab()->tabName, lang(c.isNewYearSeason ? 132659 : 6372));
        EXPECT_EQ(game.hand.find("FestivalUI/FrameNianshou").isShown(), c.isNewYearSeason);
        EXPECT_EQ(game.text("FestivalUI/top/titleTxt"), c.isNewYearSeason ? " " : "节日庆典");
        // The next case must open the window anew under its own date.
        uiManager().closeUI(Screen::FestivalUI);
        game.run(0.5);
    }
}
