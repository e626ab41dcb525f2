#pragma once
// The show of a piece that the player has just put on. oldItemTId 0: its place was empty.

namespace GuideInterface {

// Least answer: there is no such show yet.
inline void showEquipPre(int /*pos*/, int /*itemTId*/, int /*oldItemTId*/) {}
inline void swordPoolShowEquip(int /*pos*/, int /*itemTId*/, int /*oldItemTId*/) {}

}
