#pragma once

#include "server/Game.h"

namespace server {

bool ownsTitle(Player&, int titleId);
// The player wears the title at once. If he had it already, it lasts longer.
void giveTitle(Player&, int titleId);
void takeTitle(Player&, int titleId);
Attributes attributesOfTitles(Player&);

}
