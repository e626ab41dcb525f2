#pragma once

#include "config/AwardRow.h"
#include "core/utils/Conf.h"

// The table is empty, because the maze's jumps are in its map.
struct MazeJumpRow {
    int id = 0;
    float tx = 0, ty = 0;
    int radius = 2, cid = 0, is_see = 1;
    RECORD(id, tx, ty, radius, cid, is_see)
};

struct MazeStageRow {
    int id = 0;
    std::vector<int> mini_pos;  // column and row on the small map of the maze
    // Only the stand-in reads the rest.
    std::vector<int> area;  // left, lower, right and upper edge, in pixels of the map's picture
    int percent = 0;        // progress of a player who stands there
    int next = 0;           // the next ledge on the way; 0: the goal is on this one
    RECORD(id, mini_pos, area, percent, next)
};

// The award for a player's rank, or a guild's; row 0 is for taking part.
struct MazeRankAwardRow {
    int rank = 0;
    Awards award_items;
    int award = 0;  // only in row 1: an id in the table award, for every player who finishes
    RECORD(rank, award_items, award)
};

namespace conf {
const Table<MazeJumpRow>& maze_config();
const Table<MazeStageRow>& maze_stage_config();
const Table<MazeRankAwardRow>& maze_rank_award();
const Table<MazeRankAwardRow>& maze_guild_rank_award();
}
