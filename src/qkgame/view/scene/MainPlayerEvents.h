#pragma once
// Events of the main player's figure, and of touches on the map.

#include "platform/base/Geometry.h"
#include "protocol/Ids.h"

#include <optional>
#include <vector>

namespace Event {

struct MainPlayerInited {};  // the figure stands on a new map
struct MainPlayerAttack {};  // each time the figure swings its weapon
struct MainPlayerTargetChange {
    ActorId targetId;                   // None: no target now
    std::optional<int> lastTargetType;  // monster type of the previous target; none: it wasn't a monster
};
struct MainPlayerIsHit {  // by another player
    ActorId by;
    bool isFirst;  // nobody else has hit the player in the last seconds
};
struct BehaviorChange {};  // an automatic walk, a flight or auto-fight has begun or ended

// The ground was tapped, and the main player walks there. The earlier world (qkgame/earlier) sends this even if he
// doesn't.
struct ClickMap {};
struct RoleFindPath {
    std::vector<Vec2> path;  // the path that the player begins to walk
};
struct RoleCancelFindPath {};  // a walk is over or given up; only in the earlier world

// A flight across the map is one or more long jumps. MapFlyStart: it begins; the newer world sends it for each jump.
// MapFlyComplete: the flight has ended.
struct MapFlyStart {};
struct MapFlyComplete {};

// A change of map by flight: FlyMapUpComp when the player is out of sight on the old map, ChangeMapDown when he has
// landed on the new one. The earlier world sends only ChangeMapDown, after every change of map.
struct FlyMapUpComp {};
struct ChangeMapDown {};

}
