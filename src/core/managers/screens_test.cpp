// Screens over one another: masks, slides, what is kept, and what the others hear.

#include "core/Hand.h"
#include "core/scene/MainScene.h"
#include "core/ui/Button.h"
#include "modules/battleScene/BattleScene.h"
#include "tests/TestClient.h"

SCREEN(MaskedUI, int number);
SCREEN(KeptUI, int number);
SCREEN(SlidingUI, int number);

namespace {

std::string told;

struct Shown : Panel {
    using Panel::Panel;
    void onShow(int number) {
        told += "show" + std::to_string(number) + " ";
        listen<Event::PurseRefresh>(&Shown::heard);     // once, however often it is shown
        after(1, [] { told += "late "; });
    }
    void heard() { told += "heard "; }
    void onHide() override { told += "hide "; }
};
struct Masked : Shown {
    using Shown::Shown;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
};
struct Sliding : Shown {
    using Shown::Shown;
    unsigned uiEffect() override { return kSlideLeftIn | kSlideLeftOut; }
};

}

struct OpenScreens : testing::Test {
    TestClient game;
    Hand hand{[this] { game.run(1.0 / 60); }};

    void SetUp() override {
        stage().replaceScene(make<MainScene>());
        constexpr const char* layout = "common/WaittingUISkin";         // any
        uiManager().add<Masked>(Screen::MaskedUI, {.layout = layout}, 1);
        uiManager().add<Masked>(Screen::KeptUI, {.layout = layout, .needCache = true, .hidesMainUI = true}, 1);
        uiManager().add<Sliding>(Screen::SlidingUI, {.layout = layout, .needCache = true}, 1);
        told.clear();
    }
    static std::string take() { return std::exchange(told, ""); }
    static int maskOf(Panel* screen) { return static_cast<Control&>(*screen->getChild("mask")).nodes().front()->getOpacity(); }
};

TEST_F(OpenScreens, OnlyTheFrontMaskShowsAndATapOnItCloses) {
    Panel* below = uiManager().openUI(Screen::MaskedUI, 1);
    Panel* front = uiManager().openUI(Screen::KeptUI, 2);
    EXPECT_EQ(maskOf(below), 0);
    EXPECT_EQ(maskOf(front), 222);
    std::string closed;
    Scope scope;
    eventBus().listen<Event::UIClose>(scope, [&](const Event::UIClose& event) { closed += event.name + " "; });
    hand.tap("5,5");
    EXPECT_EQ(maskOf(below), 222);
    hand.tap("5,5");
    EXPECT_EQ(closed, "KeptUI MaskedUI ");
    EXPECT_TRUE(uiManager().getCachedUI("KeptUI") && !uiManager().getCachedUI("MaskedUI"));
}

TEST_F(OpenScreens, WhatAShowStartedEndsWithIt) {
    uiManager().openUI(Screen::KeptUI, 1);
    uiManager().openUI(Screen::KeptUI, 2);              // open already: shown again
    eventBus().dispatch(Event::PurseRefresh{});
    EXPECT_EQ(take(), "show1 show2 heard ");
    uiManager().closeUI(Screen::KeptUI);
    eventBus().dispatch(Event::PurseRefresh{});
    game.run(2);
    EXPECT_EQ(take(), "hide ");
    uiManager().openUI(Screen::KeptUI, 3);
    game.run(2);
    EXPECT_EQ(take(), "show3 late ");
}

TEST_F(OpenScreens, OpeningAgainCallsBackWhatSlidesOut) {
    Panel* screen = uiManager().openUI(Screen::SlidingUI, 1);
    game.run(0.5);
    Vec2 place = screen->getPosition();
    uiManager().closeUI(Screen::SlidingUI);
    EXPECT_FALSE(uiManager().isUIOpened(Screen::SlidingUI));
    game.run(0.1);
    EXPECT_EQ(uiManager().openUI(Screen::SlidingUI, 2), screen);
    game.run(1);
    EXPECT_TRUE(screen->parentNode() && uiManager().isUIOpened(Screen::SlidingUI));
    EXPECT_EQ(screen->getPosition(), place);
    EXPECT_EQ(screen->getOpacity(), 255);
    uiManager().closeUI(Screen::SlidingUI);
    game.run(0.5);
    EXPECT_FALSE(screen->parentNode());
}

TEST_F(OpenScreens, TheMainScreenLeavesTheStageUnderOthers) {
    Panel* main = uiManager().openUI(Screen::BattleUI);
    uiManager().openUI(Screen::KeptUI, 2);
    EXPECT_TRUE(!main->parentNode() && uiManager().isUIOpened(Screen::BattleUI));
    EXPECT_TRUE(uiManager().closeTopUIByKeyEsc());
    EXPECT_TRUE(main->parentNode());
    uiManager().releaseAllUI();
    EXPECT_EQ(mainScene().uiLayer().getChildrenCount(), 0);
    EXPECT_FALSE(uiManager().closeTopUIByKeyEsc());
}

TEST_F(OpenScreens, ArgumentsComeFromTextAsWell) {
    uiManager().openUI("MaskedUI", {"42"});
    EXPECT_EQ(take(), "show42 ");
    EXPECT_THROW(uiManager().openUI("MaskedUI", {"x"}), Error);
    EXPECT_THROW(uiManager().openUI("MaskedUI", {"1", "2"}), Error);
    EXPECT_THROW(uiManager().openUI("NoUI", {}), Error);
}

// Every screen that any feature has added: opens with its example, runs, hides, opens again, without an error.
TEST_F(OpenScreens, AllOpenWithTheirExamples) {
    for (const std::string& name : uiManager().names()) {
        SCOPED_TRACE(name);
        for (int twice = 0; twice < 2; ++twice) {
            uiManager().openUI(name, {});
            game.run(0.4);
            uiManager().closeUI(name);
            game.run(0.4);
        }
    }
    uiManager().releaseAllUI();
    game.run(0.1);
    EXPECT_EQ(mainScene().uiLayer().getChildrenCount(), 0);
}
