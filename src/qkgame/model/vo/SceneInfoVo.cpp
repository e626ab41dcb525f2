/*
 * Pairs a map's table row with its ground, and adapts the drawing limits when a map is entered.
 */
#include "qkgame/model/vo/SceneInfoVo.h"

#include "core/Kept.h"
#include "core/game/MapUtil.h"

SceneInfoVo::SceneInfoVo(const SceneRow& scene) : scene_(scene), ground_(mapGround(scene.resid)) {}

void DrawLimits::enter(const SceneRow& scene) {
    // A limit that the row leaves out keeps its present value, which may come from the map before.
    MAX_PLAYER_NUM = scene.maxPlayerNum.value_or(MAX_PLAYER_NUM);
    MAX_PET_NUM = scene.maxPetNum.value_or(MAX_PET_NUM);
    MAX_EXTKUNG_NUM = scene.maxExtkungNum.value_or(MAX_EXTKUNG_NUM);
    MAX_SKILL_EFFECT_NUM = scene.maxSkillEffectNum.value_or(MAX_SKILL_EFFECT_NUM);
    CUR_PLAYER_NUM = CUR_PET_NUM = CUR_EXTKUNG_NUM = 0;
}

DrawLimits& drawLimits() { return kept<DrawLimits>(); }
