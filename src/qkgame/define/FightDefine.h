#pragma once
// Blows, skills, buffs, the choice of targets, and what the slain leave behind.

#include "core/game/BattleCodes.h"
#include "qkgame/define/Sets.h"

#include <array>
#include <span>

namespace BattleDefine {

enum AttackerType { BATTLE_ATTCKER_TYPE_ROLE = 1, BATTLE_ATTCKER_TYPE_PET, BATTLE_ATTCKER_TYPE_TALISMAN };

inline constexpr int HURT_EFFECT_ID = 30099;
inline constexpr float HURT_SHADER_TIME = 0.32f, MONSTER_HIT_TIME = 0.5f;
inline constexpr float SELF_HURT_HEIGHT = 100;  // where numbers over the main player start
inline constexpr float BATTLE_STATE_TIME = 1;   // so long after a blow one counts as attacking
inline constexpr float MONSTER_ATT_RANGE_SHOW_DIS = 200;
inline constexpr float TIME_PER_SHAKE = 0.03f, SHAKE_RANGE1 = 3, SHAKE_RANGE2 = 4;
inline constexpr int SHAKE_TIMES = 5;

inline constexpr int BOSS_HALO_EFFECT_ID = 31001;
inline constexpr float BOSS_HALO_EFFECT_CHANGE_TIME = 1, BOSS_HALO_EFFECT_MAX_SCALE = 1.2f;

inline constexpr float FLY_DIE_DISTANCE = 250, FLY_DIE_TIME = 0.4f, FLY_DIE_HEIGHT = 108;  // a body knocked away
inline constexpr int FLY_DIE_JUMP_TIMES = 1, FLY_DIE_END_EFFECT_ID = 31002;
inline constexpr float BEAT_BACK_TIME = 0.06f, BEAT_BACK_DELAY_TIME = 0.1f, BEAK_BACK_SPEED = 600;

// Auto-fight, and the button that changes the target.
inline constexpr float HOOK_POLL_TIME = 0.15f, AUTO_ATTTARGET_TIME = 0.08f;
enum AutoSelectType { AUTO_SELECT_TYPE_NIL, AUTO_SELECT_TYPE_HOOK, AUTO_SELECT_TYPE_TAB };
inline constexpr float TAB_DISTANCE_X = 512, TAB_DISTANCE_Y = 400;
inline constexpr int AUTO_HOOK_SEARCH_RANGE_NUM = 2;  // areas, of which one is drawn by weight
inline constexpr std::array AUTO_HOOK_WEIGHT{95, 5}, AUTO_HOOK_DISTANCE_X{180, 500}, AUTO_HOOK_DISTANCE_Y{140, 300};
inline constexpr std::array NOT_AUTOSTART_HOOK_SCENE{103, 9001};
inline constexpr float CLICK_MAP_CANCEL_HOOK_TIME = 2;  // a second tap on the ground within this time stops it
inline constexpr float CLICK_MAP_CANCEL_COLLECT = 1, CLICK_MAP_CANCEL_GROPING = 1;

inline constexpr int SKILL_RANGE_RECTANGLE_VALUE = 2;  // cells: the width of a band whose row gives none
inline constexpr int ICE_SKY_BUTTON_EFFECT_ID = 34215;
inline constexpr std::array SKILL_XP_LIST{5, 15};    // are always called out,
inline constexpr int RANDOM_SPELL_AUDIO_WEIGHT = 5;  // the others once in so many times
inline constexpr int SKILL_EFFECTTYPE_FIGURE = 22;
inline constexpr std::array PRELOAD_SKILL_ID_LIST{2, 3, 4, 5, 7, 8, 9};
inline constexpr std::array PRELOAD_EFFECT_ID_LIST{32002, 30046, 30142};
inline constexpr int SKILL_LIMIT = 20,
                     SKILL_DURATION = 1000;  // effects of others at once; milliseconds that one counts
inline constexpr int SKILL_RESULT_SUCCESS = 0, SKILL_RESULT_FAIL = 1;
inline constexpr std::array USE_SKILL_ERROR{"技能消耗属性不足", "死亡",       "安全区", "当前地图不能使用",
                                            "锁定中",           "技能未激活", "cd中"};

// Skills that a battlefield lends.
inline std::span<const int> WarSkillCnf(MapType type) {
    static constexpr int duel[] = {9003}, camps[] = {9000, 9002};
    if (type == MAP_TYPE_BUEL_HUASHAN) return duel;
    if (type == MAP_TYPE_CROSS_MUL_PVP) return camps;
    return {};
}
inline constexpr int WARSKILL_COST_TYPE_NIL = 0, WARSKILL_COST_TYPE_NQ = 1, WARSKILL_COST_TYPE_ITTO = 2;  // NQ: rage
inline constexpr int WARSKILL_NEED_TARGET_TYPE_NIL = 0, WARSKILL_NEED_TARGET_TYPE_NOMUST = 1,
                     WARSKILL_NEED_TARGET_TYPE_MUST = 2;
inline constexpr int WARSKILL_TARGET_TYPE_ALL = 0, WARSKILL_TARGET_TYPE_MONSTER = 1, WARSKILL_TARGET_TYPE_HERO = 2;

inline constexpr int BUFF_TYPE_SPEED_DOWN = 1, BUFF_TYPE_BLEEDING = 2, BUFF_TYPE_DIZZY = 3;  // `fid` of buff_data
inline constexpr int BUFF_EXIST_TYPE_ALWAYS = 1, BUFF_EXIST_TYPE_SKILL = 2;
inline constexpr int BUFF_EXIST_TYPE_ONLINE_TIME = 4, BUFF_EXIST_TYPE_SVR_TIME = 5;  // these show the time left
inline constexpr float BUFF_HERO_CENTER_OFFSET_Y = 10, BUFF_ICON_SCALE = 0.95f, BUFF_ICON_INTERVAL = 5;

inline constexpr int MONSTER_DROP_TYPE = 21;
inline constexpr const char *DROPNODE_TYPE_ITEM = "bag", *DROPNODE_TYPE_GOLD = "gold",
                            *DROPNODE_TYPE_BINDGOLD = "bindGold", *DROPNODE_TYPE_BUFF = "buff";
inline constexpr int DROP_GOLD_EFFID = 34221, DROP_BOX_EFFID = 32008;
inline constexpr float DROP_UP_OFFSET = 50, DROP_DOWN_TIME = 0.1f;
inline constexpr float DROP_WAIT_TIME_1 = 2, DROP_FLY_TIME_1 = 0.5f, DROP_FLY_INTERVALS_TIME_1 = 0.1f;
inline constexpr float DROP_WAIT_TIME_2 = 1, DROP_FLY_TIME_2 = 0.3f,
                       DROP_FLY_INTERVALS_TIME_2 = 0.05f;  // more than ten
inline constexpr float DROP_GOLD_OFFSET_X = 0, DROP_GOLD_OFFSET_Y = 170;
inline constexpr int DROP_END_TYPE_ITEM = 1, DROP_END_TYPE_GOLD = 2;

}
