/*
 * Plays deaths through the whole client with TestHud: the "die" command kills the player, run()
 * lets seconds pass, and taps or waiting bring him back. The tests check the countdown, the
 * buttons, the auto-fight and what a lost connection does to each.
 */
#include "core/dialogs/TipsUI.h"
#include "modules/battleScene/TestHud.h"
#include "modules/death/Death.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/MapProtocol.h"

// After 1 + 48 seconds the 50 aren't over, so he must still be dead. Two more seconds leave room
// for the request and its answer.
TEST(Death, RevivesAtHomeAfterTheTimeout) {
    TestHud game;
    game.server.command("die");
    game.run(1);
    EXPECT_EQ(game.text("BattleDeadUI/auto"), "50 秒后自动回城复活");
    game.run(48);
    EXPECT_TRUE(game.player.isDead());
    ASSERT_TRUE(game.until([] { return !uiManager().isUIOpened(Screen::BattleDeadUI); }, 2));
    EXPECT_FALSE(game.player.isDead());
}

TEST(Death, NoQuestionCoversTheWaysToRevive) {
    TestHud game;
    for (auto ask : {showTips, showTopTips}) {
        // The question is open before the death, so the panel has to appear in front of it or have
        // it closed; a covered button would leave the player dead.
        ask(windowInFront, {.text = "?", .yes = "1", .no = "2"});
        game.run(1);
        game.server.command("die");
        game.run(1.5);
        game.hand.tap("BattleDeadUI/home");
        game.run(1);
        EXPECT_FALSE(game.player.isDead());
        // The death handler closes only the top tip; this question would otherwise still be open
        // in the next round.
        uiManager().closeUI(Screen::TipsUI);
    }
}

TEST(Death, AutoFightContinuesAtHomeWithAnotherTarget) {
    TestHud game(30);
    game.goTo(102, {2500, 1200});
    uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
    onHook().startOnHook(0);
    // The target has to exist before the death, or the comparison at the end would prove nothing.
    ASSERT_TRUE(game.until([] { return sceneProxy().getPlayerTarget() != nullptr; }));
    ActorId enemy = sceneProxy().getPlayerTargetId();
    game.server.command("die");
    game.run(1.5);
    game.hand.tap("BattleDeadUI/home");
    game.run(0.5);
    EXPECT_NE(sceneProxy().getPlayerTargetId(), enemy);
    EXPECT_TRUE(onHook().getIsAutoBattle());
}

TEST(Death, AutoFightContinuesAfterAReconnectOnlyIfItWasOn) {
    TestHud game(60);
    game.logIn();
    game.goToTheWild();
    for (bool hunts : {true, false}) {
        if (hunts) onHook().startOnHook(0);
        else onHook().stopOnHook();
        game.run(0.5);
        game.server.command("die");
        game.run(1);
        // Delays the server's answer, so that the server has already revived the player while the
        // client still takes him for dead. The reconnect then falls into this gap, and the client
        // has to learn of the revival on entering.
        game.server.switches.slow = 2;
        network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME});
        ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }));
        game.server.switches.slow = 0;
        game.reconnect();  // the player is revived, but the server's answer is lost
        game.run(3);
        EXPECT_EQ(onHook().getIsAutoBattle(), hunts);
    }
}

// After 61 seconds the 50 are over, but the question has held the countdown. After 121 the longest
// pause is used up as well, 50 + 60 = 110, so he is revived although nobody has answered.
TEST(Death, AQuestionStopsTheTimeoutForAMinute) {
    TestHud game;
    game.server.command("die");
    game.run(1);
    showTopTips(uiManager().scope(), {.text = "?"});
    game.run(60);
    EXPECT_TRUE(game.player.isDead());
    game.run(60);
    EXPECT_FALSE(game.player.isDead());
}

TEST(Death, AReconnectDoesNotRestartTheTimeout) {
    TestHud game;
    game.logIn();
    game.run(1);
    game.server.command("die");
    game.run(20);
    game.server.dropAll();
    ASSERT_TRUE(game.until([&] { return !game.player.session; }, 1));
    ASSERT_TRUE(game.until([&] { return game.player.session && uiManager().isUIOpened(Screen::BattleDeadUI); }, 20));
    game.run(1);
    EXPECT_TRUE(game.player.isDead());
    // Compared as text: "28 …" sorts before "30". A restarted countdown would begin with 50 or 49
    // and fail.
    EXPECT_LT(game.text("BattleDeadUI/auto"), "30");
    ASSERT_TRUE(game.until([&] { return !game.player.isDead(); }, 30));
    game.run(1);
    // A new death after the reconnect must start at 50 again, which fails if the mark of the lost
    // connection outlives the first death.
    game.server.command("die");
    game.run(1);
    EXPECT_EQ(game.text("BattleDeadUI/auto"), "50 秒后自动回城复活");
}

TEST(Death, ThePanelWorksAfterARefusalAndASlowAnswerIsRequestedOnce) {
    TestHud game;
    game.player.set(UPDATE_GOLD, 0);
    game.server.command("die");
    game.run(0.6);
    // A second report reaches the open panel, with markup as the killer's name and a type outside
    // the table of advantages. The markup must not show up in the title.
    game.receive(SC_PLAYER_DEAD{.killerName = "<br/>", .deathType = 99});
    EXPECT_EQ(game.text("BattleDeadUI/title").find("<br/>"), std::string::npos);
    game.hand.tap("BattleDeadUI/hold");
    EXPECT_EQ(game.said().back(), "元宝不足");

    game.player.set(UPDATE_GOLD, 1000);
    game.run(0.2);
    game.server.switches.slow = 1;
    Vec2 placeOfDeath = game.here();
    game.hand.tap("BattleDeadUI/hold");
    // The first tap has locked both buttons, so this one must send nothing. The hold refused
    // earlier sent nothing either, which leaves one request in all.
    game.hand.tap("BattleDeadUI/home");
    EXPECT_EQ(game.sent<CS_PLAYER_RELIVE>().size(), 1u);
    game.run(1.2);
    EXPECT_FALSE(game.player.isDead() || uiManager().isUIOpened(Screen::BattleDeadUI));
    EXPECT_EQ(game.here(), placeOfDeath);
}
