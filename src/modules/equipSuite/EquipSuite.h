#pragma once
// Sets: what worn equipment of one quality amounts to.

#include "config/SuiteRow.h"

#include <map>

enum class EquipSuiteType { color = 1, stone, strength };

namespace EquipSuiteInterface {

using ColorCounts = std::map<int, int>;                            // quality -> worn pieces of it or a better one
ColorCounts countWornColors();                                     // for each quality that a set asks for
const SuiteColorRow* getEquipColorCfg(const ColorCounts& counts);  // the highest that is met; nullptr: none

void openEquipSuiteUI(EquipSuiteType type);  // what each set takes, and how far the player is

}
