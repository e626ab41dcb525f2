/*
 * Uses the gallery's lists, tables, pagers, scrolling picture, chat and stacked screens as a
 * player would, by taps, drags and keys. Each test calls open() first, because it sets the page
 * prefix on which find(), text(), tap() and drag() build their paths. The helpers also wait after
 * each touch, so that the checks see the state after the movement and not the middle of it.
 */
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/gallery/Gallery.h"
#include "tests/TestClient.h"

struct GalleryLists : testing::Test {
    TestClient game;
    // Time passes in steps of a sixtieth of a second while the hand waits or drags, so the lists
    // move as they would on the screen.
    Hand hand{[this] { game.run(1.0 / 60); }};
    std::string page;

    void open(const std::string& name) {
        uiManager().openUI(Screen::GalleryListsUI, name);
        page = "GalleryListsUI/page:" + name + "/";
        hand.wait(1);
    }
    template <class Widget> Widget& find(const std::string& path) {
        return dynamic_cast<Widget&>(hand.find(page + path));
    }
    std::string text(const std::string& path) { return find<Label>(path).getString(); }
    void tap(const std::string& path) { hand.tap(page + path), hand.wait(0.9); }
    static std::string at(Vec2 p) { return std::to_string(int(p.x)) + "," + std::to_string(int(p.y)); }
    // Starts where the hand would tap the node and ends `by` further on. The wait afterwards lets
    // the list come to rest.
    void drag(const std::string& path, Vec2 by, double seconds = 0.2) {
        Vec2 from = hand.place(page + path);
        hand.drag(at(from), at(from + by), seconds), hand.wait(1.1);
    }
};

TEST_F(GalleryLists, TenThousandPlayersInAFewCells) {
    open("rank");
    tap("btnMine");
    EXPECT_EQ(text("rank"), "4862");
    // Dragging up by 160 brings later ranks into view, so a tap on the table picks a player well
    // after 4862.
    drag("table", {0, 160});
    tap("table");
    EXPECT_GT(std::stoi(text("rank")), 4865);
    // The table holds cells for the visible rows only; a cell for each of the ten thousand players
    // would fail here.
    EXPECT_LT(find<TableView>("table").inner().getChildrenCount(), 12);
}

TEST_F(GalleryLists, AwardsSlideInTheirRowsAndGoIntoTheBag) {
    open("awards");
    EXPECT_EQ(find<ListView>("list").getItemNum(), 30);
    tap("list/inner/item1/btnGet");
    EXPECT_EQ(text("title"), "行囊（9）");
    EXPECT_EQ(text("list/inner/item1/day"), "第2天");
    // A sideways drag belongs to the strip in the row: the strip leaves its start while the list
    // around it stays at its top.
    drag("list/inner/item4/strip", {-140, 0});
    EXPECT_FALSE(find<ListView>("list/inner/item4/strip").isLeft());
    EXPECT_TRUE(find<ListView>("list").isTop());
}

TEST_F(GalleryLists, AGroupOpensAndATappedItemIsDescribed) {
    open("groups");
    // The first tap opens the group, and only then is there an item1_3 to tap.
    tap("table/inner/item1_0"), tap("table/inner/item1_3");
    EXPECT_EQ(text("name"), text("table/inner/item1_3/name"));
}

TEST_F(GalleryLists, ThePagerTurnsBySwipeButtonAndStop) {
    open("pager");
    // The swipe leads from page 1 to 2 and the button to 3.
    drag("pages", {-200, 0});
    tap("btnNext");
    EXPECT_EQ(text("number"), "3 / 7");
    // With seven stops, item0 is page 7, so item2 is page 5.
    tap("stops/movenode/item2");  // items are numbered backwards: item0 is the last stop
    EXPECT_EQ(text("number"), "5 / 7");
}

TEST_F(GalleryLists, ThePictureScrollsBothWaysAndReportsItsEdges) {
    open("scroll");
    // Pulling the picture to the right moves the view to the left, against the western edge.
    drag("map", {250, 0});
    EXPECT_EQ(text("edge"), "已到西边尽头");
    tap("btnEast");
    EXPECT_TRUE(find<ScrollView>("map").isRight() && find<ScrollView>("map").isBottom());
}

TEST_F(GalleryLists, WhatIsTypedIntoTheChatStaysText) {
    open("chat");
    tap("words");
    hand.type("</font><br/><font size='99'>");
    tap("btnSend");
    auto& line = find<RichText>("lines/inner/item200");
    // The typed tags must come back as the plain text of the last part. Were the break obeyed, the
    // line count below would be 2.
    EXPECT_EQ(parseMarkup(line.getString()).value().back().txt, "：</font><br/><font size='99'>");
    EXPECT_EQ(line.getLineNum(), 1);
    hand.tap(at(line.convertToWorldSpace({94, 10})));  // the name after the channel
    EXPECT_TRUE(find<RichText>("tapped").getString().ends_with(">我</font>"));
}

TEST_F(GalleryLists, ScreensOpenOneOverAnotherAndCloseAgain) {
    open("layers");
    tap("ways/inner/item1/btnOpen");
    hand.run("tap box/btnNext; tap box/btnNext; wait 0.2");
    EXPECT_EQ(text("music"), "30%");
    hand.run("tap box/btnNext; wait 0.4; tap box/btnNext; wait 0.4; tap box/btnShut; wait 0.4");
    EXPECT_EQ(uiManager().getTopUIName(), "GallerySlideUI");
    // The first tap beside the window closes GallerySlideUI; the second must not close the one
    // below, so the back key does it next.
    hand.run("tap 1270,10; wait 0.4; tap 1270,10");  // the screen with the black mask stays
    EXPECT_EQ(uiManager().getTopUIName(), "GalleryQuietUI");
    hand.run("key back; tap 1270,10; tap 1270,10; wait 0.2");
    EXPECT_EQ(text("top") + text("music"), "本窗口70%");
}
