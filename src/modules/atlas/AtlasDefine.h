#pragma once

#include <string>

enum ATLAS_TAB : int { YeWai = 1, KuoFu, Boss, JYBoss };  // outdoor monsters, dungeon monsters, bosses, elite bosses

enum class ATLAS_INFO_STATE {
    NOT_ACTIVATE = 1,
    CAN_ACTIVATE,
    CAN_LEVEL_UP,
    NOT_LEVEL_UP,  // the player has too few copies
    LEVEL_MAX,
    NOT_OPEN  // the player's level is too low
};

namespace AtlasDefine {

std::string attributeName(int type);  // "" if cards don't give this attribute
std::string signOf(int type);         // the picture with its name; unknown types get that of attack

// The backgrounds of a card and of the selected card's title, by the card's level.
std::string cardBackground(int level);
std::string titleBackground(int level);

}
