#pragma once
// Celebrates the levels that the pool has won since the last time, as soon as the player has eyes for it.
// A rise out of a box waits until the water has come up.
void celebratePoolLevel();
