#pragma once

#include "modules/mount/MountDefine.h"

namespace server {
class Player;
bool ownsIllusionFigure(Player&, MountType, int figure);  // may he wear it instead of the line's own figure?
}
