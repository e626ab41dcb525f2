#pragma once
// What grows around a marriage: the ring, which bound gold improves; the bond, which rises with the couple's intimacy;
// and the way into the couples' dungeon.

#include "core/managers/UIDefine.h"
#include "modules/marry/yinyuan/YinyuanInfo.h"

namespace Event {
struct YinyuanRedRefresh {};  // something in YinyuanInfo has changed
}

SCREEN(YinyuanUI);
SCREEN(YinyuanRingUI);

namespace YinyuanInterface {

void onOpenPanelHandler();  // the couple's panel; for who isn't married, the introduction to marriage
bool checkYinyuanRed();
void showDupMarryInviteView();

std::int64_t intimacyWithMate();
bool canUpgradeKnot();

}
