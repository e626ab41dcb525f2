#pragma once
// Random names for new characters.

#include "protocol/LoginProtocol.h"

std::string getRandomName(int sex);  // SEX_MAN; any other value gives a woman's name
