#pragma once
// The battle in the tower, from layer to layer.

#include "core/managers/UIManager.h"
#include "protocol/SwordCompareProtocol.h"

namespace SwordCompare {

void openEnterUI();       // opens the window from which he enters
bool fallsBackAtDeath();  // dying on his layer takes him to a lower one

}

SCREEN(SwordCompareWindowUI);
SCREEN(SwordCompareBattleUI, bool isEntry);  // false: he comes from another layer
SCREEN(SwordCompareAccountUI, TowerResult);
SCREEN(SwordCompareRankUI, std::vector<TowerLogRow>);
SCREEN(SwordCompareAwardUI, int layer);
