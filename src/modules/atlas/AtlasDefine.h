#pragma once
// Words and pictures of the atlas.

#include <string>

enum ATLAS_TAB : int { YeWai = 1, KuoFu, Boss, JYBoss };  // in the open, in teams' dungeons, bosses, elite ones

enum class ATLAS_INFO_STATE {
    NOT_ACTIVATE = 1,
    CAN_ACTIVATE,
    CAN_LEVEL_UP,
    NOT_LEVEL_UP,  // it lacks copies
    LEVEL_MAX,
    NOT_OPEN  // the player's level is too low
};

namespace AtlasDefine {

std::string attributeName(int type);  // "" for one that cards don't give
std::string signOf(int type);         // its painted word; of an unknown one: attack

// The ground of a card, and of the title over the one that is looked at: by bands of its level.
std::string cardGround(int level);
std::string titleGround(int level);

}
