#pragma once
// Coloured runs of rich text. What is put in, a player's name for example, can't bring markup of its own.

#include "platform/base/Geometry.h"

inline constexpr Color COLOR_ARR[] = {
    Color::WHITE, Color::GREEN, Color::BLUE, Color::YELLOW, Color::RED, Color::PURPLE, Color::ORANGE};

std::string escapeMarkup(std::string_view text);

std::string getColorTxt(Color color, std::string_view text);    // <font color='#rrggbb'>text</font>
std::string getGreenTxt(std::string_view text);
std::string getBlueTxt(std::string_view text);
std::string getGrayTxt(std::string_view text);
std::string getRedTxt(std::string_view text);
