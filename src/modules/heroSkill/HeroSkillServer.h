#pragma once

#include "server/Game.h"

namespace server {

Attributes attributesOfSkills(Player&);  // what the levels of his own skills give him

}
