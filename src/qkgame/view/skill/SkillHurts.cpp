/*
 * The reactions that the table in SkillView assigns to effect types; all share one signature so
 * that they can be swapped there. Each deals with a deadly hit through markIfKilled(). plainHit()
 * and skillHit() stop after that, so a killed target is neither pushed nor lit, and then combine
 * the push, spark and flash for those that survive.
 */
#include "qkgame/view/skill/SkillHurts.h"

#include "qkgame/define/FightDefine.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"
#include "qkgame/view/skill/SkillEffectUtil.h"

namespace SkillHurts {

static constexpr float litSeconds = 0.3f;

// A monster that is thrown when it dies has to know where the hit came from.
static void markIfKilled(const ActorSo& attacker, ActorSo& target, const SkillResult& result) {
    auto* monster = dynamic_cast<const MonsterVo*>(&target.getVo());
    // The check of `hp` is repeated here because petHit() and magicWeaponHit() pass on every
    // result, deadly or not.
    if (result.hp <= 0 && monster && monster->getIsBeatFly()) target.setBeatFlyPoint(attacker.getPosition());
}

static void beatBack(ActorSo& target, const SkillResult& result) {
    auto* monster = dynamic_cast<MonsterSo*>(&target);  // players aren't pushed back
    if (!monster || result.moveType != BattleDefine::BATTLE_MOVE_BREAK_BACK) return;
    // The monster moves to the position given in the result. The callback holds only a weak
    // reference, as the target may be gone by the time it runs.
    monster->playBeatBackAction({float(result.nowPosX), float(result.nowPosY)}, [target = WeakRef(&target)] {
        if (target) target->doHurt();
    });
}

// Skips bosses: they are hit so often that they would stay white.
static void lightUp(const ActorSo& target) {
    if (target.isBossType()) return;
    // Both the render object and its body part can be absent; then the flash is skipped.
    auto* body = target.getRo() ? target.getRo()->getParts<AnimationRo>(RenderObjectConsts::Parts::Body) : nullptr;
    if (body) body->highlight(litSeconds);
}

static void spark(const ActorSo& target) {
    if (!target.getRo()) return;
    target.getRo()->playTempEffect(BattleDefine::HURT_EFFECT_ID, {}, {0, SkillEffectUtil::hitHeight(target)});
}

void plainHit(const ActorSo& attacker, ActorSo& target, const SkillResult& result) {
    if (result.hp <= 0) return markIfKilled(attacker, target, result);
    beatBack(target, result);
    // The push above comes before this test, so monsters move whoever hits them, but only the main
    // player's plain hits show a spark and flash.
    if (!attacker.isMainPlayerType()) return;
    spark(target);
    lightUp(target);
}

void skillHit(const ActorSo& attacker, ActorSo& target, const SkillResult& result) {
    if (result.hp <= 0) return markIfKilled(attacker, target, result);
    beatBack(target, result);
    lightUp(target);
}

void petHit(const ActorSo& attacker, ActorSo& target, const SkillResult& result) {
    markIfKilled(attacker, target, result);
    if (attacker.isMainPlayerType()) spark(target);
}

void magicWeaponHit(const ActorSo& attacker, ActorSo& target, const SkillResult& result) {
    markIfKilled(attacker, target, result);
}

}
