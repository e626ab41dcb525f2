#pragma once

#include "core/managers/UIManager.h"
#include "qkgame/FlightEvents.h"
#include "qkgame/WorldScreens.h"

struct SceneRow;

enum class MINI_MAP_TYPE { worldType = 1, currentType, unionType };
constexpr int TEAMMATE_NUM_IN_MULTI_DUP = 2;

// A boss or a city's flag. The maps mark it.
struct DynamicMonster {
    int rawid = 0;  // id in the table monster
    float posx = 0, posy = 0;
    int unionId = 0;  // the faction of the flag
};

namespace Event {
struct UpdateDynamicMonster {
    std::vector<DynamicMonster> extMonserList;
};
struct UpdateTeammatePosInMultiDup {};
struct MiniMapOpenState {};  // the map has opened: features with markers send UpdateDynamicMonster now
}

namespace MiniMapInterface {

void openMinimapUI(MINI_MAP_TYPE showType = MINI_MAP_TYPE::currentType);
std::string pictureOf(const SceneRow& scene);  // the file with the picture of the whole map
const char* flagOf(int faction);               // the picture for a city of this faction
bool checkMapFileExists(int mapId);
std::vector<Vec2> checkAndGetTeammatePosInMultiDup();  // empty outside team dungeons

// Sets the map of the faction war's cities, which replaces the world map on those battlefields. An opened window
// calls `create` when it first shows this map. The map is fitted into the window, and handles its own taps.
void setUnionMap(Call<Ref<Control>()> create);

}
