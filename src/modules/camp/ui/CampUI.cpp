/*
 * Supplies the camp battlefield's window and its page, leaving the common behaviour to
 * BattlefieldPage and adding only the join message, the captions and a way to the shop.
 */
#include "modules/camp/ui/CampUI.h"

#include "core/net/Network.h"
#include "modules/shop/Shop.h"
#include "protocol/CampProtocol.h"
#include "protocol/MapProtocol.h"

static constexpr int textCampWindow = 100106, textEnterNow = 71025, textOpensAt = 50110004;

WindowData CampWindowUI::getWindowData() {
    return {.page = pageKind<CampUI>("camp/CampUISkin"),
            .name = lang(textCampWindow),
            .coinList = {"gold", "feats"},
            .bg = "map/910/camps.jpg"};
}

void CampUI::build() {
    BattlefieldPage::build();
    gotoShop->onClick = [] { Shop::onbuy(ShopTab::feats); };
}

void CampUI::join() { network().sendMsg(CS_TRI_JOIN{}); }

std::string CampUI::openCaption() { return lang(textEnterNow); }

// Keeps what stands before the first '#', so "x#y" gives "x"; without a '#' the whole text is
// used.
std::string CampUI::closedCaption() { return lang(textOpensAt, row().open_week.substr(0, row().open_week.find('#'))); }
