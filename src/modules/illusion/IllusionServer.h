#pragma once

#include "modules/mount/MountDefine.h"

namespace server {
class Player;
bool ownsIllusionFigure(Player&, MountType, int figure);  // and may so wear it in place of the line's own
}
