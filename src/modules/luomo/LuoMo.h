#pragma once
// The inner arts, of which halos are the skills.

#include "platform/base/Geometry.h"

#include <optional>

namespace LuoMo {

// Where in the window a change of halo is told: at its button. As long as there is none, in the middle.
inline std::optional<Vec2> getTipsPos() { return {}; }

}
