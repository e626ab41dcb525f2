#pragma once
// What other features may ask of the growth lines.

#include "modules/mount/MountDefine.h"

class DisplayObject;

namespace Mount {

enum Pill { USE_PILL_TYPE_ZZ = 1, USE_PILL_TYPE_CZ };  // of aptitude, of growth

// How many somebody's line has taken at its step, and how many it could; without the player's own stock.
void showPillTips(MountType type, Pill pill, int step, int taken, DisplayObject& anchor);

}
