#pragma once

#include "platform/base/Geometry.h"

#include <optional>

class ActorVo;

namespace Sides {

// The colour for the actor's side. None: sides don't count here, and the colour of a player's name shows how evil he is.
std::optional<Color> nameColor(const ActorVo& actor);

}
