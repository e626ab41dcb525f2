#pragma once

#include "modules/mount/MountDefine.h"

namespace server {
class Player;
bool ownsIllusionFigure(Player&, MountType, int figure);  // he may wear it in place of the line's own
}
