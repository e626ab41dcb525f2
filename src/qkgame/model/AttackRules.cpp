/*
 * Finds out whether the main player may attack an actor by looking for a reason against it.
 * whyNotAttack() sends monsters one way and players and robots the other; the latter pass the
 * checks of map, level and, depending on the map, camp, guild, union, attack mode and safe areas.
 * isEnemy() and mayAttack() only ask whether there is a reason, while mayAttackOrSay() also turns
 * it into a message. noteJump() and isLeftBehind() share the flag hasSetOut in the hero's record,
 * which tells a target he left from one that fled.
 */
#include "qkgame/model/AttackRules.h"

#include "core/base/Stage.h"
#include "core/game/MapUtil.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"

namespace AttackRules {

static constexpr int lowestPkLevel = 30;
static constexpr int textPeacefulMap = 16, textLevelTooLow = 17, textNotInThisMode = 18, textSafeArea = 20,
                     textOtherTowerFirst = 6105;

static const PlayerData& me() { return master().attributes(); }

// The number of a text, or 0 if the refusal needs no message. Nothing: the attack is allowed.
using WhyNot = std::optional<int>;
// An optional that holds 0 is still filled, so !whyNot is true for an allowed attack alone. To
// allow an attack return an empty WhyNot, never 0.
static constexpr int refusedSilently = 0;

static WhyNot unless(bool isAllowed) { return isAllowed ? WhyNot() : refusedSilently; }

// If the main player has no camp, nobody is of another camp. The same holds for unions below.
static bool isOfOtherCamp(const ActorVo& actor) {
    return me().camp > BattleDefine::CAMP_NIL && actor.getCamp() != me().camp;
}

static bool isOfOtherUnion(const ActorVo& actor) {
    return me().unionId > BattleDefine::UNION_NIL && actor.getUnion() != me().unionId;
}

// The record of a robot is a MonsterVo, too.
static bool isOfOtherGuild(const ActorVo& actor) {
    // The static_cast needs an actor that is either a PlayerVo or a MonsterVo. Callers may
    // therefore pass only players and robots.
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    GuildId guild = player ? player->getGuildId() : static_cast<const MonsterVo&>(actor).getGuildID();
    return guild != me().guildId;
}

static int evilOf(const ActorVo& actor) {
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    // Robots have no such value and count as 0.
    return player ? player->getEvil() : 0;
}

static WhyNot whyNotBySafeAreas(const ActorVo& player) {
    const MainPlayerVo* hero = sceneModel().getMainPlayer();
    // It is enough that one of the two stands in a safe area. Without a main player only the
    // other's place counts.
    bool isInSafeArea =
        sceneModel().isSafeGrid(player.getPosition()) || (hero && sceneModel().isSafeGrid(hero->getPosition()));
    return isInSafeArea ? WhyNot(textSafeArea) : std::nullopt;
}

// The mode is asked before the safe areas, so its refusal wins if both apply. Modes without a case
// of their own refuse silently.
static WhyNot whyNotByMode(const ActorVo& player) {
    switch (me().pkMode) {
    case PK_MODE_ALL: break;
    case PK_MODE_GUILD:
        if (!isOfOtherGuild(player)) return textNotInThisMode;
        break;
    case PK_MODE_EVIL:
        // The limit itself still protects: only a value above RED_NAME_EVIL makes a player a
        // target.
        if (evilOf(player) <= BattleDefine::RED_NAME_EVIL) return textNotInThisMode;
        break;
    case PK_MODE_UNION:
        if (!isOfOtherUnion(player)) return refusedSilently;
        break;
    default: return refusedSilently;
    }
    return whyNotBySafeAreas(player);
}

bool isAllowedByMode(const ActorVo& player) { return !whyNotByMode(player); }

static WhyNot whyNotByMap(const ActorVo& player) {
    using namespace MapTypeUtil;
    // Only on these maps does the chosen attack mode matter. On the others the kind of map decides
    // who is an enemy.
    if (isInNormalMap() || isInBoss() || isInUnionBoss() || isInCrossBoss()) return whyNotByMode(player);
    if (isOnBattlefield()) return isOfOtherCamp(player) ? whyNotBySafeAreas(player) : refusedSilently;
    if (isInTerritoryWar()) return isOfOtherGuild(player) ? whyNotBySafeAreas(player) : refusedSilently;
    // Unlike isOfOtherUnion(), this comparison lets a player without a union attack members of
    // one. Safe areas aren't asked here.
    if (isInUnionBattleOther()) return unless(player.getUnion() != me().unionId);
    if (isInHuaShan()) return whyNotBySafeAreas(player);
    return unless(isInSyn1v1());
}

static WhyNot whyNotPlayer(const ActorVo& player) {
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    // Comes before the level, so on a peaceful map a low level is never given as the reason.
    if (scene && scene->is_safe == 1) return me().pkMode == PK_MODE_ALL ? textPeacefulMap : refusedSilently;
    // Only the target's level is tested. At 29 he is refused, at 30 the map decides.
    if (player.getLevel() < lowestPkLevel) return textLevelTooLow;
    return whyNotByMap(player);
}

bool isOutOfReach(const ActorVo& monster) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    int marks = map ? map->getGridMaskData(monster.getPosition()) : 0;
    // Both marks are needed: ground that is only blocked, or only for swimming, doesn't count.
    // Without a map there are no marks, and the monster counts as reachable.
    return (marks & groundBlocked) && (marks & groundSwim);
}

// The siege's towers must be destroyed one kind after the other.
static const MonsterRow* nextTower() { return conf::monster().find(worldNeeds().siegeTarget()); }

static bool isTowersTurn(const MonsterVo& monster) {
    if (!MapTypeUtil::isInCityBattle() || monster.getConfig().type != BattleDefine::MONSTER_TYPE_MANOR_TOWER)
        return true;
    const MonsterRow* next = nextTower();
    // If no next tower is known, each tower may be attacked.
    return !next || next->id == monster.getConfigID();
}

static bool isForOtherSex(const MonsterVo& monster) {
    int sex = monster.getMonsterCanAttackedSex();
    return sex != SEX_ALL_CAN_HIT && sex != me().sex;
}

void sayIfForOtherSex(const MonsterVo& monster) {
    constexpr int textOtherSex = 132444;
    if (isForOtherSex(monster)) refuse(textOtherSex);
}

// Where camps don't matter, a monster that passes the first two checks is fair game. Elsewhere a
// main player without a camp can attack none, as isOfOtherCamp() is then false. The tower's turn
// is asked last, so its message appears only for towers of another camp.
static WhyNot whyNotMonster(const MonsterVo& monster) {
    using namespace MapTypeUtil;
    if (isOutOfReach(monster) || isForOtherSex(monster)) return refusedSilently;
    if (isInArena() || isInSyn1v1()) return refusedSilently;
    bool campsMatter = isOnBattlefield() || isInUnionBattleMap();
    if (!campsMatter) return {};
    if (!isOfOtherCamp(monster)) return refusedSilently;
    return isTowersTurn(monster) ? WhyNot() : textOtherTowerFirst;
}

static WhyNot whyNotAttack(const ActorVo& target) {
    if (target.isMainPlayer()) return refusedSilently;
    auto* monster = dynamic_cast<const MonsterVo*>(&target);
    bool isRobot = dynamic_cast<const RobotVo*>(&target);
    // The first cast succeeds for robots too, so they must be excluded here to be treated as
    // players.
    return monster && !isRobot ? whyNotMonster(*monster) : whyNotPlayer(target);
}

bool isEnemy(const ActorVo& target) { return !whyNotAttack(target); }
bool mayAttack(const ActorVo& target) { return !target.isDead() && isEnemy(target); }

bool mayAttackOrSay(const ActorVo& target) {
    if (target.isDead()) return false;
    WhyNot whyNot = whyNotAttack(target);
    if (whyNot != textOtherTowerFirst) return isAllowedOrSay(whyNot);
    // nextTower() isn't null here, since isTowersTurn() gives this refusal only when it has found
    // another tower.
    refuse(textOtherTowerFirst, nextTower()->name);
    return false;
}

bool isLeftBehind(const ObjectVo& target) {
    constexpr float margin = 200;  // a target this far outside the screen may still be partly visible
    const MainPlayerVo* hero = sceneModel().getMainPlayer();
    if (!hero || !MapTypeUtil::isInOpenWorld()) return false;
    // A player who got off the screen before the hero set out has fled. For monsters the flag
    // doesn't matter.
    bool flees = dynamic_cast<const PlayerVo*>(&target) && !hero->hasSetOut;
    if (flees) return false;
    Vec2 mapOnScreen = MapUtil::changeRolePositionToMapPostiton(sceneModel().getCurSceneId(), hero->getPosition());
    // The margin is added on both sides: a stage 1000 wide gives a range from -200 to 1200.
    Rect visible{-margin, -margin, stage().width() + 2 * margin, stage().height() + 2 * margin};
    return !visible.contains(target.getPosition() + mapOnScreen);
}

bool noteJump(Vec2 landing, const ObjectVo& target) {
    MainPlayerVo* hero = sceneModel().getMainPlayer();
    Vec2 at = target.getPosition();
    // If he stands 100 from the target and lands 150 from it, the jump leads away. An equal
    // distance doesn't count.
    bool leadsAway = hero && Math::distance(landing, at) > Math::distance(hero->getPosition(), at);
    if (leadsAway) hero->hasSetOut = true;
    return leadsAway;
}

bool isBystander(const ActorVo& actor) { return dynamic_cast<const PlayerVo*>(&actor) && !mayAttack(actor); }

}
