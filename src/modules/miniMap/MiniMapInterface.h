#pragma once
// The map of where the player is, and that of the world.

#include "config/SceneRow.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

constexpr int TEAMMATE_NUM_IN_MULTI_DUP = 2;

namespace Event {
struct UpdateTeammatePosInMultiDup {};
}

namespace MiniMapInterface {

// The file that shows the whole of a map.
inline std::string pictureOf(const SceneRow& scene) {
    std::string id = std::to_string(scene.mapBlockId ? scene.mapBlockId : scene.resid);
    return "map/" + id + "/" + id + ".jpg";
}

// Least answer: there is no mini map yet.
inline void openMinimapUI() { say(LANG_FUNC_NOT_OPEN); }
inline std::vector<Vec2> checkAndGetTeammatePosInMultiDup() { return {}; }

}
