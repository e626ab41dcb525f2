/*
 * Drives the window frames through a test client, which opens screens and taps or drags nodes by
 * their paths. The screens read their tabs from one shared scenario, so a test fills the scenario
 * first and then opens or refreshes a window. The test page logs its builds, shows and hides in
 * the same scenario, and told() takes that log out, so that tests can check the order of the
 * calls.
 */
#include "core/frames/FrameOfOpenActivity.h"
#include "core/frames/TabFrame.h"
#include "core/frames/TabPages.h"
#include "core/frames/WindowUI.h"
#include "core/managers/UIManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/HeldGains.h"
#include "tests/TestClient.h"

SCREEN(TestBig, std::string, int);
SCREEN(TestSmall, std::string);
SCREEN(TestWindow, int);
SCREEN(TestWeek, std::string);

namespace {

struct Scenario : NewAtLogin {
    std::vector<TabCnf> tabs;
    std::vector<TabInfo> week;
    std::string told;  // the calls that the pages got
};
Scenario& scenario() { return kept<Scenario>(); }
// Empties the log as well, so that each check sees only the calls since the one before.
std::string told() { return std::exchange(scenario().told, {}); }

struct Page : Panel {
    using Panel::Panel;
    // The text after the colon in the node's name. Without a colon, find gives npos, and npos + 1
    // is 0, so the whole name is the key.
    std::string key() const { return getName().substr(getName().find(':') + 1); }
    void build() override { scenario().told += "new "; }
    // An argument of 0 is left out: page b logs "+b7 " for 7 and "+b " for 0.
    void onShow(int argument) { scenario().told += "+" + key() + (argument ? std::to_string(argument) : "") + " "; }
    void onHide() override { scenario().told += "-" + key() + " "; }
};
PageKind page() { return pageKind<Page>("common/WaittingUISkin"); }

std::vector<TabCnf> tabs(std::string_view letters) {
    std::vector<TabCnf> all;
    for (char letter : letters) all.push_back({.pageName = {letter}, .tabName = {'[', letter, ']'}, .page = page()});
    return all;
}

template <class Frame> struct Tabbed : Frame {
    using Frame::Frame;
    std::vector<TabCnf> getTabList() override { return scenario().tabs; }
};
struct Window : WindowUI {
    using WindowUI::WindowUI;
    WindowData getWindowData() override { return {.page = page(), .name = "竞技场", .coinList = {"gold", "honor"}}; }
};
struct Week : FrameOfOpenActivity {
    using FrameOfOpenActivity::FrameOfOpenActivity;
    std::vector<TabInfo> getTabInfos() override { return scenario().week; }
};

struct Windows : testing::Test {
    TestClient game;
    Hand& hand = game.hand;

    Windows() {
        // The cache keeps a closed window and its pages, so a second opening logs no "new " for a
        // page that was already built.
        auto kept = [](const char* layout) { return ScreenEntry{.layout = layout, .needCache = true}; };
        uiManager().add<Tabbed<FrameBigTabUI>>(Screen::TestBig, kept(FrameBigTabUI::layout), "", 0);
        uiManager().add<Tabbed<FrameSmallTabUI>>(Screen::TestSmall, kept(FrameSmallTabUI::layout), "");
        uiManager().add<Window>(Screen::TestWindow, kept(WindowUI::layout), 0);
        uiManager().add<Week>(Screen::TestWeek, kept(FrameOfOpenActivity::layout), "");
    }
    std::string text(const char* path) { return dynamic_cast<Label&>(hand.find(path)).getString(); }
    bool visible(const char* path) { return hand.find(path).isVisible(); }
    TabFrame& small(const char* pageName) {
        return static_cast<TabFrame&>(*uiManager().openUI(Screen::TestSmall, pageName));
    }
};

}

// The 7 goes to b at the opening alone; when b is chosen again it gets none. A tap on the chosen
// tab does nothing. No tab is named "closed", so the last opening shows the first tab and drops
// the 7.
TEST_F(Windows, APageIsMadeOnceAndGetsItsArgumentOnce) {
    scenario().tabs = tabs("abc");
    scenario().tabs[0].bg = "ui/qk/qkjpg/qk.jpg.map02.jpg";
    uiManager().openUI(Screen::TestBig, "b", 7);
    EXPECT_EQ(told(), "new +b7 ");
    EXPECT_EQ(text("top/uititle"), "[b]");
    EXPECT_TRUE(visible("platform"));
    hand.tap("left/tablist/inner/item1");
    EXPECT_FALSE(visible("platform"));  // the tab has its own painting
    hand.run("tap left/tablist/inner/item2; tap left/tablist/inner/item2");
    EXPECT_EQ(told(), "-b new +a -a +b ");
    hand.drag("left/tablist/inner/item3", "700,400");  // the finger leaves the tab before it is lifted
    hand.tap("top/close");
    EXPECT_EQ(told(), "-b ");
    uiManager().openUI(Screen::TestBig, "closed", 7);
    EXPECT_EQ(told(), "+a ");
}

TEST_F(Windows, ChangingTheTabClearsThePagesMessages) {
    scenario().tabs = tabs("ab");
    small("a");
    commonUI().showCenterMsg("too few stones");
    EXPECT_EQ(game.said().size(), 1u);
    hand.tap("left/tabList/inner/item2");
    EXPECT_TRUE(game.said().empty());
}

TEST_F(Windows, PagesAndMarksStayWithTheirTabsWhenTheListChanges) {
    scenario().tabs = tabs("abcde");
    scenario().tabs[0].showRedDot = [] { return true; };
    TabFrame& frame = small("a");
    EXPECT_TRUE(commonUI().isRed(*frame.tabItem("a")));
    // Now c is 1, b is 2, x is closed and gets no number, and a is 3. Page a is hidden and shown
    // again without a new build, and c, now in the first place, must not take over the mark that a
    // had there.
    scenario().tabs = tabs("cbxa");
    scenario().tabs[2].openFunc = [] { return false; };
    small("a");
    EXPECT_EQ(told(), "new +a -a +a ");
    EXPECT_EQ(frame.tabIndex("a"), 3);
    EXPECT_FALSE(commonUI().isRed(*frame.tabItem("c")));
    EXPECT_FALSE(frame.find("left/tabList/inner/item4"));
    // Without tabs the page hides, and the first item's node can still be found but is invisible.
    scenario().tabs = {};
    small("a");
    EXPECT_EQ(told(), "-a ");
    EXPECT_FALSE(visible("left/tabList/inner/item1"));
}

TEST_F(Windows, TabsThatShareAPageDoNotHideIt) {
    scenario().tabs = tabs("ab");
    // Both tabs share the page "one" and pass 1 and 2. The change shows it again with the new
    // argument and no hide in between; "-one" comes from the closing.
    for (int i = 0; TabCnf & tab : scenario().tabs) {
        tab.pageKey = "one";
        tab.argument = ++i;
    }
    small("");
    hand.run("tap left/tabList/inner/item2; tap top/closeBtn");
    EXPECT_EQ(told(), "new +one1 +one2 -one ");
}

TEST_F(Windows, ALongColumnScrollsToTheChosenTabAndShowsArrows) {
    // Returns the sides on which the column has hidden tabs: "^" above, "v" below, with "!" if
    // that side is red.
    auto arrows = [&](const char* letters, const char* chosen) {
        scenario().tabs = tabs(letters);
        small(chosen);
        game.run(0.45);
        std::string told;
        for (const ScrollView::HiddenSide& edge : dynamic_cast<ScrollView&>(hand.find("left/tabList")).hiddenSides())
            told += std::string(edge.direction.y > 0 ? "^" : "v") + (edge.isRed ? "!" : "");
        return told;
    };
    EXPECT_EQ(arrows("abcdefghi", "a"), "");
    EXPECT_EQ(arrows("abcdefghij", "a"), "v");
    EXPECT_EQ(arrows("abcdefghijklmno", "o"), "^");
    EXPECT_EQ(arrows("abcdefghijklmno", "g"), "v^");
    EXPECT_NEAR(hand.place("left/tabList/inner/item7").y, hand.place("left/tabList").y, 1);
}

TEST_F(Windows, TheWindowShowsTwoCurrenciesAndUpdatesThem) {
    // The purse's functions hold these variables by reference, so the test changes an amount here
    // and then sends the event that makes the bar read it.
    std::int64_t honor = 1234567;
    std::string asked;
    purse().amount = [&](std::string_view kind) { return kind == "honor" ? honor : 5; };
    purse().getMore = [&](std::string_view kind, DisplayObject&) { asked += kind; };
    stage().setFrameSize({1024, 768});
    stage().replaceScene(make<MainScene>());
    uiManager().openUI(Screen::TestWindow, 1);
    EXPECT_EQ(text("coinBar/top/coin2/lblMoney"), "1234567");
    EXPECT_NEAR(hand.place("coinBar/top").y, hand.place("coinBarPlace").y, 1);
    honor = 9;
    eventBus().dispatch(Event::PurseRefresh{});
    EXPECT_EQ(text("coinBar/top/coin2/lblMoney"), "9");

    auto draw = create<Panel>();
    // While the draw holds gains back, the bar stays at 9 though the purse has 12. Clearing the
    // draw ends this even though its function still returns true.
    holdBackGains(*draw, [] { return true; });
    game.run(0.5);
    honor = 12;
    eventBus().dispatch(Event::PurseRefresh{});
    EXPECT_EQ(text("coinBar/top/coin2/lblMoney"), "9");
    draw->clear();  // the player has left before the draw has ended
    game.run(0.5);
    EXPECT_EQ(text("coinBar/top/coin2/lblMoney"), "12");
    hand.run("tap coinBar/top/coin2; tap coinBar/top/coin1; tap top/btnClose");
    EXPECT_EQ(asked, "honorgold");
    uiManager().openUI(Screen::TestWindow, 2);
    EXPECT_EQ(told(), "new +page1 -page +page2 ");
}

TEST_F(Windows, ARewardHallOpensTheGivenTabOrTheFirstWithARedDot) {
    auto red = [] { return true; };
    scenario().week = {{"a", "甲", page()}, {"b", "乙", page(), red}, {"c", "丙", page(), red}};
    // No key or an unknown one gives b, the first red tab, and not a; c is taken as asked although
    // b is red before it.
    for (auto [asked, chosen] : {std::pair{"", "b"}, {"c", "c"}, {"gone", "b"}}) {
        auto* week = static_cast<Week*>(uiManager().openUI(Screen::TestWeek, asked));
        EXPECT_EQ(week->getSelectedTabKey(), chosen);
        hand.tap("top/close");
    }
    scenario().week = {};
    EXPECT_FALSE(uiManager().openUI(Screen::TestWeek, ""));
}

TEST_F(Windows, APageMayChangeItsRedDotWhileTheLastActivityEnds) {
    struct Seen : Page {
        using Page::Page;
        // Calls the badges while the refresh with an empty list is closing the window around this
        // page.
        void onHide() override { badges().refresh("seen"); }
    };
    scenario().week = {{"a", "甲", pageKind<Seen>("common/WaittingUISkin")}};
    auto* week = static_cast<Week*>(uiManager().openUI(Screen::TestWeek, ""));
    scenario().week = {};
    week->refreshView();
    EXPECT_FALSE(uiManager().isUIOpened(Screen::TestWeek));
}

TEST_F(Windows, FeaturesAddTheirPagesToAWindow) {
    bool isOpen = true, hasAward = true;
    TabPages pages("hall");
    // The pages are added out of order: a comes last but is the first tab.
    pages.add({.key = "b", .order = 2, .name = 907, .page = page()});
    pages.add({.key = "hidden", .order = 3, .name = 907, .page = page(), .hasTab = false});
    pages.add<Event::PurseRefresh>({.key = "a", .order = 1, .name = 907, .page = page(), .isOpen = [&] {
        return isOpen;
    }, .hasAward = [&] { return hasAward; }});
    auto node = make<Control>();
    badges().bind(*node, {"hall"});
    auto open = [&](const char* key) {
        scenario().week = pages.tabs();
        uiManager().openUI(Screen::TestWeek, key);
        int tabs = dynamic_cast<ListView&>(hand.find("tabs")).getItemNum();
        // The log is read before the window closes, and later cut at the first "+", so that it
        // doesn't matter whether the page was built anew.
        std::string shown = told();
        hand.tap("top/close");
        told();
        return std::to_string(tabs) + " " + shown.substr(shown.find('+'));
    };
    EXPECT_TRUE(commonUI().isRed(*node));
    EXPECT_EQ(open(""), "2 +a ");
    EXPECT_EQ(open("hidden"), "2 +hidden ");
    isOpen = false;
    EXPECT_EQ(open("a"), "1 +a ");  // the closed page has no tab
    EXPECT_EQ(open(""), "1 +b ");
    // The event makes the badge ask again; the award is still there, but a closed page is never
    // red.
    eventBus().dispatch(Event::PurseRefresh{});
    EXPECT_FALSE(commonUI().isRed(*node));
}

TEST_F(Windows, APageThatFailsToBuildIsTriedAgain) {
    struct Broken : Page {
        using Page::Page;
        // The layout has no node of this name, so each attempt to build the page fails.
        Child<Label> none{this, "none"};
    };
    scenario().tabs = tabs("ab");
    scenario().tabs[1].page = pageKind<Broken>("common/WaittingUISkin");
    small("a");
    // One error in each round shows that the failed page is built again at the next tap.
    for (int i = 0; i < 2; ++i) {
        hand.run("tap left/tabList/inner/item2; tap left/tabList/inner/item1");
        EXPECT_EQ(game.takeErrors().size(), 1u);
    }
}

TEST_F(Windows, APageMayCloseTheWindowWhileItHides) {
    struct Last : Page {
        using Page::Page;
        void onHide() override { uiManager().releaseAllUI(); }
    };
    scenario().tabs = tabs("ab");
    scenario().tabs[0].page = pageKind<Last>("common/WaittingUISkin");
    // The reference keeps the frame's memory after its release, so that dead() can still be asked.
    Ref<TabFrame> frame = &small("a");
    frame->refreshView();
    EXPECT_TRUE(frame->dead());
    scenario().week = {{"a", "甲", scenario().tabs[0].page}, {"b", "乙", page()}};
    Ref<Panel> week = uiManager().openUI(Screen::TestWeek, "a");
    static_cast<Week&>(*week).selectChildUI("b");
    EXPECT_TRUE(week->dead());
}
