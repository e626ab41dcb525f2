/*
 * Provides the maze's tables; players' and guilds' rank awards share a row type.
 */
#include "config/MazeRow.h"

#include "core/utils/TableLoader.h"

TABLE(maze_config, MazeJumpRow)
TABLE(maze_stage_config, MazeStageRow)
TABLE(maze_rank_award, MazeRankAwardRow)
TABLE(maze_guild_rank_award, MazeRankAwardRow)
