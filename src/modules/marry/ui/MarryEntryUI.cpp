/*
 * Fills the dialog of the wedding NPC and offers marriage or divorce. Marrying leads through
 * startProposal() to the marriage window; askForDivorce() sends its request only after a
 * confirmation. onShow() and onHide() dispatch a matching pair of events, so the task trace is
 * hidden just while the dialog is open.
 */
#include "modules/marry/ui/MarryEntryUI.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/marry/Marry.h"
#include "modules/master/Master.h"

static constexpr int textMarry = 120329, textDivorce = 120330;
static constexpr int textReallyDivorce = 82001, textNotMarried = 100339;

static void askForDivorce() {
    if (!Marry::hasMate()) return refuse(textNotMarried);
    showTips(windowInFront, {.text = richLang(textReallyDivorce, master().attributes().mateName), .validWhileSame = [] {
        return master().attributes().mateName;
    }, .title = lang(texts::hint), .confirm = [] { network().sendMsg(CS_DIVORCE_APPLY{}); }});
}

void MarryEntryUI::build() {
    marry->setString(lang(textMarry));
    divorce->setString(lang(textDivorce));
    marry->onClick = [this] { startProposal(); };
    divorce->onClick = askForDivorce;
}

void MarryEntryUI::onShow() {
    const SceneRow* map = conf::scene().find(MarryDefine::MARRY_NPC_MAP);
    // If the config lacks the map or the NPC, npc is null and both labels keep the text they had.
    if (const SceneNpc* npc = map ? findIn(map->npc, MarryDefine::MARRY_NPC, &SceneNpc::id) : nullptr) {
        npcName->setString(npc->npctitle);
        dialog->setString(lang(npc->dialogid));
    }
    eventBus().dispatch(Event::TaskTraceDirectlyHide{});
}

void MarryEntryUI::onHide() { eventBus().dispatch(Event::TaskTraceDirectlyShow{}); }

void MarryEntryUI::startProposal() {
    // Checked before closeUI(), so a player who is refused for his level keeps the dialog.
    if (!Marry::hasMarriageLevelOrSay()) return;
    closeUI();
    if (!uiManager().isUIOpened(Screen::MarryMainUI)) Marry::openMarryMainUI();
}
