#pragma once
// The battle up the layers of a tower.

namespace SwordCompare {

// Whether the row of his layer in jzhs_ceng_award names another one as `jiangceng`. Least answer: he is on none.
inline bool fallsBackAtDeath() { return false; }

}
