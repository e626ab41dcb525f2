/*
 * Checks which quick taps count when the thing under the finger appears, changes or goes away
 * between them. Each test puts buttons at or near one place, changes something and taps again:
 * rush() doesn't wait, whereas tap() waits until the place takes taps. Presses collect in
 * `pressed`, and heard() returns and empties them, so each expectation covers what came since the
 * last one. A test that reuses a button name first clears the parent.
 */
#include "core/base/TapMeaning.h"
#include "core/base/UserAction.h"
#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Label.h"
#include "platform/engine/Input.h"
#include "tests/OnStage.h"

struct HurriedTaps : OnStage {
    std::string pressed;
    // The parent for new buttons; some tests point it at a window of their own.
    Control* window = layer;
    static constexpr const char* place = "150,125";

    Ref<Button> button(const char* name, const char* caption, Rect box = {100, 100, 100, 50}) {
        auto made = create<Button>(std::make_shared<const LayoutNode>(
            node(name, "Button", box, {leaf("label", "Label", {0, 0, 90, 30}, {{.txt = caption}})})));
        window->addChild(made);
        // Keeps the pointer and not a copy of the text, so `name` has to outlive the button, as a
        // literal does.
        made->onClick = [this, name] { pressed += name + std::string(" "); };
        return made;
    }
    std::string heard() { return std::exchange(pressed, {}); }
};

TEST_F(HurriedTaps, DontReachAButtonThatHasJustAppeared) {
    auto buy = button("buy", "购买 100");
    struct {
        const char* what;
        std::function<void()> change;
        const char* meant;
    } changes[] = {
        {"it turns to the next thing", [&] { setTapTarget(*buy, 2); }, "buy "},
        {"it has another use", [&] { buy->setString("取消"); }, "buy "},
        {"it turns grey", [&] { disable(*buy, [&] { pressed += "why "; }); }, "why "},
        {"it can be pressed again", [&] { enable(*buy); }, "buy "},
        {"another one comes over it", [&] { button("sell", "出售"); }, "sell "},
        {"that one goes again", [&] { layer->removeChildByName("sell"); }, "buy "},
    };
    // The change comes either right after the tap or a second later, like a slow answer. The rush
    // that follows it is ignored in both cases.
    for (double answerTakes : {0.0, 1.0}) {
        // Puts target and caption back, so the first two changes make a difference in the second
        // round too.
        setTapTarget(*buy, 1);
        buy->setString("购买 100");
        for (auto& [what, change, meant] : changes) {
            hand.tap(place);
            heard();
            hand.wait(answerTakes);
            change();
            hand.rush(place);
            EXPECT_EQ(heard(), "") << what;
            hand.tap(place);  // tap() waits until the place takes taps
            EXPECT_EQ(heard(), meant) << what;
        }
    }
}

TEST_F(HurriedTaps, DontPressAButtonThatChangesUnderTheFinger) {
    constexpr int finger = 7;  // the Hand uses another finger
    auto use = button("use", "使用");
    for (int thing : {0, 1}) {
        hand.wait(1);
        input().began(finger, {150, 125});
        hand.wait(0.05);
        // The target changes while the finger is down. Target 0 in the first round doesn't spoil
        // the press, but going from 0 to 1 in the second does.
        setTapTarget(*use, thing);
        input().ended(finger, {150, 125});
        EXPECT_EQ(heard(), thing ? "" : "use ");
    }
}

TEST_F(HurriedTaps, WithoutAPauseReachANewButtonLater) {
    auto attack = button("attack", "攻击");
    hand.rush(place, 2);
    button("pay", "原地复活");
    hand.rush(place, 3);
    // The three taps on the new button are lost and not saved up, so one press follows after the
    // pause.
    EXPECT_EQ(heard(), "attack attack ");
    hand.wait(0.7);
    hand.rush(place);
    EXPECT_EQ(heard(), "pay ");
}

TEST_F(HurriedTaps, OnAQuestionThatMustBeReadNeedAPause) {
    constexpr Rect beside{300, 100, 100, 50};
    for (bool isUnderTap : {true, false}) {
        button("attack", "攻击");
        hand.tap(place);
        Ref<Button> pay = button("pay", "原地复活", isUnderTap ? Rect{100, 100, 100, 50} : beside);
        requireReading(*pay);
        for (int tap = 1; tap <= 3; ++tap) {
            hand.rush(isUnderTap ? place : "350,125");
            hand.wait(0.2);
        }
        // At the place just tapped, three taps 0.2 s apart aren't enough pause for the question.
        // Beside it, one of the three gets through.
        EXPECT_EQ(heard(), isUnderTap ? "attack " : "attack pay ");
        window->removeAllChildren();
    }
}

// The player buys one thing after the other, at two places, as a proposal opens over the shop.
TEST_F(HurriedTaps, BesideAQuestionProlongItsPause) {
    auto question = create<Control>();
    question->setContentSize({1280, 720});
    window->addChild(question);
    window = question.get();
    button("agree", "同意");
    requireReading(*question);
    for (int tap = 1; tap <= 6; ++tap) {
        // Even taps land on the question where it has no button. They count against the pause as
        // well, so even the sixth tap finds it unfinished.
        hand.rush(tap % 2 ? place : "350,125");
        hand.wait(0.1);
    }
    EXPECT_EQ(heard(), "");
    hand.wait(0.6);
    hand.rush(place);
    EXPECT_EQ(heard(), "agree ");
}

TEST_F(HurriedTaps, BuyNoItemThatWasSelectedByItself) {
    auto buy = button("buy", "购买"), shut = button("shut", "x", {300, 100, 100, 50});
    setHarmless(*shut);
    setPrice(*buy, 1, 100);
    hand.rush(place);
    {
        // Marks what happens in this block as not done by the player; the mark ends with the
        // block.
        UserAction::ByItself byItself;
        setPrice(*buy, 2, 100);
    }
    // The harmless button takes its tap in between, while three taps on `buy` are ignored: the
    // item went from 1 to 2, though the price is still 100.
    for (const char* at : {"350,125", place, place, place}) {
        hand.wait(0.2);
        hand.rush(at);
    }
    EXPECT_EQ(heard(), "buy shut ");
    hand.wait(0.9);
    hand.rush(place);
    EXPECT_EQ(heard(), "buy ");
}

TEST_F(HurriedTaps, WithoutAPauseBuyNothingElse) {
    for (auto [next, caption, isPressed] :
         {std::tuple{"sell", "出售", false}, {"get", "领取", true}, {"stop", "停止强化", true}, {"close", "x", true}}) {
        for (double apart : {0.3, 0.5}) {
            button("buy", "购买");
            hand.tap(place);
            auto under = button(next, caption);
            // Three of the four are marked harmless, and these are the ones that may take a tap
            // meant for `buy`.
            setHarmless(*under, isPressed);
            heard();
            for (int tap = 2; tap <= 5; ++tap) {
                hand.wait(apart - 0.25);
                hand.rush(place);
            }
            // Asks for at least one press in four taps, since the first ones may be ignored. For
            // `sell` all four must be, even half a second apart.
            EXPECT_EQ(!heard().empty(), isPressed) << next << " " << apart;
            hand.wait(1);
            hand.rush(place);
            EXPECT_EQ(heard(), next + std::string(" ")) << apart;
            window->removeAllChildren();
        }
    }
}

TEST_F(HurriedTaps, DontSendTheHeroAwayWhenAWindowHasClosed) {
    int steps = 0;
    bindClickEvent(scene->sceneTouchLayer(), [&](const TouchRecord&) { ++steps; });
    button("enter", "进入副本");
    hand.tap(place);
    window->removeAllChildren();
    for (int tap = 2; tap <= 5; ++tap) {
        hand.wait(0.2);
        hand.rush(place);
    }
    // With the window gone, the taps fall on the scene behind it, where they would count as steps.
    // Even the last, more than 0.8 s after the closing, is still ignored.
    EXPECT_EQ(steps, 0);
    hand.wait(0.4);
    hand.rush(place);
    EXPECT_EQ(steps, 1);
}

TEST_F(HurriedTaps, OnTheSameButtonAllCount) {
    auto raise = button("raise", "强化 100"), other = button("other", "-", {210, 100, 100, 50});
    raise->onClick = [&, price = 100]() mutable {
        pressed += "raise ";
        // The caption changes through the button's own click, which doesn't block the next tap as
        // a change from elsewhere does.
        raise->setString("强化 " + std::to_string(price += 50));
    };
    hand.rush(place, 4);
    hand.rush("230,125");
    hand.rush(place);
    EXPECT_EQ(heard(), "raise raise raise raise other raise ");
}

TEST_F(HurriedTaps, ReachAScreenOnlyOnceItCanBeSeen) {
    hand.open("TipsUI");
    hand.rush("TipsUI/ui/no");
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));
    // The first rush came too soon after opening and left the screen open; 0.3 s later the same
    // tap closes it.
    hand.wait(0.3);
    hand.rush("TipsUI/ui/no");
    EXPECT_FALSE(uiManager().isUIOpened("TipsUI"));
}

TEST_F(HurriedTaps, WaitForAScreenThatChangesByItself) {
    hand.open("TipsUI");
    hand.wait(1);
    {
        // The screen has been open for a second and would take taps, but opening it again on its
        // own starts a new wait.
        UserAction::ByItself byItself;
        uiManager().openUI("TipsUI", {});
    }
    hand.rush("TipsUI/ui/no");
    EXPECT_TRUE(uiManager().isUIOpened("TipsUI"));
}

TEST_F(HurriedTaps, ForAScreenThatHasJustClosedDoNothing) {
    button("pay", "充值", {0, 0, 1280, 720});
    hand.open("TipsUI");
    // The place has to be worked out while the screen is open, as the button can't be found
    // afterwards.
    Vec2 no = uiManager().getOpenedUI("TipsUI")->find("ui/no")->convertToWorldSpace({10, 10});
    std::string there = std::to_string(no.x) + "," + std::to_string(no.y);
    hand.wait(1);
    uiManager().closeUI("TipsUI");
    hand.rush(there);
    EXPECT_EQ(heard(), "");
    hand.wait(0.2);
    hand.rush(there);
    EXPECT_EQ(heard(), "pay ");
}

// The second of two slow taps at one place was meant for the button that was there at the first.
TEST_F(HurriedTaps, AtTheSamePlaceMayBeHalfASecondApart) {
    button("open", "竞技场");
    hand.rush(place);
    button("challenge", "挑战");
    // Both taps together still give a single press: `challenge` doesn't get the second one.
    hand.wait(0.28);
    hand.rush(place);
    EXPECT_EQ(heard(), "open ");
}

TEST_F(HurriedTaps, InAMarginGoToTheVisibleButton) {
    window = put<Panel>(node("window", "Panel", {0, 0, 1280, 720})).get();
    auto ground = create<Control>();
    ground->setContentSize({640, 360});
    bindClickEvent(*ground, [this](const TouchRecord&) { pressed += "ground "; });
    window->addChild(ground);
    button("bag", "背包", {190, 100, 100, 50});
    auto close = button("close", "x", {100, 100, 80, 50});
    // 185 is in the gap between the buttons, 5 from each, and goes to `close`. 195 is inside `bag`
    // and stays there, however near `close` is. 90 is 10 outside `close` and still counts for it,
    // but 70 is too far and reaches the ground.
    for (const char* at : {"185,125", "195,125", "90,125", "70,125"}) hand.tap(at);
    EXPECT_EQ(heard(), "close bag close ground ");
}
