#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/ui/FestivalUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "tests/TestGame.h"

static std::vector<std::string> tabsOf(FestivalUI& window) {
    std::vector<std::string> keys;
    for (const TabCnf& tab : window.tabs()) keys.push_back(tab.pageName);
    return keys;
}

// The games bring their own pages; these stand for any of them.
static void addTwoGames() {
    PageKind page = festivalTabs().find("PAYREWARD")->page;
    festivalTabs().add({.key = "late", .order = 1000, .name = 6372, .page = page, .function = YANHUA});
    festivalTabs().add({.key = "early", .order = 0, .name = 6372, .page = page});
}

TEST(Festival, ATabComesAndGoesWithItsActivity) {
    TestGame game;
    addTwoGames();
    festivals().start("late", 7);
    festivals().start("early", 8);
    FestivalActivity::openFestivalUI("late");
    auto* window = uiManager().opened<FestivalUI>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->currentActivity(), "late");
    EXPECT_EQ(tabsOf(*window).front(), "early");
    EXPECT_EQ(tabsOf(*window).back(), "late");
    festivals().closeById(8);  // has no function of its own, so that its feature ends it
    EXPECT_TRUE(festivals().isRunning("early"));
    festivals().closeById(7);
    EXPECT_EQ(window->currentActivity(), "early");
    EXPECT_FALSE(FuncOpen::checkSysFuncOpen(YANHUA));
    for (const std::string& key : tabsOf(*window)) festivals().closeFestivalActivity(key);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::FestivalUI));
}
