/*
 * Sets up the festival screens, their two buttons on the HUD and the tabs for fireworks and red
 * packets. The red packets also need a switch: a check that the HUD runs each second starts and
 * closes their activity, and the second button shows only while some activity is running.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/festivalActivity/ui/FestivalActivityOpenUI.h"
#include "modules/festivalActivity/ui/FestivalPages.h"
#include "modules/festivalActivity/ui/FestivalUI.h"
#include "modules/funcOpen/FuncOpen.h"

static constexpr int textFireworks = 133104, textFestivalPacket = 132719;
static constexpr const char *fireworksPage = "YANHUA", *redPacketPage = "HONGBAO";

// ---- red packets, from 28 March to 3 April 2018

void FestivalActivity::checkHongbaoOpen() {
    // Both are midnights at UTC+8 and lie 604800 seconds, or seven days, apart. The end itself is
    // excluded, so 3 April still counts in full.
    constexpr std::int64_t from = 1522166400, to = 1522771200;
    std::int64_t now = gameClock().getServerTime().seconds;
    bool isOn = from <= now && now < to && FuncOpen::checkFuncOpenWithoutClose(XINCHUNHONGBAO, ENTRY_CHUNJIE_HONG_BAO);
    // Acts only when the wanted state differs from the present one. As this runs each second, it
    // would otherwise start or close the activity over and over.
    if (isOn == festivals().isRunning(redPacketPage)) return;
    if (isOn) festivals().start(redPacketPage, 0, to);
    else festivals().closeFestivalActivity(redPacketPage);
}

static const Feature festivalActivity("festivalActivity", [](Client& client) {
    client.uiManager.add<FestivalUI>(Screen::FestivalUI, {.layout = "festivalActivity/FestivalActivityUISkin"}, "");
    client.uiManager.add<FestivalActivityOpenUI>(Screen::FestivalActivityOpenUI,
                                                 {.layout = "playhall/ActivityOpenUISkin", .isCard = true}, "NIANSHOU",
                                                 302, "年兽再过几分钟就要退去了！");
    popUps().add(Screen::FestivalActivityOpenUI, Turn::card);
    auto open = [] { FestivalActivity::openFestivalUI(); };
    // A function rather than a fixed name, so the answer can follow the season while the client
    // runs.
    auto icon = [] { return std::string(FestivalActivity::isNewYearSeason() ? "" : "BattleUI.btn_festival2"); };
    hud().addButton(FUNCBTNDEFINE::FESTIVALACTIVITY, {.open = open, .icon = icon});
    hud().addButton(FUNCBTNDEFINE::FESTIVALACTIVITY2, {.open = open});
    for (FUNCBTNDEFINE button : {FUNCBTNDEFINE::FESTIVALACTIVITY, FUNCBTNDEFINE::FESTIVALACTIVITY2}) {
        hud().addBadge(button, FestivalTabs::badge);
    }
    hud().every(1, FestivalActivity::checkHongbaoOpen);
    funcConditions().showWhile(FUNCBTNDEFINE::FESTIVALACTIVITY2, [] { return festivals().checkHaveRunningActivity(); });
    festivalTabs().add({.key = fireworksPage,
                        .order = 9,
                        .name = textFireworks,
                        .page = pageKind<FestivalYanhuaUI>("festivalActivity/FestivalYanhuaSkin"),
                        .bg = "ui/qk/qkjpg/qk.jpg.yanhua.jpg",
                        .function = YANHUA});
    // The key must be the one that checkHongbaoOpen starts and closes, or the tab and its activity
    // would no longer belong together. Unlike the fireworks, this tab names no function, as that
    // check already asks whether the function is open.
    festivalTabs().add({.key = redPacketPage,
                        .order = 8,
                        .name = textFestivalPacket,
                        .page = pageKind<FestivalHongbaoUI>("festivalActivity/FestivalHongbaoSkin"),
                        .bg = "ui/qk/qkjpg/qk.jpg.qianghongbao.jpg"});
});
