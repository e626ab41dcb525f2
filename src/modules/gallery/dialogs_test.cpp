/*
 * Plays through the gallery's questions, pop-ups, badges, messages and award tips with a simulated
 * hand. The sample page writes the outcome of a question into a label, which answer() reads, and
 * top() names the uppermost window. Several checks join the two into one string, so that one
 * comparison shows both that the dialog is gone and what it answered.
 */
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/frames/TabFrame.h"
#include "core/scene/MainScene.h"
#include "core/ui/RichText.h"
#include "modules/gallery/Gallery.h"
#include "modules/item/ui/ItemGrid.h"
#include "tests/TestClient.h"

namespace {

struct GalleryDialogs : testing::Test {
    TestClient game;
    Hand& hand = game.hand;

    TabFrame& open(const char* page) {
        return static_cast<TabFrame&>(*uiManager().openUI(Screen::GalleryDialogsUI, page));
    }
    std::string text(const std::string& path) { return game.text(path); }
    std::string answer() { return text("GalleryDialogsUI/page:dialogs/answer"); }
    static std::string top() { return uiManager().getTopUIName(); }
};

}

TEST_F(GalleryDialogs, OnlyAYesWithTheBoxTickedPreventsTheNextQuestion) {
    open("dialogs");
    // The box is ticked but the answer is no, so the next tap on btnAsk must still ask.
    hand.run("tap page:dialogs/btnAsk; tap ui/nomoretip; tap ui/no");
    EXPECT_EQ(answer(), "取消了");
    // A yes without the tick doesn't count either: the last tap opens the question again.
    hand.run("tap page:dialogs/btnAsk; tap ui/yes; tap page:dialogs/btnAsk");
    EXPECT_EQ(top(), "TipsUI");
    hand.run("tap ui/nomoretip; tap ui/yes; tap page:dialogs/btnSecond");  // it has another Tips::key
    EXPECT_EQ(top(), "TipsUI2");
    hand.run("tap yes");
    EXPECT_EQ(answer(), "刷新了");
    // Now the answer comes without a dialog. The label said 刷新了 just before, so 确定了 must stem from
    // this tap.
    hand.run("tap page:dialogs/btnAsk");
    EXPECT_EQ(top() + answer(), "GalleryDialogsUI确定了");
}

TEST_F(GalleryDialogs, AQuestionEndsByTimeByTheBackKeyOrByALink) {
    open("dialogs");
    hand.run("tap page:dialogs/btnAsk; key back");
    EXPECT_EQ(top(), "GalleryDialogsUI");
    // A countdown from 10 stands at 6.5 after 3.5 seconds and shows 7, so it rounds up. Another 7
    // seconds take it past its end, which counts as a refusal.
    hand.run("tap page:dialogs/btnTimed; wait 3.5");
    EXPECT_EQ(text("ui/no/txttitle"), "拒绝(7)");
    hand.wait(7);
    EXPECT_EQ(top() + answer(), "GalleryDialogsUI拒绝了");

    hand.tap("page:dialogs/btnLinks");
    DisplayObject& links = hand.find("ui/rttipcontent");
    // A link is part of the rich text and is tapped by its position: a point at a fifth of the
    // text's height, converted to stage coordinates and passed as "x,y".
    Vec2 lower = links.convertToWorldSpace(links.innerPoint(0.5f, 0.2f));
    hand.tap(std::to_string(int(lower.x)) + "," + std::to_string(int(lower.y)));
    EXPECT_EQ(top() + answer(), "GalleryDialogsUI点了链接 6");
}

TEST_F(GalleryDialogs, ANoticeOverEverythingCannotBeClosedWithoutItsAnswer) {
    int again = 0;
    showTopTipsOnlyConfirm(uiManager().scope(), "网络不通", [&] { ++again; });
    // The back key must neither close the notice nor run its callback; the tap that follows needs
    // the button, and the count must be exactly 1.
    uiManager().closeTopUIByKeyEsc();
    hand.tap("ui/close");
    EXPECT_EQ(again, 1);
}

TEST_F(GalleryDialogs, PopupsStayInTheWindowAndCloseWithATapBesideThem) {
    // Covers a usual, a narrow and a wide window. The scene is made anew after each change of
    // size, so that it is laid out for that size.
    for (Size window : {Size{1280, 720}, {1024, 768}, {1560, 720}}) {
        stage().setFrameSize(window);
        stage().replaceScene(make<MainScene>());
        open("dialogs");
        for (auto [button, box] : {std::pair{"btnHelp", "tips"},
                                   {"btnBubble", "tipsbg"},
                                   {"btnMenu", "content"},
                                   {"btnWays", "panel/bg"},
                                   {"btnChest", "tips"}}) {
            hand.tap(std::string("page:dialogs/") + button);
            DisplayObject& shown = hand.find(box);
            Vec2 low = shown.convertToWorldSpace({0, 0}), high = shown.convertToWorldSpace(shown.innerPoint(1, 1));
            // Takes the smallest of the four distances to the stage's edges; a negative one means
            // that the box sticks out. Up to 8 units are allowed: -5 passes, -9 fails.
            EXPECT_GE(std::min({low.x, low.y, stage().width() - high.x, stage().height() - high.y}), -8) << button;
            hand.tap("5,5");
            EXPECT_EQ(top(), "GalleryDialogsUI") << button;
        }
        hand.tap("top/closeBtn");
    }
}

TEST_F(GalleryDialogs, ABadgeLightsButtonAndTabAndAGreyButtonExplains) {
    TabFrame& frame = open("messages");
    // Adds two yes-or-no values, so 2 means that button and tab are both lit, and 1 would mean
    // that they disagree.
    auto dots = [&] {
        return commonUI().isRed(*frame.tabItem("messages")) +
               commonUI().isRed(dynamic_cast<Control&>(hand.find("page:messages/btnRead")));
    };
    EXPECT_EQ(dots(), 0);
    hand.tap("page:messages/btnMail");
    EXPECT_EQ(dots(), 2);
    // The first tap reads the mail and puts out both dots; the second finds nothing new and gives
    // the message checked below.
    hand.run("tap page:messages/btnRead; tap page:messages/btnRead");
    EXPECT_EQ(dots(), 0);
    EXPECT_EQ(game.said(), list<std::string>("没有新的信"));
}

TEST_F(GalleryDialogs, MessagesVanishAndOnlyTheWaitingSignBlocksTouches) {
    open("messages");
    hand.run("tap page:messages/btnRevive; tap page:messages/btnGain; tap page:messages/btnBanner; wait 1.5");
    EXPECT_EQ(text("DupCDUI/sec/second"), "9");
    // The tap on closeBtn falls while the waiting sign is up and must be swallowed. That the
    // window is still on top after the sign has gone proves it.
    hand.run("tap GalleryDialogsUI/page:messages/btnWait; tap GalleryDialogsUI/top/closeBtn");
    EXPECT_TRUE(waitting().isShown());
    hand.wait(9);
    EXPECT_EQ(top(), "GalleryDialogsUI");
    EXPECT_EQ(mainScene().uiEffectLayer().getChildrenCount() + mainScene().messageLayer().getChildrenCount(), 0);

    hand.run("tap page:messages/btnTrace; tap panel/btnHide; wait 0.3");
    EXPECT_FALSE(hand.find("panel").isVisible());
    hand.run("tap btnShow; wait 0.3");
    EXPECT_GT(hand.place("panel").x, 100);
}

TEST_F(GalleryDialogs, ARowOfAwardsStaysCentredAndEachShowsItsTip) {
    uiManager().openUI(Screen::GallerySingleUI);
    float middle = hand.place("page:page/award_2").x;
    hand.tap("page:page/btnCount");
    // Three awards have award_2 in the middle. With four, 85 apart, the first lies one and a half
    // steps to the left of the same middle, 127.5 units.
    EXPECT_EQ(hand.place("page:page/award").x, middle - 85 * 1.5f);
    hand.run("tap page:page/btnFly; wait 1; tap page:page/award_4");
    EXPECT_NE(top(), "GallerySingleUI");
    hand.run("tap 5,5; tap page:page/sample1/grid");  // an empty cell
    EXPECT_EQ(top(), "GallerySingleUI");
}
