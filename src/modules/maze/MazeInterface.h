#pragma once
// The race through the maze, twice a day.

#include "core/managers/UIManager.h"

namespace MazeInterface {

void openMazeUI();     // or says that it isn't open
bool checkMazeOpen();  // it is announced or running
bool checkPassMaze();  // he has reached the end, or nothing is known yet
bool hasAward();

}

SCREEN(MazeUI);
SCREEN(MazeRankUI);
