// Lists as a player's finger finds them.

#include "core/Hand.h"
#include "core/scene/MainScene.h"
#include "core/ui/ListView.h"
#include "core/ui/PageView.h"
#include "core/ui/TableView.h"
#include "core/ui/TableView2.h"
#include "platform/engine/Input.h"
#include "tests/TestClient.h"

struct Lists : testing::Test {
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};
    Ref<MainScene> scene = make<MainScene>();

    void SetUp() override { stage().replaceScene(scene); }

    // 300 x 300 at (100, 100), with models of these heights.
    template <class List> Ref<List> list(std::initializer_list<float> heights, const char* type = "Container") {
        auto skin = std::make_shared<LayoutNode>();
        *skin = {.name = "list", .x = 100, .y = 100, .width = 300, .height = 300};
        LayoutNode inner{.name = "inner", .type = "Container"};
        for (float height : heights) {
            inner.children.push_back({.name = "item" + std::to_string(inner.children.size() + 1), .type = type, .width = 300, .height = height});
        }
        skin->children.push_back(std::move(inner));
        auto made = create<List>(Skin(skin));
        scene->uiLayer().addChild(made);
        return made;
    }
};

TEST_F(Lists, ATapReachesTheItemAndADragMovesTheList) {
    auto view = list<ListView>({100}, "Button");
    int clicks = 0;
    for (int i = 0; i < 10; ++i) static_cast<Button&>(*view->insertItemModel(true)).onClick = [&] { ++clicks; };
    view->refresh();
    EXPECT_TRUE(view->isTop());
    hand.tap("200,350");
    EXPECT_EQ(clicks, 1);
    hand.drag("200,150", "200,350", 0.2);
    EXPECT_EQ(clicks, 1);
    game.run(1.1);                                      // the fling
    float y = view->inner().getPositionY();
    EXPECT_GT(y, 300 - 1055 + 190);
    game.run(1);
    EXPECT_EQ(view->inner().getPositionY(), y);
    view->jumpToTop();
    hand.drag("200,350", "200,150", 0.2);               // beyond its end, and back
    game.run(1.1);
    EXPECT_TRUE(view->isTop());
}

TEST_F(Lists, ItemsStandOneBelowTheOther) {
    auto view = list<ListView>({50, 60, 70});
    for (const char* model : {"item1", "item2", "item3"}) view->insertItemModel(false, model);
    std::vector<float> places;
    for (auto& item : view->getItems()) places.push_back(item->getPositionY());
    EXPECT_EQ(places, (std::vector<float>{245, 180, 105}));
    view->insertItemModel(false, "item1", -1);          // before the last one
    EXPECT_EQ(view->getItem(3)->getContentSize().height, 50);
    view->removeItem(false, 1);
    EXPECT_EQ(view->getItem(1)->getPositionY(), 235);

    int made = 0;
    view->clearAllItems();
    view->frameLoad([&](ListView& list) { return list.insertItemModel(), ++made < 4; }, 0.5);
    game.run(0.05);                                     // three frames or so
    EXPECT_LT(made, 3);
    game.run(0.5);
    EXPECT_EQ(view->getItemNum(), 4);
}

TEST_F(Lists, ATableMovesItsFewCellsToTheRowsInSight) {
    auto table = list<TableView>({50});
    std::map<DisplayObject*, int> shown;
    table->setCallBack([&](DisplayObject& cell, int row) { shown[&cell] = row; });
    table->setDataCount(10000);
    EXPECT_EQ(shown.size(), 8u);
    table->jumpToItemTop(5000);
    EXPECT_TRUE(table->getItemByIndex(5000) && !table->getItemByIndex(1));
    EXPECT_EQ(shown.size(), 8u);
    for (auto& cell : table->getAllItems()) EXPECT_EQ(shown[cell.get()], TableView::getIndex(*cell));
    hand.drag("200,150", "200,380", 0.2);
    game.run(1.1);
    EXPECT_TRUE(table->getItemByIndex(5009));
    table->setDataCount(3);                             // fewer than the row it stood at
    EXPECT_TRUE(table->getItemByIndex(1) && table->getItemByIndex(3) && table->isTop());
    table->setDataCount(0);
    EXPECT_TRUE(table->getAllItems().empty());
}

TEST_F(Lists, ACellMayGiveItsTableOtherData) {
    auto table = list<TableView>({50}, "Button");
    table->setCallBack([&](DisplayObject& cell, int) {
        static_cast<Button&>(cell).onClick = [&] { table->setDataCount(table->getDataCount() - 1); };
    });
    table->setDataCount(3);
    for (int i = 0; i < 3; ++i) hand.tap("200,370");
    EXPECT_EQ(table->getDataCount(), 0);
}

TEST_F(Lists, OneGroupIsOpenAtATime) {
    auto table = list<TableView2>({50, 40});
    std::string touched;
    table->setCallBack([](DisplayObject& cell, RowPlace at) { EXPECT_EQ(cell.getContentSize().height, at.sub ? 40 : 50); });
    table->setTouchCallBack([&](DisplayObject&, RowPlace at, bool open) {
        touched += std::to_string(at.group) + "." + std::to_string(at.sub) + (open ? "! " : " ");
    });
    table->setData({2, 3, 0});
    hand.tap("200,370"), game.run(1);
    EXPECT_EQ(table->getSelectIndex(), 1);
    hand.tap("200,320"), game.run(1);                   // its first row
    hand.tap("200,240"), game.run(1);                   // the second group, below both
    EXPECT_EQ(table->getSelectIndex(), 2);
    hand.tap("200,315"), game.run(1);
    EXPECT_EQ(table->getSelectIndex(), 0);
    EXPECT_EQ(touched, "1.0 1.1 2.0 2.0! ");
}

TEST_F(Lists, PagesTurnWithASwipeAndSettleAfterADrag) {
    auto skin = std::make_shared<LayoutNode>();
    *skin = {.name = "pages", .x = 100, .y = 100, .width = 600, .height = 300};
    skin->children.push_back({.name = "page", .type = "Button", .width = 600, .height = 300});
    skin->children.back().type = "Container";
    auto pages = create<PageView>(Skin(skin));
    scene->uiLayer().addChild(pages);
    pages->setUnitNum(3);
    auto current = [&] { return game.run(0.5), pages->currentUnit(); };
    hand.drag("600,200", "450,200", 0.1);
    EXPECT_EQ(current(), 2);
    hand.drag("600,200", "420,200", 2);                 // slowly, and not half a page
    EXPECT_EQ(current(), 2);
    hand.drag("650,200", "200,200", 0.1);
    EXPECT_EQ(current(), 3);
    hand.drag("650,200", "200,200", 0.1);               // there is no fourth
    EXPECT_EQ(current(), 3);
    pages->prePage();
    EXPECT_EQ(current(), 2);
}
