/*
 * Chooses an effect for the player's present state and place, and plays it in the scene. show
 * tries jumping first, then walking and dashing, and looks at the marker only if he does none of
 * these. Footprints, ripples and spray go through showSpaced, each with its own last position; the
 * splash has no such limit.
 */
#include "qkgame/view/scene/mainPlayer/FootEffects.h"

#include "core/utils/Math.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

static constexpr int chapterWithoutSpray = 1;
static constexpr Vec2 splashOffset{-5, 20};

void FootEffects::show(std::optional<int> markerState) {
    if (walker_.isJumpState()) {
        showSwimAreaJumpEffect();
    } else if (walker_.isMoveState() || walker_.isRushState()) {
        if (walker_.getIsInShoalArea()) showShoalEffect();
        else showFootEffect();
    } else if (markerState == StateConsts::States::JumpPoint) {
        showJumpIntoSwimAreaEffect();
    }
}

void FootEffects::showSwimAreaJumpEffect() {
    if (worldNeeds().taskChapter() == chapterWithoutSpray) return;
    // A jump outside deep water forgets the last spray, so the next one appears at once, however
    // near.
    if (walker_.getIsInSwimArea())
        showSpaced(BattleConsts::SPRAY_EFFECT_ID, lastJumpPos_, BattleConsts::SPRAY_EFFECT_LEN);
    else lastJumpPos_.reset();
}

void FootEffects::showShoalEffect() {
    int effect = walker_.isRushState() ? BattleConsts::SHOAL_FAST_EFFECT_ID : BattleConsts::SHOAL_MOVE_EFFECT_ID;
    showSpaced(effect, lastShoalPos_, BattleConsts::SHOAL_EFFECT_LEN);
}

void FootEffects::showFootEffect() {
    if (walker_.getIsInSwimArea() || walker_.getIsInSkyArea() || walker_.getIsInHightSkyArea()) return;
    showSpaced(BattleConsts::FOOT_EFFECT_ID, lastFootPos_, BattleConsts::FOOT_EFFECT_STEP);
}

void FootEffects::showJumpIntoSwimAreaEffect() {
    if (!walker_.getIsRideDown() || !sceneModel().isSwimGrid(walker_.getPosition())) return;
    sceneView()->showSceneEffectAnimation(BattleConsts::ROLE_JUMP_EFFECT_ID, walker_.getPosition() + splashOffset);
}

void FootEffects::showSpaced(int effectId, std::optional<Vec2>& last, float spacing) {
    Vec2 here = walker_.getPosition();
    // With a spacing of 50, a player at x = 100 whose last effect was at 60 gets none, and last
    // stays 60; at 110 he gets one.
    if (last && Math::distance(*last, here) < spacing) return;
    last = here;
    sceneView()->showSceneEffectAnimation(effectId, here);
}
