/*
 * Gives the server's numbers their meaning: answers become a RetCode, attribute numbers a name
 * text and a unit. Both switches let unknown numbers through as RET_UNKNOWN or as an empty
 * optional, so callers must expect these.
 */
#include "modules/public/PublicDefine.h"

RetCode retCodeOf(int code) {
    switch (code) {
    case 1:
    case 2:
    case 5:
    case 6:
    case 12:
    case 13:
    case 14:
    // The numbers up to here are enumerators themselves, so the cast gives a named code.
    case 901: return RetCode(code);
    case 902:
    case 903:
    case 904:
    case 905: return BINDGOLD_NOT_ENOUGH;
    case 915:
    case 916: return MAX_BUY;
    default: return RET_UNKNOWN;
    }
}

static AttUnitDefine growthUnit(int statistic) {
    // Relies on the order of AttStatistic: the three step values and the skill level are plain
    // numbers, the rest ten-thousandths.
    return statistic >= STEP_ATTACK_PROB && statistic <= SKILL_LEVEL ? numerial : pertenthousand;
}

std::optional<AttCnf> attCnf(int id) {
    switch (id) {
    case ATK: return AttCnf{301};
    case DEF: return AttCnf{302};
    case HIT: return AttCnf{304};
    case AVD: return AttCnf{305};
    case MHP: return AttCnf{303};
    case CRT: return AttCnf{306};
    case STA: return AttCnf{307};
    case AATK: return AttCnf{309};
    case 36: return AttCnf{301, numerial, 1};
    case 37: return AttCnf{302, numerial, 2};
    case 38: return AttCnf{303, numerial, 3};
    case 39: return AttCnf{301, numerial, 4};
    case 40: return AttCnf{303, numerial, 5};
    case 41: return AttCnf{303, numerial, 6};
    case ATTR_RECOVER_HP: return AttCnf{90000 + id};
    case ATTR_MONSTER_EXP:
    case ATTR_RECOVER_HP_PROB: return AttCnf{90000 + id, pertenthousand};
    case ATTR_MONSTER_HURT_PROB:
    case ATTR_BOSS_HURT_PROB: return AttCnf{0, pertenthousand};
    default: break;
    }
    // Seven lines with eleven statistics each fill 500 to 576.
    if (id < 500 || id > 576) return {};
    // Reverses growthAttribute(): 547 gives 47 / 7 = 6, SKILL_LEVEL, a plain number with the text
    // 90547.
    return AttCnf{90000 + id, growthUnit((id - 500) / 7)};
}

int attOrder(int id) {
    constexpr int order[] = {ATK, DEF, MHP, HIT, CRT, AVD, STA};
    // A number that isn't found gives the array's end, 7, and so 8.
    return int(std::ranges::find(order, id) - order) + 1;
}
