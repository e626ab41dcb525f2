#pragma once
// How the pool's screens word its attributes and swords.

#include "modules/swordpool/SwordPoolInfo.h"

bool isSpecialOfPool(int type);  // a share, in hundredths of a percent
std::string poolAttributeName(int type);
std::string poolAttributeValue(const EquipAttrib& attribute);
EquipAttribs attributesOfLevel(const PoolLevelRow& row);  // the special ones last
std::string swordNamePicture(int number);                 // of the pool's swords, from 1
