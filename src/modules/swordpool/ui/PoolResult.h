#pragma once
// Presents the pool's new levels since the last time, as soon as the player can see it. After a box it waits until the
// water has risen.
void celebratePoolLevel();
