/*
 * Lets other server code ask for the attributes that skills add.
 */
#pragma once

#include "server/Game.h"

namespace server {

Attributes attributesOfSkills(Player&);

}
