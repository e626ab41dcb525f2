#pragma once

#include "modules/mount/MountDefine.h"

namespace server {
class Player;
bool ownsIllusionFigure(Player&, MountType, int figure);  // and may wear it instead of the growth line's
}
