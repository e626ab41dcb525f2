/*
 * Connects the client to the hours of multiple experience. The server's total is stored and, if
 * the panel exists, shown there. The panel is registered with a condition that requires the
 * activity to be open and the player to be on a safe or normal map. The activity's entry opens a
 * window, while the way to gain FIVE_EXP leads straight to the monsters.
 */
#include "config/ActivityRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/multiExpOnHook/MultiExpOnHook.h"
#include "modules/multiExpOnHook/ui/MultiExpOnHookUI.h"
#include "modules/playHall/PlayHall.h"
#include "modules/task/Task.h"
#include "protocol/MultiExpProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/model/util/MapTypeUtil.h"

void MultiExpOnHookInterface::gotoMonsterOnHook() {
    const ActivityRow& row = conf::activity_all().at(ACTIVITY_ID::MULTIPLE_EXP_ONHOOK);
    if (master().attributes().level < row.join_level) return refuse(texts::opensAtLevel, row.join_level);
    if (!DailyPlay::isMultiExpActivityOpen()) return refuse(texts::activityNotOpen);
    uiManager().closeUI(Screen::PlayHallUI);
    TaskLogic::gotoMonsterOnHook();
}

static bool isPanelWanted() {
    return DailyPlay::isMultiExpActivityOpen() && (MapTypeUtil::isInSafeMap() || MapTypeUtil::isInNormalMap());
}

static void onSCExpInfo(const SC_EXP_INFO& info) {
    // Stored before the panel is looked up, so a panel shown later still finds the value in its
    // onShow().
    kept<MultiExpOnHookInfo>().expValue = info.expValue;
    if (Panel* panel = BattleUIInterface::getLayLeftMidUILoad(MultiExpOnHookDefine::FIVE_EXP_UI_NAME))
        static_cast<MultiExpOnHookUI*>(panel)->refreshExpValue();
}

static const Feature multiExpOnHook("multiExpOnHook", [](Client& client) {
    client.on(onSCExpInfo);
    // The cast in onSCExpInfo() relies on this name being registered with this very class.
    hud().addCornerPanel<MultiExpOnHookUI>(MultiExpOnHookDefine::FIVE_EXP_UI_NAME,
                                           "multiExpOnHook/MultiExpOnHookUISkin", isPanelWanted);
    activities().add({ACTIVITY_ID::MULTIPLE_EXP_ONHOOK},
                     {.go = [] { uiManager().openUI(Screen::GuajiHallWindowUI, ClosesTo::world); }});
    gainWays().add(FIVE_EXP, [](int) { MultiExpOnHookInterface::gotoMonsterOnHook(); });
});
