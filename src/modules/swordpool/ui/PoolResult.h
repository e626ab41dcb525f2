#pragma once
// Presents the pool's new levels as soon as the player can see it. If a box has filled the pool, waits until the water has
// risen.
void celebratePoolLevel();
