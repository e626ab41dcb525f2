/*
 * Sets up the entry window and its page, whose buttons lead to the shop, the ranking and the tower
 * itself. Entering only sends a request; the move to the tower's map follows from the server.
 */
#include "modules/swordCompare/ui/SwordCompareUI.h"

#include "core/net/Network.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/shop/Shop.h"
#include "protocol/MapProtocol.h"
#include "protocol/SwordCompareProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textTowerWindow = 100381;

WindowData SwordCompareWindowUI::getWindowData() {
    return {.page = pageKind<SwordCompareUI>("swordCompare/SwordCompareUISkin"),
            .name = lang(textTowerWindow),
            .coinList = {"gold", "lilian"},
            .bg = "ui/qk/qkjpg/qk.jpg.huashanlunjian.jpg"};
}

void SwordCompareUI::build() {
    BattlefieldPage::build();
    btnShop->onClick = [] { Shop::onbuy(ShopTab::lilian); };
    btnRank->onClick = [] { network().sendMsg(CS_PVPPT_LOG{}); };
}

void SwordCompareUI::join() {
    // If the message can't be sent, the windows stay open and the map effect isn't set, so nothing
    // looks as if he had entered.
    if (!network().sendMsg(CS_PVPPT_ENTER{})) return;
    uiManager().closeUI(Screen::PlayHallUI);
    sceneProxy().setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE);
}
