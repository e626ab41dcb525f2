// An automatic run spends what the player had as he began it, while he can see and stop it. Each run that there is stands
// here, with whatever may come between.

#include "core/dialogs/TipsUI.h"
#include "modules/equip/ForgeFixture.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/mount/MountServer.h"

namespace {

// With more to buy than his gold can pay for.
void openGrowthLine(ForgeGame& game) {
    moduleInfo<MountInfo>()[TYPE_ZQ].step = 0;  // without a celebration
    server::setLineStep(game.player, TYPE_ZQ, 19);
    game.run(0.1);
    MountLogic::openMountUI(TYPE_ZQ);
}
void openForge(ForgeGame& game) {
    game.setStrength(1, 60);
    game.open(EquipPage::strength);
    game.choose(1);
}

struct AutomaticRun {
    void (*open)(ForgeGame&);
    std::string buysMaterial, button, caption;
};
const std::string line = "MountUI/page:mount/bottom/advance/", forge = "EquipUI/page:EquipStrengthUI/bottom/info/";
const std::vector<AutomaticRun> runs{{openGrowthLine, line + "autoBuy", line + "advanceOneKey", "/btntxt"},
                                     {openForge, forge + "autobuy", forge + "btnAutoStrength", "/lblDes"}};

void pay(ForgeGame& game) { game.player.add(UPDATE_GOLD, 6480); }
void payUnderAWindow(ForgeGame& game) {
    master().openRechargeUI();
    pay(game);
    game.run(2);
    uiManager().closeUI("RechargeUI");
}
void ask(ForgeGame& game) {
    showTips(uiManager().scope(), {.text = "?"});
    game.run(2);
    uiManager().closeUI("TipsUI");
}

}

TEST(AutomaticRuns, EndForGoodWhenAnythingComesBetween) {
    ForgeGame game;
    game.emptyBag();
    for (const AutomaticRun& run : runs) {
        for (auto comeBetween : {pay, payUnderAWindow, ask}) {
            game.player.set(UPDATE_BIND_GOLD, 0);
            game.player.set(UPDATE_GOLD, 3000);
            run.open(game);
            game.run(1);
            std::string toBegin = game.text(run.button + run.caption);
            game.hand.tap(run.buysMaterial);
            game.run(0.5);
            game.hand.tap(run.button);
            game.run(1);
            EXPECT_LT(game.player.data.gold, 3000);
            EXPECT_NE(game.text(run.button + run.caption), toBegin);

            comeBetween(game);
            game.run(0.1);
            std::int64_t left = game.player.data.gold;
            game.run(5);
            EXPECT_EQ(game.player.data.gold, left);
            EXPECT_EQ(game.text(run.button + run.caption), toBegin);
            uiManager().closeWindows();
            game.run(1);
        }
    }
}
