#pragma once
// Texts for the pool's attributes and swords.

#include "modules/swordpool/SwordPoolInfo.h"

bool isSpecialOfPool(int type);  // a percentage in hundredths
std::string poolAttributeName(int type);
std::string poolAttributeValue(const EquipAttrib& attribute);
EquipAttribs attributesOfLevel(const PoolLevelRow& row);  // special attributes come last
std::string swordNamePicture(int number);                 // number: of the pool's swords, from 1
