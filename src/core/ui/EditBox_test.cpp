/*
 * Drives text fields and count pickers with simulated fingers, keys and time. The first test
 * follows one field from the tap that opens the keyboard to its removal; the others share a row of
 * buttons and a field, made by Counting. Time matters there: a press sent with input().began()
 * lasts until input().ended(), and the button counts while game.run() lets the seconds pass.
 */
#include "core/Hand.h"
#include "core/Platform.h"
#include "core/base/Stage.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/CommonUI.h"
#include "core/ui/CountPicker.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "platform/engine/Input.h"
#include "tests/TestClient.h"

TEST(EditBox, OpensTheKeyboardTakesTextAndClosesIt) {
    TestClient game;
    Hand hand([&] { game.run(1.0 / 60); });
    auto scene = make<MainScene>();
    stage().replaceScene(scene);
    auto panel = create<Control>();
    panel->setPosition(100, 100);
    panel->setContentSize({400, 40});
    scene->uiLayer().addChild(panel);

    int changes = 0;
    auto shown = Label::createWithText("shown", "", 20);
    auto name = commonUI().createEditBox(*panel, 4, [&] { ++changes; });
    name->onEnter = [&] { name->setText("云中客"); };

    hand.tap("150,120");
    hand.type("青云宗弟子");
    // The limit of 4 counts characters, not bytes: the fifth one is dropped.
    EXPECT_EQ(name->getText(), "青云宗弟");
    // The text starts at 112, the panel's 100 plus the field's border of 12.
    hand.tap("110,120");  // before the first character
    input().pressed(engine::Key::erase);
    EXPECT_EQ(name->getText(), "云宗弟");
    EXPECT_EQ(changes, 2);
    input().pressed(engine::Key::enter);
    EXPECT_EQ(name->getText(), "云中客");
    EXPECT_FALSE(name->isFocused());

    name->showIn(*shown);
    hand.tap("150,120");
    hand.type("!");
    EXPECT_EQ(shown->getString(), "云中客!");
    // Unfinished input shows in the label although the text already has its 4 characters, and is
    // dropped on leaving.
    textInput().editing("nihao", 5);  // by an input method
    EXPECT_EQ(shown->getString(), "云中客!nihao");
    hand.tap("600,600");
    EXPECT_FALSE(name->isFocused());
    EXPECT_EQ(shown->getString(), "云中客!");
    hand.tap("150,120");
    panel->removeFromParent();
    // Removing the panel closed the keyboard, so there is no field to type in.
    EXPECT_THROW(hand.type("?"), Error);
}

namespace {

// Three buttons and a field, each 50 wide, stand side by side: x = 75 is on "more" and 175 on the
// field.
struct Counting : testing::Test {
    TestClient game;
    CountPicker count{{}};
    Ref<Control> screen = create<Control>();
    Ref<Label> number = Label::createWithText("number", "", 20);

    template <class Widget> Widget& part(const char* name, float x) {
        auto made = create<Widget>();
        made->setName(name);
        made->setPosition(x, 0);
        made->setContentSize({50, 50});
        screen->addChild(made);
        return *made;
    }
    void SetUp() override {
        stage().replaceScene(make<MainScene>());
        screen->setName("screen");
        screen->setContentSize({400, 50});
        screen->addChild(number);
        mainScene().uiLayer().addChild(screen);
        count.build(part<Button>("less", 0), part<Button>("more", 50), part<Button>("most", 100), *number,
                    &part<Control>("field", 150));
        count.setMax(50);
    }
};

}

TEST_F(Counting, AnEmptiedFieldCountsAsTheMinimumAndTakesANewNumber) {
    count.set(50);
    game.hand.run("tap 175,25; key backspace; key backspace");
    EXPECT_EQ(count.get(), 1);
    game.hand.type("7");
    EXPECT_EQ(count.get(), 7);
    game.hand.run("key backspace; tap 600,600");  // leaves the field empty
    EXPECT_EQ(number->getString(), "1");
}

TEST_F(Counting, ButtonsWithoutEffectAreGrey) {
    auto isGrey = [this](const char* button) {
        return screen->getChild<Button>(button)->getState() == Button::UI_BUTTON_DISABLE;
    };
    count.set(1);
    EXPECT_TRUE(isGrey("less") && !isGrey("more") && !isGrey("most"));
    count.set(49);
    // The press alone makes 50; the hold then finds the maximum reached.
    input().began(1, {75, 25});
    game.run(1);
    EXPECT_TRUE(!isGrey("less") && isGrey("more") && isGrey("most"));
    input().ended(1, {75, 25});
    // With room above 50 again, a repeat that was still running would show.
    count.setMax(60);
    game.run(1);
    EXPECT_EQ(count.get(), 50) << "he has let go";
}

TEST_F(Counting, HoldingAButtonAtTheMaximumReportsItOnce) {
    int calls = 0;
    count.onLimit = [&calls] { ++calls; };
    // The press gives 48, the repeat 49 and 50; of the steps after that, only the first calls
    // onLimit.
    count.set(47);
    input().began(1, {75, 25});
    game.run(3);
    input().ended(1, {75, 25});
    EXPECT_EQ(count.get(), 50);
    EXPECT_EQ(calls, 1);
}

TEST_F(Counting, AHeldButtonStopsCountingWhenItsScreenCloses) {
    auto below = mainScene().uiLayer().addChild(create<Control>(), -1);
    below->setContentSize({400, 50});
    input().began(1, {75, 25});
    game.run(1);
    EXPECT_GT(count.get(), 4);
    // The same screen comes back below, so a repeat that was merely paused would go on there.
    screen->removeFromParent(Cleanup::no);
    game.run(0.1);
    input().ended(1, {75, 25});
    std::int64_t before = count.get();
    mainScene().uiLayer().addChild(screen);
    game.run(1);
    EXPECT_EQ(count.get(), before);
}
