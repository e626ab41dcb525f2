#pragma once
// The kind of map that the player is on. Before a map is shown, the map in the player's record counts.

#include "qkgame/define/MapDefine.h"

#include <optional>

class ObjectVo;

namespace MapTypeUtil {

using BattleDefine::MapType;
using enum MapType;

// The map where players wait for a cross-server boss. This map has the type of an open map.
inline constexpr int CROSS_BOSS_TEMP_MAP_ID = 7105;

// ---- by the map that is shown
MapType getCurMapType();
inline bool isInMapType(MapType type) { return getCurMapType() == type; }

inline bool isInSafeMap() { return isInMapType(MAP_TYPE_SAFE); }
bool isInNormalMap();
bool isInOpenWorld();  // the player can leave the map on foot, unlike a dungeon, a battle or a boss's map
bool isWithoutEnemies();

bool isInDup();  // of any kind
inline bool isInMulDup() { return isInMapType(MAP_TYPE_CROSS_MUL_DUPLICATE); }
inline bool isInCoupleDup() { return isInMapType(MAP_TYPE_COUPLE_DUPLICATE); }
inline bool isInGuildDup() { return isInMapType(MAP_TYPE_GUILD_DUPLICATE); }

bool isInBoss();                                // a world boss's map
bool isInUnionBoss();                           // an elite boss's map
bool isTargetInBoss(std::optional<int> mapId);  // that map is a boss's
inline bool isInCrossBoss() { return isInMapType(MAP_TYPE_CROSS_BOSS); }

inline bool isInCrossMulPvp() { return isInMapType(MAP_TYPE_CROSS_MUL_PVP); }
inline bool isInArena() { return isInMapType(MAP_TYPE_ASYN_1V1); }
inline bool isInSyn1v1() { return isInMapType(MAP_TYPE_SYN_1V1); }
inline bool isInGuildHome() { return isInMapType(MAP_TYPE_GUILD_HOME); }
inline bool isInGuildWar() { return isInMapType(MAP_TYPE_GUILD_WAR); }
inline bool isInTerritoryWar() { return isInMapType(MAP_TYPE_TERRITORY_WAR); }
inline bool isInCityBattle() { return isInMapType(MAP_TYPE_CITY_BATTLE); }
// On a battlefield two camps fight, and factions don't count.
inline bool isOnBattlefield() { return isInCrossMulPvp() || isInGuildWar() || isInCityBattle(); }
inline bool isInHuaShan() { return isInMapType(MAP_TYPE_BUEL_HUASHAN); }
inline bool isInMaze() { return isInMapType(MAP_TYPE_MAZE); }
bool isInPVP();  // also true on bosses' maps and in the maze; false in arena duels and the factions' war

bool isInNoShowExtPetMap();  // pets and magic weapons aren't shown
bool isTitleHidden(int title);
// The object's figure never changes here. Always false for the main player.
bool isInIgnoreModelChange(const ObjectVo& object);

constexpr bool isUnionBattle(MapType type) {
    return type == MAP_UNION_BATTLE_JUSTICE || type == MAP_UNION_BATTLE_EVIL || type == MAP_UNION_BATTLE;
}

// ---- by the player's record, which names the next map as soon as a change begins
MapType typeByRecord();
bool isInMainCity();
bool isInUnionBattleMap();
bool isInUnionBattleMain();   // the home of either faction
bool isInUnionBattleOther();  // a city between them

}
