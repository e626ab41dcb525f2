#pragma once

#include <string_view>

constexpr int longestPlayerName = 6;  // characters

// A valid name is UTF-8 of visible characters, with spaces only between them. It has no markup of rich texts or
// announcements, and can't be mistaken for the game's staff.
bool isValidName(std::string_view name);

bool isBlank(std::string_view text);  // without visible characters
