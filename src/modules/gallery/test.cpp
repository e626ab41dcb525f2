/*
 * Runs the large frame's pages, the figure's effects, the fighter's actions and skills, and the
 * opening week in a real main scene. The fixture puts up a new MainScene for each test, so the
 * counts of nodes in its layers aren't disturbed by an earlier one. Many steps wait first, because
 * loading, page turns and effects need several frames.
 */
#include "core/Hand.h"
#include "core/frames/FrameOfOpenActivity.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "modules/gallery/Gallery.h"
#include "qkgame/earlier/actors/Hero.h"
#include "tests/TestClient.h"

// Any reported error fails the test.
struct GalleryTest : testing::Test {
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};

    GalleryTest() { stage().replaceScene(make<MainScene>()); }
    std::string text(const char* path) { return game.text(path); }
};

TEST_F(GalleryTest, PagesTurnInTheLargeFrame) {
    uiManager().openUI(Screen::GalleryBigUI, "turn");
    hand.wait(0.5);
    // Goes from page 1 to 2, to 3 and back to 2. The drag to the left afterwards leads on to 3.
    for (const char* button : {"btnNext", "btnNext", "btnBack"}) {
        hand.tap(std::string("page:turn/") + button);
        hand.wait(0.5);
    }
    EXPECT_EQ(text("page:turn/number"), "2 / 7");
    hand.drag("700,360", "400,360", 0.1);
    hand.wait(0.5);
    EXPECT_EQ(text("page:turn/number"), "3 / 7");
    hand.run("tap left/tablist/inner/item2; wait 0.5; tap page:bar/btnLess; tap page:bar/btnMore; wait 0.5");
    EXPECT_EQ(text("top/uititle"), "进度");
}

TEST_F(GalleryTest, EffectsOfTheFigurePageLeaveNothingBehind) {
    uiManager().openUI(Screen::GalleryBigUI, "figure");
    hand.run("wait 0.5; tap page:figure/btnEffect; tap page:figure/btnEffect; wait 2");
    EXPECT_EQ(text("page:figure/ground/power"), "131132");
    // The effects are started without a pause, so that they overlap; btnFly is tapped twice to
    // have two flights at once.
    for (const char* button :
         {"btnDress", "btnTurn", "btnSkill", "btnGold", "btnDoor", "btnWord", "btnFly", "btnFly", "btnShuffle"}) {
        hand.tap(std::string("page:figure/") + button);
    }
    hand.run("wait 2; tap page:figure/btnFlip; wait 1");
    EXPECT_FALSE(hand.find("page:figure/cards/card1/face").isVisible());
    hand.run("wait 3");
    // The effects must remove their own nodes. The window is still open here, so it can't be its
    // closing that cleans up.
    EXPECT_EQ(mainScene().uiEffectLayer().getChildrenCount() + mainScene().messageLayer().getChildrenCount(), 0);
    hand.run("tap top/close; wait 1");
    EXPECT_EQ(uiManager().getTopUIName(), "");
}

TEST_F(GalleryTest, AFighterPlaysTheChosenAction) {
    uiManager().openUI(Screen::GalleryBigUI, "fight");
    hand.wait(2);
    const std::string stage = "page:fight/stage/";
    auto& hero = dynamic_cast<earlier::Hero&>(hand.find(stage + "fighters/hero"));
    auto& enemy = dynamic_cast<earlier::Hero&>(hand.find(stage + "fighters/enemy"));
    auto effects = [&] { return hand.find(stage + "front").nodes().size() + hand.find(stage + "back").nodes().size(); };
    // Gathers all that an action may change. Some change only the pose, others the dress, the
    // mount, the enemy or the number of effects, so one differing part is enough.
    auto looks = [&] {
        return std::tuple(hero.figure().action(), hero.getDirection(), hero.getVo().getDressId(),
                          hero.getVo().getIsRide(), hero.figure().swims, enemy.figure().wingMasked, effects());
    };
    // Each action is compared with the state that the one before has left, so the order matters.
    // The wait lets earlier effects end before the state is taken.
    for (int act : {2, 1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16}) {
        hand.wait(2);
        auto before = looks();
        hand.tap("page:fight/actions/act" + std::to_string(act));
        EXPECT_NE(looks(), before) << act;
    }
    for (int skill = 1; skill <= 23; ++skill) {
        // Waits up to 6 seconds, in tenths, until the effects are gone. The assertion ends the
        // test if some remain, because they would make the check of the next skill pass without an
        // effect of its own.
        for (int tenths = 0; effects() > 0 && tenths < 60; ++tenths) hand.wait(0.1);
        ASSERT_EQ(effects(), 0u) << "left by the one before " << skill;
        hand.tap("page:fight/skills/skill" + std::to_string(skill));
        EXPECT_GT(effects(), 0u) << skill;
    }
}

TEST_F(GalleryTest, TheOpeningWeekStartsWithATabThatHasARedDot) {
    auto* week = dynamic_cast<FrameOfOpenActivity*>(uiManager().openUI(Screen::GalleryWeekUI, ""));
    // The frame has chosen "text" itself; the tap on item1 then shows that the choice can be
    // changed.
    EXPECT_EQ(week->getSelectedTabKey(), "text");
    hand.run("wait 0.5; tap tabs/inner/item1; wait 0.5");
    EXPECT_EQ(week->getSelectedTabKey(), "list");
}
