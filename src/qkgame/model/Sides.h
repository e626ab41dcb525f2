#pragma once
// Friend or enemy at a glance: the colour of a name where sides count, in both worlds.

#include "platform/base/Geometry.h"

#include <optional>

class ActorVo;

namespace Sides {

// One colour for those on the main player's side, and one for all others. None: sides don't count here, and a player's
// name tells of his deeds.
std::optional<Color> nameColor(const ActorVo& actor);

}
