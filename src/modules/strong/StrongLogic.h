#pragma once
// The player's power from each way to grow, and the recommended power. `id`: a SYSFUNCDEFINE.

#include "core/ui/Badges.h"

enum class StrongTab { recommend = 1, ratings, bindGold, equip, exp, lines };

namespace Strong {

std::int64_t getRecommendFight();        // the total for the player's level; 0: not in the table
std::int64_t getRecommendFight(int id);  // for one way to grow
std::string getGradeString(std::int64_t value, std::int64_t recommended);  // "C", "B", "A" or "S"

std::int64_t getFight(int id);   // not for equipment: the forge sends that power with an event
Badges::Names badgesOf(int id);  // the red dots that are on while the player can improve this way

}
