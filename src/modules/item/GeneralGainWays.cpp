/*
 * Registers the gain ways that belong to no single feature. Each function's result becomes that of
 * GainWays::go, and one without a result, such as goToFeastNpc, counts as having led somewhere.
 */
#include "config/MarryDefine.h"
#include "core/dialogs/Offline.h"
#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static void goToFeastNpc(int) {
    uiManager().closeWindows();  // an NPC's dialog waits until all windows are closed
    sceneProxy().talkNpc(MarryDefine::MARRY_NPC_MAP, MarryDefine::MARRY_NPC, PlayerChecks::checkCanFly());
}

void addGeneralGainWays() {
    // goFrom returns before it looks up number 0, so this one runs only through go.
    gainWays().add(0, [](int) {
        refuse(texts::functionNotOpen);
        return false;
    });
    gainWays().add(25, [](int) { return false; });  // this way has a name, but leads nowhere
    gainWays().add(98, goToFeastNpc);
    gainWays().add(100, goToFeastNpc);
    gainWays().add(106, [](int) {
        if (sayIfOffline()) return false;
        master().openRechargeUI();
        // The page is requested even if the entry is closed, but the result is then false.
        return !master().isClosedEntry(ENTRY_RECHARGE);
    });
}
