/*
 * Checks the grades, and then the advice window as a player would use it. Most tests start a game
 * at a chosen level, open a tab, let time run so that the window can settle, and tap a button
 * found by its path. The level matters, because it decides which tabs and functions are open. The
 * last test needs no window and compares configuration tables with each other.
 */
#include "config/FigureRow.h"
#include "config/StrongRow.h"
#include "core/ui/ListView.h"
#include "modules/bag/BagServer.h"
#include "modules/char/Char.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"
#include "modules/strong/Strong.h"
#include "modules/strong/StrongLogic.h"
#include "tests/TestGame.h"

namespace {

// The cast to a reference throws if the path leads to something other than a list, which fails the
// test at once.
const std::vector<Ref<DisplayObject>>& rowsOf(TestGame& game, const std::string& list) {
    return dynamic_cast<ListView&>(game.hand.find("StrongUI/" + list)).getItems();
}
std::string pathOf(TestGame& game, const std::string& list, std::size_t row) {
    // Rows count from 1 here, so row 1 reads at(0). Row 0 would wrap round to a huge index, and
    // at() throws.
    return "StrongUI/" + list + "/inner/" + rowsOf(game, list).at(row - 1)->getName() + "/";
}

}

TEST(Strong, GradesGoByTheRoundedRatio) {
    // The values lie close to the borders: 1104 of 1000 rounds to 110 and is still "A", 1106
    // rounds to 111 and is "S". The last case has no recommended power.
    struct {
        int value, recommended;
        const char* grade;
    } cases[] = {{594, 1000, "C"},  {596, 1000, "B"},  {794, 1000, "B"}, {800, 1000, "A"},
                 {1104, 1000, "A"}, {1106, 1000, "S"}, {5000, 0, "C"}};
    for (auto [value, recommended, grade] : cases)
        EXPECT_EQ(Strong::getGradeString(value, recommended), grade) << value;
}

TEST(Strong, GradesAWeakLineAndLeadsToIt) {
    TestGame game(60);
    // A low step first, to get a poor grade; the same line is raised further down and must then
    // show the best one.
    server::setLineStep(game.player, TYPE_ZQ, 2);
    game.run(0.2);
    Strong::openStrongUI(1);  // hidden at level 60, so the next tab opens
    game.run(0.5);
    EXPECT_EQ(game.text("StrongUI/tabList/title"), "我要变强");
    EXPECT_EQ(rowsOf(game, "tabList/itemList").size(), 5u);
    EXPECT_NE(game.text(pathOf(game, "growthList", 1) + "figth")[0], '0');  // the power of the equipment
    std::string mount = pathOf(game, "growthList", 3);
    EXPECT_EQ(game.text(mount + "gradeText"), "C");

    server::setLineStep(game.player, TYPE_ZQ, 36);
    game.run(0.5);
    EXPECT_EQ(game.text(mount + "gradeText"), "S");
    // These result windows may have opened when the step rose, and would lie over the button.
    uiManager().closeUI("MountStepUpResultUI");
    uiManager().closeUI("MountUpResultUI");
    game.hand.tap(mount + "upBtn");
    EXPECT_TRUE(uiManager().isUIOpened(Screen::MountUI));
    EXPECT_TRUE(uiManager().isUIOpened(Screen::StrongUI));
}

TEST(Strong, AdviceOnGuildSkillsLeadsToThemOrToTheGuilds) {
    // The same advice has two targets: at level 60 it opens the guild skills, at level 30 the
    // window for players without a guild.
    for (auto [level, screen] : {std::pair(60, "GuildSkillUI"), {30, "GuildNoJoinWindowUI"}}) {
        TestGame game(level);
        Strong::openStrongUI(2);
        game.run(0.5);
        // The guild row is the last one, so the list must be scrolled before it can be tapped.
        dynamic_cast<ListView&>(game.hand.find("StrongUI/growthList")).jumpToBottom();
        game.run(0.3);
        game.hand.tap(pathOf(game, "growthList", rowsOf(game, "growthList").size()) + "upBtn");
        EXPECT_TRUE(uiManager().isUIOpened(screen)) << level;
    }
}

TEST(Strong, AdviceOnPassiveSkillsLeadsToThem) {
    constexpr int activeBook = 2518001, passiveBook = 2518002;
    const std::string name = "CharUI/page:skill/describe/base/skillname";
    TestGame game(60);
    Strong::openStrongUI(int(StrongTab::ratings));
    game.run(0.5);
    // One game serves the three rounds, so the books add up. The advice must select the same skill
    // in each round.
    for (int book : {0, activeBook, passiveBook}) {  // no book, then one kind, then both
        if (book != 0) server::giveItem(game.player, book, 9, BagSource::OTHER);
        game.run(0.5);
        game.hand.tap(pathOf(game, "growthList", 2) + "upBtn");
        game.run(0.5);
        EXPECT_EQ(game.text(name), "破军") << book;
        // Closed so that the next round opens the page afresh.
        uiManager().closeUI(Screen::CharUI);
    }
    uiManager().openUI(Screen::CharUI, "skill", std::nullopt);
    game.run(0.5);
    EXPECT_EQ(game.text(name), "普攻");  // opened without advice, the page selects its first skill
}

// The open window would hide the hero. At this level there is no quest window yet, so row 1 continues the main quest.
TEST(Strong, TheWindowClosesWhenItsAdviceStartsAWalk) {
    for (int row : {1, 3}) {  // row 1 leads to quests, row 3 to monsters
        // A new game for each row, because the advice closes the window and sends the hero off.
        TestGame game(26);
        Strong::openStrongUI(int(StrongTab::bindGold));
        game.run(0.5);
        game.hand.tap(pathOf(game, "contentList", std::size_t(row)) + "goBtn");
        game.run(0.5);
        EXPECT_FALSE(uiManager().isUIOpened(Screen::StrongUI)) << row;
        // No message may appear, since one could mean that the walk was refused.
        EXPECT_TRUE(game.said().empty()) << row;
    }
}

TEST(Strong, ANewPlayerSeesOnlyOpenFunctions) {
    TestGame game(13);
    Strong::openStrongUI();
    game.run(0.5);
    EXPECT_EQ(game.text(pathOf(game, "contentList", 1) + "title"), "坐骑进阶");  // the forge opens one level later
    // Row 6 is the tab that StrongTab calls lines.
    game.hand.tap(pathOf(game, "tabList/itemList", 6) + "tbName");
    EXPECT_EQ(game.text(pathOf(game, "cardList", 1) + "name"), "坐骑·1阶");
    EXPECT_LE(rowsOf(game, "cardList").size(), 3u);
}

TEST(Strong, TheCardOfALineShowsTheFigureOfItsPage) {
    TestClient client;
    constexpr int lines = 6;  // the number of the tab
    for (const StrongEntry& card : conf::stronger().at(lines).sublist) {
        // Cards that aren't mount kinds give null here, and the loop condition then skips them.
        const MountKind* line = findIn(MountDefine::TAB_LIST, card.id, &MountKind::function);
        for (int step = 1; line && step <= line->lastStep(); ++step) {
            int figure = conf::steps(line->stepTable).at(step).figure;
            int bigStep = MountDefine::getBigStepByStep(step);
            // The key is the card's id with the big step written after it: id 12 and big step 3
            // give 123. at() throws if a step has no such row, so gaps in the table fail the test
            // too.
            EXPECT_EQ(conf::stronger_zl().at(std::stoll(fmt::format("{}{}", card.id, bigStep))).show_id,
                      conf::figure(line->modelTable).at(figure).show_id)
                << card.name << " " << step;
        }
    }
}
