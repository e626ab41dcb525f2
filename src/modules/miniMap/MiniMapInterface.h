#pragma once
// The map of where the player is, and that of the world.

#include "core/managers/UIManager.h"
#include "qkgame/FlightEvents.h"
#include "qkgame/WorldScreens.h"

struct SceneRow;

enum class MINI_MAP_TYPE { worldType = 1, currentType, unionType };
constexpr int TEAMMATE_NUM_IN_MULTI_DUP = 2;

// A boss or a city's flag, which the small maps mark.
struct DynamicMonster {
    int rawid = 0;  // of the table monster
    float posx = 0, posy = 0;
    int unionId = 0;  // whose flag it is
};

namespace Event {
struct UpdateDynamicMonster {
    std::vector<DynamicMonster> extMonserList;
};
struct UpdateTeammatePosInMultiDup {};
struct MiniMapOpenState {};  // it has opened: who has markers for it sends UpdateDynamicMonster now
}

namespace MiniMapInterface {

void openMinimapUI(MINI_MAP_TYPE showType = MINI_MAP_TYPE::currentType);
std::string pictureOf(const SceneRow& scene);  // the file that shows the whole of a map
const char* flagOf(int faction);               // the picture that marks a city of theirs
bool checkMapFileExists(int mapId);
std::vector<Vec2> checkAndGetTeammatePosInMultiDup();  // none outside a team's dungeon

// The faction war's map of cities, which takes the world map's place on its battlefields. One is made for each
// opening and is fitted into the window; it takes its own taps.
void setUnionMap(Call<Ref<Control>()> create);

}
