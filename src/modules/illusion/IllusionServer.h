#pragma once

#include "modules/mount/MountDefine.h"

namespace server {
class Player;
bool ownsIllusionFigure(Player&, MountType, int figure);  // has unlocked this look of the growth line
}
