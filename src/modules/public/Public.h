#pragma once
// Attributes and the server's answers, as the player reads them.

#include <cstdint>
#include <string>
#include <vector>

namespace Public {

void retCode(int code);  // a line in the middle; nothing for a code without a text

// Of attributes that attCnf() knows.
double getAttValue(int id, std::int64_t raw);                         // 2500 ten-thousandths are 0.25
std::string getAttVal(int id, std::int64_t raw);                      // "+25%", "+30"
std::string getAttName(int id, const std::vector<int>& skills = {});  // some attributes raise one skill, or many

}
