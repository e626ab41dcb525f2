#pragma once
// Shows what the player gains in the world (Event::AddSceneDrops): pictures lie around the point, then fly to their
// button on the main screen. The items themselves are in the bag already.

#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/DropVo.h"

class Client;

namespace DropController {

void init(Client& client);

// Items first, then gold, bound gold and a dungeon's gold. There are 39 places. Further drops aren't shown.
std::vector<DropData> layOut(const Event::AddSceneDrops& batch);
void flyToTarget(const Event::RemoveSceneDrop& drop);

}
