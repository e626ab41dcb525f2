#pragma once

#include <optional>
#include <string_view>

// The server's answers to a purchase, a strengthening and the like.
enum RetCode : int {
    RET_UNKNOWN = 0,
    ITEM_NOT_ENOUGH = 1,
    BAG_FULL = 2,
    MAX_STRENGTH = 5,
    ITEM_NOT_EXEIST = 6,
    DRUG_BAG_FULL = 12,
    STRENGTH_OK = 13,
    STRENGTH_FAIL = 14,
    GOLD_NOT_ENOUGH = 901,
    BINDGOLD_NOT_ENOUGH = 902,
    MAX_BUY = 915,
};
RetCode retCodeOf(int code);  // numbers with the same meaning give one code: 903 is BINDGOLD_NOT_ENOUGH

enum AttUnitDefine { numerial = 1, percentage = 2, perthousand = 3, pertenthousand = 4 };

// Attribute numbers in the server's lists and in the tables. Those of the growth lines: growthAttribute(line, ...).
enum AttDefine : int {
    ATK = 21,
    DEF = 22,
    HIT = 23,
    AVD = 24,
    MHP = 25,
    CRT = 26,
    STA = 27,
    AATK = 28,
    ATTR_MONSTER_EXP = 577,
    ATTR_RECOVER_HP = 578,
    ATTR_RECOVER_HP_PROB = 579,
    ATTR_MONSTER_HURT_PROB = 582,
    ATTR_BOSS_HURT_PROB = 583,
};
enum AttLine { ATTR_RIDE, ATTR_FAQI, ATTR_ARMS, ATTR_WING, ATTR_LINGCHONG, ATTR_LINGWU, ATTR_LINGQI };
enum AttStatistic {
    ATTACK_PROB,
    DEFENSE_PROB,
    HP_PROB,
    STEP_ATTACK_PROB,
    STEP_DEFENSE_PROB,
    STEP_HP_PROB,
    SKILL_LEVEL,
    ATTR_PROB,
    EUQIP_ATTACK_PROB,
    EUQIP_DEFENSE_PROB,
    EUQIP_HP_PROB,
};
constexpr int growthAttribute(AttLine line, AttStatistic statistic) { return 500 + line + 7 * statistic; }

struct AttCnf {
    int langId = 0;  // the name's text; 0: none
    AttUnitDefine unit = numerial;
    int type = 0;  // for attributes that a stone gives: the number in the stone's picture name
};
std::optional<AttCnf> attCnf(int id);  // none: the number is no attribute
int attOrder(int id);                  // its place in a list: the base attributes have 1 to 7, all others 8
