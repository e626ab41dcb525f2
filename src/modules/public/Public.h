#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Public {

void retCode(int code);  // shows the code's text in the middle of the screen, if it has one

// For attributes that attCnf() knows.
double getAttValue(int id, std::int64_t raw);     // 2500 ten-thousandths are 0.25
std::string getAttVal(int id, std::int64_t raw);  // "+25%", "+30"
// `skills`: for attributes that raise certain skills
std::string getAttName(int id, const std::vector<int>& skills = {});

}
