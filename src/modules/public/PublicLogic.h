#pragma once
// Names that fall out of a hat.

#include "protocol/LoginProtocol.h"

namespace PublicLogic {

std::string getRandomName(int sex);  // SEX_MAN, or else a woman's

// For whoever edits the tables: the names of three parts in which the word filter finds something.
std::vector<std::string> testRandomName();

}
