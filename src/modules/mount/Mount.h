#pragma once
// What other features may ask of the growth lines.

#include "modules/mount/MountDefine.h"

class DisplayObject;

namespace Mount {

// How many somebody's line has taken at its step, and how many it could; without the player's own stock.
void showPillTips(MountType type, Pill pill, int step, int taken, DisplayObject& anchor);

}
