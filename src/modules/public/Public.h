#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Public {

void retCode(int code);  // tells the player why the server refused, if the code has a text

bool isShowableOrSay(std::string_view name);  // whether the game's font has all characters of a typed name

// For attributes that attCnf() knows.
double getAttValue(int id, std::int64_t raw);     // 2500 ten-thousandths are 0.25
std::string getAttVal(int id, std::int64_t raw);  // "+25%", "+30"
// `skills`: for attributes that raise certain skills
std::string getAttName(int id, const std::vector<int>& skills = {});

}
