#pragma once
// What client and server both know of the names that players choose.

#include <string_view>

constexpr int longestPlayerName = 6;  // characters

// It is well-formed UTF-8 of characters that can be seen, with blanks only between others, without what would mean
// something in a rich text or an announcement, and doesn't pass for the game's own.
bool isValidName(std::string_view name);

bool isBlank(std::string_view text);  // nothing in it can be seen
