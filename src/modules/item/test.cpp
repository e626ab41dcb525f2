/*
 * Tests how items look and move on the client: cells, rows of cells, icons in flight and the
 * windows that show awards. Most tests put cells or awards into a TestClient's scene, let time
 * pass or tap, then look at what is visible or still in the effect layer. The last one checks the
 * item table, comparing the level in a text with the level that opens the item's function.
 */
#include "config/FunctionOpenRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/PopUps.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"
#include "tests/TestClient.h"

#include <set>

namespace {

constexpr int stone = 7170001, gem = 8010005, armour = 9010104;

struct Items : testing::Test {
    TestClient game;

    Ref<ItemGrid> cell(const char* name, Vec2 at) {
        auto made = create<ItemGrid>();
        made->setName(name);
        made->setContentSize({76, 76});
        made->setPosition(at);
        return mainScene().uiLayer().add(made);
    }
    // The names of the visible pictures, and the visible texts.
    static std::set<std::string> seenIn(const ItemGrid& grid) {
        std::set<std::string> seen;
        grid.eachChild([&](DisplayObject& child) {
            auto* label = dynamic_cast<Label*>(&child);
            if (child.isVisible()) seen.insert(label ? label->getString() : child.getName());
        });
        seen.erase("");
        return seen;
    }
};
using Seen = std::set<std::string>;

}

TEST_F(Items, AReusedCellKeepsNothingOfTheLastItem) {
    auto grid = cell("grid", {100, 100});
    // Sets many extras at once: expTime 1 lies in the past, and count, step and strength each
    // bring their own text. The stone after it has none of them, so whatever else stays visible is
    // a leftover.
    grid->show(BagUnit{.itemId = 4, .itemTId = armour, .cnt = 2, .expTime = 1, .strength = 7, .step = 3});
    EXPECT_EQ(seenIn(*grid), (Seen{"icon", "quality", "colorEffect", "outDate", "smallLock", "2", "3阶", "+7"}));
    grid->show(Award{stone});
    EXPECT_EQ(seenIn(*grid), (Seen{"icon", "quality"}));
    EXPECT_EQ(grid->getItemId(), 0);
    grid->setIcon(gem);
    EXPECT_EQ(seenIn(*grid), (Seen{"icon", "quality", "colorEffect", "5级"}));
    grid->setContentSize({40, 40});
    grid->setIcon(gem);
    EXPECT_EQ(seenIn(*grid), (Seen{"icon", "quality", "colorEffect"})) << "nobody could read it there";
    grid->chosen(true), grid->setLock(true, 60), grid->setLvup(true), grid->setCnt("3/5");
    grid->clearGrid();
    EXPECT_EQ(seenIn(*grid), Seen{});
}

TEST_F(Items, CellsAreCentredAndUnusedOnesHidden) {
    constexpr float width = 76, gap = 10;
    for (const char* name : {"grid1", "grid2", "grid3"}) cell(name, {0, 0});
    Control& box = mainScene().uiLayer();
    ItemCells cells = cellsOf(box, "grid");
    // Four items meet three cells first, so that all the cells have been in use before the next
    // call fills just two.
    showIn(cells, {{stone}, {stone}, {stone}, {stone}});
    ItemCells filled = showIn(cells, {{armour}, {stone}});
    ASSERT_EQ(filled, (ItemCells{cells.at(0), cells.at(1)}));
    EXPECT_FALSE(cells.at(2)->isVisible() || cells.at(2)->isValid());

    auto left = [&](int place) { return filled.at(std::size_t(place))->getPositionX(); };
    centre(filled, gap);
    // Two cells of 76 with a gap of 10 reach 81 to either side of the middle, so the second begins
    // 5 to the right of it.
    EXPECT_NEAR(left(1), box.getContentSize().width / 2 + gap / 2, 0.1);
    centre(filled);
    EXPECT_NEAR(left(0), left(1) - left(0) - width, 0.1) << "as much room beside them as between them";
}

TEST_F(Items, AnIconKeepsFlyingWithoutItsCell) {
    auto from = cell("from", {100, 100}), to = cell("to", {600, 400});
    int landed = 0;
    from->show(Award{stone});
    from->moveIcon(*to, [&] { ++landed; });
    // The flight must not depend on the cell that started it, which leaves the scene here before
    // the icon has landed.
    from->removeFromParent();
    game.run(1);
    EXPECT_EQ(landed, 1);
    EXPECT_EQ(mainScene().uiEffectLayer().getChildrenCount(), 0);
}

TEST_F(Items, RowsOfAnyShapeBecomeAwards) {
    struct TableRow {
        int item_id, num, step, streng_lv;
    };
    struct PacketRow {
        int tid, item_num;
    };
    Awards awards = toAwards(list(TableRow{armour, 1, 2, 3}, TableRow{stone, 5, 0, 0}, TableRow{armour, 1, 2, 4}));
    awards.push_back(toAward(PacketRow{stone, 6}));
    // The stones join, 5 + 6 = 11, and double to 22. The armours differ in strength, 3 and 4, so
    // they stay apart and become 2 each.
    EXPECT_EQ(doubled(mergeSame(awards)), (Awards{{armour, 2, 2, 3}, {stone, 22}, {armour, 2, 2, 4}}));
}

TEST_F(Items, GainsFlyToTheBagButOffersOnlyWhenTaken) {
    mainScene()._bagIcon = cell("bag", {1100, 20}).get();
    auto flying = [] { return mainScene().uiEffectLayer().getChildrenCount(); };
    showAwards({.awards = {{stone, 2}}});
    showAwards({.awards = {{stone, 3}, {armour}}});
    showAwards({.awards = {{stone}}});
    game.run(0.05);
    // The three calls end up in one window: 2 + 3 + 1 stones in one cell and the armour in
    // another, hence two icons in flight after closing.
    EXPECT_EQ(dynamic_cast<ItemGrid&>(game.hand.find("awards/inner/award1/grid")).shown().cnt, 6);
    game.hand.tap("close");
    EXPECT_EQ(flying(), 2);
    game.run(1);

    int taken = 0;
    // The order matters, as taken keeps its value between the rounds: closing adds nothing, then
    // the button adds one.
    for (auto [button, expected] : {std::pair{"close", 0}, {"btnOk", 1}}) {
        showAwards({.awards = {{stone}}, .button = "领取", .onButton = [&] { ++taken; }});
        game.hand.tap(button);
        EXPECT_EQ(std::pair(taken, flying()), std::pair(expected, expected));
    }
}

TEST_F(Items, GainsInAFightAreShownTogetherAfterIt) {
    bool fights = true;
    popUps().fight = [&] { return fights ? Fight::battle : Fight::none; };
    showAwards({.awards = {{stone, 2}}});
    showAwards({.awards = {{armour}}});
    fights = false;
    game.run(1);
    // A second cell in the same window shows that both calls made during the fight were joined.
    // After it is closed, no further window may follow.
    EXPECT_EQ(dynamic_cast<ItemGrid&>(game.hand.find("awards/inner/award2/grid")).shown().itemTId, armour);
    game.hand.tap("close");
    game.run(1);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::ShowAwardUI));
}

// Tips show `usecon`, the level at which an item can be used.
TEST_F(Items, NoTipNamesALowerLevelThanItsFunction) {
    for (const ItemRow& item : conf::item_data().rows()) {
        const FunctionOpenRow* function = conf::function_open().find(item.funcid);
        if (function && item.usecon.ends_with("级"))
            EXPECT_GE(std::stoi(item.usecon), function->open_level) << item.name;
    }
}
