/*
 * Picks whom the main player strikes, selects or walks to. The searches get ids near the player
 * from the scene model, or go through its lists of records, and turn each id into a scene object
 * with objectOf(). Ids without an object drop out before anything is asked of them. A skill gets a
 * capped list of ids, the button takes turns through a list gathered afresh at each press, and
 * auto-fight gets the nearest object that passes its test. The turn of getTabTarget() is kept
 * between calls.
 */
#include "config/SkillRow.h"
#include "core/Kept.h"
#include "core/utils/Math.h"
#include "core/utils/Random.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/OnHookModel.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

float FightSkillController::getSkillRange(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    // The table counts the radius in cells, while positions are in pixels.
    return skill ? float(skill->radius * BattleConsts::GRID_LENGTH) : 0;
}

namespace TargetController {

using SceneController::getMainPlayerSo;

static constexpr float tabRange = 400;
static constexpr float usualSectorAngle = 120;
static constexpr int randomPickOdds = 10;  // on open maps, one search in this many picks a random target

// Null while there is no scene view or if the view has no such actor. A record can thus be there
// without its object, so callers check the result.
static BaseSo* objectOf(AoiId id) { return sceneView() ? sceneView()->getActorByAoiid(id) : nullptr; }
// Without a position the searches run around the map's origin instead of failing.
static Vec2 here() { return SceneController::getMainPlayerPosition().value_or(Vec2{}); }

// An object 30 to the right and 40 down gets the distance 70, not 50. Don't compare it with the
// radius of a circle.
static Found foundAt(BaseSo& object) {
    Vec2 way = object.getPosition() - here();
    return {&object, std::abs(way.x) + std::abs(way.y)};
}

// The cast isn't checked: call it for monsters and players, whose records are ActorVo.
static const ActorVo& recordOf(const BaseSo& actor) { return static_cast<const ActorVo&>(actor.getVo()); }

static bool fights(const BaseSo& target) { return target.isMonsterType() || target.isPlayerType(); }

bool checkIsTargetCanAttack(const BaseSo& target) {
    if (target.isDiedState()) return false;
    // fights() has to come before recordOf(), whose cast relies on it. Things to gather skip the
    // attack rules altogether.
    return target.isCollectType() || (fights(target) && AttackRules::mayAttack(recordOf(target)));
}

bool mayAttackOrSay(const BaseSo& target) {
    // A dead target is refused without a message, as the rules that speak aren't reached.
    if (target.isDiedState()) return false;
    return target.isCollectType() || (fights(target) && AttackRules::mayAttackOrSay(recordOf(target)));
}

BaseSo* getNearestTarget(float range) {
    SceneModel::AoiIds near = sceneModel().getTargetsMonsterInCircle(here(), range);
    // This must come before the search for the minimum, which uses the object of each remaining id
    // unchecked.
    std::erase_if(near, [](AoiId id) { return !objectOf(id) || !checkIsTargetCanAttack(*objectOf(id)); });
    auto distance = [](AoiId id) { return Math::distance(here(), objectOf(id)->getPosition()); };
    return near.empty() ? nullptr : objectOf(*std::ranges::min_element(near, {}, distance));
}

// ---- a skill's targets

static SceneModel::AoiIds targetsInArea(const SkillRow& skill, const MainPlayerSo& player) {
    float reach = FightSkillController::getSkillRange(skill.id);
    Vec2 origin = player.getPosition();
    const BaseSo* target = player.getTarget();
    // A target on the player's very spot gives no direction, so the skill then points where the
    // player faces.
    bool aimsAtTarget = target && target->getPosition() != origin;
    Vec2 aim = origin +
               (aimsAtTarget ? player.getTargetVector(target->getPosition(), reach) : player.getDirectionVector(reach));
    // Rows without a width get the usual one, also counted in cells.
    int cellsWide = skill.width > 0 ? skill.width : BattleConsts::SKILL_RANGE_RECTANGLE_VALUE;

    switch (skill.range) {
    case BattleConsts::SKILL_RANGE_NIL: return {};
    case BattleConsts::SKILL_RANGE_CIRCLE: return sceneModel().getSkillTargetsInCircle(origin, reach);
    case BattleConsts::SKILL_RANGE_RECTANGLE:
        return sceneModel().getSkillTargetsInSkewRect(origin, aim, float(cellsWide * BattleConsts::GRID_LENGTH));
    case BattleConsts::SKILL_RANGE_SECTOR:
        return sceneModel().getSkillTargetsInSector(origin, aim,
                                                    skill.angle > 0 ? float(skill.angle) : usualSectorAngle);
    default: fail("wrong range" + std::to_string(skill.range));
    }
}

// The AoiManager isn't told of very short steps. So a monster at the hero's feet may count as behind him, and each hit
// would miss it.
static bool standsOn(const BaseSo& target) {
    return Math::isInCircle(here(), target.getPosition(), 0, target.getVolume()) && checkIsTargetCanAttack(target);
}

std::vector<ActorId> getTargetList(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill || !getMainPlayerSo()) return {};
    SceneModel::AoiIds inArea = targetsInArea(*skill, *getMainPlayerSo());

    std::vector<ActorId> hit;
    const BaseSo* target = getMainPlayerSo()->getTarget();
    bool isSector = skill->range == BattleConsts::SKILL_RANGE_SECTOR;
    // The selected target goes in before the cap is looked at, so a crowd can't push it out. Even
    // a cap of 0 leaves it in.
    if (target && (contains(inArea, target->getAoiID()) || (isSector && standsOn(*target))))
        hit.push_back(target->getObjId());
    for (AoiId id : inArea) {
        // The cap is the product of both columns: with count 1 and num 2, the target and one more
        // are hit.
        if (std::ssize(hit) >= skill->count * skill->num) break;
        const BaseSo* other = objectOf(id);
        // The target may be in the area too and mustn't be listed twice.
        if (other && other != target && checkIsTargetCanAttack(*other)) hit.push_back(other->getObjId());
    }
    return hit;
}

// ---- the button that changes the target

BaseSo* getTabTarget(std::span<const ObjectType> kinds) {
    struct Turn {
        std::size_t next = 0;
    };
    BaseSo* attacker = SceneController::getActorSo(Attackers::toHitBack());
    // If the player already aims at an attacker, the button moves on through the candidates.
    // Otherwise each press would return to the same attacker.
    if (attacker && !Attackers::isAttacker(SceneController::getMainPlayerTargetId())) return attacker;
    std::vector<BaseSo*> candidates;
    for (ObjectType kind : kinds) {
        bool players = kind == ObjectType::Player;
        for (AoiId id : players ? sceneModel().getTargetsPlayerInCircle(here(), tabRange)
                                : sceneModel().getTargetsMonsterInCircle(here(), tabRange)) {
            BaseSo* object = objectOf(id);
            // Players must also pass the attack mode, before the general check.
            if (!object || (players && !AttackRules::isAllowedByMode(recordOf(*object)))) continue;
            if (checkIsTargetCanAttack(*object)) candidates.push_back(object);
        }
    }
    std::size_t& next = kept<Turn>().next;
    // The list may have shrunk since the last press. With three candidates the turns are 0, 1, 2
    // and then 0 again.
    if (next >= candidates.size()) next = 0;
    return candidates.empty() ? nullptr : candidates[next++];
}

// ---- auto-fight's targets

static bool isOfRow(const BaseSo& object, int configId) {
    auto* monster = dynamic_cast<const MonsterVo*>(&object.getVo());
    // Zero or less accepts each row. Objects whose record isn't a MonsterVo, such as players, pass
    // with any `configId`.
    return configId <= 0 || !monster || monster->getConfigID() == configId;
}

template <class Records, class Test> static Found nearestOf(const Records& records, Test isEligible) {
    Found best;
    for (const auto& [id, record] : records) {
        BaseSo* object = objectOf(record->getAoiObjID());
        if (!object) continue;
        Found found = foundAt(*object);
        // The cheap comparison goes first, so the test, which may ask the path finder, runs just
        // for objects nearer than the best so far. Of two equally near, the first stays.
        if (found.distance < best.distance && isEligible(*object)) best = found;
    }
    return best;
}

// Auto-fight's own limits must allow the place, and the path finder must find a point for it.
static bool mayGoTo(const BaseSo& target) {
    Vec2 at = target.getPosition();
    return onHookModel().mayGoTo(at) && findPathUtil().findNearestVilidPoint(at);
}

Found searchTarget(ObjectType kind, int configId) {
    auto isEligible = [&](const BaseSo& object) {
        return object.getObjType() == kind && isOfRow(object, configId) && checkIsTargetCanAttack(object) &&
               mayGoTo(object);
    };
    // Players have a list of their own. The other kinds share the monsters' list, which is why
    // isEligible compares the kind.
    if (kind == ObjectType::Player) return nearestOf(sceneModel().getAllPlayers(), isEligible);
    return nearestOf(sceneModel().getAllMonsters(), isEligible);
}

// Random, so that auto-fighting players don't all stand on one spot
static Found getOnHookRandomTarget(ObjectType kind, int configId) {
    SceneModel::AoiIds near = sceneModel().getSkillTargetsInCircle(here(), BattleConsts::ROLE_FAST_MOVE_LENGTH);
    std::erase_if(near, [&](AoiId id) {
        const BaseSo* object = objectOf(id);
        return !object || object->getObjType() != kind || !isOfRow(*object, configId) ||
               AttackRules::isOutOfReach(recordOf(*object));
    });
    // With nobody in reach of a dash, the nearest target anywhere will do.
    if (near.empty()) return searchTarget(kind, configId);
    return foundAt(*objectOf(near[std::size_t(dice().between(0, int(near.size()) - 1))]));
}

Found getOnHookTarget(ObjectType kind, int configId) {
    bool mayDash = MapTypeUtil::isInNormalMap() && getMainPlayerSo() && !getMainPlayerSo()->getFastMoveIsCd();
    // The dice are rolled just when a dash is possible; in about nine of ten such searches the
    // nearest target is taken.
    if (mayDash && dice().between(1, randomPickOdds) == 1) return getOnHookRandomTarget(kind, configId);
    return searchTarget(kind, configId);
}

Found checkSpecialCollect() {
    return nearestOf(sceneModel().getAllMonsters(), [](const BaseSo& object) {
        // This check protects the unchecked cast below, as the list also holds monsters.
        if (!object.isCollectType()) return false;
        const auto& thing = static_cast<const CollectDropVo&>(object.getVo());
        // A thing that somebody else gathers, or that is used up, would be a wasted walk.
        bool isFree = !thing.getHasCollectByOther() && !thing.getHasCollectDone();
        return thing.getConfig().hangup_collect == 1 && isFree &&
               !worldNeeds().hasReachedLimitOf(thing.getConfigID()) && onHookModel().mayGoTo(object.getPosition());
    });
}

}
