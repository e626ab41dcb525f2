#pragma once
// Shows what the player gains in the world (Event::AddSceneDrops): small drops lie round the point where they fell, and
// then fly into the button of the main screen that stands for them. They are only pictures; the bag has the things
// already.

#include "qkgame/SceneEvents.h"
#include "qkgame/model/vo/DropVo.h"

class Client;

namespace DropController {

void init(Client& client);

// Items first, then gold, bound gold and a dungeon's gold. There are 39 places; what finds none isn't shown.
std::vector<DropData> layOut(const Event::AddSceneDrops& batch);
void flyToTarget(const Event::RemoveSceneDrop& drop);

}
