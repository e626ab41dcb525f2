/*
 * Tests buttons, check boxes and tabs by moving a simulated finger over them. Callbacks and the
 * click sound append words to one string, so a single comparison checks both what happened and in
 * which order. heard() returns that string and empties it, which lets each check start afresh. The
 * looks are checked through the frame name of the "bg" picture, which differs between the normal
 * and the pressed state.
 */
#include "core/ui/Bounce.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Inks.h"
#include "core/ui/Label.h"
#include "tests/OnStage.h"

static const std::string usual = "com.button.middle2_nl", pressed = "com.button.middle2_dn";

struct Buttons : OnStage {
    std::string told;

    Buttons() {
        audio().onPlay = [this](const std::string&) { told += "sound "; };
    }
    // Anything not fetched here stays in the string and shows up in the next check.
    std::string heard() { return std::exchange(told, {}); }

    // A button 100 wide and 50 high at y = 100, so touches at y = 120 hit it. Picture and label
    // both have a normal and a pressed entry, and the pressed label is gold.
    static LayoutNode record(const char* name, float x, const char* type = "Button") {
        std::vector<StateSkin> faces{{.status = "down", .img = pressed}, {.status = "normal", .img = usual}};
        StateSkin dim{.status = "normal", .txt = "领取", .size = 20}, lit = dim;
        lit.status = "down";
        lit.color = ink::gold;
        return node(
            name, type, {x, 100, 100, 50},
            {leaf("bg", "Image", {0, 0, 100, 50}, faces), leaf("label", "Label", {20, 10, 60, 30}, {dim, lit})});
    }
    Ref<Button> button(const char* name, float x) {
        auto made = put<Button>(record(name, x));
        made->onClick = [this, name] { told += name + std::string(" "); };
        return made;
    }
    static std::string face(Control& button) { return part<Image>(button, "bg").spriteFrameName(); }

    // One finger, slowly enough that each step counts.
    void down(float x) { hand.wait(0.2), input().began(1, {x, 120}); }
    void slide(float x) { hand.wait(0.2), input().moved(1, {x, 120}); }
    void up(float x) { input().ended(1, {x, 120}); }
};

// Button a covers x from 100 to 200 and b from 300 to 400, so 250 lies in the gap between them.
// The touches share both buttons, and the order matters: the last one needs a to have been left by
// the touch before it.
TEST_F(Buttons, AClickBeginsAndEndsOnTheSameButton) {
    auto a = button("a", 100), b = button("b", 300);
    struct {
        const char* what;
        std::vector<float> way;
        const char* told;
    } touches[] = {
        {"a tap", {150}, "sound a "},
        {"away and back", {150, 250, 150}, "sound a "},
        {"onto the other", {150, 350}, ""},
        {"away", {150, 250}, ""},
        {"from nowhere onto the one that was left last", {250, 150}, ""},
    };
    for (auto& touch : touches) {
        down(touch.way.front());
        for (float x : touch.way) slide(x);
        up(touch.way.back());
        EXPECT_EQ(heard(), touch.told) << touch.what;
        EXPECT_EQ(face(*a) + face(*b), usual + usual) << touch.what;
    }
    // The two touches don't disturb each other: b clicks at once, and a still clicks when the
    // finger is lifted.
    down(150);
    for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {  // code clicks b while the finger is on a
        TouchRecord touch{.etype = phase};
        b->touch(touch);
    }
    up(150);
    EXPECT_EQ(heard(), "sound b sound a ");
    // Without its sound the button still reports the click. The second touch comes without a pause
    // and adds nothing, so "a " is heard once.
    a->killClickSound = true;
    hand.tap("150,120");
    input().began(1, {150, 120}), up(150);  // too soon after the last tap
    EXPECT_EQ(heard(), "a ");
}

// Compares two ways to switch a button off. UI_BUTTON_DISABLE turns it grey and sends taps to
// onDisableClick, while setEnabled(false) keeps its colour and ignores taps silently.
TEST_F(Buttons, ADisabledButtonIsGreyAndExplainsWhy) {
    auto buy = button("buy", 100);
    buy->onDisableClick = [&](Button& tapped) {
        told += "why ";
        tapped.setState(Button::UI_BUTTON_NORMAL);
    };
    buy->setState(Button::UI_BUTTON_DISABLE);
    EXPECT_TRUE(isGray(*buy));
    hand.tap("150,120");
    EXPECT_EQ(heard(), "why sound ");  // the tap that enables it doesn't buy
    EXPECT_FALSE(isGray(*buy));

    buy->setEnabled(false);
    hand.tap("150,120");
    EXPECT_EQ(heard(), "");
    EXPECT_FALSE(isGray(*buy));
}

// What a press changes must be undone on release without touching what other code set meanwhile.
// The three parts check this for the label's colour, for a child that is grey by itself, and for a
// scale that isn't 1.
TEST_F(Buttons, APressTintsOrShrinksOnlyWhileItLasts) {
    auto go = button("go", 100);
    down(150);
    enable(*go);  // as a window does when it refreshes itself
    EXPECT_EQ(face(*go), pressed);
    EXPECT_EQ(drawn().front().color, (Color{155, 155, 155}));
    go->label()->setColor(Color::RED);  // as a screen may at any time
    // The release takes back the tint of the picture, but the label keeps the red it was given
    // during the press.
    up(150);
    hand.wait(0.5);  // until the ring under the finger has disappeared
    EXPECT_EQ(drawn().front().color, Color::WHITE);
    EXPECT_EQ(drawn().back().color, ink::red);

    DisplayObject& locked = *go->add(Image::createWithFrame("locked", "check"));
    locked.setPosition(200, 0);
    locked.shader(Shader::SHADER_TYPE_GRAY);  // the button itself stays enabled
    down(150), up(150);
    EXPECT_TRUE(isGray(locked));
    EXPECT_FALSE(isGray(*go));

    go->setButtonPressEffectType(PressEffect::smaller);
    // The negative scale flips the button to the left of x = 100, which is why the finger goes
    // down at 50. Pressing shrinks to 85 percent, 1.2 * 0.85 = 1.02, and the release must bring
    // back the minus sign, too.
    go->setScale(-1.2f, 1.2f);  // an arrow that is mirrored
    down(50);
    EXPECT_FLOAT_EQ(go->getScaleY(), 1.02f);
    up(50);
    EXPECT_EQ(Vec2(go->getScaleX(), go->getScaleY()), Vec2(-1.2f, 1.2f));
}

// Both effects change the scale, so either could take a size in mid-movement for the original one.
// The first half starts the bounce during a press, the second half presses during a bounce.
TEST_F(Buttons, ABounceDuringAPressDoesntChangeTheSize) {
    auto bag = button("bag", 100);
    bag->setButtonPressEffectType(PressEffect::smaller);
    down(150);
    bubbleClick(*bag);
    hand.wait(0.1);
    up(150);
    hand.wait(0.5);
    EXPECT_EQ(bag->getScale(), 1);
    hand.wait(0.2);
    bubbleClick(*bag);
    hand.wait(0.05);
    // Doesn't use down(), which would first wait another 0.2 seconds and so press at a later point
    // of the bounce.
    input().began(1, {150, 120});
    hand.wait(0.5);
    up(150);
    EXPECT_EQ(bag->getScale(), 1);
}

// In each case something happens between press and release. The button must then have its normal
// size and picture again, and the late release must not count as a click.
TEST_F(Buttons, NoButtonStaysPressedAfterAnInterruption) {
    struct {
        const char* what;
        std::function<void(Control& screen, Button&)> happens;
    } cases[] = {
        {"a call comes in", [](Control&, Button&) { input().cancelAll(); }},
        {"it is hidden", [](Control&, Button& button) { button.setVisible(false); }},
        {"it is switched off", [](Control&, Button& button) { button.setEnabled(false); }},
        {"it is disabled", [](Control&, Button& button) { button.setState(Button::UI_BUTTON_DISABLE); }},
        {"its screen is hidden", [](Control& screen, Button&) { screen.setVisible(false); }},
        {"its screen is put away", [](Control& screen, Button&) { screen.removeFromParent(Cleanup::no); }},
    };
    for (auto& each : cases) {
        auto screen = put(node("screen", "Container", {0, 0, 400, 400}, {record("go", 100)}));
        auto& go = part<Button>(*screen, "go");
        go.setButtonPressEffectType(PressEffect::smaller);
        go.onClick = [&] { ADD_FAILURE() << each.what; };
        down(150);
        each.happens(*screen, go);
        up(150);
        EXPECT_EQ(go.getScale(), 1) << each.what;
        EXPECT_EQ(face(go), usual) << each.what;
        // Clears the screen, so that its button isn't in the way of the next case, which puts one
        // at the same place.
        screen->clear();
    }
}

// Each tap lands 15 to the left of a button's edge. Just the button with a width of 40 reacts; the
// two with a width of 100 don't.
TEST_F(Buttons, ASmallCloseButtonHasALargerTouchArea) {
    LayoutNode cross = record("btnClose", 100);
    cross.width = 40;
    auto close = put<Button>(cross);
    auto wide = button("btnBack", 300), other = button("other", 500);
    close->onClick = [&] { told += "close "; };
    hand.run("tap 85,120; tap 285,120; tap 485,120");
    EXPECT_EQ(heard(), "sound close ");
}

TEST_F(Buttons, ACheckBoxTogglesWithEachTap) {
    auto box = layer->add(create<CheckBox>());
    box->onChange = [&](bool on) { told += on ? "on " : "off "; };
    hand.run("tap 10,10; tap 10,10");
    EXPECT_EQ(heard(), "on off ");
    EXPECT_FALSE(box->getChild("checked")->isVisible());
    // Changes the mark without calling onChange, as the empty string shows.
    box->setSelected(true, CheckBox::Tell::nobody);
    EXPECT_EQ(heard(), "");
    EXPECT_TRUE(box->getChild("checked")->isVisible());
    // Had this drag toggled the box, the tap after it would switch it on again and the result
    // would be "off on ".
    hand.drag("400,400", "10,10");  // begins outside the box
    hand.tap("10,10");
    EXPECT_EQ(heard(), "off ");
    // A layout record without a mark is refused.
    EXPECT_THROW(put<CheckBox>(node("noMark", "CheckBox", {})), Error);
}

TEST_F(Buttons, OneTabOfAGroupIsChosen) {
    auto tabs = put<RadioButtonGroup>(
        node("tabs", "RadioButtonGroup", {0, 0, 600, 200},
             {record("a", 100, "RadioButton"), record("b", 250, "RadioButton"), record("c", 400, "RadioButton")}));
    auto &a = part<RadioButton>(*tabs, "a"), &b = part<RadioButton>(*tabs, "b"), &c = part<RadioButton>(*tabs, "c");
    // Lists the names of the tabs that look pressed, so two chosen tabs would show up as two
    // letters.
    auto looks = [&] {
        std::string chosen;
        for (auto* tab : {&a, &b, &c}) chosen += face(*tab) == pressed ? tab->getName() : "";
        return chosen;
    };
    c.on<Event::Selected>([&](const auto&) { told += "selected "; });
    tabs->onChange = [&](RadioButton& tab) { told += tab.getName() + " "; };
    // Selecting by code reports the change but makes no sound. The second tap on c makes a sound
    // and nothing else, because c is already chosen, and Tell::always calls onChange once more
    // without the event.
    a.setSelected(true);
    hand.run("tap 450,120; tap 450,120");
    c.setSelected(true, RadioButton::Tell::always);
    EXPECT_EQ(heard(), "a sound selected c sound c ");
    EXPECT_EQ(looks(), "c");
    EXPECT_EQ(a.label()->getFontColor(), Color::WHITE);
    EXPECT_EQ(c.label()->getFontColor(), ink::gold);

    // A closed tab still makes its sound, but the choice stays with c. The touch on a ends outside
    // it and adds nothing.
    b.closed = true;
    hand.tap("300,120");
    down(150), slide(50), up(50);  // the finger leaves the tab before it is lifted
    EXPECT_EQ(heard(), "sound ");
    EXPECT_EQ(looks(), "c");

    // With nothing chosen, a tap on c counts as a change again.
    tabs->unSelectAll();
    EXPECT_EQ(looks(), "");
    hand.tap("450,120");
    EXPECT_EQ(heard(), "sound selected c ");

    // The handler runs before the group reports a, so onChange hears of c alone.
    a.on<Event::Selected>([&](const auto&) { c.setSelected(true); });  // as if a were locked: c is selected again
    hand.tap("150,120");
    EXPECT_EQ(heard(), "sound selected c ");
    EXPECT_EQ(looks(), "c");
}
