// An open window follows all changes: it shows the same as a newly opened one.

#include "config/ItemRow.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/utils/Time.h"
#include "modules/bag/BagServer.h"
#include "modules/battleScene/TestHud.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "protocol/PlayerProtocol.h"
#include "tests/EachPage.h"
#include "tests/TestWorld.h"

namespace {

// Nodes with these names are left out of the comparisons, together with everything inside them.
const std::set<std::string> changing{"coinBar", "guideArrows"};

// Collects the visible texts in the order of the tree, so two results are equal only if the same
// texts stand in the same order. A label's color counts too, because a price may turn to another
// color while its words stay. Only red and green are noted: colors that differ just in blue pass
// as equal.
void gatherTexts(DisplayObject& node, std::vector<std::string>& texts) {
    if (!node.isVisible() || changing.contains(node.getName())) return;
    if (auto* label = dynamic_cast<Label*>(&node)) {
        Color ink = label->getFontColor();
        texts.push_back(label->getString() + " in " + std::to_string(ink.r) + "," + std::to_string(ink.g));
    }
    if (auto* rich = dynamic_cast<RichText*>(&node)) texts.push_back(rich->getString());
    if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { gatherTexts(child, texts); });
}

// A window and the page to choose in it. The page matters only if the window is a TabFrame; others
// carry an empty one.
struct OpenWindow {
    const char* screen;
    const char* page;

    void open(TestGame& game) const {
        Panel* window = uiManager().openUI(screen, {});
        game.run(1);
        if (auto* frame = dynamic_cast<TabFrame*>(window)) frame->choosePage(frame->tabIndex(page));
        game.run(3);
    }
    // A window that has closed gives an empty list, so a comparison with its earlier texts fails
    // instead of reaching for a missing panel.
    std::vector<std::string> texts() const {
        std::vector<std::string> texts;
        if (Panel* window = uiManager().getOpenedUI(screen)) gatherTexts(*window, texts);
        return texts;
    }
    // PrintToStringParamName makes the test's name from this, such as GuildUIroll. GoogleTest
    // takes only letters, digits and underscores there, hence no separator, and no pair of screen
    // and page may occur twice in a suite.
    friend std::ostream& operator<<(std::ostream& out, const OpenWindow& one) { return out << one.screen << one.page; }
};

void reconnects(TestWorld& game) {
    game.reconnect();
    game.run(4);
}

struct AfterReconnect : testing::TestWithParam<OpenWindow> {};
struct OpenedOffline : testing::TestWithParam<OpenWindow> {};

void losesHisGold(TestGame& game) {
    for (AttrKey gold : {UPDATE_GOLD, UPDATE_BIND_GOLD}) game.player.set(gold, 0);
}
void becomesVip(TestGame& game) { game.server.command("recharge 20000"); }
// Skips to one minute past the next midnight. At 10:00, 36000 seconds of the day are gone, so it
// skips 86460 - 36000 = 50460 seconds, which is 14 hours and 1 minute.
void dayPasses(TestGame& game) { game.server.skip(game.server.dayStart() + 86400 + 60 - game.server.now()); }
void findsOneOfEach(TestGame& game) {
    // Comes first, to make room for one of each item.
    server::enlargeBag(game.player, 900);
    for (const ItemRow& item : conf::item_data().rows()) {
        if (!item.is_autouse) server::giveItem(game.player, item.id, 1, BagSource::OTHER);
    }
}

// Pairs a window with something that happens while it is open. Only the window is printed, so it
// alone names the test and must be unique in the suite.
struct Change {
    OpenWindow window;
    void (*happens)(TestGame&);
    friend std::ostream& operator<<(std::ostream& out, const Change& one) { return out << one.window; }
};
struct AfterAChange : testing::TestWithParam<Change> {};

INSTANTIATE_TEST_SUITE_P(OpenWindows, AfterReconnect,
                         testing::Values(OpenWindow{"BagUI", "EQUIP"}, OpenWindow{"GuildSkillUI", ""},
                                         OpenWindow{"GuildUI", "roll"}, OpenWindow{"GuildUI", "guildDup"}),
                         testing::PrintToStringParamName());
INSTANTIATE_TEST_SUITE_P(OpenWindows, OpenedOffline,
                         testing::Values(OpenWindow{"MarketWindowUI", ""}, OpenWindow{"DupStressRankUI", ""},
                                         OpenWindow{"PlayerInfoUI", "mount"}),
                         testing::PrintToStringParamName());
// Each change here has to alter the texts of its window, for the test also fails if nothing has
// changed.
INSTANTIATE_TEST_SUITE_P(
    OpenWindows, AfterAChange,
    testing::Values(Change{{"FeastUI", ""}, losesHisGold}, Change{{"FestivalUI", "KICKEGG"}, losesHisGold},
                    Change{{"GuildCreateUI", ""}, losesHisGold}, Change{{"ConvoyWindowUI", ""}, becomesVip},
                    Change{{"EquipUI", "EquipRefineUI"}, becomesVip}, Change{{"DupUI", "DupExpUI"}, becomesVip},
                    Change{{"PlayHallUI", "timetable"}, dayPasses}, Change{{"DupUI", "DupAdvanceUI"}, dayPasses},
                    Change{{"BossHallUI", "crossServerBoss"}, dayPasses}, Change{{"WelfareHallUI", ""}, dayPasses},
                    Change{{"MountPropTip", ""}, findsOneOfEach}, Change{{"ItemSelectUI", ""}, findsOneOfEach},
                    Change{{"MountRefineUI", "TYPE_ZQ"}, findsOneOfEach}),
    testing::PrintToStringParamName());

}

TEST_P(AfterReconnect, ItShowsTheSameAsBefore) {
    TestWorld game(90);
    game.logIn();
    GetParam().open(game);
    std::vector<std::string> before = GetParam().texts();
    // Two empty lists would be equal as well, so the window must have shown something.
    ASSERT_GT(before.size(), 5u);

    reconnects(game);
    EXPECT_EQ(GetParam().texts(), before);
}

// Moves every visible ScrollView below the node by `by` and notes where it stands afterwards. The
// place is read back after the move, so a view that stops at its edge gives its real place. With
// {} it only reads, which is how the tests look again after a reconnect or midnight. x and y are
// added up into one whole number per view.
static void scrollAndGather(DisplayObject& node, Vec2 by, std::vector<int>& places) {
    if (!node.isVisible()) return;
    if (auto* view = dynamic_cast<ScrollView*>(&node)) {
        view->setInnerPosition(view->inner().getPosition() + by);
        places.push_back(int(view->inner().getPositionX() + view->inner().getPositionY()));
    }
    if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { scrollAndGather(child, by, places); });
}

TEST(UsedWindows, AreUnchangedAfterAReconnect) {
    struct Use {
        OpenWindow window;
        // What to tap once the window is open, as a path below the screen; nullptr if nothing is
        // tapped.
        const char* choice;
    };
    constexpr Use uses[] = {{{"BagUI", "MATERIAL"}, "page:bag/lvItems/inner/item2/item3"},
                            {{"EquipUI", "EquipStrengthUI"}, "page:list/list/tbEquipList/inner/item3"},
                            {{"GuildNoJoinWindowUI", ""}, "page:page/list/inner/item3"},
                            {{"RankMainUI", "2"}, "page:rank/rankList/list/inner/item3"},
                            {{"PlayHallUI", "timetable"}, nullptr},
                            {{"AttackCityLeagueUI", ""}, nullptr},
                            {{"BattleFieldDescUI", ""}, nullptr},
                            {{"ShopUI", "honor"}, "page:shop/right/quantity/add"},
                            {{"MarketSellOperateUI", ""}, "btnAdd"}};
    TestWorld game(90);
    game.logIn();
    for (auto [window, choice] : uses) {
        SCOPED_TRACE(window.screen);
        window.open(game);
        if (choice) game.hand.tap(window.screen + ("/" + std::string(choice)));
        game.run(1);
        std::vector<int> placesBefore, placesAfter;
        // Scrolls before it takes the texts, so that both describe the window as it stands when
        // the connection is lost.
        scrollAndGather(*uiManager().getOpenedUI(window.screen), {-90, 90}, placesBefore);
        std::vector<std::string> before = window.texts();
        reconnects(game);
        // The window must have stayed open by itself, since nothing here opens it again. The lines
        // below also need its panel.
        ASSERT_TRUE(uiManager().isUIOpened(window.screen));
        EXPECT_EQ(window.texts(), before);
        scrollAndGather(*uiManager().getOpenedUI(window.screen), {}, placesAfter);
        EXPECT_EQ(placesAfter, placesBefore);
        uiManager().closeUI(window.screen);
        game.run(1);
    }
}

TEST(UsedWindows, StayScrolledAtMidnight) {
    constexpr std::pair<const char*, const char*> pages[] = {
        {"WelfareHallUI", "resFindBack"}, {"OperateActivityHallUI", "payFeedback"}, {"FestivalUI", "EXCHANGE"}};
    TestWorld game(90);
    game.logIn();
    for (auto [screen, name] : pages) {
        SCOPED_TRACE(screen);
        uiManager().openUI(screen, {name});
        game.run(2);
        // The same page object is looked at on both sides of midnight, so it has to live through
        // the change of day.
        DisplayObject& page = game.hand.find(screen + ("/page:" + std::string(name)));
        std::vector<int> before, after;
        scrollAndGather(page, {0, 90}, before);
        dayPasses(game);
        game.run(4);
        scrollAndGather(page, {}, after);
        EXPECT_EQ(after, before);
        uiManager().closeUI(screen);
        game.run(1);
    }
}

TEST(UsedWindows, ATapIsAnsweredAfterALostAnswer) {
    const OpenWindow achievements{"AchieveWindowUI", ""};
    TestWorld game(90);
    game.logIn();
    std::vector<std::string> usual;
    for (bool breaks : {false, true}) {
        achievements.open(game);
        // In the second round the answer to the tap is still on its way after half a second, when
        // the connection is lost. The window must nevertheless end up with the texts of the first
        // round, which had a quick line.
        game.server.switches.slow = breaks ? 2 : 0;
        game.hand.tap("186,350");  // selects another category
        game.run(0.5);
        game.server.switches.slow = 0;
        if (breaks) reconnects(game);
        game.run(2);
        if (breaks) EXPECT_EQ(achievements.texts(), usual);
        usual = achievements.texts();
        uiManager().closeUI(achievements.screen);
        game.run(1);
        if (!breaks) game.returnToTitle(), game.logIn();  // the client forgets the achievements
    }
}

TEST(PrivateTalk, SurvivesALostConnection) {
    TestWorld game(90);
    game.logIn();
    game.server.command("talk 7");
    game.run(2);
    const OpenWindow chat{"ChatUI", ""};
    std::size_t linesOfOne = 0;
    // The talk is started once, so after the reconnect there must again be one chat, one unread,
    // with as many lines as in the first round. More would mean that it was added twice, fewer
    // that it was lost.
    for (int times = 0; times < 2; ++times) {
        uiManager().openUI(Screen::ChatUI, ChannelType::PRIVATE);
        game.run(1);
        std::vector<std::string> texts = chat.texts();
        if (times == 0) linesOfOne = texts.size();
        EXPECT_EQ(texts.size(), linesOfOne);
        EXPECT_EQ(kept<ChatInfo>().getPrivateChatList().size(), 1u);
        EXPECT_EQ(kept<ChatInfo>().countUnreadChats(), 1);
        uiManager().closeUI(Screen::ChatUI);
        reconnects(game);
    }
}

TEST_P(OpenedOffline, ItFillsUpOnceTheConnectionIsBack) {
    TestWorld game(90);
    game.logIn();
    GetParam().open(game);
    std::vector<std::string> usual = GetParam().texts();
    uiManager().closeUI(GetParam().screen);

    // Comes before dropAll(), or the client could be back at once.
    game.reachable = false;
    game.server.dropAll();
    game.run(1);
    GetParam().open(game);
    // Shows that the window really lacked something while offline. Otherwise the last check would
    // prove nothing about filling up.
    EXPECT_NE(GetParam().texts(), usual);
    game.reachable = true;
    ASSERT_TRUE(game.until([&] { return game.player.session; }));
    game.run(4);
    EXPECT_EQ(GetParam().texts(), usual);
}

namespace {

struct Page {
    std::string screen;
    int tab;
};

// Collects texts without their numbers, which change with time, and the names of all other nodes.
void gatherShown(DisplayObject& node, std::vector<std::string>& shown) {
    if (!node.isVisible() || changing.contains(node.getName())) return;
    auto* label = dynamic_cast<Label*>(&node);
    auto* rich = dynamic_cast<RichText*>(&node);
    shown.push_back(label ? label->getString() : rich ? rich->getString() : node.getName());
    // "12/30" becomes "/", and a node named item3 becomes item, so rows still count but their
    // numbers don't. Working on bytes is enough, because in UTF-8 no part of a longer letter has
    // the value of a digit.
    std::erase_if(shown.back(), [](char c) { return c >= '0' && c <= '9'; });
    if (auto* parent = dynamic_cast<Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { gatherShown(child, shown); });
}

// Maps each page's screen to what the page shows, sorted.
std::map<std::string, std::vector<std::string>> lookAt(TestGame& game, const std::vector<Page>& pages) {
    // Opens all pages first and lets them share one wait of 3 seconds. Each screen may occur only
    // once in `pages`: a second tab would replace the first in the same window, and both looks
    // would go into one entry.
    for (const Page& page : pages) {
        auto* frame = dynamic_cast<TabFrame*>(uiManager().openUI(page.screen, {}));
        if (frame) frame->choosePage(page.tab);
    }
    game.run(3);
    std::map<std::string, std::vector<std::string>> shown;
    for (const Page& page : pages) {
        if (Panel* screen = uiManager().getOpenedUI(page.screen)) gatherShown(*screen, shown[page.screen]);
        // Sorting is what set_symmetric_difference() needs later. It also makes an empty entry for
        // a screen that has closed, so that such a screen can still be compared.
        std::ranges::sort(shown[page.screen]);
        uiManager().closeSilently(page.screen);
    }
    game.run(0.5);
    return shown;
}

}

TEST(SlowLine, PagesOpenedBeforeTheirAnswersShowTheSameAsLater) {
    constexpr std::size_t atOnce = 12;  // pages per login, because a login takes longer than a page
    constexpr int palace = 7105;  // without monsters: some pages start auto-fight, and its gains change other pages
    // The first three keep the row or tab that they selected when they opened; the fourth closes by itself; the last one
    // opens only after a roll, so that it needs no answer.
    const std::set<std::string> differ{"CharUI4", "LuoMoWindowUI1", "OpenActivityUI1", "CrossServerArenaCountDownUI1",
                                       "ExplorationAwardUI1"};
    TestHud game(90);
    std::vector<Page> left;
    onEachPage(game, [&](const Panel& screen, int tab) { left.push_back({screen.getName(), tab}); });
    game.goTo(palace, {900, 460});
    game.logIn();

    Scope scope;
    // Slows the line only once the game has started, so the login itself is quick. The listener
    // lasts for the whole test, because each round of the loop logs in again after the line was
    // made fast.
    eventBus().listen<Event::EnterGameStart>(scope, [&](const auto&) { game.server.switches.slow = 1.2; });
    auto isInPlay = [] {
        textures().finish();
        return uiManager().isUIOpened("BattleUI");
    };
    while (!left.empty()) {
        std::vector<Page> pages;  // pages of different screens
        // Moves up to 12 pages from `left` to `pages`. std::erase_if asks about each page once, so
        // the predicate may collect while it decides. A second tab of a screen already chosen
        // waits for a later login. The first page is taken in every round, so the loop comes to an
        // end.
        std::erase_if(left, [&](const Page& page) {
            if (pages.size() == atOnce || contains(pages, page.screen, &Page::screen)) return false;
            return pages.push_back(page), true;
        });
        // A fresh login for each group, so that the client doesn't hold answers from the group
        // before.
        game.returnToTitle();
        game.hand.tap("startbtn");
        ASSERT_TRUE(game.until(isInPlay));
        // The first look comes while answers are late, the second in the same login on a fast
        // line. Whatever a page failed to update when its answer came shows up as a difference
        // between the two.
        auto early = lookAt(game, pages);
        game.server.switches.slow = 0;
        auto later = lookAt(game, pages);
        for (const Page& page : pages) {
            std::vector<std::string> differences;
            // Finds what only one of the looks has, in either direction. A text that stands twice
            // in one and once in the other is reported once.
            std::ranges::set_symmetric_difference(early[page.screen], later[page.screen],
                                                  std::back_inserter(differences));
            std::string name = page.screen + std::to_string(page.tab);
            if (!differ.contains(name)) EXPECT_THAT(differences, testing::IsEmpty()) << name;
        }
    }
}

TEST(NewDay, IsSentAfterADisconnectAtMidnight) {
    TestWorld game(90);
    game.logIn();
    int days = 0;
    Scope scope;
    eventBus().listen<Event::PassDay>(scope, [&](const auto&) { ++days; });
    auto isAwayFor = [&](std::int64_t seconds) {
        game.reachable = false;
        game.server.dropAll();
        game.run(1);
        game.server.skip(seconds);
        game.reachable = true;
        ASSERT_TRUE(game.until([&] { return game.player.session; }));
        game.run(4);
    };
    // A short absence within the day must not announce a new one; the next, over midnight, must do
    // so exactly once.
    isAwayFor(1);
    EXPECT_EQ(days, 0);
    isAwayFor(game.server.dayStart() + 86400 + 60 - game.server.now());
    EXPECT_EQ(days, 1);
}

TEST(NewDay, IsTheClientsDateOnASlowLineToo) {
    TestWorld game;
    game.logIn();
    game.server.switches.slow = 0.5;
    std::int64_t announced = 0;
    Scope scope;
    // Reads the client's clock at the moment of the event. If the news came before that clock had
    // passed midnight, the old day would be noted and the check below would fail.
    eventBus().listen<Event::PassDay>(scope,
                                      [&](const auto&) { announced = Time::dayNumber(gameClock().getServerTime()); });
    for (int night = 0; night < 6; ++night) {
        game.run(0.3);  // so that the answers to heartbeats come in all parts of a second
        // Stops 20 seconds before midnight and then runs 25, so the day changes in running time
        // and not in the skip.
        game.server.skip(game.server.dayStart(1) - game.server.now() - 20);
        game.run(25);
        EXPECT_EQ(announced, Time::dayNumber({game.server.now()}));
    }
}

TEST_P(AfterAChange, ItShowsTheSameAsANewOne) {
    const OpenWindow& window = GetParam().window;
    TestWorld game(90);
    // Gives him gold to lose; the suite includes windows whose change sets both kinds to 0.
    for (AttrKey gold : {UPDATE_GOLD, UPDATE_BIND_GOLD}) game.player.set(gold, 100000);
    window.open(game);
    std::vector<std::string> before = window.texts();
    GetParam().happens(game);
    game.run(4);
    std::vector<std::string> after = window.texts();
    // The change must be visible in the open window itself, before it is compared with a newly
    // opened one.
    EXPECT_NE(after, before);
    uiManager().closeUI(window.screen);
    game.run(0.5);
    window.open(game);
    EXPECT_EQ(after, window.texts());
}
