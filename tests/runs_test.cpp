// An automatic run (upgrade, forge) spends only what the player had when he started it, and only while he can see and
// stop it.

#include "core/dialogs/TipsUI.h"
#include "modules/equip/ForgeFixture.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"

namespace {

// Opens a growth line at a step that takes more materials than the player can pay for.
void openGrowthLine(ForgeGame& game) {
    mountInfo()[TYPE_ZQ].step = 0;  // prevents the celebration of the new step
    server::setLineStep(game.player, TYPE_ZQ, 19);
    game.run(0.1);
    MountLogic::openMountUI(TYPE_ZQ);
}
void openForge(ForgeGame& game) {
    game.setStrength(1, 60);
    game.open(EquipPage::strength);
    game.choose(1);
}

// `caption` is the end of a path and is appended to `button`. The label there tells whether the
// run is going on.
struct AutomaticRun {
    void (*open)(ForgeGame&);
    std::string autoBuyBox, button, caption;
};
// These stand before `runs`, which is built from them: globals of one file are initialized in the
// order of their definition.
const std::string line = "MountUI/page:mount/bottom/advance/", forge = "EquipUI/page:EquipStrengthUI/bottom/info/";
const std::vector<AutomaticRun> runs{{openGrowthLine, line + "autoBuy", line + "advanceOneKey", "/btntxt"},
                                     {openForge, forge + "autobuy", forge + "btnAutoStrength", "/lblDes"}};

void buyGold(ForgeGame& game) { game.player.add(UPDATE_GOLD, 6480); }
void openRecharge(ForgeGame&) { master().openRechargeUI(); }
void ask(ForgeGame&) { showTips(uiManager().scope(), {.text = "?"}); }
void loseConnection(ForgeGame& game) { game.server.dropAll(); }

}

TEST(AutomaticRuns, EndForGoodAfterAnyInterruption) {
    constexpr int textCovered = 50101048, stoppedByPayment = 50101049, textCutOff = 50101050;
    // Each interruption with the number of the text that the player must then be told.
    const std::pair<void (*)(ForgeGame&), int> troubles[] = {
        {buyGold, stoppedByPayment}, {openRecharge, textCovered}, {ask, textCovered}, {loseConnection, textCutOff}};
    // All eight passes share this game, so each one sets both kinds of gold anew and closes its
    // windows at the end.
    ForgeGame game;
    game.logIn();
    game.emptyBag();
    for (const AutomaticRun& run : runs) {
        for (auto [interrupt, why] : troubles) {
            game.player.set(UPDATE_BIND_GOLD, 0);
            game.player.set(UPDATE_GOLD, 3000);
            run.open(game);
            game.run(1);
            // Read before the run starts, to recognize the label of a stopped run later.
            std::string startCaption = game.text(run.button + run.caption);
            game.hand.tap(run.autoBuyBox);
            game.run(0.5);
            game.hand.tap(run.button);
            game.run(1);
            // Shows that the run really spends gold; otherwise the check for unchanged gold below
            // would prove nothing.
            EXPECT_LT(game.player.data.gold, 3000);
            // A small income isn't an interruption: the label must still be that of a running run,
            // and nothing may have been said.
            game.player.add(UPDATE_BIND_GOLD, 5);  // a monster was killed
            game.run(0.1);
            EXPECT_NE(game.text(run.button + run.caption), startCaption);
            EXPECT_FALSE(game.hasSaid(why));

            interrupt(game);
            game.run(0.1);
            EXPECT_TRUE(game.hasSaid(why)) << why << " " << run.button;
            // New gold, and then closed screens, give the run every chance to start again, which
            // it must not do.
            buyGold(game);
            game.run(2);
            for (const char* screen : {"RechargeUI", "TipsUI"}) uiManager().closeUI(screen);
            game.run(0.1);
            // Taken only after more than two seconds, so that gold bought during the pass is
            // already counted. In the next five seconds nothing may be spent.
            std::int64_t left = game.player.data.gold;
            game.run(5);
            EXPECT_EQ(game.player.data.gold, left);
            EXPECT_EQ(game.text(run.button + run.caption), startCaption);
            uiManager().closeWindows();
            game.run(1);
        }
    }
}

TEST(AutomaticRuns, GoOnAfterAQuestionOnlyWithTheOldBudget) {
    ForgeGame game;
    game.emptyBag();
    // Without a payment the run goes on after the question; with one it must not touch the gold.
    for (std::int64_t paid : {0, 6480}) {
        game.player.set(UPDATE_BIND_GOLD, 0);
        game.player.set(UPDATE_GOLD, 3000);
        openGrowthLine(game);
        game.run(1);
        game.hand.tap(runs[0].autoBuyBox);
        game.run(0.5);
        game.hand.tap(runs[0].button);
        game.run(1);
        // Closing the window during the run brings up the question that is answered with "no"
        // below.
        game.hand.tap("MountUI/top/close");
        game.run(1);
        game.player.add(UPDATE_GOLD, paid);
        game.run(1);
        // Read after the payment, so the comparison sees only what is spent after the answer.
        std::int64_t left = game.player.data.gold;
        game.hand.tap("TipsUI/ui/no");
        game.run(2);
        // With paid = 0 the gold must fall; with 6480 it must not.
        EXPECT_EQ(game.player.data.gold < left, paid == 0);
        uiManager().closeWindows();
        game.run(1);
    }
}
