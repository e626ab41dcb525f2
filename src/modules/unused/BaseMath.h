#pragma once
// How heroes, skills and power grow with their levels.

#include <cstdint>
#include <optional>

namespace BaseMath {

constexpr int MAX_QUALITY = 6;

std::optional<std::int64_t> getHumanLvUpExp(int level);  // none above the last level
std::optional<std::int64_t> getHeroExp(int level);

constexpr double getSkillAttr(int level, double base, double step) { return base + (level - 1) * step; }
std::int64_t getSkillUpgradeCost(int level);

std::int64_t getHero_maxHp(int level, double factor1, double factor2);
std::int64_t getHero_attr(int level);  // each kind of attack and defence
constexpr auto getHero_atkA = getHero_attr, getHero_atkB = getHero_attr, getHero_atkC = getHero_attr;
constexpr auto getHero_defA = getHero_attr, getHero_defB = getHero_attr, getHero_defC = getHero_attr;
std::int64_t getHero_cost(int level);

// These don't grow.
constexpr double getHero_hpR(double value = 1) { return value; }
constexpr double getHero_rageR(double value = 1) { return value; }
constexpr double getHero_assist(double value = 1) { return value; }

std::optional<int> getHeroQualityFrag(int quality);
struct Recruit {
    int frag, quality;
};
Recruit getHeroRecruitFrag(int heroId);  // fragments for all qualities up to the hero's own

std::int64_t getPowerUpExp(int n);
std::int64_t getPowerAttr(int n);

}
