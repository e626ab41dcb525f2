#pragma once
// The battle up the layers of a tower.

#include "core/managers/UIManager.h"
#include "protocol/SwordCompareProtocol.h"

namespace SwordCompare {

void openEnterUI();       // the way into it
bool fallsBackAtDeath();  // dying on his layer leads to a lower one

}

SCREEN(SwordCompareWindowUI);
SCREEN(SwordCompareBattleUI, bool isEntry);  // false: he comes from another layer
SCREEN(SwordCompareAccountUI, TowerResult);
SCREEN(SwordCompareRankUI, std::vector<TowerLogRow>);
SCREEN(SwordCompareAwardUI, int layer);
