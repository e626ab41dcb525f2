#pragma once

#include "core/ui/SharedEffects.h"
#include "platform/base/Geometry.h"

#include <array>

namespace BattleDefine {

// The full rage bar glows, and sparks fly from it to the skill's button: NUM sparks, INTERVAL_TIME apart.
inline constexpr int BATTLE_UI_EFFECT_ID_ANGER_PG_FULL = 34213,
                     BATTLE_UI_EFFECT_ID_ANGER_PARTICLE_EFFECT = effects::glimmer;
inline constexpr int BATTLE_UI_EFFECT_ID_ANGER_NUM = 5;
inline constexpr float BATTLE_UI_EFFECT_ID_ANGER_INTERVAL_TIME = 0.1f, BATTLE_UI_EFFECT_ID_ANGER_TIME = 1;
inline constexpr float BATTLE_UI_BUTTON_SWITCH_DELAY = 0.2f;  // before the sparks

inline constexpr float BATTLE_UI_ROMO_ROTATE_TIME = 2;
inline constexpr float BATTLE_UI_SKILL_TIPS_TIME = 0.5f;  // a skill's button that is held this long shows its tip
inline constexpr float BEAUTY_ICON_HEIGHT = 200;          // y of the icon bars
inline constexpr const char* BATTLE_UI_ICON_NAME_DAY_CHARGE = "BattleUI.everydayfirstrecharge";

// `operateType` of the table scene: which buttons a map asks for.
inline constexpr int OPERATE_CHANGE_TYPE_SKILL = 1, OPERATE_CHANGE_TYPE_FUNC = 2;

inline constexpr float AUTO_HOME_RELIVE_TIME = 50;
inline constexpr int DEATH_Z_ORDER = 9960;  // the revive windows cover open dialogs: most countdowns don't wait

}
