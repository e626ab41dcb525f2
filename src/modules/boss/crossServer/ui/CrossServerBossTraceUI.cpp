/*
 * Runs the panel of one cross-server boss during the fight. Opening it shows the boss, later
 * refreshes switch it to its away display once the kept state says that the boss hasn't come yet,
 * and closing it walks the player to an exit.
 */
#include "modules/boss/crossServer/ui/CrossServerBossTraceUI.h"

#include "config/BossRow.h"
#include "config/SceneRow.h"
#include "modules/boss/crossServer/CrossServerBossInfo.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int textCrossServerBoss = 100901;

void CrossServerBossTraceUI::onShow(int bossId) {
    showBoss(textCrossServerBoss, bossId, conf::kuafu_boss_config().at(bossId).lev);
    txtElite->setVisible(false);
    listen<Event::CrossServerBossPanelRefresh>([this, bossId](auto&) {
        // The kept list may lack this boss; the panel then stays as it is.
        auto* state = findIn(kept<CrossServerBossInfo>().bossState, bossId, &CrossBossState::bossTId);
        if (state && state->killed == BOSS_STATE_NOT_REFRESH) showAway();
    });
}

void CrossServerBossTraceUI::onClose() {
    const std::vector<SceneExit>& exits = conf::scene().at(master().getCurMapId()).exits;
    // Uses the first exit of the current map. On a map without exits the player stays put.
    if (!exits.empty()) sceneProxy().playerMoveTo({}, {exits.front().posx, exits.front().posy}, {.fly = false});
}
