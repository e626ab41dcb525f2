// Attributes of growth lines. A step adds 135 to 370 power. An aptitude pill or a level of a skill adds about 100.

#include "config/GrowthLineRow.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountServer.h"
#include "modules/public/PublicDefine.h"
#include "server/Fight.h"

namespace server {

constexpr int criticalDamageType = 36, reduceDamageType = 29;
// Read in both directions: from type to key in toAttributes, and from key to type in
// attributesOfStep. The second use doesn't test its search result, so each key that
// balancedAttributes yields needs an entry here.
constexpr std::pair<int, AttrKey> keyOfType[] = {{ATK, UPDATE_ATTACK},
                                                 {DEF, UPDATE_DEFENSE},
                                                 {MHP, UPDATE_MAX_HP},
                                                 {HIT, UPDATE_HIT},
                                                 {AVD, UPDATE_EVADE},
                                                 {CRT, UPDATE_CRITICAL},
                                                 {STA, UPDATE_TENACITY},
                                                 {AATK, UPDATE_DEEPEN_DAMAGE},
                                                 {reduceDamageType, UPDATE_REDUCE_DAMAGE},
                                                 {criticalDamageType, UPDATE_CRITICAL_DAMAGE}};

// Added per level of a line's first to fourth skill, as their descriptions say.
constexpr LineAttribute skillAttributes[] = {{ATK, 20}, {DEF, 20}, {MHP, 200}, {CRT, 8}};
constexpr int growthPillsToDouble = 200;

// Entries of the same type add up. A type that isn't in keyOfType is left out of the sum.
Attributes toAttributes(const LineAttributes& list) {
    Attributes sum;
    for (auto [type, value] : list) {
        if (auto* summed = findIn(keyOfType, type, &std::pair<int, AttrKey>::first)) sum[summed->second] += value;
    }
    return sum;
}

Attributes toAttributes(const EquipAttribs& attribs) {
    LineAttributes list;
    for (auto [type, value] : attribs) list.push_back({type, value});
    return toAttributes(list);
}

// Keeps one entry per type by adding to an existing one, so that the list can be shown as it is.
static void addOne(LineAttributes& list, LineAttribute more) {
    auto* same = findIn(list, more.type, &LineAttribute::type);
    if (!same) list.push_back(more);
    else same->value += more.value;
}

static LineAttributes attributesOfStep(int step, int growthPills) {
    // Integer arithmetic, growing a little faster than the step: step 20 gives 120 + 400 / 8 =
    // 170, step 3 gives 18 + 9 / 8 = 19.
    std::int64_t attack = 6 * step + step * step / 8;
    LineAttributes list;
    for (auto [key, value] : balancedAttributes(attack)) {
        int type = std::ranges::find(keyOfType, key, &std::pair<int, AttrKey>::second)->first;
        // Multiplies before dividing, since dividing first would lose the fraction: with 50 pills,
        // 80 becomes 80 + 4000 / 200 = 100.
        list.push_back({type, value + value * growthPills / growthPillsToDouble});
    }
    return list;
}

LineAttributes pillAttributes(Player& player, MountType type) {
    const AptitudeRow& pill = conf::apti_attr().at(type);
    return {{pill.key, pill.value * lineOf(player, type).aptitudePills}};
}

// Counts only while clearedAt is set. Five points of lucky give one attack and the remainder is
// dropped, so 23 points give 4.
LineAttributes blessingAttributesOf(Player& player, MountType type) {
    const GrowthLine& line = lineOf(player, type);
    if (line.clearedAt == 0) return {};
    return {{ATK, line.lucky / 5}};
}

// Starts with the first step of EXTRA_PROTYPE_BIG_STEP, which already counts as one: it gives 150,
// the third step gives 250, and earlier steps give 0.
static std::int64_t specialAttributeAt(int step) {
    int steps = step - MountDefine::getStepByBigStep(MountDefine::EXTRA_PROTYPE_BIG_STEP) + 1;
    return steps > 0 ? 100 + 50 * steps : 0;
}

std::int64_t specialAttributeOf(Player& player, MountType type) {
    const GrowthLine& line = lineOf(player, type);
    return line.figure != 0 ? specialAttributeAt(line.step) : 0;
}

// Combines the given step with the pills and skill levels the player has now, so it can also be
// asked about a step not yet reached. A step without a row gives an empty list, even if pills were
// used.
LineAttributes attributesAt(Player& player, MountType type, int step) {
    const StepRow* row = MountInfo::getMountConfig(type, step);
    if (!row) return {};
    LineAttributes list = attributesOfStep(step, lineOf(player, type).growthPills);
    for (LineAttribute pills : pillAttributes(player, type)) addOne(list, pills);
    // The position in the row's list decides which attribute a skill adds, so the order there
    // matters. Skills after the fourth add nothing.
    for (std::size_t i = 0; i < std::min(row->skill.size(), std::size(skillAttributes)); ++i) {
        // A skipped skill still takes up its position, so those after it keep their attributes.
        if (MountInfo::isStepSkill(row->skill[i])) continue;
        // A skill at level 0 counts as level 1. The first skill thus adds 20 attack at levels 0
        // and 1, and 60 at level 3.
        int level = std::max(1, skillLevel(player, row->skill[i]));
        addOne(list, {skillAttributes[i].type, skillAttributes[i].value * level});
    }
    int extraType = MountDefine::kindOf(type).extraProType;
    // Appended as an entry of its own instead of being merged. toAttributes adds it up either way.
    if (extraType != 0 && specialAttributeAt(step) > 0) list.push_back({extraType, specialAttributeAt(step)});
    return list;
}

// The blessing is added here and not in attributesAt, because it belongs to the line's present
// state and not to a step.
LineAttributes attributesOf(Player& player, MountType type) {
    LineAttributes list = attributesAt(player, type, lineOf(player, type).step);
    for (LineAttribute blessing : blessingAttributesOf(player, type)) addOne(list, blessing);
    return list;
}

static void addLines(Player& player, Attributes& sum) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        // A line whose figure is 0 contributes nothing, whatever its step or pills.
        if (lineOf(player, kind.sType).figure != 0) addTo(sum, toAttributes(attributesOf(player, kind.sType)));
    }
}

// Nothing here calls addLines directly. It takes effect through this registration alone.
static const Feature mountAttributes("mountAttributes", [](Game& game) { game.onAttributes(addLines); });

}
