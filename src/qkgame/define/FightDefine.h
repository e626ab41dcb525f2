#pragma once

#include "core/game/BattleCodes.h"
#include "core/ui/SharedEffects.h"

#include <array>
#include <span>

namespace BattleDefine {

enum AttackerType { BATTLE_ATTCKER_TYPE_ROLE = 1, BATTLE_ATTCKER_TYPE_PET, BATTLE_ATTCKER_TYPE_TALISMAN };

inline constexpr int HURT_EFFECT_ID = effects::sparks;
inline constexpr float HURT_SHADER_TIME = 0.32f, MONSTER_HIT_TIME = 0.5f;
inline constexpr float SELF_HURT_HEIGHT = 100;  // the main player's damage numbers start this far above his feet
inline constexpr float MONSTER_ATT_RANGE_SHOW_DIS = 200;
inline constexpr float TIME_PER_SHAKE = 0.03f;

inline constexpr int BOSS_HALO_EFFECT_ID = 31001;

inline constexpr float FLY_DIE_HEIGHT = 108;  // how high the last hit of an arena duel throws the loser
inline constexpr int FLY_DIE_END_EFFECT_ID = effects::dust;
inline constexpr float BEAT_BACK_TIME = 0.06f, BEAT_BACK_DELAY_TIME = 0.1f, BEAK_BACK_SPEED = 600;

inline constexpr float AUTO_ATTTARGET_TIME = 0.08f;
inline constexpr std::array NOT_AUTOSTART_HOOK_SCENE{103, 9001};
inline constexpr float CLICK_MAP_CANCEL_HOOK_TIME = 2;  // a second tap on the ground within this time stops auto-fight

inline constexpr int SKILL_RANGE_RECTANGLE_VALUE = 2;  // cells: a skill's width if its row gives none
inline constexpr int ICE_SKY_BUTTON_EFFECT_ID = effects::iconLight;
inline constexpr std::array SKILL_XP_LIST{5, 15};    // the hero always shouts, and has no pose
inline constexpr int RANDOM_SPELL_AUDIO_WEIGHT = 5;  // at other skills, the hero shouts once in this many times
inline constexpr int SKILL_EFFECTTYPE_FIGURE = 22;
inline constexpr std::array PRELOAD_SKILL_ID_LIST{2, 3, 4, 5, 7, 8, 9};
inline constexpr std::array PRELOAD_EFFECT_ID_LIST{32002, 30046, 30142};

inline std::span<const int> WarSkillCnf(MapType type) {
    static constexpr int duel[] = {9003}, camps[] = {9000, 9002};
    if (type == MAP_TYPE_BUEL_HUASHAN) return duel;
    if (type == MAP_TYPE_CROSS_MUL_PVP) return camps;
    return {};
}
inline constexpr int WARSKILL_COST_TYPE_NIL = 0, WARSKILL_COST_TYPE_NQ = 1, WARSKILL_COST_TYPE_ITTO = 2;  // NQ: anger
inline constexpr int WARSKILL_NEED_TARGET_TYPE_MUST = 2;
inline constexpr int WARSKILL_TARGET_TYPE_MONSTER = 1, WARSKILL_TARGET_TYPE_HERO = 2;

inline constexpr int BUFF_TYPE_SPEED_DOWN = 1, BUFF_TYPE_DIZZY = 3;  // values of buff_data.fid
// Buffs of these kinds show the time left.
inline constexpr int BUFF_EXIST_TYPE_ONLINE_TIME = 4, BUFF_EXIST_TYPE_SVR_TIME = 5;

inline constexpr int DROP_BOX_EFFID = 32008;      // the light at a drop
inline constexpr float DROP_GOLD_OFFSET_Y = 170;  // its height

}
