#pragma once
// Names that fall out of a hat.

#include "protocol/LoginProtocol.h"

std::string getRandomName(int sex);  // SEX_MAN, or else a woman's
