#pragma once
// Presents the sword pool's new level, but not in a dungeon or over other windows. If an award box has just filled the
// pool, the water rises first.
void celebratePoolLevel();
