/*
 * Gives the player gains and losses of power in a running test game and reads the number that the
 * pop-up shows. Most changes come from the server side, through a better piece of equipment or a
 * direct change of UPDATE_FIGHT. The tests then run the game's time forward, because the pop-up
 * waits for its turn, rolls up and fades.
 */
#include "core/scene/MainScene.h"
#include "core/ui/ScrollNumLabel.h"
#include "modules/battleScene/TestHud.h"
#include "modules/equip/EquipServer.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/power/Power.h"
#include "tests/GainLines.h"

namespace {

// The text of the pop-up; "": no pop-up.
std::string rolledUp(TestGame& game) {
    // After the number has settled, the fade takes 1.5 seconds. That's why a second call right
    // after the first finds no pop-up.
    game.run(2.5);
    auto digits = mainScene().uiEffectLayer().find<ScrollNumLabel>("PowerUI/ui/numCon/scrollNum");
    return digits ? digits->inView() : "";
}

}

TEST(PowerPopup, ShowsTheGainFromABetterPieceAndCloses) {
    TestHud game;
    EXPECT_EQ(rolledUp(game), "");  // entering the game is no gain
    std::int64_t before = game.player.data.fight;
    server::wearItem(game.player, 9011003, 0, BagSource::GM);
    EXPECT_EQ(rolledUp(game), std::to_string(game.player.data.fight - before));
    EXPECT_EQ(rolledUp(game), "");
    // A loss goes through the queue as well, but updateFight() then gets a new value below the old
    // one and closes the pop-up.
    game.player.add(UPDATE_FIGHT, -5);
    EXPECT_EQ(rolledUp(game), "");
}

TEST(PowerPopup, WaitsDuringAPauseWhichAReconnectEnds) {
    TestHud game;
    Power::setIsPowerPause(true);
    game.player.add(UPDATE_FIGHT, 70);
    EXPECT_EQ(rolledUp(game), "");
    Power::setIsPowerPause(false);
    // This update serves as the trigger: with the pause cleared, fightUpdata() calls
    // showFightUpdate(), which takes the kept preFightValue.
    eventBus().dispatch(Event::PlayerDataUpdate{});
    EXPECT_TRUE(mainScene().uiEffectLayer().getChild("PowerUI"));

    Power::setIsPowerPause(true);
    kept().connected();
    EXPECT_FALSE(Power::IsPause());
}

TEST(PowerPopup, TheLastCharactersGainIsntShownToTheNext) {
    TestHud game;
    game.run(2.5);
    game.player.add(UPDATE_FIGHT, 70);
    game.player.add(UPDATE_FEATS, 50);
    // The fade alone takes 1.5 seconds, so the gain of power can't have been shown to its end when
    // the player leaves.
    game.run(0.1);
    game.returnToTitle();
    game.run(1);
    game.logIn();
    EXPECT_EQ(rolledUp(game), "");
    EXPECT_EQ(gainLines(), std::vector<std::string>());
}

TEST(PowerPopup, ClosesForANewWindowAndThenShowsTheGainAgain) {
    TestHud game;
    auto isUp = [] { return mainScene().uiEffectLayer().getChild("PowerUI") != nullptr; };
    game.run(2.5);
    server::wearItem(game.player, 9011003, 0, BagSource::GM);
    ASSERT_TRUE(game.until(isUp, 3));
    uiManager().openUI("BagUI", {});
    game.run(0.1);
    EXPECT_FALSE(isUp());
    EXPECT_TRUE(game.until(isUp, 3));
}

TEST(PowerPopup, WaitsForTheEndOfAStoryLine) {
    TestHud game;
    auto isUp = [] { return mainScene().uiEffectLayer().getChild("PowerUI") != nullptr; };
    auto isStoryTold = [] { return mainScene().uiLayer().getChild("taskwordImg") != nullptr; };
    game.run(2.5);
    game.player.add(UPDATE_FIGHT, 70);
    ASSERT_TRUE(game.until(isUp, 3));
    // The pop-up steps back before its number has settled, so its old value waits again in
    // fightLastSeen. The next gain doesn't replace that value, and 70 + 30 = 100 roll up together.
    GuideInterface::showTaskwordImg(2, 0.5f, 10001);
    game.player.add(UPDATE_FIGHT, 30);
    while (isStoryTold()) {
        ASSERT_FALSE(isUp());
        game.run(0.1);
    }
    EXPECT_EQ(rolledUp(game), "100");
}
