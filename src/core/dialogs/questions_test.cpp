/*
 * Tests the question box (TipsUI) in a simulated game: questions are queued with showTips(), time
 * is run, buttons are tapped, and the visible text is compared with a log of answers. The fixture
 * opens a main scene and registers two plain windows that can own questions. Callbacks made by
 * question() write to the log, so an expectation on shown() + answers checks both the box and
 * which callbacks have run.
 */
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Messages.h"
#include "protocol/MapProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestClient.h"

SCREEN(AskingUI);
SCREEN(MenuUI);

namespace {

struct Asking : Panel {
    using Panel::Panel;
    void onShow() {}
};

struct Questions : testing::Test {
    TestClient game;
    std::string answers;
    Call<void()> tapped;

    Questions() {
        stage().replaceScene(make<MainScene>());
        bindClickEvent(mainScene().sceneTouchLayer(), [this](const TouchRecord&) { tapped(); });
        uiManager().add<Asking>(Screen::AskingUI, {.layout = "common/WaittingUISkin"});
        uiManager().add<Asking>(Screen::MenuUI, {.layout = "common/WaittingUISkin", .needCache = true});
    }
    Tips question(const std::string& text) {
        return {.text = text, .confirm = [=, this] { answers += text + " yes "; }, .cancel = [=, this] {
            answers += text + " no ";
        }};
    }
    std::string shown() { return uiManager().isUIOpened(Screen::TipsUI) ? game.text("TipsUI/ui/rttipcontent") : ""; }
    void tap(const char* button) {
        game.hand.tap(std::string("TipsUI/ui/") + button);
        game.run(0.1);
    }
    // Returns whether a question is shown, after a tap or without one. If so, ticks "don't ask again" and confirms.
    bool asks(Tips tips, bool byFinger = true) {
        tapped = [tips] { showTips(uiManager().scope(), tips); };
        if (byFinger) {
            game.hand.tap("100,100");
        } else {
            // The guard has to live through the call below: it marks what runs meanwhile as not
            // started by the player.
            UserAction::ByItself byItself;
            tapped();
        }
        if (shown().empty()) return false;
        tap("nomoretip");
        tap("yes");
        return true;
    }
};

}

TEST_F(Questions, AQuestionClosesWithItsOwner) {
    Panel* screen = uiManager().openUI(Screen::AskingUI);
    Panel* kept = uiManager().openUI(Screen::MenuUI);
    showTips(kept->scope(), question("of a kept one"));
    showTips(screen->scope(), question("waits"));
    showTips(uiManager().scope(), question("waits longer"));
    // Of the three, only "waits" belongs to the closed window. It leaves the queue unseen, while
    // the visible question stays because MenuUI owns it.
    uiManager().closeUI(Screen::AskingUI);
    EXPECT_EQ(shown(), "of a kept one");
    uiManager().closeUI(Screen::MenuUI);
    // The box goes at once with its owner, without running a callback; the next one comes up only
    // after some game time.
    EXPECT_EQ(shown(), "");
    game.run(0.1);
    EXPECT_EQ(shown(), "waits longer");
    uiManager().releaseAllUI();
    game.run(0.1);
    EXPECT_EQ(shown() + answers, "");
}

TEST_F(Questions, AQuestionOfSeveralWindowsBelongsToTheOneLeftInFront) {
    uiManager().openUI(Screen::AskingUI);
    uiManager().openUI(Screen::MenuUI);
    showTips(windowInFront, question("really"));
    // MenuUI was opened last, yet closing it leaves the question up, for AskingUI is still open.
    // When that closes too, the question goes without an answer.
    uiManager().closeUI(Screen::MenuUI);
    game.run(0.1);
    EXPECT_EQ(shown(), "really");
    uiManager().closeUI(Screen::AskingUI);
    EXPECT_EQ(shown() + answers, "");
}

TEST_F(Questions, TheSecondWaitsForTheFirstAndOnlyButtonsAnswer) {
    for (const char* text : {"a", "b", "c", "d", "d"}) showTips(uiManager().scope(), question(text));
    std::string order;
    for (const char* answer : {"yes", "close", "no"}) {
        order += shown();
        tap(answer);
    }
    order += shown();
    // The close button (b) and the back key (d) dismiss a question without a callback. "d" was
    // queued twice, but nothing is shown after the back key, so an equal question counts once.
    game.hand.run("key back; wait 0.1");
    EXPECT_EQ(order + "|" + shown() + answers, "abcd|a yes c no ");
}

TEST_F(Questions, HurriedTapsAnswerOnlyTheFirstQuestion) {
    for (const char* text : {"a", "b", "c"}) showTips(uiManager().scope(), question(text));
    game.run(1);
    for (int tap = 1; tap <= 5; ++tap) {
        // In the test above, tap() with the same 0.1 s pauses gets through several questions.
        // These rushed taps must not, so b and c stay unanswered.
        game.hand.rush("TipsUI/ui/yes");
        game.run(0.1);
    }
    EXPECT_EQ(answers, "a yes ");
}

TEST_F(Questions, MessagesDontCoverQuestions) {
    auto boxOf = [](const DisplayObject& node) { return node.parentNode()->toWorld().box(node.getBoundingBox()); };
    commonUI().showCenterMsg("成功购买");
    showTips(uiManager().scope(), question("next"));
    commonUI().showCenterMsg("元宝不足");
    auto& messages = centerLines().shown;
    ASSERT_EQ(messages.size(), 2u);
    Rect question = boxOf(*uiManager().getOpenedUI(Screen::TipsUI)->find("ui/bg"));
    for (auto& message : messages) {
        Rect box = boxOf(*message.get());
        // y grows upwards: the lower edge of a message has to be at or above the top of the box,
        // and its own top inside the stage.
        EXPECT_TRUE(box.y >= question.maxY() && box.maxY() <= stage().height());
    }
}

TEST_F(Questions, AMandatoryQuestionClosesOnlyByItsAnswer) {
    Tips tips = question("must");
    tips.mustAnswer = true;
    showTips(uiManager().scope(), tips);
    EXPECT_FALSE(game.hand.find("TipsUI/ui/close").isVisible());
    game.hand.run("key back");
    EXPECT_EQ(shown(), "must");
    tap("no");
    EXPECT_EQ(shown() + answers, "must no ");
}

TEST_F(Questions, TheCountdownStartsWhenTheQuestionIsVisibleAndPressesItsButton) {
    showTips(uiManager().scope(), question("first"));
    showTipsCooldown(uiManager().scope(), question("call"), 3, TipsButton::yes);
    showTipsCooldown(uiManager().scope(), question("invitation"), 5, TipsButton::no);
    // Longer than both countdowns, 3 s and 5 s, together. Had they started in the queue, neither
    // question would be left to show its full number.
    game.run(20);
    EXPECT_EQ(shown() + answers, "first");
    tap("yes");
    EXPECT_EQ(shown() + game.text("TipsUI/ui/yes/txttitle") + game.text("TipsUI/ui/no/txttitle"),
              "call确  定(3)取  消");
    game.run(3.1);
    EXPECT_EQ(shown() + game.text("TipsUI/ui/yes/txttitle") + game.text("TipsUI/ui/no/txttitle"),
              "invitation确  定取  消(5)");
    game.run(5.1);
    EXPECT_EQ(shown() + answers, "first yes call yes invitation no ");
}

TEST_F(Questions, CloseTipsAlsoRemovesWaitingQuestions) {
    for (int tag : {1, 2, 1}) {
        Tips tips = question("invitation");
        tips.tag = tag;
        tips.text += std::to_string(tag);
        showTips(uiManager().scope(), tips);
    }
    closeTips(2);
    closeTips(1);
    game.run(0.1);
    EXPECT_EQ(shown() + answers, "");
}

TEST_F(Questions, AQuestionClosesWhenItsSubjectChanges) {
    int price = 20;
    auto ask = [&](const char* text) {
        Tips tips = question(text);
        tips.validWhileSame = [&price] { return price; };
        showTips(uiManager().scope(), tips);
    };
    for (const char* text : {"open", "waiting"}) ask(text);
    game.run(1);
    EXPECT_EQ(shown(), "open");
    price = 30;
    game.run(0.4);
    EXPECT_EQ(shown(), "");

    ask("of the finger that was faster");
    game.run(1);
    price = 40;
    // Presses the button right after the price changes, with no time for a regular check. The
    // press has to compare for itself: the box closes and nothing is logged.
    dynamic_cast<Button&>(game.hand.find("TipsUI/ui/yes")).onClick();
    EXPECT_EQ(shown() + answers, "");

    ask("while the connection is lost");
    network().disconnect();
    price = 0;  // not compared until the server has sent all data again
    game.run(1);
    network().isEnterGame = true;
    game.run(10);
    // Back to the 40 with which the question was asked, so it survives when comparing resumes. The
    // change to 50 then proves that comparing has resumed.
    price = 40;
    network().sendMsg(CS_MAP_ENTER{});
    for (int beats = 0; beats < 2; ++beats) game.receive(SC_SYS_PING{});
    game.run(1);
    EXPECT_EQ(shown(), "while the connection is lost");
    price = 50;
    game.run(1);
    EXPECT_EQ(shown(), "");
}

TEST_F(Questions, DontAskAgainHoldsOnlyForTheSameThingUpToThatPrice) {
    struct Case {
        Tips tips;
        bool isAsked;
    };
    // The cases run in order, each building on the consents before it. 15 passes under the consent
    // for 20, 120 asks again, then 90 passes under 120. Herbs and a sword differ by thing,
    // whatever the number in the text; with neither price nor thing, another text under the same
    // key asks again.
    const Case cases[] = {
        {{.text = "buy for 20", .key = "buy", .price = 20}, true},
        {{.text = "buy for 15", .key = "buy", .price = 15}, false},
        {{.text = "buy for 120", .key = "buy", .price = 120}, true},
        {{.text = "buy for 90", .key = "buy", .price = 90}, false},
        {{.text = "throw 3 herbs away", .key = "discard", .thing = "herb"}, true},
        {{.text = "throw 9 herbs away", .key = "discard", .thing = "herb"}, false},
        {{.text = "throw a sword away", .key = "discard", .thing = "sword"}, true},
        {{.text = "leave", .key = "dungeon"}, true},
        {{.text = "leave", .key = "dungeon"}, false},
        {{.text = "send him away", .key = "dungeon"}, true},
    };
    for (const Case& one : cases) EXPECT_EQ(asks(one.tips), one.isAsked) << one.tips.text;
    const Tips cheap{.text = "buy for 15", .key = "buy", .price = 15};
    EXPECT_TRUE(asks(cheap, false)) << "no finger has asked for it";
    eventBus().dispatch(Event::BackLogin{});
    EXPECT_TRUE(asks(cheap)) << "another player has come";
}
