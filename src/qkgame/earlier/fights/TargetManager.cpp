/*
 * Picks objects out of the battle scene's list by kind, distance, reachability and permission to
 * attack, and keeps no state of its own. One group of functions finds something to select;
 * getTargetList instead works out whom a skill hits, using pointAhead for the direction and
 * isInArea for the shape. Permission is left to AttackRules, after objects that are neither heroes
 * nor monsters have been turned down. The searches need a scene with a player in it, and the
 * pointers they return belong to the scene.
 */
#include "qkgame/earlier/fights/TargetManager.h"

#include "config/SkillRow.h"
#include "core/utils/Math.h"
#include "core/utils/Random.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/earlier/others/Robot.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/OnHookModel.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"

namespace earlier::TargetManager {

// A robot is judged by the record from getRobotVo, not by the one that getVo gives.
static const ActorVo& recordOf(const Obj& actor) {
    auto* robot = dynamic_cast<const Robot*>(&actor);
    return robot ? robot->getRobotVo() : actor.getVo();
}

static bool fights(const Obj& target) {
    return target.getObjType() == BattleDefine::OBJ_TYPE_HERO || target.getObjType() == BattleDefine::OBJ_TYPE_MONSTER;
}

bool checkIsTargetCanAttack(const Obj& target) { return fights(target) && AttackRules::mayAttack(recordOf(target)); }
bool mayAttackOrSay(const Obj& target) { return fights(target) && AttackRules::mayAttackOrSay(recordOf(target)); }

static bool isOfKind(const Obj& object, ObjectType kind) {
    switch (object.getObjType()) {
    case BattleDefine::OBJ_TYPE_MONSTER: return kind == ObjectType::Monster;
    case BattleDefine::OBJ_TYPE_HERO: return kind == ObjectType::Player;
    case BattleDefine::OBJ_TYPE_COLLECT: return kind == ObjectType::Collect;
    default: return false;
    }
}

static bool isOfRow(const Obj& object, int configId) {
    auto* monster = dynamic_cast<const MonsterVo*>(&object.getVo());
    // The row filters monsters alone. An id of 0 or less switches it off, and objects without a
    // MonsterVo pass.
    return configId <= 0 || !monster || monster->getConfigID() == configId;
}

Obj* getNearest(ObjectType kind, int configId, bool (*mayGoTo)(const Obj&)) {
    Vec2 here = battleScene()->getPlayer()->getPosition();
    Obj* nearest = nullptr;
    float min = 999999;
    for (const auto& [id, object] : battleScene()->getObjList()) {
        if (!isOfKind(*object, kind) || !isOfRow(*object, configId)) continue;
        // Things to gather can't be attacked, so this test would drop all of them.
        if (kind != ObjectType::Collect && !checkIsTargetCanAttack(*object)) continue;
        if (mayGoTo && !mayGoTo(*object)) continue;
        Vec2 way = object->getPosition() - here;
        // The sum of both parts, not the straight line: 30 across and 40 up count as 70, not 50.
        float distance = std::abs(way.x) + std::abs(way.y);
        // The comparison stands first, so that ground is looked up just for objects that would
        // win. On a tie, the one found earlier stays.
        if (distance >= min || !findPathUtil().findNearestVilidPoint(object->getPosition())) continue;
        min = distance;
        nearest = object.get();
    }
    return nearest;
}

CollectThing* getNearestToGather() {
    Vec2 here = battleScene()->getPlayer()->getPosition();
    CollectThing* nearest = nullptr;
    for (const auto& [id, object] : battleScene()->getObjList()) {
        auto* thing = dynamic_cast<CollectThing*>(object.get());
        if (!thing || thing->getVo().getConfig().hangup_collect != 1) continue;
        const CollectDropVo& gift = thing->getVo();
        bool isTaken = gift.getHasCollectByOther() || gift.getHasCollectDone();
        if (isTaken || worldNeeds().hasReachedLimitOf(gift.getConfigID())) continue;
        if (!findPathUtil().findNearestVilidPoint(thing->getPosition())) continue;  // nobody can reach it
        if (!onHookModel().mayGoTo(thing->getPosition())) continue;
        // Compares straight distances here, unlike getNearest.
        if (!nearest || Math::distance(thing->getPosition(), here) < Math::distance(nearest->getPosition(), here))
            nearest = thing;
    }
    return nearest;
}

Obj* getTabTarget() {
    // A box of 1024 by 800 pixels around the player.
    constexpr float halfWidth = 512, halfHeight = 400;
    const Player& he = *battleScene()->getPlayer();
    Obj* attacker = battleScene()->getObj(Attackers::toHitBack());
    // If the selected target is an attacker itself, the choice goes on below, so that he can move
    // away from it. An attacker who isn't in the scene gives null and is passed over.
    if (attacker && !(he.getTargetObj() && Attackers::isAttacker(he.getTargetObj()->getObjId()))) return attacker;
    std::vector<Obj*> monsters, players;
    for (const auto& [id, object] : battleScene()->getObjList()) {
        Vec2 way = object->getPosition() - he.getPosition();
        bool isNear = std::abs(way.x) <= halfWidth && std::abs(way.y) <= halfHeight;
        if (!isNear || object.get() == he.getTargetObj() || !checkIsTargetCanAttack(*object)) continue;
        (isOfKind(*object, ObjectType::Player) ? players : monsters).push_back(object.get());
    }
    // The list mustn't be empty, as the upper bound would then be -1.
    auto oneOf = [](const std::vector<Obj*>& some) {
        return some[std::size_t(dice().between(0, int(some.size()) - 1))];
    };
    // Monsters come first. If a monster is selected already, the choice may also fall on a player.
    bool hasMonster = he.getTargetObj() && isOfKind(*he.getTargetObj(), ObjectType::Monster);
    // With 3 monsters the dice has the values 0 to 3, and one of these four gives the turn to a
    // player.
    bool isPlayersTurn = monsters.empty() || (hasMonster && dice().between(0, int(monsters.size())) == 0);
    // If it is a player's turn but none is near, a monster is taken after all.
    if (isPlayersTurn && !players.empty()) return oneOf(players);
    return monsters.empty() ? nullptr : oneOf(monsters);
}

Vec2 pointAhead(float distance) {
    constexpr float slant = std::numbers::sqrt2_v<float> / 2;
    // Indexed by the direction's number, so the order must match those constants: from positive y,
    // turning towards positive x. `slant` keeps the diagonals at length 1. Direction 0 has no way
    // and gives the player's own position.
    static constexpr Vec2 ways[] = {{},      {0, 1},           {slant, slant}, {1, 0},         {slant, -slant},
                                    {0, -1}, {-slant, -slant}, {-1, 0},        {-slant, slant}};
    const Player& he = *battleScene()->getPlayer();
    return he.getPosition() + ways[he.getDirection()] * distance;
}

static bool isInArea(const SkillRow& skill, const Role& role, Vec2 aim) {
    using namespace BattleDefine;
    // These stand in for a 0 in the skill's row; the width is in grid cells.
    constexpr int usualWidth = 2, usualAngle = 120;
    Vec2 here = battleScene()->getPlayer()->getPosition(), at = role.getPosition();
    float reach = float(skill.radius * GRID_LENGTH), volume = role.getVo().getVolume();
    float width = float((skill.width ? skill.width : usualWidth) * GRID_LENGTH);
    switch (skill.range) {
    case SKILL_RANGE_CIRCLE: return Math::isInCircle(here, at, reach, volume);
    // Needs no reach: getTargetList has put `aim` exactly that far from the player, so it marks
    // the far end.
    case SKILL_RANGE_RECTANGLE: return Math::isInRectangle(here, aim, at, width, volume);
    case SKILL_RANGE_SECTOR:
        return Math::isInSector(here, aim, at, reach, float(skill.angle ? skill.angle : usualAngle), volume);
    default: return false;
    }
}

std::vector<Role*> getTargetList(int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    if (!skill) return {};
    Player& he = *battleScene()->getPlayer();
    float reach = float(skill->radius * BattleDefine::GRID_LENGTH);
    Role* target = he.getTarget();
    Vec2 aim = pointAhead(reach);
    // A target on the player's own spot gives no direction and would divide by zero, so the
    // direction he faces stays in use.
    if (target && target->getPosition() != he.getPosition()) {
        Vec2 way = target->getPosition() - he.getPosition();
        // Lies at full reach, whatever the target's distance: with a reach of 200 and a target 50
        // away, it is 150 beyond the target.
        aim = he.getPosition() + way * (reach / way.length());
    }

    std::vector<Role*> hit;
    // The selected target is taken without a test of area or permission, provided it isn't dead.
    if (target && !target->isDiedState()) hit.push_back(target);
    for (const auto& [id, object] : battleScene()->getObjList()) {
        // The selected target counts too: with num 3 and count 2, it leaves room for 5 others.
        // They are taken in the order of the scene's list, not by distance.
        if (std::ssize(hit) >= skill->num * skill->count) break;
        auto* role = dynamic_cast<Role*>(object.get());
        bool isOther = role && role != target && role != &he;
        if (isOther && checkIsTargetCanAttack(*role) && isInArea(*skill, *role, aim)) hit.push_back(role);
    }
    return hit;
}

}
