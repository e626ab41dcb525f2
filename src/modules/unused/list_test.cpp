/*
 * Tests the older list with drags, flings, page turns and removals, upright and sideways. The
 * expected positions follow from the item's size, a gap of 5 and a view of 300.
 */
#include "modules/unused/List.h"

#include "core/ui/ListsFixture.h"

using OlderList = ListsFixture;

TEST_F(OlderList, KeepsItsTopAndOvershootsItsEnd) {
    auto view = place<List>({box("item", 300, 40)});
    view->setItemNum(3);
    // Three items of 40, two gaps of 5, 10 above and 5 below make 145. Item 1 then lies at 145 -
    // 10 - 40 = 95.
    EXPECT_EQ(view->getItemsPos().y, 300 - 145);
    EXPECT_EQ(view->getItemByNum(1)->getPositionY(), 95);
    view->setItemNum(10);  // can be dragged from -160 to 0
    EXPECT_EQ(view->getItemsPos().y, -160);
    int taps = 0;
    bindClickEvent(*view->getItemByNum(3), [&](const TouchRecord&) { ++taps; });
    // Both presses land on item 3, but only one counts as a tap. The list follows both: -160 + 30
    // + 60 = -70.
    press({200, 280}), move({0, 30}, 2), restAndLift();
    press({200, 310}), move({0, 60}, 2), restAndLift();
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(view->getItemsPos().y, -70);

    press({200, 200}), move({0, 60}, 3), lift();
    float furthest = -160;
    for (int frame = 0; frame < 60; ++frame) {
        game.run(0.005);
        furthest = std::max(furthest, view->getItemsPos().y);
    }
    game.run(1);
    EXPECT_GT(furthest, 0);
    EXPECT_EQ(view->getItemsPos().y, 0);

    view->showTopItem(1), press({200, 200}), move({0, 60}, 3), lift();
    game.run(0.1);
    view->removeItem(2);  // back to the start, even after a fling
    game.run(1);
    // Nine items are 415 high, and 300 - 415 = -115.
    EXPECT_EQ(view->getItemsPos().y, -115);
    view->turnPage(), game.run(0.3);
    EXPECT_EQ(view->getItemsPos().y, -115 + 45);
    view->removeBackItem(9);
    EXPECT_EQ(view->getItemByNum(2)->convertToWorldSpace({0, 40}).y, 390);
    EXPECT_THROW(view->getItem(9, "name"), Error);
}

TEST_F(OlderList, RecoversAfterItsScreenClosedDuringADrag) {
    auto view = place<List>({box("item", 300, 40)});
    view->setItemNum(10);
    press({200, 350}), move({0, -100}, 4);
    EXPECT_LT(view->getItemsPos().y, -160);
    // The finger lifts while the list is off the screen, so the list must return to its limit by
    // itself once it is back.
    view->removeFromParent(Cleanup::no), lift();
    mainScene().uiLayer().addChild(view);
    game.run(1);
    EXPECT_EQ(view->getItemsPos().y, -160);
}

TEST_F(OlderList, CentresAnItemSideways) {
    auto view = place<List>({box("item", 95, 300)});
    view->setDirection(List::UI_LIST_HORIZONTAL);
    view->setItemNum(10);
    // Item 5 has its centre at 5 + 400 + 47.5 = 452.5, which moves to the middle, 150. Items 10
    // and 1 stop at the list's ends.
    for (auto [item, x] : {std::pair{5, 150 - 452.5f}, {10, 300 - 1005}, {1, 0}}) {
        view->showTopItem(item), game.run(0.4);
        EXPECT_EQ(view->getItemsPos().x, x) << item;
    }
    view->turnPage(List::UI_LIST_PAGE_RIGHT, 2), game.run(0.3);
    EXPECT_EQ(view->getItemsPos().x, -200);
}
