#pragma once
// The guild war.

#include "core/ui/Helpers.h"

namespace GuildWarInterface {

// Least answer: there is no war yet.
inline void openEnterUI() { say(NOT_OPEN); }

}
