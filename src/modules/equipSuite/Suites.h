#pragma once
// The rules of the three kinds of sets, for client and server alike.

#include "modules/equipSuite/EquipSuite.h"
#include "protocol/BagProtocol.h"

// A level of a set, whatever its kind.
struct SuiteLevel {
    int step = 0;
    int need = 0, needcount = 0;  // so many pieces or stones of that quality, strength or level
    int costume = 0;              // that comes with it; 0: none
    std::int64_t fight = 0;
    EquipAttribs attrib;
};

namespace Suites {

std::optional<SuiteLevel> levelOf(EquipSuiteType type, int step);
int countFor(EquipSuiteType type, int need, const std::vector<BagUnit>& worn);  // those that reach it
int stepOf(EquipSuiteType type, const std::vector<BagUnit>& worn);              // 0: none is reached
std::int64_t fightOf(const std::vector<BagUnit>& worn);                         // of all their sets

}
