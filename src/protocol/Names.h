#pragma once
// What client and server both know of the names that players choose.

#include <string_view>

constexpr int longestPlayerName = 6;  // characters

// It is well-formed UTF-8 of characters that can be seen, without angle brackets, and with blanks only between others.
bool isSoundName(std::string_view name);
