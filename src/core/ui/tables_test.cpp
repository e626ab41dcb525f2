/*
 * Checks the lists that show many rows with few cells, the grouped variant, and fill(), which
 * binds a vector of items to a list. The tests scroll, jump, tap and reload, some of them in the
 * middle of a load or from inside a callback, and then compare the rows that exist and their
 * places. Events are collected in the string told, and takeEvents() hands them over, so their
 * order is checked too. Rows are 5 apart and keep the same distance from the edge, which explains
 * most of the coordinates.
 */
#include "core/ui/Button.h"
#include "core/ui/Fill.h"
#include "core/ui/ListView.h"
#include "core/ui/ListsFixture.h"
#include "core/ui/TableView.h"
#include "core/ui/TableView2.h"

#include <numeric>

struct TableViews : ListsFixture {
    // Gives the lowest and the highest row that has a cell, like "3-10", and an empty string
    // without cells. The rows are sorted first, so the result doesn't depend on the order in which
    // the table keeps its cells.
    static std::string rowsOf(TableView& table) {
        std::vector<int> rows;
        for (auto& cell : table.getAllItems()) rows.push_back(TableView::getIndex(*cell));
        std::ranges::sort(rows);
        return rows.empty() ? "" : std::to_string(rows.front()) + "-" + std::to_string(rows.back());
    }
    // the view's middle is at 250
    static float middleOf(DisplayObject* cell) { return cell->convertToWorldSpace({0, 25}).y; }
};

TEST_F(TableViews, ATableReusesItsCellsForTheVisibleRows) {
    auto table = list<TableView>({50});
    std::map<DisplayObject*, int> shown;
    // Remembers the row last given to each cell. The map is keyed by cell, so its size after all
    // the scrolling tells how many cells were ever made: 8 for 10000 rows.
    table->setCallBack([&](DisplayObject& cell, int row) { shown[&cell] = row; });
    table->setDataCount(10000);
    EXPECT_EQ(rowsOf(*table), "1-8");
    table->scroll({0, 200});
    EXPECT_EQ(rowsOf(*table), "3-10");
    table->jumpToItemTop(5000);
    // Despite its name the jump brings a row to the middle of the view when there are enough rows
    // on both sides.
    EXPECT_EQ(middleOf(table->getItemByIndex(5000)), 250);
    hand.drag("200,150", "200,380", 0.2);
    game.run(1.1);
    EXPECT_TRUE(table->getItemByIndex(5009));
    EXPECT_EQ(shown.size(), 8u);
    for (auto& cell : table->getAllItems()) EXPECT_EQ(shown[cell.get()], TableView::getIndex(*cell));

    std::string before = rowsOf(*table);
    // Keeps the place where the player has scrolled to, whereas setDataCount() goes back to the
    // last jump.
    table->setDataCountInPlace(9000);
    EXPECT_EQ(rowsOf(*table), before);
    table->setDataCount(9000);  // scrolls to the row of the last jump
    EXPECT_EQ(middleOf(table->getItemByIndex(5000)), 250);
    table->setDataCount(3);  // the last jump's row doesn't exist any more
    EXPECT_TRUE(rowsOf(*table) == "1-3" && table->isTop());
    table->setDataCount(0);
    table->jumpToItemTop(4);
    EXPECT_EQ(rowsOf(*table), "");
}

TEST_F(TableViews, RequestsDuringALoadWaitForItsEnd) {
    auto table = list<TableView>({50});
    table->setCallBack([](DisplayObject&, int) {});
    table->on<Event::TableViewInitFinish>([&](const auto&) { told += rowsOf(*table) + " "; });
    table->setFrameLoad(true);
    table->setLoadEffectType(LoadEffect::rightLeft);
    table->setDataCount(5);
    frames(2);
    EXPECT_EQ(rowsOf(*table), "1-2");
    // Both calls and the jump come while the first load has just two rows. The last count, 40,
    // wins, row 20 is reached although it didn't exist when asked for, and the finish is reported
    // once, with the rows 16 to 23.
    table->setDataCount(7), table->setDataCountWithEffect(40);
    table->jumpToItemTop(20);  // a row that doesn't exist yet
    game.run(0.3);
    ASSERT_TRUE(table->getItemByIndex(21)) << "they come in where they are to stay";
    EXPECT_LT(table->getItemByIndex(21)->getOpacity(), 255);
    game.run(1.5);
    EXPECT_EQ(takeEvents(), "16-23 ");
    EXPECT_EQ(middleOf(table->getItemByIndex(20)), 250);

    table->setDataCountWithEffect(40), game.run(0.1);
    EXPECT_TRUE(table->getItemByIndex(16));  // the visible rows are added, not the first ones
    table->abortLoad();
    EXPECT_TRUE(table->isTop());
    table->setFrameLoad(false);
    table->setDataCountWithEffect(2), game.run(0.05);
    // Interrupts the rows halfway through their entrance. Cells are reused, so their opacity and
    // position must be restored, or the next rows would appear pale and shifted.
    table->removeAllItem(), game.run(1);  // while the rows slide in
    table->setDataCount(8);
    for (auto& cell : table->getAllItems()) EXPECT_TRUE(cell->getOpacity() == 255 && cell->getPositionX() == 0);
    EXPECT_EQ(rowsOf(*table), "1-8");
}

TEST_F(TableViews, AnAnimatedJumpMovesOnlyForRowsOutOfSight) {
    auto table = list<TableView>({50});
    table->setDataCount(100);
    table->setJumpAnimated(true);
    listenTo(*table);
    // Row 5 is in sight already, so the table stays at the top. The events up to here are thrown
    // away, to leave just those of the next jump.
    table->jumpToItemTop(5), game.run(1);
    EXPECT_TRUE(table->isTop());
    takeEvents();
    table->jumpToItemTop(60), game.run(0.6);
    EXPECT_EQ(takeEvents(), "end began end ");
    EXPECT_EQ(middleOf(table->getItemByIndex(60)), 250);
}

TEST_F(TableViews, AHorizontalTableJumpsWithARowToItsLeftEdge) {
    auto table = place<TableView>({box("inner", 0, 0, {box("item", 100, 300)})});
    table->setDirectionHorizontal();
    table->setDataCount(50);
    table->jumpToItemTop(20);
    // The left edge of the view is at 100, and the row stands 5 from it.
    EXPECT_EQ(table->getItemByIndex(20)->convertToWorldSpace({}).x, 105);
    // Row 99 is beyond the last one, so the jump ends at row 50 and the right edge.
    table->jumpToItemTop(99);
    EXPECT_TRUE(table->isRight() && table->getItemByIndex(50));
}

TEST_F(TableViews, ACallbackMayReloadOrDestroyItsTable) {
    auto table = list<TableView>({50}, "Button");
    table->setCallBack([&](DisplayObject& cell, int) {
        // The handler reloads the table from within a click on one of its own cells, so that cell
        // must stay alive until the handler has returned.
        static_cast<Button&>(cell).onClick = [&] { table->setDataCount(table->getDataCount() - 1); };
    });
    table->setDataCount(3);
    for (int i = 0; i < 3; ++i) hand.tap("200,370");
    EXPECT_EQ(table->getDataCount(), 0);
    table->setCallBack([&](DisplayObject&, int row) {
        // Happens while setDataCount(5) is still filling rows, so the table must stop there and
        // not touch itself afterwards.
        if (row == 2) table->removeFromParent();
    });
    table->setDataCount(5);
}

// ---- groups

TEST_F(TableViews, OneGroupIsOpenAtATime) {
    auto table = list<TableView2>({50, 40});
    table->setCallBack(
        [](DisplayObject& cell, RowPlace at) { EXPECT_EQ(cell.getContentSize().height, at.sub ? 40 : 50); });
    table->setTouchCallBack([&](DisplayObject& cell, RowPlace, bool open) {
        // The callback runs before the selection changes: the first tap reports 0 although it
        // opens group 1. The "!" marks a group that was open when tapped.
        told += cell.getName() + (open ? "!" : "") + " in " + std::to_string(table->getSelectIndex()) + ", ";
    });
    table->setData({2, 3, 0});
    auto tap = [&](const char* name) {
        Vec2 at = table->inner().getChild(name)->convertToWorldSpace({100, 20});
        press(at), lift(), game.run(1);
        return table->getSelectIndex();
    };
    EXPECT_EQ(tap("item1_0"), 1);
    EXPECT_EQ(tap("item1_2"), 1);
    EXPECT_EQ(tap("item3_0"), 1);  // the group has no rows
    EXPECT_EQ(tap("item2_0"), 2);
    // With group 2 open the header of group 3 is the sixth row: two headers, three rows, then
    // itself.
    EXPECT_EQ(TableView2::getPlace(*table->getItemById1(3)), (RowPlace{6, 3, 0}));
    EXPECT_EQ(tap("item2_0"), 0);
    EXPECT_EQ(told, "item1_0 in 0, item1_2 in 1, item3_0 in 1, item2_0 in 1, item2_0! in 2, ");
}

TEST_F(TableViews, AnOpeningGroupAddsARowPerFrameAndScrollsToTheTop) {
    auto table = list<TableView2>({50, 80});
    table->setData({1, 3, 1, 1}, 2);
    // Four headers of 50, three rows of 80 and eight gaps of 5 make 200 + 240 + 40 = 480.
    EXPECT_EQ(table->inner().getContentSize().height, 480);
    EXPECT_EQ(table->getItemByIndex(5)->getPositionY(), 115);
    EXPECT_EQ(table->getItemById1(4)->getPositionY(), 5);

    table->setData({1, 1, 5000, 1});
    table->refreshViewList(3);
    frames(2);
    EXPECT_TRUE(table->inner().getChild("item3_2") && !table->inner().getChild("item3_3"));
    game.run(1);
    EXPECT_EQ(table->getItemById1(3)->convertToWorldSpace({0, 50}).y, 395);
    // The jump counts headers as well: three of them come before the rows of group 3, so 4003 is
    // its row 4000.
    table->jumpToItemTop(4003), game.run(0.6);
    EXPECT_EQ(table->inner().getChild("item3_4000")->convertToWorldSpace({0, 80}).y, 395);
    EXPECT_LT(table->inner().getChildrenCount(), 20);
}

// ---- fill()

namespace {

struct Row : Bound {
    Child<Button> button{this, "button"};
    int shows = 0;
};

std::vector<int> numbers(int count, int first = 1) {
    std::vector<int> all(std::size_t(count), 0);
    std::iota(all.begin(), all.end(), first);
    return all;
}

}

struct Filling : ListsFixture {
    static LayoutNode row(const char* name, float x = 0) {
        LayoutNode made = box(name, 100, 50, {box("button", 100, 50, {}, "Button")});
        made.x = x;
        return made;
    }
    template <class View> void show(View& view, std::vector<int> items, FillOptions options = {}) {
        options.onDone = [this] { told += "done "; };
        fill(view, std::move(items), [this](Row& row, const int& item, int) {
            row.shows = item;
            // The handler keeps a reference to the item, not a copy. It relies on fill() holding
            // the moved vector for as long as the rows can be tapped.
            row.button->onClick = [this, &item] { told += std::to_string(item) + " "; };
        }, options);
    }
};

TEST_F(Filling, TheFirstRowsExistAtOnceAndAnotherFillReplacesTheRest) {
    auto view = place<ListView>({box("inner", 0, 0, {row("item")})});
    show(*view, numbers(30), {.atOnce = 4});
    EXPECT_EQ(view->getItemNum(), 4);
    frames(2);
    EXPECT_EQ(view->getItemNum(), 6);
    DisplayObject* sixth = view->getItem(6);
    show(*view, numbers(10, 101), {.atOnce = 4});
    // The row exists already, so the second fill changes it at once, though it lies beyond the
    // four rows of .atOnce.
    EXPECT_EQ(rowOf<Row>(*sixth).shows, 106);
    game.run(2);
    hand.tap("150,370");
    EXPECT_EQ(view->getItemNum(), 10);
    // One "done" for two fills: the first was replaced before its end and doesn't report any more.
    EXPECT_EQ(takeEvents(), "done 101 ");

    view->jumpToBottom();
    show(*view, numbers(10), {.jumpToTop = false});
    EXPECT_TRUE(view->isBottom());
    show(*view, {});
    EXPECT_EQ(view->getItemNum(), 0);
}

TEST_F(Filling, RowsComeInOneAfterTheOtherAndEndInTheirPlaces) {
    auto view = place<ListView>({box("inner", 0, 0, {row("item", 20)})});
    FillOptions entrance{.fade = 0.2f, .step = 0.1f, .slide = 300};
    show(*view, numbers(4), entrance), game.run(0.25);
    // Row n starts (n - 1) * 0.1 seconds after the first and fades for 0.2. At 0.25 row 1 is
    // finished, while row 4 would start at 0.3.
    EXPECT_TRUE(view->getItem(1)->getOpacity() == 255 && view->getItem(4)->getOpacity() == 0);
    show(*view, numbers(4), entrance), game.run(0.25);  // again, while the rows are still moving
    show(*view, numbers(4));
    for (auto& item : view->getItems()) EXPECT_TRUE(item->getOpacity() == 255 && item->getPositionX() == 20);

    entrance.jumpToTop = false;  // the player may be reading
    show(*view, numbers(5), entrance);
    // Without the jump to the top the four rows already there stay as they are, and just the new
    // fifth one enters.
    EXPECT_TRUE(view->getItem(4)->getOpacity() == 255 && view->getItem(5)->getOpacity() == 0);
}

TEST_F(Filling, ScrollingGoesOnWhileRowsAreAdded) {
    auto view = place<ListView>({box("inner", 0, 0, {row("item")})});
    show(*view, numbers(60));
    press({200, 150}), move({0, 60}, 3), lift();
    auto first = [&] { return view->getItem(1)->convertToWorldSpace({}).y; };
    float released = first();
    game.run(1);
    // The list keeps gliding after the finger is lifted. Adding a row each frame must neither stop
    // it nor move the first row back.
    EXPECT_GT(first(), released + 100);
    game.run(2);
    EXPECT_EQ(view->getItemNum(), 60);
}

TEST_F(Filling, AFillEndsWhenItsScreenHides) {
    auto screen = place<Panel>({box("list", 300, 300, {box("inner", 0, 0, {row("item")})}, "ListView")});
    auto& view = *screen->getChild<ListView>("list");
    show(view, numbers(30));
    screen->hide(), game.run(1);
    // No frame passes between show() and hide(), so these 12 rows are the ones made at once; the
    // other 18 must not follow on a hidden screen.
    EXPECT_EQ(view.getItemNum(), 12);
}

TEST_F(Filling, LinesOfSeveralRowsInEitherKindOfList) {
    auto line = box("inner", 0, 0, {box("item", 300, 50, {row("cell1"), row("cell2", 100), row("cell3", 200)})});
    auto tapTheSecondLine = [&] { hand.run("tap 150,315; tap 250,315; tap 350,315"); };
    show(*place<ListView>({line}), numbers(5), {.columns = 3});
    tapTheSecondLine();
    // Five items in three columns leave the third cell of the second line without an item. The tap
    // on it adds nothing.
    EXPECT_EQ(takeEvents(), "done 4 5 ");

    auto table = place<TableView>({line});
    show(*table, numbers(30000), {.columns = 3});
    table->jumpToItemTop(700);
    show(*table, numbers(29000), {.jumpToTop = false, .columns = 3});
    hand.tap("150,250");
    show(*table, numbers(5), {.columns = 3});
    tapTheSecondLine();
    EXPECT_EQ(takeEvents(), "done done 2098 done 4 5 ");
}
