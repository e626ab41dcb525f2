#pragma once
// The battle in the tower, from layer to layer.

#include "core/managers/UIManager.h"
#include "protocol/SwordCompareProtocol.h"

namespace SwordCompare {

void openEnterUI();
bool fallsBackAtDeath();  // dying on the player's current layer takes him to a lower one

}

SCREEN(SwordCompareWindowUI);
SCREEN(SwordCompareBattleUI, bool isEntry);  // false: the player comes from another layer
SCREEN(SwordCompareAccountUI, TowerResult);  // shows the battle's result
SCREEN(SwordCompareRankUI, std::vector<TowerLogRow>);
SCREEN(SwordCompareAwardUI, int layer);
