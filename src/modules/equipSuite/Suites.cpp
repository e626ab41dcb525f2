/*
 * Works out how far a group of worn pieces completes each kind of set, and what that brings.
 * levelOf turns a row of the config table for the kind into a common SuiteLevel, stepOf compares
 * the needs of these levels with what countFor finds, and fightPowerOf adds up the levels reached.
 * Nothing is kept between calls, so a result depends on the given pieces and the tables alone.
 */
#include "modules/equipSuite/Suites.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "modules/item/Item.h"

namespace Suites {

template <class Condition>
static std::optional<SuiteLevel> levelIn(const Table<SuiteRow<Condition>>& table, int step, int Condition::* need) {
    const SuiteRow<Condition>* row = table.find(step);
    if (!row || row->cond_list.empty()) return {};
    // Further conditions of the row have no effect.
    const Condition& condition = row->cond_list[0];
    SuiteLevel level{step, condition.*need, condition.needcount, 0, row->fight, row->attrib};
    // Compiles for conditions with and without a `dress` member; without one the costume stays 0.
    if constexpr (requires { condition.dress; }) level.costume = condition.dress.empty() ? 0 : condition.dress[0];
    return level;
}

std::optional<SuiteLevel> levelOf(EquipSuiteType type, int step) {
    switch (type) {
    case EquipSuiteType::stone: return levelIn(conf::suite_stone_cfg(), step, &SuiteStoneCondition::needgem);
    case EquipSuiteType::strength: return levelIn(conf::suite_strength_cfg(), step, &SuiteStrengthCondition::needstr);
    default: return levelIn(conf::suite_color_cfg(), step, &SuiteColorCondition::needcolor);
    }
}

// If a stone has no row, the last digit of its id is its level.
static int levelInHole(int hole) {
    if (hole <= STONE_HOLE_EMPTY) return 0;
    const StoneRow* stone = Item::getStoneAttr(hole);
    return stone ? stone->lvl : hole % 10;
}

int countFor(EquipSuiteType type, int need, const std::vector<BagUnit>& worn) {
    int count = 0;
    for (const BagUnit& piece : worn) {
        if (type == EquipSuiteType::stone) {
            // Stones count singly, so one piece can add several. An empty hole has level 0.
            for (int hole : piece.stone) count += levelInHole(hole) >= need;
        } else {
            count += (type == EquipSuiteType::strength ? piece.strength : Item::getItemColor(piece.itemTId)) >= need;
        }
    }
    return count;
}

// With fewer than eight worn pieces only sets of stones are possible. For a set of strength, all eight must be strong
// enough.
int stepOf(EquipSuiteType type, const std::vector<BagUnit>& worn) {
    if (type != EquipSuiteType::stone && std::ssize(worn) < BagDefine::WORN_PLACES) return 0;
    int reached = 0;
    // The first step without a row ends the loop, so steps must be numbered without gaps. A step
    // that isn't reached doesn't end it: four orange pieces reach step 4 though step 3 lacks
    // purple ones.
    for (int step = 1; std::optional<SuiteLevel> level = levelOf(type, step); ++step) {
        int needed = type == EquipSuiteType::strength ? BagDefine::WORN_PLACES : level->needcount;
        if (countFor(type, level->need, worn) >= needed) reached = step;
    }
    return reached;
}

std::int64_t fightPowerOf(const std::vector<BagUnit>& worn) {
    std::int64_t sum = 0;
    for (EquipSuiteType type : {EquipSuiteType::color, EquipSuiteType::stone, EquipSuiteType::strength}) {
        if (std::optional<SuiteLevel> level = levelOf(type, stepOf(type, worn))) sum += level->fight;
    }
    return sum;
}

}
