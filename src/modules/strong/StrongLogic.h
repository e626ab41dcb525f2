#pragma once
// The player's power from each way to grow, and the recommended one. The ways have the ids of their functions.

#include "core/ui/Badges.h"

enum class StrongTab { recommend = 1, string, bindGold, equip, exp, lines };

namespace Strong {

std::int64_t getRecommendFight();        // the total for his level; 0: not in the table
std::int64_t getRecommendFight(int id);  // for one way
std::string getGradeString(std::int64_t value, std::int64_t recommended);  // "C", "B", "A" or "S"

std::int64_t getFight(int id);   // without equipment: the forge sends an event when it knows that
Badges::Names badgesOf(int id);  // on while the player can improve it now

}
