#pragma once
// What the main player's figure and the touches on the map tell the rest of the client, on the event bus.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>
#include <vector>

namespace Event {

struct MainPlayerInited {};  // his figure stands on a new map
struct MainPlayerAttack {};  // he swings his weapon
struct MainPlayerTargetChange {
    ActorId targetId;                   // None: he has no target now
    std::optional<int> lastTargetType;  // of the monster that was his target before
};
struct BehaviorChange {};  // he has begun or ended something by himself: a walk, a flight, auto-fight

// The ground was tapped, and he walks there.
struct ClickMap {};
struct RoleFindPath {
    std::vector<Vec2> path;  // that he begins to walk
};
struct RoleCancelFindPath {};  // he gives it up; only the earlier world tells

// A flight across the map: each leap starts, the last one completes.
struct MapFlyStart {};
struct MapFlyComplete {};

// A change of map that is flown: he is out of sight on the old map; he has landed on the new one.
struct FlyMapUpComp {};
struct ChangeMapDown {};

}
