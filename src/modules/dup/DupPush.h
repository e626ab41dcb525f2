#pragma once
// The card at the main screen's right edge that suggests a dungeon.

namespace Dup {

// Least answer: nothing is suggested yet.
inline void dupPush() {}               // the player has asked to leave a dungeon
inline void dupPushByLevelUp() {}      // the main screen calls it whenever it shows the level
inline void showEquipMeltingTips() {}  // and this each second: at each 1800th call a dungeon is recommended

}
