#pragma once
// Sets: what the eight worn pieces earn together, by their quality, their stones and their strength.

#include "config/SuiteRow.h"
#include "core/managers/UIManager.h"

#include <map>

enum class EquipSuiteType { color = 1, stone, strength };

SCREEN(EquipSuiteUI, EquipSuiteType type);  // always of the player's own pieces

namespace EquipSuiteInterface {

using ColorCounts = std::map<int, int>;                            // quality -> worn pieces of it or a better one
ColorCounts countWornColors();                                     // for each quality that a set asks for
const SuiteColorRow* getEquipColorCfg(const ColorCounts& counts);  // the highest that is met; nullptr: none

inline void openEquipSuiteUI(EquipSuiteType type) { uiManager().openUI(Screen::EquipSuiteUI, type); }

}
