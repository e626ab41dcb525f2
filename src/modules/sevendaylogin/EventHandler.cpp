/*
 * Connects the seven login days to the client. The list from the server goes into the record
 * behind sevenDays(), and the HUD button, the badge and the function's open condition all ask that
 * record. A new list and a change of the closed entries both end in refreshButton(), so the button
 * follows isCanOpen().
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/sevendaylogin/SevendayLoginInterface.h"
#include "modules/sevendaylogin/ui/SevendayLoginUI.h"

void SevendayLoginInterface::onOpenPanelHandler() {
    if (Gate().func(SEVENDAYLOGIN).entry(ENTRY_SEVEN_DAY_LOGIN, texts::functionClosedForNow).checkOrSay()) {
        uiManager().openUI(Screen::SevendayLoginUI, 0);
    }
}

static void refreshButton() { FuncOpen::notifyFuncStateChange(SEVENDAYLOGIN, sevenDays().isCanOpen()); }

static void onSC7daysInfo(const SC_7DAYS_INFO& packet) {
    // The list is stored first, because isCanOpen() is worked out from the stored states.
    sevenDays().initSevendayLoginList(packet.list);
    refreshButton();
}

static void onClosedEntryUpdate(const Event::ClosedEntryUpdate&) {
    // With all awards taken or no list yet, isCanOpen() is false whatever the entry does.
    if (sevenDays().isClose()) return;
    if (sevenDays().isServerClose()) uiManager().closeUI(Screen::SevendayLoginUI);
    refreshButton();
}

static const Feature sevendaylogin("sevendaylogin", [](Client& client) {
    client.on(onSC7daysInfo);
    client.hear(onClosedEntryUpdate);
    client.uiManager.add<SevendayLoginUI>(Screen::SevendayLoginUI, {}, 3);
    hud().addButton(FUNCBTNDEFINE::SEVENDAYLOGIN, {.open = SevendayLoginInterface::onOpenPanelHandler});
    badges().add<Event::SevenDayLoginStateChange>("activity", [] { return sevenDays().checkHasAwardCanGet(); });
    funcConditions().openWhile(SEVENDAYLOGIN, [] { return sevenDays().isCanOpen(); });
    gainWays().add(38, [](int) { SevendayLoginInterface::onOpenPanelHandler(); });
});
