#pragma once
// The races through the maze, which is open twice a day.

#include "core/managers/UIManager.h"

namespace MazeInterface {

void openMazeUI();     // or says that it isn't open
bool checkMazeOpen();  // it is open or about to open
bool checkPassMaze();  // the player has reached the goal, or the server hasn't sent the ranking yet
bool hasAward();

}

SCREEN(MazeUI);
SCREEN(MazeRankUI);
