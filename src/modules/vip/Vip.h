#pragma once

namespace Vip {

// Whether the player has taken the award that each VIP level gives once.
inline bool checkOnceAwardGet(int) { return false; }    // there are none to take yet

}
