/*
 * Runs the UI helpers inside a simulated game and checks what a player would see or hear:
 * countdowns, a rotation, refusals, help texts, shortened names, time windows and links. Tests
 * that need screens, sound or the clock create a TestClient first, because the managers are
 * reached through global functions. Time is moved on with game.run, and callbacks append a word to
 * a string, so one comparison shows which of them ran, how often and in what order.
 */
#include "core/Platform.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/Rt.h"
#include "core/utils/Markup.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/TimeWindows.h"
#include "platform/engine/Audio.h"
#include "tests/TestClient.h"

TEST(ScreenHelpers, ACountdownEndsOnceAndNeverOutlivesItsLabelOrScreen) {
    TestClient game;
    Panel& screen = *uiManager().openUI(Screen::InfoTipsUI, {"", ""});
    auto label = [&](const char* name) { return screen.add(Label::createWithText(name, "", 20)); };
    auto running = label("running"), removed = label("removed"), late = label("late");
    std::string ended;
    ServerTime now = gameClock().getServerTime();
    // A second countdown on the same label takes the place of the first, so "replaced" must never
    // be appended. The end is given as a server time (now + 3) or as a number of seconds (10.0).
    countdown(screen, *running, now + 1, {.onEnd = [&] { ended += "replaced "; }});
    countdown(screen, *running, now + 3, {.onEnd = [&] { ended += "running "; }});
    countdown(screen, *removed, 2.0, {.onEnd = [&] { ended += "removed "; }});
    countdown(screen, *late, 10.0, {.onEnd = [&] { ended += "late "; }});
    EXPECT_EQ(running->getString(), "00:00:03");
    std::exchange(removed, nullptr)->removeFromParent();
    game.run(5.5);
    // After 5.5 of 10 seconds 4.5 are left and 5 is shown: the rest is rounded up. The finished
    // countdown stays at zero.
    EXPECT_EQ(running->getString() + " " + late->getString(), "00:00:00 00:00:05");
    // Hiding the screen has to end the countdown of "late", which would otherwise run out during
    // the next ten seconds.
    screen.hide();
    game.run(10);
    EXPECT_EQ(ended, "running ");
}

TEST(ScreenHelpers, AStoppedRotationCanBeginAgain) {
    TestClient game;
    auto glow = uiManager().openUI(Screen::InfoTipsUI, {"", ""})->add(make<Control>());
    rotate(*glow, 1);
    glow->stopAllActions();
    // The stop from outside must not leave the control marked as rotating, and the second call
    // must not add another action.
    rotate(*glow, 1), rotate(*glow, 1);
    EXPECT_EQ(glow->numberOfRunningActions(), 1);
}

TEST(ScreenHelpers, ARefusalIsHeardOnce) {
    TestClient game;
    int heard = 0;
    audio().onPlay = [&](const std::string& path) {
        heard += path == AudioEngineManager::getAudioFileUrl(Sound::REFUSED).url;
    };
    refuse(texts::noGold);
    EXPECT_EQ(heard, 1);
    auto button = make<Button>();
    // The callback already refuses, with its own sound. A count of 3 would mean that the disabled
    // button played one as well.
    disable(*button, [] { refuse(texts::noGold); });
    button->onDisableClick(*button);
    EXPECT_EQ(heard, 2);
}

TEST(ScreenHelpers, ATapOnAHelpTextClosesIt) {
    TestClient game;
    for (auto [screen, text] : {std::pair("InfoTipsUI", "tips/tipsInfo/awardtxt"), {"InfoTips2UI", "tipstxt"}}) {
        uiManager().openUI(screen, {});
        game.run(1);
        game.hand.tap(std::string(screen) + "/" + text);
        game.run(1);
        EXPECT_FALSE(uiManager().isUIOpened(screen)) << screen;
    }
}

TEST(ScreenHelpers, ACoveredCountdownPausesAndNeverPressesAChangedButton) {
    TestClient game;
    stage().replaceScene(make<MainScene>());
    Panel& screen = *uiManager().openUI(Screen::InfoTipsUI, {"", ""});
    std::string ended;
    auto button = [&](const char* name) {
        LayoutNode label{.name = "label", .type = "Label"};
        label.states.push_back({.txt = name});
        auto made = create<Button>(std::make_shared<const LayoutNode>(
            LayoutNode{.name = name, .type = "Button", .width = 90, .height = 40, .children = {label}}));
        // The name is captured by value, because the parameter is gone when the button is pressed.
        made->onClick = [&ended, name] { ended += std::string(name) + " "; };
        return screen.add(made);
    };
    auto leave = button("离开"), turned = button("挂机");
    auto text = screen.add(Label::createWithText("text", "", 20));
    pressAfter(*leave, 3);
    pressAfter(*turned, 3);
    countdown(screen, *text, 3.0, {.onEnd = [&] { ended += "text "; }});
    // 1.9 seconds are left now, shown as 2. The tips then cover the screen for 20 seconds without
    // using up any of them.
    game.run(1.1);
    showTips(uiManager().scope(), {.text = "确定要退出吗？"});
    game.run(20);
    EXPECT_EQ(leave->label()->getString() + text->getString(), "离开(2)00:00:02");
    uiManager().closeUI(Screen::TipsUI);
    // The new text means that the button now does something else, so its pending press is dropped
    // and no counter is added to the text.
    turned->setString("取消");
    game.run(1);
    EXPECT_EQ(ended, "");
    game.run(1.2);
    // Both run out in the same stretch of time, and their order is left open.
    EXPECT_TRUE(ended == "text 离开 " || ended == "离开 text ") << ended;
    EXPECT_EQ(leave->label()->getString() + turned->label()->getString(), "离开取消");
}

TEST(ScreenHelpers, ALongNameIsCutBetweenCharacters) {
    TestClient game;
    LayoutNode record{.name = "name", .type = "Label", .width = 100, .height = 24};
    record.states.push_back({.size = 20});
    auto name = create<Label>(std::make_shared<const LayoutNode>(record));
    showShortened(*name, "云中客");
    EXPECT_EQ(name->getString(), "云中客");
    // At 20 units a character, four take 80 of the 100 units, which leaves room for the ellipsis
    // but not for a fifth.
    showShortened(*name, "云中客云中客云中客");
    EXPECT_EQ(name->getString(), "云中客云…");
    EXPECT_LE(name->getContentSize().width, 100);
    showShortened(*name, "");
    EXPECT_EQ(name->getString(), "");
}

TEST(ScreenHelpers, TimeWindowsReachOverMidnight) {
    TestClient game;
    // Both # and - may separate start and end. The impossible hours and the word are skipped
    // without spoiling their neighbours.
    TimeWindows windows = parseWindows("12:00#12:30,25:00#26:00,soon,23:30-00:15");
    EXPECT_EQ(windowsText(windows), "12:00-12:30 23:30-00:15");
    auto at = [](int hour, int minute) {
        return Time::getZoreTime(gameClock().getServerTime()) + hour * 3600 + minute * 60;
    };
    // A window starting at this very moment is not the next one, so 12:00 leads to 23:30.
    EXPECT_EQ(nextStart(windows, at(12, 0)), at(23, 30));
    // Hour 36 is noon of the following day.
    EXPECT_EQ(nextStart(windows, at(23, 45)), at(36, 0));
}

TEST(ScreenHelpers, ANameInALinkIsEscaped) {
    std::string evil = "a' size='99'></font><sf src='x'/>&";
    auto elements = parseMarkup(rt::link(7, evil, evil));
    ASSERT_TRUE(elements);
    ASSERT_EQ(elements->size(), 1u);
    EXPECT_EQ(elements->front().txt, evil);
    EXPECT_EQ(rt::linkOf(elements->front()).data, evil);
    EXPECT_EQ(rt::linkOf(elements->front()).kind, 7);
}
