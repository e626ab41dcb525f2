#include "qkgame/model/AttackRules.h"

#include "core/base/Stage.h"
#include "core/game/MapUtil.h"
#include "core/ui/Helpers.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"

namespace AttackRules {

static constexpr int lowestPkLevel = 30;
static constexpr int textPeacefulMap = 16, textLevelTooLow = 17, textNotInThisMode = 18, textSafeArea = 20;

static const PlayerData& me() { return master().attributes(); }

static bool refuse(int text, bool showMsg) {
    if (showMsg) say(text);
    return false;
}

static bool isOfOtherCamp(const ActorVo& actor) {
    return me().camp > BattleDefine::CAMP_NIL && actor.getCamp() != me().camp;
}

static bool isOfOtherUnion(const ActorVo& actor) {
    return me().unionId > BattleDefine::UNION_NIL && actor.getUnion() != me().unionId;
}

// The record of a robot is a MonsterVo, too.
static bool isOfOtherGuild(const ActorVo& actor) {
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    GuildId guild = player ? player->getGuildId() : static_cast<const MonsterVo&>(actor).getGuildID();
    return guild != me().guildId;
}

static int evilOf(const ActorVo& actor) {
    auto* player = dynamic_cast<const PlayerVo*>(&actor);
    return player ? player->getEvil() : 0;
}

static bool isOutsideSafeAreas(const ActorVo& player, bool showMsg) {
    const MainPlayerVo* hero = sceneModel().getMainPlayer();
    bool isInSafeArea =
        sceneModel().isSafeGrid(player.getPosition()) || (hero && sceneModel().isSafeGrid(hero->getPosition()));
    return !isInSafeArea || refuse(textSafeArea, showMsg);
}

bool isAllowedByMode(const ActorVo& player, bool showMsg) {
    switch (me().pkMode) {
    case PK_MODE_ALL: break;
    case PK_MODE_GUILD:
        if (!isOfOtherGuild(player)) return refuse(textNotInThisMode, showMsg);
        break;
    case PK_MODE_EVIL:
        if (evilOf(player) <= BattleDefine::RED_NAME_EVIL) return refuse(textNotInThisMode, showMsg);
        break;
    case PK_MODE_UNION:
        if (!isOfOtherUnion(player)) return false;
        break;
    default: return false;
    }
    return isOutsideSafeAreas(player, showMsg);
}

static bool isAllowedByMap(const ActorVo& player, bool showMsg) {
    using namespace MapTypeUtil;
    if (isInNormalMap() || isInBoss() || isInUnionBoss() || isInCrossBoss()) return isAllowedByMode(player, showMsg);
    if (isOnBattlefield()) return isOfOtherCamp(player) && isOutsideSafeAreas(player, showMsg);
    if (isInTerritoryWar()) return isOfOtherGuild(player) && isOutsideSafeAreas(player, showMsg);
    if (isInUnionBattleOther()) return player.getUnion() != me().unionId;
    if (isInHuaShan()) return isOutsideSafeAreas(player, showMsg);
    return isInSyn1v1();
}

static bool mayAttackPlayer(const ActorVo& player, bool showMsg) {
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    if (scene && scene->is_safe == 1) return refuse(textPeacefulMap, showMsg && me().pkMode == PK_MODE_ALL);
    if (player.getLevel() < lowestPkLevel) return refuse(textLevelTooLow, showMsg);
    return isAllowedByMap(player, showMsg);
}

bool isOutOfReach(const ActorVo& monster) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    int marks = map ? map->getGridMaskData(monster.getPosition()) : 0;
    return (marks & groundBlocked) && (marks & groundSwim);
}

// The siege's towers must be destroyed one kind after the other.
static bool isTowersTurn(const MonsterVo& monster, bool showMsg) {
    constexpr int textOtherTowerFirst = 6105;
    if (!MapTypeUtil::isInCityBattle() || monster.getConfig().type != BattleDefine::MONSTER_TYPE_MANOR_TOWER)
        return true;
    const MonsterRow* next = conf::monster().find(worldNeeds().siegeTarget());
    if (!next || next->id == monster.getConfigID()) return true;
    if (showMsg) say(textOtherTowerFirst, next->name);
    return false;
}

static bool isForOtherSex(const MonsterVo& monster) {
    int sex = monster.getMonsterCanAttackedSex();
    return sex != SEX_ALL_CAN_HIT && sex != me().sex;
}

void sayIfForOtherSex(const MonsterVo& monster) {
    constexpr int textOtherSex = 132444;
    if (isForOtherSex(monster)) say(textOtherSex);
}

static bool mayAttackMonster(const MonsterVo& monster, bool showMsg) {
    using namespace MapTypeUtil;
    if (isOutOfReach(monster) || isForOtherSex(monster)) return false;
    if (isInArena() || isInSyn1v1()) return false;
    bool campsMatter = isOnBattlefield() || isInUnionBattleMap();
    return !campsMatter || (isOfOtherCamp(monster) && isTowersTurn(monster, showMsg));
}

bool mayAttack(const ActorVo& target, bool showMsg, bool ignoreDeath) {
    if (target.isMainPlayer() || (target.isDead() && !ignoreDeath)) return false;
    auto* monster = dynamic_cast<const MonsterVo*>(&target);
    bool isRobot = dynamic_cast<const RobotVo*>(&target);
    return monster && !isRobot ? mayAttackMonster(*monster, showMsg) : mayAttackPlayer(target, showMsg);
}

bool isLeftBehind(const ObjectVo& target) {
    constexpr float margin = 200;  // a target this far outside the screen may still be partly visible
    const MainPlayerVo* hero = sceneModel().getMainPlayer();
    if (!hero || !MapTypeUtil::isInOpenWorld()) return false;
    bool flees = dynamic_cast<const PlayerVo*>(&target) && !hero->hasSetOut;
    if (flees) return false;
    Vec2 mapOnScreen = MapUtil::changeRolePositionToMapPostiton(sceneModel().getCurSceneId(), hero->getPosition());
    Rect visible{-margin, -margin, stage().width() + 2 * margin, stage().height() + 2 * margin};
    return !visible.contains(target.getPosition() + mapOnScreen);
}

bool isBystander(const ActorVo& actor) { return dynamic_cast<const PlayerVo*>(&actor) && !mayAttack(actor); }

}
