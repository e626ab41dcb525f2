#pragma once

#include "platform/base/Geometry.h"

#include <optional>

class ActorVo;

namespace Sides {

// The colour of the actor's side. None: sides don't count here, and a player's name is coloured by how evil he is.
std::optional<Color> nameColor(const ActorVo& actor);

}
