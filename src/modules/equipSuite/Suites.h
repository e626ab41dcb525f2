#pragma once
// The rules of the three kinds of sets, for client and server.

#include "modules/equipSuite/EquipSuite.h"
#include "protocol/BagProtocol.h"

struct SuiteLevel {
    int step = 0;
    // the needed quality, strength or stone level, and how many pieces or stones must have it
    int need = 0, needcount = 0;
    int costume = 0;  // given with this level; 0: none
    std::int64_t fight = 0;
    EquipAttribs attrib;
};

namespace Suites {

std::optional<SuiteLevel> levelOf(EquipSuiteType type, int step);
// how many pieces or stones reach `need`
int countFor(EquipSuiteType type, int need, const std::vector<BagUnit>& worn);
int stepOf(EquipSuiteType type, const std::vector<BagUnit>& worn);  // 0: none
std::int64_t fightPowerOf(const std::vector<BagUnit>& worn);

}
