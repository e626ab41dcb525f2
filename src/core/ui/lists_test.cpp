/*
 * Drives scroll views, lists and pagers with simulated touches and checks where the content comes
 * to rest, which events are sent and which buttons are clicked. The fixture places a view of 300
 * by 300 with its lower left corner at (100, 100), and touches are given in world coordinates.
 * Vertical content moves from 300 minus its height, where its top is seen, up to 0, where its
 * bottom is seen. A gesture is a press, some moves and a lift; a lift right after a move lets the
 * content glide on, while restAndLift prevents that.
 */
#include "core/base/WidgetFactory.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/ListsFixture.h"
#include "core/ui/PageView.h"

using Lists = ListsFixture;

TEST_F(Lists, LayoutsCreateWidgetsByType) {
    for (const char* type : {"Image",
                             "Image9",
                             "Label",
                             "LabelWithEffect",
                             "Button",
                             "RadioButton",
                             "RadioButtonGroup",
                             "List",
                             "Progress",
                             "CheckBox",
                             "RichText",
                             "RichTextWithPool",
                             "PageView",
                             "LabelBMFont",
                             "ScrollView",
                             "ListView",
                             "ClippingNode",
                             "TableView",
                             "TableView2",
                             "Sprite",
                             "Panel",
                             "Layer",
                             "ScissorNode"}) {
        EXPECT_TRUE(WidgetKind::find(type)) << type;
    }
    // Containers and unknown types both become a plain Control, so a layout with an unfamiliar
    // type can still be built.
    for (auto [type, made] : {std::pair{"TableView2", "TableView2"}, {"Container", "Control"}, {"Other", "Control"}}) {
        auto inner = box("inner", 0, 0, {box("item1", 9, 9), box("item2", 9, 9)});
        EXPECT_EQ(makeWidget(std::make_shared<LayoutNode>(box("a", 9, 9, {inner}, type)))->uiType(), made);
    }
}

// ---- the scroll view

TEST_F(Lists, ATapReachesTheItemAndADragMovesTheList) {
    // Ten items of 100 with 11 gaps of 5 make the content 1055 high, which puts its top position
    // at 300 - 1055 = -755.
    auto view = list<ListView>({100}, "Button");
    int clicks = 0;
    // The items are added without a layout pass, and the single refresh below places them all.
    for (int i = 0; i < 10; ++i)
        static_cast<Button&>(*view->insertItemModel(Refresh::later)).onClick = [&] { ++clicks; };
    view->refresh();
    EXPECT_TRUE(view->isTop());
    press({200, 350}), move({0, 6}), restAndLift();  // a tap with a slight movement
    EXPECT_EQ(clicks, 1);
    // What counts is how far the finger has been away, not where it is lifted.
    press({200, 350}), move({0, 30}, 3), move({0, -30}, 3), lift();  // there and back is no tap
    EXPECT_EQ(clicks, 1);

    view->jumpToTop();
    hand.drag("200,150", "200,350", 0.2);
    game.run(1.1);  // the list moves on by one view's length at most
    // From -755 the drag adds 200 and the glide 300, which gives -255.
    EXPECT_NEAR(view->inner().getPositionY(), 300 - 1055 + 200 + 300, 1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(Lists, ATouchStopsAGlidingListWithoutATapAndTheNextSwipeCounts) {
    auto view = list<ListView>({100}, "Button");
    int clicks = 0;
    for (int i = 0; i < 30; ++i)
        static_cast<Button&>(*view->insertItemModel(Refresh::later)).onClick = [&] { ++clicks; };
    view->refresh();
    // Each swipe begins while the list still glides from the one before. It must move the list by
    // its own distance instead of being used up by stopping it.
    for (int swipe = 0; swipe < 4; ++swipe) {
        float before = view->inner().getPositionY();
        press({200, 150}, 0.08), move({0, 180}, 15), lift();
        EXPECT_GT(view->inner().getPositionY(), before + 150) << swipe;
    }
    // This touch merely stops the list: lifting it neither clicks the item below nor starts a new
    // glide.
    press({200, 250}, 0.08);
    float stopped = view->inner().getPositionY();
    restAndLift(), game.run(1);
    EXPECT_EQ(view->inner().getPositionY(), stopped);
    EXPECT_EQ(clicks, 0);
    press({200, 250}), restAndLift();
    EXPECT_EQ(clicks, 1);
    press({200, 250}), move({0, 30}, 15), lift();
    // Here the glide has almost ended, so the touch counts as a tap again. Otherwise a player
    // would have to wait for the last bit of movement.
    press({200, 250}, 0.25), restAndLift();  // the list still moves a little
    EXPECT_EQ(clicks, 2);
}

TEST_F(Lists, TheContentBouncesAtItsEndsAndSendsEvents) {
    auto view = place<ScrollView>({box("inner", 300, 500)});
    view->jumpToTop();
    listenTo(*view);
    press({200, 390}), move({0, -280}, 4);
    // The top is at 300 - 500 = -200. However far the finger goes, the content passes its end by
    // at most 12 percent of the view's length, here 36.
    EXPECT_FLOAT_EQ(view->inner().getPositionY(), -200 - 0.12f * 300);
    restAndLift(), game.run(1.1);
    EXPECT_EQ(view->inner().getPositionY(), -200);
    EXPECT_EQ(takeEvents(), "began released end ");

    // The content moves from -200 to -150 and stays there, so the next drag of 100 ends at -50 and
    // needs its glide to reach the bottom.
    press({200, 150}), move({0, 50}, 4), restAndLift();  // after a rest of the finger, the list doesn't move on
    EXPECT_EQ(takeEvents(), "began outTop end released ");
    press({200, 150}), move({0, 100}, 5), lift(), game.run(1.1);
    EXPECT_EQ(takeEvents(), "began released bottom end ");
    EXPECT_TRUE(view->isBottom());

    view->setInnerPositionY(-150, Motion::animated), game.run(0.1);
    // A touch also catches a movement started by code. The content was on its way from 0 to -150
    // and stays where it was caught.
    press({200, 150});
    float caught = view->inner().getPositionY();
    restAndLift(), game.run(1);
    EXPECT_EQ(view->inner().getPositionY(), caught);
    EXPECT_GT(caught, -150);
}

TEST_F(Lists, WithoutABounceTheContentFollowsTheFingerAsFarAsItsEnds) {
    auto view = place<ScrollView>({box("inner", 300, 500)});
    view->setBounceEnabled(false);
    view->jumpToTop();
    press({200, 150}), move({0, 50}, 4);
    EXPECT_EQ(view->inner().getPositionY(), -150);
    // Without the limit the content would be at -150 + 250 = 100.
    move({0, 250}, 4);
    EXPECT_EQ(view->inner().getPositionY(), 0);
}

TEST_F(Lists, ContentThatFitsNeedntBounce) {
    LayoutNode inner = box("inner", 300, 50, {box("row", 300, 50)});
    inner.y = 250;
    auto view = place<ScrollView>({inner});
    // The content is 50 high and sits at the top of the view: 100 + 250 = 350 in world
    // coordinates.
    EXPECT_EQ(view->find("inner/row")->convertToWorldSpace({}), (Vec2{100, 350}));
    view->setBounceIfItFits(false);
    press({200, 150}), move({0, 100}, 4);
    // The inner node rests at zero although its layout says y = 250.
    EXPECT_EQ(view->inner().getPosition(), Vec2{});
}

TEST_F(Lists, ACancelledTouchEndsTheDrag) {
    auto view = place<ScrollView>({box("inner", 300, 500)});
    // A cancelled touch has to let the content spring back just as a lift does.
    press({200, 150}), move({0, 100}, 4), lift(true), game.run(1.1);  // such as by a phone call
    EXPECT_TRUE(view->isBottom());

    press({200, 350}), move({0, -50}, 4);  // the list is removed during the drag, and added again
    // The lift happens while the view is off the stage, so the view can't rely on it to end the
    // drag. The next touch, far outside the view, must not move the content from -50.
    view->removeFromParent(Cleanup::no), lift();
    mainScene().uiLayer().addChild(view);
    press({900, 600}), move({0, -40}, 4), lift();
    EXPECT_EQ(view->inner().getPositionY(), -50);
}

TEST_F(Lists, AStripInAListMovesSidewaysAndTheListUpAndDown) {
    LayoutNode row = box("strip", 300, 200, {box("inner", 900, 200)}, "ScrollView");
    auto view = place<ScrollView>({box("inner", 300, 900, {row})});
    auto& strip = *view->find<ScrollView>("inner/strip");
    strip.setDirectionHorizontal();
    // Both drags begin on the strip. The direction of the movement decides who takes it, and the
    // other view stays still.
    press({350, 200}), move({-200, 0}, 20), restAndLift();
    EXPECT_EQ(strip.inner().getPosition(), (Vec2{-200, 0}));
    press({350, 250}), move({0, -100}, 20), restAndLift();
    EXPECT_EQ(view->inner().getPosition(), (Vec2{0, -100}));
    EXPECT_EQ(strip.inner().getPosition(), (Vec2{-200, 0}));
}

// ---- the list view

TEST_F(Lists, ItemsStandOneBelowTheOther) {
    // Places are counted from the lower edge, with a gap of 5 before each item: 300 - 5 - 50 =
    // 245, then 245 - 5 - 60 = 180, then 180 - 5 - 70 = 105.
    auto view = list<ListView>({50, 60, 70});
    auto places = [&] {
        std::vector<float> all;
        for (auto& item : view->getItems()) all.push_back(item->getPositionY());
        return all;
    };
    for (const char* model : {"item1", "item2", "item3"}) view->insertItemModel(Refresh::now, model);
    EXPECT_EQ(places(), (std::vector<float>{245, 180, 105}));
    view->insertItemModel(Refresh::now, "item1", -1);  // -1: before the last one
    EXPECT_EQ(view->getItem(3)->getContentSize().height, 50);
    view->removeItem(Refresh::now, 1);
    EXPECT_EQ(places(), (std::vector<float>{235, 180, 105}));
    // Items are numbered from 1 and three are left, so 4 is out of range. A wrong number or model
    // name throws instead of being ignored.
    EXPECT_THROW(view->removeItem(Refresh::now, 4), Error);
    EXPECT_THROW(view->insertItemModel(Refresh::now, "other"), Error);

    view->setItemNum(20);
    view->jumpToItem(10);
    Vec2 seen = view->getItem(10)->convertToWorldSpace({150, 25});
    // The item's centre is at the view's centre, 100 + 150 in both directions.
    EXPECT_EQ(seen, (Vec2{250, 250}));
    // Adding an item at the end makes the content higher, and the items in view must not jump
    // because of it.
    view->insertItemModel();
    EXPECT_EQ(view->getItem(10)->convertToWorldSpace({150, 25}), seen);

    view->setHideInvisible(true);
    EXPECT_TRUE(view->getItem(10)->isVisible() && !view->getItem(21)->isVisible());
    view->jumpToItemByAction(21), game.run(1.1);
    EXPECT_TRUE(!view->getItem(10)->isVisible() && view->getItem(21)->isVisible());
}

TEST_F(Lists, AHorizontalListJumpsWithAnItemToItsLeftEdge) {
    auto view = place<ListView>({box("inner", 0, 0, {box("item", 80, 300)})});
    view->setDirectionHorizontal();
    view->setItemNum(8);
    // Item 5 begins at 5 + 4 * (80 + 5) = 345. Eight items are 685 wide, so the content stops at
    // 300 - 685 = -385, and a number past the last item leads there too.
    for (auto [item, x] : {std::pair{5, -345.0f}, {1, 0}, {2, -80}, {8, 300 - 685}, {9, 300 - 685}}) {
        view->jumpToItemOffsetTop(item);
        EXPECT_EQ(view->inner().getPositionX(), x) << item;
    }
}

TEST_F(Lists, ItemsAreAddedOverSeveralFrames) {
    auto view = list<ListView>({50});
    // The rate is the number of calls in a frame: 0.5 gives 3 items in 6 frames. More than one
    // call a frame is not made, so 4.0 does no better than 1.0.
    for (auto [rate, afterSix] : {std::pair{0.5, 3}, {1.0, 6}, {4.0, 6}}) {
        // The load of the round before is unfinished here. It has to stop when the new one begins,
        // or its items would be counted as well.
        view->clearAllItems();
        view->frameLoad([&](ListView& list) {
            list.insertItemModel();
            // True asks for another call, so the loading ends at eight items.
            return list.getItemNum() < 8;
        }, rate);
        frames(6);
        EXPECT_EQ(view->getItemNum(), afterSix) << rate;
    }
    game.run(1);
    EXPECT_EQ(view->getItemNum(), 8);
}

// ---- the pager

TEST_F(Lists, PagesTurnWithASwipeAndSettleAfterADrag) {
    auto pages = place<PageView>({box("first", 300, 300), box("page", 300, 300)});
    // A new page is made from the last layout, "page", not from "first".
    pages->addUnit();
    EXPECT_TRUE(pages->unitNum() == 3 && pages->unit(1)->getChild("first") && pages->unit(3)->getChild("page"));
    pages->on<Event::FlipUnitEvent>([&](const Event::FlipUnitEvent& at) { told += std::to_string(at.currentUnit); });
    auto settled = [&] { return game.run(0.5), takeEvents(); };
    // A quick swipe turns the page although 80 is far less than half of 300. After a rest only the
    // distance counts, with 150 as the limit.
    press({380, 200}), move({-80, 0}, 4), lift();
    EXPECT_EQ(settled(), "2");
    press({380, 200}), move({-120, 0}, 4), restAndLift();  // no swipe, and less than half a page
    // Falling back to the same page is reported too.
    EXPECT_EQ(settled(), "2");
    press({380, 200}), move({-200, 0}, 4), restAndLift();
    EXPECT_EQ(settled(), "3");
    press({380, 200}), move({-250, 0}, 4);  // there is no fourth page
    // Past the last page the units follow with resistance: a drag of 250 moves them by 150.
    EXPECT_EQ(pages->getUnitsPos().x, -600 - 50 - 100);
    lift();
    EXPECT_EQ(settled(), "3");
    // There is no page after the third and none with number 0, so neither call moves anything or
    // sends an event.
    pages->nextPage(), pages->selectUnit(0);
    EXPECT_EQ(settled(), "");

    // The tap interrupts the way from page 3 to page 1, and the pager settles on a whole page in
    // between.
    pages->selectUnit(1, 0.5f);
    press({200, 200}), lift();  // a tap during the movement
    EXPECT_EQ(settled(), "2");
    EXPECT_EQ(pages->getUnitsPos().x, -300);
}

TEST_F(Lists, EachQuickSwipeTurnsAPageAndATouchInBetweenIsNoTap) {
    auto pages = place<PageView>({box("page", 300, 300, {box("button", 300, 300, {}, "Button")})});
    pages->setUnitNum(6);
    int clicks = 0;
    for (int page = 1; page <= 6; ++page) pages->unit(page)->find<Button>("page/button")->onClick = [&] { ++clicks; };
    // The next swipe comes before the page has settled. Each one must count from the page being
    // turned to, so four swipes lead from 1 to 5.
    for (int swipe = 0; swipe < 4; ++swipe) press({380, 200}, 0.12), move({-180, 0}, 15), lift();
    game.run(0.5);
    EXPECT_EQ(pages->currentUnit(), 5);
    press({380, 200}), move({-180, 0}, 15), lift();
    // The page is still turning, so this touch must not press the button below it.
    press({200, 200}, 0.05), restAndLift(), game.run(1);
    EXPECT_EQ(clicks, 0);
    press({200, 200}), restAndLift();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Lists, ButtonsOnAnyPageTakeTapsButNoSwipes) {
    auto pages = place<PageView>({box("page", 300, 300, {box("button", 300, 300, {}, "Button")})});
    pages->setUnitNum(3);
    pages->selectUnit(3, 0);
    int clicks = 0;
    pages->unit(3)->find<Button>("page/button")->onClick = [&] { ++clicks; };
    // A page's button allows a finger to slip by 30 in both directions, while 80 makes it a swipe.
    // Page 3 is used to show that touches also arrive away from the first page.
    press({200, 200}), move({-30, 30}, 4), restAndLift(), game.run(0.5);
    EXPECT_EQ(clicks, 1);
    press({200, 200}), move({-80, 80}, 4), restAndLift(), game.run(0.5);
    EXPECT_EQ(clicks, 1);
}
