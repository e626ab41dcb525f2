#pragma once
// Presents the pool's levels since the last presentation, as soon as the player can see it. After a box it waits until
// the water has risen.
void celebratePoolLevel();
