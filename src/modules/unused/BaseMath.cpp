/*
 * Computes costs and attributes from levels, either by formulas in floating point that are rounded
 * down at the end, or from rows of the configuration tables. A lookup without a row gives nullopt
 * instead of a number.
 */
#include "modules/unused/BaseMath.h"

#include "config/BaseMathRow.h"

namespace BaseMath {

// Rounds towards minus infinity, so -0.5 becomes -1, where a plain cast would give 0.
static std::int64_t down(double value) { return std::int64_t(std::floor(value)); }

struct Quadratic {
    double a, b, c;
    double at(double level) const { return a * level * level + b * level + c; }
};
static constexpr Quadratic hp_args{0, 50, 450}, attr_args{0, 5, 70}, cost_args{0, 2, 10};

std::optional<std::int64_t> getHumanLvUpExp(int level) {
    const ExpRow* row = conf::ExpConfig().find(level);
    return row ? std::optional(row->charExp) : std::nullopt;
}
std::optional<std::int64_t> getHeroExp(int level) {
    const ExpRow* row = conf::ExpConfig().find(level);
    return row ? std::optional(row->heroExp) : std::nullopt;
}

std::int64_t getSkillUpgradeCost(int level) {
    // Only the product is rounded, before 80 is added: level 1 gives 0.796 * 3 = 2.39, so 82.
    return down(std::pow(0.8, 1.02) * (double(level) * level + 2 * level)) + 80;
}

std::int64_t getHero_maxHp(int level, double factor1, double factor2) {
    return down(hp_args.at(level) * factor1 * factor2);
}
std::int64_t getHero_attr(int level) { return down(attr_args.at(level)); }
std::int64_t getHero_cost(int level) { return down(cost_args.at(level)); }

std::optional<int> getHeroQualityFrag(int quality) {
    const HeroQualityRow* row = conf::HeroQualityConfig().find(quality);
    return row ? std::optional(row->frag) : std::nullopt;
}

Recruit getHeroRecruitFrag(int heroId) {
    Recruit sum{0, std::min(MAX_QUALITY, conf::HeroDefine().at(heroId).star)};
    // Quality 3 adds the fragments of 1, 2 and 3. A quality without a row adds nothing.
    for (int quality = 1; quality <= sum.quality; ++quality) sum.frag += getHeroQualityFrag(quality).value_or(0);
    return sum;
}

std::int64_t getPowerUpExp(int n) { return down(std::pow(0.5, 1.02) * (double(n) * n + 2 * n)) + 15; }
std::int64_t getPowerAttr(int n) { return down(2.5 * n * n + 0.8 * n + 80); }

}
