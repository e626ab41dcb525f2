// Whom the main player may attack.

#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/scene_objects/ActorSo.h"

namespace TargetController {

static constexpr int lowestPkLevel = 30;
static constexpr int textPeacefulMap = 16, textTooYoung = 17, textNotInThisMode = 18, textSafeArea = 20;

// Returns false in every case, so that a rule can refuse and explain itself in one return
// statement. Checks made without the player's order pass showMsg = false and stay silent.
static bool refuse(bool showMsg, int text) {
    if (showMsg) say(text);
    return false;
}

static const PlayerData& me() { return master().attributes(); }

// A robot is on the map as a monster, but it stands for a player and is fought by the rules for players. It has no
// evil deeds.
static GuildId guildOf(const ActorVo& actor) {
    // Whatever isn't a PlayerVo is cast to MonsterVo without a check, so call this only for
    // players and monsters.
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    return player ? player->getGuildId() : static_cast<const MonsterVo&>(actor).getGuildID();
}

static int evilOf(const ActorVo& actor) {
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    return player ? player->getEvil() : 0;
}

bool isAttackableType(const BaseSo& target) {
    return isIn(target.getObjType(),
                ObjectType::Monster + ObjectType::Player + ObjectType::MainPlayer + ObjectType::Collect);
}

// Sorts the target by its type and hands it to the rules for players or monsters. Things to gather
// are accepted at once, without a look at the map or the mode. ObjectType::MainPlayer passes the
// first test, but checkHeroIsCanAttack refuses the main player himself.
bool checkIsTargetCanAttack(const BaseSo& target, bool showMsg, bool ignoreDeath) {
    if (!isAttackableType(target) || (!ignoreDeath && target.isDiedState())) return false;
    if (target.isCollectType()) return true;
    if (target.isPlayerType()) return checkHeroIsCanAttack(target, showMsg, ignoreDeath);
    return checkMonsterIsCanAttack(target, ignoreDeath);
}

// ---- players

// True where neither of the two stands in a safe area.
static bool checkIsInSafeArea(const BaseSo& target, bool showMsg) {
    bool isSheltered = target.getIsInSafeArea() || MainPlayerStateUtil::getPlayerIsInSafeArea();
    return isSheltered ? refuse(showMsg, textSafeArea) : true;
}

// False for everyone while the main player has no camp. The other side isn't tested for CAMP_NIL:
// to a player with a camp, an actor without one is of another camp.
static bool isOfOtherCamp(const ActorVo& actor) {
    return me().camp > BattleConsts::CAMP_NIL && actor.getCamp() != me().camp;
}

static bool isOfOtherUnion(const ActorVo& actor) {
    return me().unionId > BattleConsts::UNION_NIL && actor.getUnion() != me().unionId;
}

// Applies the main player's own mode; the target's mode plays no part. A mode without a case here
// allows nobody. Whoever passes the switch must still stand outside the safe areas, as must the
// main player.
bool checkIsCanBePKByPKModel(const BaseSo& target, bool showMsg) {
    if (!target.isPlayerType()) return false;
    const auto& player = static_cast<const ActorVo&>(target.getVo());
    switch (me().pkMode) {
    case PK_MODE_ALL: break;
    case PK_MODE_GUILD:
        if (guildOf(player) == me().guildId) return refuse(showMsg, textNotInThisMode);
        break;
    case PK_MODE_EVIL:
        // The limit itself is still refused: evil must be above RED_NAME_EVIL. A robot counts with
        // 0.
        if (evilOf(player) <= BattleConsts::RED_NAME_EVIL) return refuse(showMsg, textNotInThisMode);
        break;
    case PK_MODE_UNION:
        if (!isOfOtherUnion(player)) return false;
        break;
    default: return false;
    }
    return checkIsInSafeArea(target, showMsg);
}

// The first matching kind of map decides, so the order matters if a map counts as two kinds. The
// player's mode has a say only in the first group. On a map of no kind named here, nobody may be
// attacked.
static bool checkByMap(const BaseSo& target, const ActorVo& player, bool showMsg) {
    using namespace MapTypeUtil;
    if (isInNormalMap() || isInBoss() || isInUnionBoss() || isInCrossBoss())
        return checkIsCanBePKByPKModel(target, showMsg);
    if (isOnBattlefield()) return isOfOtherCamp(player) && checkIsInSafeArea(target, showMsg);
    if (isInTerritoryWar()) return guildOf(player) != me().guildId && checkIsInSafeArea(target, showMsg);
    // Compares the unions directly, unlike isOfOtherUnion: a main player without a union may
    // attack the members of one. Safe areas don't count here.
    if (isInUnionBattleOther()) return player.getUnion() != me().unionId;
    if (isInHuaShan()) return checkIsInSafeArea(target, showMsg);
    return isInSyn1v1();
}

bool checkHeroIsCanAttack(const BaseSo& target, bool showMsg, bool ignoreDeath) {
    if (!target.isPlayerType() || target.isMainPlayerType()) return false;
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    // Decided before all rules about the target. The refusal holds in each mode, but it is
    // explained only in PK_MODE_ALL. A map without a table row goes on to the other rules.
    if (scene && scene->is_safe == 1) return refuse(showMsg && me().pkMode == PK_MODE_ALL, textPeacefulMap);
    if (!ignoreDeath && target.isDiedState()) return false;
    const auto& player = static_cast<const ActorVo&>(target.getVo());
    // Level 29 is refused, level 30 is not. The main player's own level isn't looked at.
    if (player.getLevel() < lowestPkLevel) return refuse(showMsg, textTooYoung);
    return checkByMap(target, player, showMsg);
}

// ---- monsters

bool isOutOfReach(const BaseSo& target) {
    // An actor in water is within reach if the place is walkable too. What isn't an ActorSo counts
    // as within reach.
    auto* actor = dynamic_cast<const ActorSo*>(&target);
    return actor && !actor->getIsInWalkableArea() && actor->getIsInSwimArea();
}

bool checkMonsterIsCanAttack(const BaseSo& target, bool ignoreDeath) {
    using namespace MapTypeUtil;
    if (!target.isMonsterType()) return false;
    if ((!ignoreDeath && target.isDiedState()) || isOutOfReach(target)) return false;
    const auto& monster = static_cast<const MonsterVo&>(target.getVo());
    int sex = monster.getMonsterCanAttackedSex();
    if (sex != SEX_ALL_CAN_HIT && sex != me().sex) return false;
    if (isInArena() || isInSyn1v1()) return false;
    bool campsCount = isOnBattlefield() || isInUnionBattleMap();
    // Where camps count, a main player without a camp can attack no monster, because isOfOtherCamp
    // is false for him.
    return !campsCount || isOfOtherCamp(monster);
}

}
