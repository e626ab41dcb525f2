/*
 * Connects the client's carnival to the rest of the game. Messages from the server go into
 * CarnivalInfo, whose refresh event updates the badge. The button, the way to gain items and the
 * function's condition all depend on isHappy7DayOpen(), so they end together with the carnival.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/carnival/Carnival.h"
#include "modules/carnival/CarnivalInfo.h"
#include "modules/carnival/ui/Happy7DayUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/master/NewDay.h"
#include "modules/shop/Advertisement.h"

// The last day still counts, as the comparison includes carnivalDays itself.
bool Carnival::isHappy7DayOpen() { return master().getOpenDays() <= carnivalDays; }

void Carnival::openHappy7DayUI() {
    if (isHappy7DayOpen()) uiManager().openUI(Screen::Happy7DayUI);
}

bool Carnival::checkHappy7DayTaskIsFinished(int id) { return carnivalInfo().task(id).state == TaskGot; }

static void onSCOpenSevenDayPanel(const SC_OPEN_SEVEN_DAY_PANEL& panel) {
    carnivalInfo().setOpenSevenDayInfo(panel.list);
}
static void onSCOpenSevenDayUpdate(const SC_OPEN_SEVEN_DAY_UPDATE& update) {
    carnivalInfo().updateOpenSevenDayInfo(update.list);
}

static void onPassDay(const Event::PassDay&) {
    // The date alone ends the carnival, without a message from the server, so the change has to be
    // announced here.
    if (!Carnival::isHappy7DayOpen()) FuncOpen::notifyFuncStateChange(HAPPY_7_DAY, false);
}

static const Feature carnival("carnival", [](Client& client) {
    client.uiManager.add<Happy7DayUI>(Screen::Happy7DayUI, {.isFullScreen = true});
    client.uiManager.add<Happy7DayAwardPreviewUI>(Screen::Happy7DayAwardPreviewUI, {}, 3);
    client.on(onSCOpenSevenDayPanel);
    client.on(onSCOpenSevenDayUpdate);
    client.hear(onPassDay);
    hud().addButton(FUNCBTNDEFINE::HAPPY_7_DAY, {.open = Carnival::openHappy7DayUI});
    // PassDay is needed as well: a new day can make a task count that was finished earlier,
    // without its state changing.
    badges().add<Event::Happy7DayRefresh, Event::PassDay>("happy7day",
                                                          [] { return carnivalInfo().checkHappy7DayRed(); });
    funcConditions().openWhile(HAPPY_7_DAY, Carnival::isHappy7DayOpen);
    gainWays().add(140, [](int) { Carnival::openHappy7DayUI(); });
    // True until the award is taken, so a task that is finished but unclaimed still qualifies.
    Advertisement::add(4, [](int quest) { return !Carnival::checkHappy7DayTaskIsFinished(quest); });
});
