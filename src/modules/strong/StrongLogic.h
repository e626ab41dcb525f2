#pragma once
// How strong the player is in each way to grow, and how strong he ought to be. Ways go by their functions' ids.

#include "core/ui/Badges.h"

enum class StrongTab { recommend = 1, string, bindGold, equip, exp, lines };

namespace Strong {

std::int64_t getRecommendFight();        // in all, at his level; 0: the table doesn't say
std::int64_t getRecommendFight(int id);  // of one way
std::string getGradeString(std::int64_t value, std::int64_t recommended);  // "C", "B", "A" or "S"

std::int64_t getFight(int id);   // not of his equipment, which the forge tells when it knows
Badges::Names badgesOf(int id);  // they are on while he can improve it, with what he has

}
