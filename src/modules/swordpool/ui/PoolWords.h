#pragma once

#include "modules/swordpool/SwordPoolInfo.h"

bool isSpecialPoolAttribute(int type);  // its values are in 0.01%
std::string poolAttributeName(int type);
std::string poolAttributeValue(const EquipAttrib& attribute);
EquipAttribs attributesOfLevel(const PoolLevelRow& row);  // special attributes come last
std::string swordNamePicture(int number);                 // counted from 1
