/*
 * Chooses the colour of an actor's name from the kind of map, the camps and the factions. The
 * order of the questions matters: the Hua Shan map overrules all else, then camps count, and
 * factions are asked about monsters alone. A monster ends up with the plain monster colour if
 * nothing applies, a player with no colour.
 */
#include "qkgame/model/Sides.h"

#include "modules/master/Master.h"
#include "qkgame/define/LabelDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace Sides {

static Color colorOf(bool isFriend) { return isFriend ? BattleDefine::CAMP_COLOR1 : BattleDefine::CAMP_COLOR2; }

static Color campMonsterColor(int camp) {
    constexpr Color zhengColor{236, 157, 4}, moColor{4, 206, 236};
    return camp == BattleDefine::CAMP_ZHENG ? zhengColor
           : camp == BattleDefine::CAMP_MO  ? moColor
                                            : BattleDefine::MONSTER_NAME_COLOR;
}

static std::optional<Color> byCamp(const ActorVo& actor) {
    int own = int(master().attributes().camp);
    // On a battlefield, a player without a camp counts as an enemy: own camp 11 against 0 gives
    // CAMP_COLOR2. A monster without a camp goes on to its faction instead.
    bool isPlayerInBattle = !dynamic_cast<const MonsterVo*>(&actor) && MapTypeUtil::isOnBattlefield();
    if (own <= BattleDefine::CAMP_NIL || (actor.getCamp() <= BattleDefine::CAMP_NIL && !isPlayerInBattle)) return {};
    return actor.isMainPlayer() ? BattleDefine::PLAYER_NAME_COLOR : colorOf(actor.getCamp() == own);
}

static Color monsterColor(const MonsterVo& monster) {
    if (MapTypeUtil::isInCrossMulPvp()) return campMonsterColor(monster.getCamp());
    if (std::optional<Color> color = byCamp(monster)) return *color;
    int faction = monster.getUnion();
    return faction > BattleDefine::UNION_NIL ? colorOf(faction == master().attributes().unionId)
                                             : BattleDefine::MONSTER_NAME_COLOR;
}

std::optional<Color> nameColor(const ActorVo& actor) {
    if (MapTypeUtil::isInHuaShan())
        return actor.isMainPlayer() ? BattleDefine::PLAYER_NAME_COLOR : BattleDefine::CAMP_COLOR2;
    auto* monster = dynamic_cast<const MonsterVo*>(&actor);
    return monster ? monsterColor(*monster) : byCamp(actor);
}

}
