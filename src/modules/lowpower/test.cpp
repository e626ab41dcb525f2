/*
 * Plays idle time through a test client and checks when the saving mode begins, what ends it and
 * what it leaves unchanged. Each test first enters the game, which starts the watching, and then
 * taps once so that the idle time has a known beginning.
 */
#include "modules/lowpower/LowPower.h"

#include "core/Platform.h"
#include "core/scene/MainScene.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "platform/engine/Director.h"
#include "platform/engine/EditText.h"
#include "platform/engine/Store.h"
#include "tests/TestClient.h"

TEST(LowPower, BeginsAfterTwoIdleMinutesAndKeepsThePlayersSettings) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    Settings::setSettings(SETTINGS_ID_MASK_MUSIC, true);
    game.hand.tap("640,300");
    // 115 seconds are just below the limit of 120. The 12 more make 127, enough for the limit and
    // the next check, which runs every 5 seconds.
    game.run(115);
    EXPECT_FALSE(LowPower::isOn());
    game.run(12);
    ASSERT_TRUE(LowPower::isOn());
    EXPECT_DOUBLE_EQ(director().getAnimationInterval(), 0.1);
    EXPECT_TRUE(audioEngineManager().isPauseEffect());

    // Changing an unrelated setting writes the settings while sound is forced off; the stored
    // value must still be the player's own.
    Settings::setSettings(SETTINGS_EXAM_NOTICE, 5);
    EXPECT_NE(store().getString("settings").find(R"("maskSound":false)"), std::string::npos);

    int taps = 0;
    Scope scope;
    eventBus().listen<Event::StageClick>(scope, [&taps](const Event::StageClick&) { ++taps; });
    game.hand.tap("640,300");
    EXPECT_FALSE(LowPower::isOn());
    // The dim layer takes the touch, so the stage hears nothing of it.
    EXPECT_EQ(taps, 0) << "it only wakes the client";
    EXPECT_DOUBLE_EQ(director().getAnimationInterval(), 1.0 / 60);
    EXPECT_FALSE(audioEngineManager().isPauseEffect());
    // The music stays off, because the player had masked it himself before the mode began.
    EXPECT_TRUE(audioEngineManager().isPauseMusic());
}

TEST(LowPower, TheStoryEndsIt) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    game.hand.tap("640,300");
    game.run(130);
    ASSERT_TRUE(LowPower::isOn());
    for (const char* opened : {"CampJoinUI", "BagUI"}) {  // the story may explain something in a window
        uiManager().openUI(opened, {});
        // Long enough for the check of the front window, which runs once a second.
        game.run(1.5);
        EXPECT_FALSE(LowPower::isOn());
        // The window is still open, yet it was new only at the first check, so the idle time runs
        // out again.
        game.run(130);
        EXPECT_TRUE(LowPower::isOn());  // a window that stays open doesn't keep the client awake
    }
}

TEST(LowPower, DoesNotBeginInTheBackgroundOrRightAfterIt) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    game.hand.tap("640,300");
    LowPower::toBackground();
    game.run(600);
    EXPECT_FALSE(LowPower::isOn()) << "its end would start the music of a minimised window";
    LowPower::toForeground();
    // The ten minutes in the background don't count; 60 seconds after the return are too few.
    game.run(60);
    EXPECT_FALSE(LowPower::isOn());
}

TEST(LowPower, DoesNotBeginWhileThePlayerTypes) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    game.hand.tap("640,300");
    auto field = make<engine::EditText>(fonts());
    textInput().focus(field);
    // Fifteen rounds of 10 seconds make 150, more than the limit, but each letter starts the idle
    // time anew.
    for (int i = 0; i < 15; ++i) {
        textInput().typed("a");
        game.run(10);
        EXPECT_FALSE(LowPower::isOn());
    }
    // The field keeps its focus, but unchanged text is no activity.
    game.run(130);
    EXPECT_TRUE(LowPower::isOn());
    game.hand.run("key back");  // ends the input
    // Gives the check for typing, once a second, time to notice that the field has lost the focus.
    game.run(1.5);
    EXPECT_FALSE(LowPower::isOn());
}

TEST(LowPower, AKeyEndsItLikeATouch) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    game.hand.tap("640,300");
    game.run(130);
    ASSERT_TRUE(LowPower::isOn());
    // No time passes before the key, so the check for new windows can't end the mode first.
    uiManager().openUI("BagUI", {});
    game.hand.run("key back");
    EXPECT_FALSE(LowPower::isOn());
    EXPECT_TRUE(uiManager().isUIOpened("BagUI")) << "he hasn't seen what it would have closed";
}

TEST(LowPower, ACardStaysUntilThePlayerIsBackAndHasSeenIt) {
    TestClient game;
    eventBus().dispatch(Event::EnterGameEnd{});
    game.hand.tap("640,300");
    game.run(130);
    ASSERT_TRUE(LowPower::isOn());
    uiManager().openUI("HundredFeedbackEnterUI", {});
    // The card outlasts a full minute while the player is away.
    game.run(60);
    EXPECT_TRUE(uiManager().isUIOpened("HundredFeedbackEnterUI"));
    game.hand.tap("640,300");
    // After the tap the card still has time to be seen: it is there after 5 seconds and gone after
    // 25.
    game.run(5);
    EXPECT_TRUE(uiManager().isUIOpened("HundredFeedbackEnterUI"));
    game.run(20);
    EXPECT_FALSE(uiManager().isUIOpened("HundredFeedbackEnterUI"));
}
