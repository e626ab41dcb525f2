#pragma once
// Names, bars and bubbles over the heads.

#include "platform/base/Geometry.h"

namespace BattleDefine {

// Values of the table monster.
inline constexpr int SHOW_NAME = 1, SHOW_HP = 1;
inline constexpr int SHOW_TARGET_HP = 1, SHOW_SHADOW = 1;

inline constexpr int HERO_RED_NAME_EVIL = 40;  // with more evil than this, a player's name is red
// With more evil, a player may be attacked in the attack mode PK_MODE_EVIL.
inline constexpr int RED_NAME_EVIL = HERO_RED_NAME_EVIL;

// Names of players: the main player's, and those of others.
inline constexpr Color PLAYER_NAME_COLOR{255, 250, 226}, HERO_NAME_COLOR{172, 232, 158};
inline constexpr Color HERO_NAME_PINK_COLOR{244, 138, 228}, HERO_NAME_RED_COLOR{255, 84, 72};
inline constexpr Color HERO_GUILD_COLOR{240, 170, 236};
inline constexpr Color HERO_MATE_COLOR{255, 170, 200};
inline constexpr Color CAMP_COLOR1{150, 230, 232}, CAMP_COLOR2{255, 100, 84};  // the main player's camp; the other camp
inline constexpr Color MONSTER_NAME_COLOR{255, 138, 112};
inline constexpr Color MONSTER_ATT_RANGE_COLOR{204, 0, 0, 77};

inline constexpr const char* HP_BAR_IMG_BG = "ui/battle/hp_bar_bg.png";
inline constexpr const char* HP_BAR_IMG_GREED = "ui/battle/hp_bar_greed.png";  // the main player's
inline constexpr const char* HP_BAR_IMG_BLUE = "ui/battle/hp_bar_blue.png";    // an ally's
inline constexpr const char* HP_BAR_IMG_RED = "ui/battle/hp_bar_red.png";      // an enemy's
inline constexpr const char* HP_BAR_FEAST = "com.pg.swordcompare2";

// The ring under the selected figure, and its pictures.
enum ChooseType { CHOOSE_TYPE_NPC = 1, CHOOSE_TYPE_MONSTER };
inline constexpr const char* CHOOSE_TYPE[] = {"", "ui/battle/choose2.png", "ui/battle/choose.png"};

// The gaps between the rows over a head
inline constexpr float HERO_NAME_OFFSET_Y = 2, HERO_GUILD_OFFSET_Y = 2, HERO_MATE_OFFSET_Y = 2;
inline constexpr float HERO_TITLE_OFFSET_Y = 0, HERO_BEAUTY_OFFSET_Y = 0;
inline constexpr float MONSTER_NAME_OFFSET_Y = 5;

inline constexpr float PET_DIALOG_CHAT_WIDTH = 260;
inline constexpr float NPC_CHAT_OFFSET_Y = 55;         // upwards from the head
inline constexpr int NPC_CHAT_SINGLE_TEXT_COUNT = 15;  // characters in a line of a bubble

}
