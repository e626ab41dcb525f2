#pragma once
// Equipment sets: bonuses for the eight worn pieces, by quality, stones and strength.

#include "config/SuiteRow.h"
#include "core/managers/UIManager.h"

#include <map>

enum class EquipSuiteType { color = 1, stone, strength };

SCREEN(EquipSuiteUI, EquipSuiteType type);  // always about the player's own pieces

namespace EquipSuiteInterface {

using ColorCounts = std::map<int, int>;                            // quality -> worn pieces of at least this quality
ColorCounts countWornColors();                                     // for each quality that has a set
const SuiteColorRow* getEquipColorCfg(const ColorCounts& counts);  // the highest complete set; nullptr: none

inline void openEquipSuiteUI(EquipSuiteType type) { uiManager().openUI(Screen::EquipSuiteUI, type); }

}
