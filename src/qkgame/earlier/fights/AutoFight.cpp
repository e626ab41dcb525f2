// One step of auto-fight. OnHookController decides when it runs.

#include "core/Kept.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/OnHookState.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/BattleInfo.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace earlier::Fights {

// A new map's monsters are drawn one by one. Without this check, auto-fight would attack other players, or walk away.
static bool hasMonstersToShow() { return !kept<BattleInfo>().monstersToShow.empty(); }

static bool mayGoTo(const Obj& target) { return onHookModel().mayGoTo(target.getPosition()); }

static Obj* findPlayerToFight() {
    // With fights against players turned off this is null, the same as when nobody is near.
    return OnHookController::fightsPlayers() ? TargetManager::getNearest(ObjectType::Player, 0, mayGoTo) : nullptr;
}

// Tries the wanted kinds in the order of the list and takes the first that yields something, even
// if a later kind has a nearer target. monsterTid is left at the last entry tried.
static Obj* autoSelectTarget() {
    Vec2 here = battleScene()->getPlayer()->getPosition();
    for (const HookTarget& wanted : OnHookController::getTargetTypeList()) {
        OnHookController::state().monsterTid = wanted.configId;
        Obj* found = TargetManager::getNearest(wanted.kind, wanted.configId, mayGoTo);
        // Things to gather compete just with the entry for monsters in general, not with one for a
        // certain configId.
        Obj* gift = wanted == HookTarget{ObjectType::Monster} ? TargetManager::getNearestToGather() : nullptr;
        // If there is a gift but no monster, a player serves for comparing the distance.
        Obj* enemy = found || !gift ? found : findPlayerToFight();
        bool isGiftNearer =
            gift && (!enemy || Math::distance(gift->getPosition(), here) <= Math::distance(enemy->getPosition(), here));
        // At equal distances the gift wins. If a player is nearer than the gift, `found` is null
        // here and neither is taken, so a later entry of the list can choose the player.
        Obj* nearest = isGiftNearer ? gift : found;
        if (nearest) return nearest;
        if (wanted.kind == ObjectType::Monster && hasMonstersToShow()) return nullptr;
    }
    return nullptr;
}

static void goToMonsters(Player& he) {
    std::optional<AutoFightSpot> nearest = onHookModel().getNearestMonsterPoint(he.getPosition());
    if (!nearest) return;
    auto arrive = [] { OnHookController::state().nextSpot.reset(); };
    // There is no way to the point: this forgets the old spot and starts no walk.
    if (!OnHookController::mayWalkTo(nearest->point)) return arrive();
    // Set before the walk begins, because the callback clears it; the other way round, a walk that
    // ended at once would leave a spot behind.
    OnHookController::state().nextSpot = nearest->point;
    BattleInterface::playerMoveTo({}, nearest->point, {.callback = arrive, .unAutoPath = true, .byAutoFight = true});
}

// Needs full anger, a skill in the slot SKILL_POS_XINFA that isn't cooling down, the player's
// setting, and a map that isn't for fights between players.
static void tryRage() {
    auto* rage = findIn(master().skills().skillPosList, SKILL_POS_XINFA);
    bool isFull = master().attributes().anger == BattleDefine::ICE_SKY_FULL_ANGER;
    bool isReady = isFull && rage && !master().skills().isSkillCd(*rage);
    if (onHookModel().autoUseXpSkill && isReady && !MapTypeUtil::isInPVP()) playerUseSkill(*rage);
}

static bool isGoodTarget(const Obj& target) {
    if (!mayGoTo(target)) return false;
    // Things to gather follow their own rule and aren't tested for being attackable.
    if (auto* thing = dynamic_cast<const CollectThing*>(&target)) return OnHookController::mayGather(thing->getVo());
    return TargetManager::checkIsTargetCanAttack(target);
}

// Outside the open maps, the hero also attacks on his way to an auto-fight spot, before enemies surround him.
static bool isLookingAround(const Player& he) {
    return OnHookController::state().nextSpot && he.isMoveState() && !he.getTargetObj() &&
           !MapTypeUtil::isInNormalMap() && !battleScene()->getMap().isSafeGrid(he.getPosition());
}

// Either waits, stops a walk, goes looking for enemies, gathers or attacks. It remembers nothing
// itself; what must last until the next step is in OnHookController::state() or in the hero's
// target.
void autoFightStep() {
    Player* he = battleScene() ? battleScene()->getPlayer() : nullptr;
    // The test for a missing hero must stay first, since later ones use him.
    bool mustWait = !he || MapTypeUtil::isInSafeMap() || onHookModel().isDisconnect || he->getIsChangeMapIng() ||
                    master().state().virtualRockerWorking || he->getIsCollecting() || PlayerManager::hasOrder() ||
                    OnHookController::awaitsGathering();
    if (mustWait) return;
    std::optional<Vec2>& spot = OnHookController::state().nextSpot;
    // The spot has become forbidden while he walks there. He stops, and a later step looks for
    // another one.
    if (he->isMoveState() && spot && !OnHookController::mayWalkTo(*spot)) {
        spot.reset();
        return PlayerManager::playerRockerStand();
    }
    bool isOnHisWay = isLookingAround(*he);
    Obj* target = he->getTargetObj();
    ActorId targetId = target ? target->getObjId() : ActorId::None;
    Obj* first = battleScene()->getObj(OnHookController::playerToFightFirst(*he, targetId));
    // A busy hero is left alone, with two exceptions: he is walking to a spot and may look around,
    // or there is a player to be fought first.
    if (!he->isIdleState() && !isOnHisWay && !first) return;
    // Read and cleared this late so that the flag survives steps that had to wait.
    bool hasJustBegun = std::exchange(OnHookController::state().hasJustBegun, false);
    if (hasJustBegun && target && OnHookController::isUnwantedTarget(target->getVo())) {
        he->setTargetObj(nullptr);
        target = nullptr;
    }
    // A player to be fought first is taken without the check for a good target; the present target
    // is kept as long as it passes.
    if (first) target = first;
    else if (!target || !isGoodTarget(*target)) target = autoSelectTarget();
    // On his way he simply walks on, and while monsters are still to be drawn he stays where he
    // is.
    if (!target && (isOnHisWay || hasMonstersToShow())) return;
    if (!target) return OnHookController::searchFurther([he] { goToMonsters(*he); });
    he->setTargetObj(target);
    if (auto* thing = dynamic_cast<CollectThing*>(target)) return gather(*thing);
    // Without a ready skill there is no range to judge the danger by, so the step goes on to the
    // attack.
    std::optional<int> skillId = getReadySkill();
    float volume = target->getVo().getVolume();
    if (skillId && onHookModel().mustWaitOutsideDanger(he->getPosition(), *skillId, target->getPosition(), volume))
        return;
    tryRage();
    tryAttack();
}

}
