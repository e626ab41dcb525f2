#pragma once
// A marriage's ring, its bond (or knot), which intimacy raises, and the couples' dungeon.

#include "core/managers/UIDefine.h"
#include "modules/marry/yinyuan/YinyuanInfo.h"

namespace Event {
struct YinyuanRedRefresh {};  // something in YinyuanInfo has changed
}

SCREEN(YinyuanUI);
SCREEN(YinyuanRingUI);

namespace YinyuanInterface {

void onOpenPanelHandler();  // the couple's panel; for unmarried players the introduction to marriage
bool checkYinyuanRed();
void showDupMarryInviteView();

std::int64_t intimacyWithMate();
bool canUpgradeKnot();

}
