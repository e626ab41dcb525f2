// General attributes of a rune count by their weight, those of its growth line by what they add to that line.

#include "config/ItemRow.h"
#include "config/SkillUpRow.h"
#include "modules/item/EquipDetails.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountInfo.h"
#include "modules/public/Public.h"
#include "modules/rune/Rune.h"
#include "modules/rune/RuneDefine.h"

// Fight power per point of an attribute.
static const std::map<int, double> RUNE_SORCE_PARAMS{
    {ATK, 5},
    {DEF, 5},
    {MHP, 0.5},
    {HIT, 15},
    {AVD, 15},
    {CRT, 15},
    {STA, 15},
    {ATTR_MONSTER_EXP, 2000},
    {ATTR_RECOVER_HP, 2},
    {ATTR_RECOVER_HP_PROB, 1},
};

// Callers pass just keys that are in the table.
static double weightOf(int key) { return valueIn(RUNE_SORCE_PARAMS, key); }

// Adds up one attribute over the pieces in the line's bag, from both their base and their
// strengthening values. Pieces without details are skipped.
static std::int64_t getEquipAttValue(int key, MountType type) {
    BagType bag = MountDefine::kindOf(type).bagType;
    std::int64_t sum = 0;
    for (const auto& [pos, piece] : Bag::getBagByType(bag)) {
        const EquipDetail* detail = Item::getOtherEquipCache(piece, bag);
        if (!detail) continue;
        for (const EquipAttributes* list : {&detail->baseAttr, &detail->strengthAttr}) {
            for (const EquipAttribute& one : *list) sum += one.key == key ? one.value : 0;
        }
    }
    return sum;
}

// The power that the line's skills gain from additional levels.
static double getMountSkillPower(MountType type, std::int64_t added, const std::vector<int>& skills) {
    std::vector<int> ofTheLine = MountInfo::getShowSkillsByType(type);
    const auto& learnt = master().skills().skillList;
    double gain = 0;
    for (int skillId : skills) {
        const SkillDesRow* row = conf::skill_des().find(skillId);
        // An empty list must be skipped here, or size() - 1 below would wrap around to a huge
        // number.
        if (!row || row->index.empty()) continue;
        auto fightAt = [row](double level) {
            // Levels past the end count as the last one. With five entries, a skill at level 3
            // that gains 3 is read at 4, so it earns index[4] - index[3]. Level 0 is worth
            // nothing, whatever its entry says.
            auto place = std::size_t(std::clamp(level, 0.0, double(row->index.size() - 1)));
            return place > 0 ? double(row->index[place].fight) : 0;
        };
        // A skill that isn't learnt, or isn't among the line's own, starts at 0 and so earns the
        // full power of the added levels.
        double level = contains(ofTheLine, skillId) && learnt.contains(skillId) ? learnt.at(skillId).skillLevel : 0;
        gain += fightAt(level + double(added)) - fightAt(level);
    }
    return gain;
}

// A rune can raise an attribute for the whole growth line, for its steps only, or for its equipment only.
struct ScoredAttribute {
    int key;
    AttStatistic whole, steps, pieces;
};
static constexpr ScoredAttribute scored[] = {
    {ATK, ATTACK_PROB, STEP_ATTACK_PROB, EUQIP_ATTACK_PROB},
    {DEF, DEFENSE_PROB, STEP_DEFENSE_PROB, EUQIP_DEFENSE_PROB},
    {MHP, HP_PROB, STEP_HP_PROB, EUQIP_HP_PROB},
};

// The power that a rune's attribute adds to the line; 0 if it is for another line or doesn't count.
static double lineTerm(const RuneAttribute& attribute, AttLine line) {
    MountType type = RuneDefine::RUNE_LINES[line];
    const auto& state = mountInfo()[type];
    if (!attCnf(attribute.key)) return 0;
    double scaled = Public::getAttValue(attribute.key, attribute.value);
    // The key is compared with this line's own attributes, so one meant for another line matches
    // nothing below and ends at 0.
    auto is = [&](AttStatistic statistic) { return attribute.key == growthAttribute(line, statistic); };
    for (const ScoredAttribute& one : scored) {
        double param = weightOf(one.key);
        // Step 13 counts as ceil(13 / 6) + 3 = 6, so 20 attack per step is worth 6 * 20 * 5 = 600.
        if (is(one.steps)) return (std::ceil(state.step / 6.0) + 3) * scaled * param;
        // The second term gives the rune some value even while the line has no equipment.
        if (is(one.pieces)) return double(getEquipAttValue(one.key, type)) * scaled * param + scaled * 100;
        if (!is(one.whole)) continue;
        auto* present = findIn(state.curPro, one.key, &LineAttribute::type);
        // With 1000 attack on the line, a value of 300 scales to 0.03 and gives 1000 * 0.03 * 5 +
        // 0.03 * 1000 = 180. If the line lacks the attribute, the fixed part is dropped too.
        return present ? double(present->value) * scaled * param + scaled * 1000 : 0;
    }
    if (!is(SKILL_LEVEL)) return 0;
    // The 200 per level count even if the skills gain no power from it.
    return getMountSkillPower(type, attribute.value, attribute.skill) + double(attribute.value) * 200;
}

std::int64_t RuneInterface::getRuneSorce(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item || !RuneDefine::isSlot(item->subtype)) return 0;
    double total = 0;
    for (const RuneAttribute& attribute : unit.rune) {
        // Must come before the general case: this key is in the table too, but its value has to be
        // scaled first.
        if (attribute.key == ATTR_MONSTER_EXP)
            total += weightOf(attribute.key) * Public::getAttValue(attribute.key, attribute.value);
        else if (RUNE_SORCE_PARAMS.contains(attribute.key)) total += weightOf(attribute.key) * double(attribute.value);
        else total += lineTerm(attribute, RuneDefine::lineOfSlot(item->subtype));
    }
    // Taking off a tiny amount keeps a rounding error from lifting a whole number to the next:
    // 180.0000000001 stays 180, while 1.5 still becomes 2. The upper limit keeps the result within
    // 64 bits.
    return std::int64_t(std::ceil(std::clamp(total - 1e-9, 0.0, 1e15)));
}
