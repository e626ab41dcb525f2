#pragma once
// The heights and sizes of what is over a figure's head. Figures are 130 pixels tall, and heights count from the feet.
// BattleDefine has the gaps between rows, and the other colours.

#include "platform/base/Geometry.h"

namespace HeadLabels {

inline constexpr Color SPEECH_COLOR{74, 44, 28};                         // ink, as bubbles look like paper
inline constexpr Color PLATE_NAME_COLOR{255, 224, 138};                  // for the names of NPCs and things to gather
inline constexpr float HERO_HP_OFFSET_Y = 136, HERO_RIDE_OFFSET_Y = 44;  // the second lowers buffs over the head
inline constexpr float HURT_OFFSET_Y = 96;  // above a figure's middle: where red damage numbers start
inline constexpr float PET_NAME_OFFSET_Y = 84, BEAUTY_NAME_OFFSET_Y = 142;
inline constexpr float HERO_NAME_FONT_SIZE = 18, HERO_GUILD_FONT_SIZE = 17, HERO_MATE_FONT_SIZE = 16;
inline constexpr float NPC_CHAT_FONT_SIZE = 18;

}
