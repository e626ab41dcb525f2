/*
 * Connects the lottery to the client. Changes of activities and packets from the server are first
 * stored in DailyLotteryInfo; then the open window is told, either by an event or by a direct
 * call. updateFuncOpen() is the common end of the activity events: it reports whether the lottery
 * can be used, and closes or renews the window. The feature at the end registers the handlers,
 * both windows, the button and its badge.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/Hud.h"
#include "modules/dailyLottery/DailyLotteryInfo.h"
#include "modules/dailyLottery/ui/DailyLotteryUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivityInfo.h"

static DailyLotteryInfo& info() { return kept<DailyLotteryInfo>(); }

static void updateFuncOpen() {  // also updates the open window
    FuncOpen::notifyFuncStateChange(DAILYLOTTERY, DailyLottery::checkCanLottery());
    auto* screen = uiManager().opened<DailyLotteryUI>();
    if (!screen) return;
    if (screen->isOver()) {
        say(texts::activityOver);
        // Calls closeUI() and not leave(), which would refuse while the light runs. The window's
        // onHide() then shows the prizes of that draw.
        return screen->closeUI();
    }
    // The answer brings the winners anew, so reconnectEvent() may drop those that still wait to be
    // shown.
    DailyLottery::requestLotteryData();
    screen->reconnectEvent();
}

static void onOperateActivityCnfUpdate(const Event::OperateActivityCnfUpdate& configured) {
    info().initDailyLotteryData(configured.activity_cnf);
    updateFuncOpen();
}

static void onOperateActivityStateUpdate(const Event::OperateActivityStateUpdate& changed) {
    // False for activities that are no lottery, so these do not refresh the badge.
    if (info().updateDailyLotteryData(changed.activityId, changed.status)) {
        eventBus().dispatch(Event::DailyLotteryStatusRefresh{});
    }
    updateFuncOpen();
}

static void forgetChoice(const Event::BackLogin&) { info().drawsQuickly = false; }

static void onEnterGameEnd(const Event::EnterGameEnd&) { updateFuncOpen(); }

static void onSCDailyLotteryPanel(const SC_DAILY_LOTTERY_PANEL& panel) {
    info().setDailyLotteryPanel(panel);
    // Sent after storing, because the listeners read the new values from DailyLotteryInfo.
    eventBus().dispatch(Event::DailyLotteryDataCallBack{panel.activityId});
}

static void onSCDailyLotteryTimesInfo(const SC_DAILY_LOTTERY_TIMES_INFO& times) {
    info().setDailyLotteryTimesInfo(times);
    eventBus().dispatch(Event::DailyLotteryTimesRefresh{});
}

static void onSCDailyLotteryAwardCfg(const SC_DAILY_LOTTERY_AWARD_CFG& cfg) {
    info().setDailyLotteryAwardCfg(cfg);
    if (auto* screen = uiManager().opened<DailyLotteryUI>()) screen->updateAwardShow();
}

static void onSCDailyLottery(const SC_DAILY_LOTTERY& drawn) {
    // Without the window no light can run, so the prizes are shown at once.
    if (auto* screen = uiManager().opened<DailyLotteryUI>()) screen->onDailyLottery(drawn.activityId, drawn.results);
    else DailyLotteryUI::showDrawn(drawn.results);
}

static void onSCDailyLotteryNewLog(const SC_DAILY_LOTTERY_NEW_LOG& news) {
    if (auto* screen = uiManager().opened<DailyLotteryUI>()) screen->addRecordInfo(news.log);
}

static const Feature dailyLottery("dailyLottery", [](Client& client) {
    client.hear(onOperateActivityCnfUpdate);
    client.hear(onOperateActivityStateUpdate);
    client.hear(onEnterGameEnd);
    client.hear(forgetChoice);
    client.on(onSCDailyLotteryPanel);
    client.on(onSCDailyLotteryTimesInfo);
    client.on(onSCDailyLotteryAwardCfg);
    client.on(onSCDailyLottery);
    client.on(onSCDailyLotteryNewLog);
    client.uiManager.add<DailyLotteryUI>(Screen::DailyLotteryUI, {});
    client.uiManager.add<DailyLotteryRewardUI>(Screen::DailyLotteryRewardUI, {},
                                               {{{1, 7170001, 20, 1}, {2, 7171001, 20, 1}, {3, 19010002, 1, 1}}});
    hud().addButton(FUNCBTNDEFINE::DAILYLOTTERY, {.open = [] { DailyLottery::openDailyLotteryUI(); }});
    badges().add<Event::DailyLotteryTimesRefresh, Event::DailyLotteryStatusRefresh>("dailylottery",
                                                                                    DailyLottery::getMainUIRedFlag);
    funcConditions().openWhile(DAILYLOTTERY, DailyLottery::checkCanLottery);
});
