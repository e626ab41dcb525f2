#pragma once

#include "protocol/LoginProtocol.h"

std::string getRandomName(int sex);  // any value but SEX_MAN gives a woman's name
