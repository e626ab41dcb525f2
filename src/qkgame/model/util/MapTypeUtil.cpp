/*
 * Answers what kind of map the player is on by comparing a map type with constants. The type comes
 * from the scene that is shown or, when there is none, from the config row of the map id in the
 * player's record. The main city and union battle checks read the record directly, so during a map
 * change they can disagree with the checks that go through getCurMapType().
 */
#include "qkgame/model/util/MapTypeUtil.h"

#include "modules/master/Master.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/SceneModel.h"

namespace MapTypeUtil {

// A map id without a config row counts as a normal map.
static MapType typeOf(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    return scene ? MapType(scene->maptype) : MAP_TYPE_NORMAL;
}

MapType typeByRecord() { return typeOf(master().getCurMapId()); }

MapType getCurMapType() {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    return map ? map->getMapType() : typeByRecord();
}

// The type alone can't tell the waiting map from an open one, so its id is excluded here.
// isInOpenWorld() makes no such exception.
bool isInNormalMap() { return isInMapType(MAP_TYPE_NORMAL) && master().getCurMapId() != CROSS_BOSS_TEMP_MAP_ID; }

bool isInOpenWorld() { return isInSafeMap() || isInMapType(MAP_TYPE_NORMAL); }

// The guild home counts only while the scene model lists no monsters, so the answer can change
// without a change of map.
bool isWithoutEnemies() {
    bool isBeastAway = isInGuildHome() && sceneModel().getAllMonsters().empty();
    return isInSafeMap() || isInMaze() || isBeastAway || master().getCurMapId() == CROSS_BOSS_TEMP_MAP_ID;
}

bool isInDup() { return isInMapType(MAP_TYPE_DUPLICATE) || isInMulDup() || isInCoupleDup() || isInGuildDup(); }

bool isInBoss() { return isInMapType(MAP_TYPE_BOSS) && !worldNeeds().isEliteBoss(); }
bool isInUnionBoss() { return isInMapType(MAP_TYPE_BOSS) && worldNeeds().isEliteBoss(); }
// Unlike isInBoss(), this looks at the type alone, so an elite boss's map counts too; without an
// id the answer is false.
bool isTargetInBoss(std::optional<int> mapId) { return mapId && typeOf(*mapId) == MAP_TYPE_BOSS; }

bool isInPVP() {
    static constexpr MapType battlefields[] = {MAP_TYPE_MAZE,        MAP_TYPE_CROSS_BOSS,    MAP_TYPE_BUEL_HUASHAN,
                                               MAP_TYPE_CITY_BATTLE, MAP_TYPE_TERRITORY_WAR, MAP_TYPE_GUILD_WAR,
                                               MAP_TYPE_SYN_1V1,     MAP_TYPE_CROSS_MUL_PVP, MAP_TYPE_BOSS};
    return contains(battlefields, getCurMapType());
}

bool isInNoShowExtPetMap() { return contains(BattleConsts::NO_PET_EXTKUNG_MAP_TYPE, getCurMapType()); }
bool isTitleHidden(int title) {
    // In a city battle the siege titles stay visible even if the map's type is on the list that
    // hides titles.
    bool isOfThisBattle = isInCityBattle() && worldNeeds().isSiegeTitle(title);
    return contains(BattleConsts::NO_TITLE_MAP_TYPE, getCurMapType()) && !isOfThisBattle;
}

bool isInIgnoreModelChange(const ObjectVo& object) {
    return !object.isMainPlayer() && contains(BattleConsts::IGNORE_MODEL_CAHNGE_MAP_TYPE, getCurMapType());
}

bool isInMainCity() { return master().getCurMapId() == MapConsts::MainCityID; }

bool isInUnionBattleMap() { return isInUnionBattleMain() || isInUnionBattleOther(); }
bool isInUnionBattleMain() {
    return typeByRecord() == MAP_UNION_BATTLE_JUSTICE || typeByRecord() == MAP_UNION_BATTLE_EVIL;
}
bool isInUnionBattleOther() { return typeByRecord() == MAP_UNION_BATTLE; }

}
