/*
 * Decides what the hero does in one step of auto-fight and carries it out. step() first looks for
 * reasons to wait, then for a target to drop, a player to fight first and a walk or action under
 * way; only an idle hero keeps or seeks a target. attack() makes the choice the main player's
 * target, and tryAutoSkillOnce() reads it from there. With nothing to attack, the hero walks to a
 * spot that stays in state().nextSpot until the walk ends or is given up.
 */
#include "core/utils/Clock.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "platform/base/Change.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/OnHookState.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

namespace OnHookController {

using TargetController::checkIsTargetCanAttack;

// ---- attacking

static void tryAutoUseXpSkill(ActorId targetId) {
    auto* rage = findIn(master().skills().skillPosList, SKILL_POS_XINFA);
    // An empty slot, or one with 0 or less, holds no skill.
    if (!onHookModel().autoUseXpSkill || !rage || *rage <= 0) return;
    if (master().attributes().anger != BattleConsts::ICE_SKY_FULL_ANGER || MapTypeUtil::isInPVP()) return;
    if (master().skills().isSkillCd(*rage)) return;  // the anger may be full before that
    sceneView()->playerAttack(*rage, targetId);
}

static bool mustWaitOutsideDanger(int skillId, const BaseSo& target) {
    Vec2 here = SceneController::getMainPlayerSo()->getPosition();
    return onHookModel().mustWaitOutsideDanger(here, skillId, target.getPosition(), target.getVolume());
}

static const BaseSo* firstToFight() {
    const MainPlayerSo* player = SceneController::getMainPlayerSo();
    return player ? SceneController::getActorSo(playerToFightFirst(*player, player->getTargetID())) : nullptr;
}

// Needs a ready skill even for gathering, because that test comes first. True doesn't mean that a
// blow was struck: auto-fight may be waiting outside a danger.
bool tryAutoSkillOnce() {
    if (const BaseSo* first = firstToFight()) SceneController::setMainPlayerTargetId(first->getObjId());
    BaseSo* target = SceneController::getMainPlayerTarget();
    if (!target || !checkIsTargetCanAttack(*target)) return false;
    std::optional<int> skillId = MainPlayerStateUtil::getPlayerCurSkillId();
    if (!skillId) return false;
    ActorId targetId = target->getObjId();
    if (target->isCollectType()) {
        sceneView()->playerGather(targetId);
    } else if (!isActive() || !mustWaitOutsideDanger(*skillId, *target)) {
        tryAutoUseXpSkill(targetId);
        sceneView()->playerAttack(*skillId, targetId);
    }
    return true;
}

// ---- finding a target

static TargetController::Found findPlayerToFight() {
    return fightsPlayers() ? TargetController::getOnHookTarget(ObjectType::Player, 0) : TargetController::Found{};
}

static BaseSo* autoSelectTarget() {
    for (const HookTarget& wanted : state().targets) {
        // Stays at the entry that gave the target, and targetSoFilter compares later targets with
        // it. If nothing is found, the last entry remains.
        state().monsterTid = wanted.configId;
        TargetController::Found found = TargetController::getOnHookTarget(wanted.kind, wanted.configId);
        // Special things compete only with the entry for monsters of any row, not with a certain
        // monster that was asked for.
        if (wanted == HookTarget{ObjectType::Monster}) {
            TargetController::Found thing = TargetController::checkSpecialCollect();
            // The thing must be no farther than the enemy: with a monster at 300, a thing at 200
            // or at 300 wins. If there is no monster, the nearest enemy player takes its place in
            // the comparison.
            float toEnemy = found.so || !thing.so ? found.distance : findPlayerToFight().distance;
            if (thing.so && thing.distance <= toEnemy) found = thing;
        }
        if (found.so) return found.so;
    }
    return nullptr;
}

// The target if it is still valid, otherwise another one or null.
static BaseSo* targetSoFilter(BaseSo& target) {
    auto* monster = dynamic_cast<MonsterVo*>(&target.getVo());
    bool isAskedFor = monster && monster->getConfigID() == state().monsterTid;
    // A monster of the wanted row is kept without asking the attack rules.
    bool isGood = isAskedFor || checkIsTargetCanAttack(target);
    if (isGood && onHookModel().mayGoTo(target.getPosition())) return &target;
    // Taken from the player even if no other target is found, so he doesn't stay fixed on someone
    // sheltered.
    if (target.getIsInSafeArea()) SceneController::resetMainPlayerTargetId();
    BaseSo* other = autoSelectTarget();
    return other && checkIsTargetCanAttack(*other) ? other : nullptr;
}

static void tryFindMonsterPoint(const MainPlayerSo& player) {  // walks to the nearest spot
    std::optional<AutoFightSpot> nearest = onHookModel().getNearestMonsterPoint(player.getPosition());
    if (!nearest) return;
    auto arrive = [] { state().nextSpot.reset(); };
    if (!mayWalkTo(nearest->point)) return arrive();
    // Set before the walk begins: if it were set afterwards, a walk that arrives at once would
    // leave the spot behind. A walk that is refused clears it below.
    state().nextSpot = nearest->point;
    if (!SceneController::mainPlayerMoveTo({}, nearest->point, {.onArrive = arrive, .fly = false, .byAutoFight = true}))
        arrive();
}

// ---- the step

static bool mustWait() {
    return MapTypeUtil::isInSafeMap() || onHookModel().isDisconnect || master().state().virtualRockerWorking ||
           MainPlayerStateUtil::getPlayerIsChangingMap() || awaitsGathering();
}

// On open maps, auto-fight doesn't interrupt the player while he gathers a thing that it wouldn't gather itself.
static bool isGatheredByHand(const BaseSo* target) {
    return target && target->isCollectType() && MapTypeUtil::isInNormalMap() &&
           !mayGather(static_cast<const CollectDropVo&>(target->getVo()));
}

static void attack(const BaseSo& target) {
    // Must come first, since tryAutoSkillOnce takes no argument and attacks whatever is the main
    // player's target.
    SceneController::setMainPlayerTargetId(target.getObjId());
    tryAutoSkillOnce();
}

// Outside the open maps the player attacks enemies that he meets on his way to an auto-fight spot.
static void stepWhileBusy(const MainPlayerSo& player, const BaseSo* target) {
    bool isOnHisWay = state().nextSpot && player.isMoveState();
    if (!isOnHisWay || player.getIsInSafeArea() || MapTypeUtil::isInNormalMap()) return;
    if (!target) {
        if (BaseSo* met = autoSelectTarget()) attack(*met);
    } else if (!target->isCollectType()) {
        // Steps come about five times a second, but only the first within a whole second attacks,
        // so the walk isn't broken off constantly.
        bool isNextSecond = changeTo(state().lastWalkingAttack, gameClock().time());
        if (isNextSecond) tryAutoSkillOnce();
    }
}

void step() {
    MainPlayerSo* player = SceneController::getMainPlayerSo();
    if (!player || mustWait()) return;
    // Asked again during the walk, because the player may have opened a window since it began.
    if (player->isMoveState() && state().nextSpot && !mayWalkTo(*state().nextSpot)) {
        state().nextSpot.reset();
        return player->doRockerStand();
    }
    BaseSo* target = player->getTarget();
    // Used up even without a target, so a target that the player picks later isn't tested.
    bool hasJustBegun = std::exchange(state().hasJustBegun, false);
    if (hasJustBegun && target && isUnwantedTarget(target->getVo())) {
        SceneController::resetMainPlayerTargetId();
        target = nullptr;
    }
    if (isGatheredByHand(target)) {
        // Still busy with the thing, so he is left alone. Once he is idle, the thing is dropped,
        // and auto-fight chooses for itself.
        if (!player->isIdleState()) return;
        SceneController::resetMainPlayerTargetId();
        target = nullptr;
    }
    // Stands before the test for idleness, so that it can also interrupt a walk.
    if (const BaseSo* first = firstToFight()) return attack(*first);
    if (!player->isIdleState()) return stepWhileBusy(*player, target);
    // In a safe area he doesn't look for targets but walks out towards a spot. In a guild war he
    // goes on to the search.
    if (player->getIsInSafeArea() && !MapTypeUtil::isInGuildWar()) return tryFindMonsterPoint(*player);

    target = target ? targetSoFilter(*target) : autoSelectTarget();
    if (target) attack(*target);
    else searchFurther([player] { tryFindMonsterPoint(*player); });
}

}
