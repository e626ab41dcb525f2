#pragma once

#include "core/net/Packet.h"

constexpr int mazeMap = 1900;

struct CS_MAZE_ENTER {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    int activityId = 0;
    RECORD(activityId)
};
struct CS_EXIT_MAZE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};

// CS_MAZE_FALL_POINT asks where a jump ends, if the server decides that. CS_JUMP_ARRIVE reports the landing.
struct CS_MAZE_FALL_POINT {
    int jumpIndex = 0;  // from 1
    RECORD(jumpIndex)
};
struct SC_MAZE_FALL_POINT {
    float x = 0, y = 0;
    RECORD(x, y)
};
struct CS_JUMP_ARRIVE {
    float x = 0, y = 0;
    RECORD(x, y)
};

struct SC_REALTIME_RESULT {
    int percent = 0;
    int seconds = 0;  // since the player entered
    int stageId = 0;
    RECORD(percent, seconds, stageId)
};
struct MazeRunner {
    std::string playerName;
    int persents = 0;  // progress in percent
    int result = 0;    // seconds needed to the goal; 0: not there yet
    bool operator==(const MazeRunner&) const = default;
    RECORD(playerName, persents, result)
};
struct SC_GET_REALTIME_RANK {
    std::vector<MazeRunner> list;
    RECORD(list)
};
struct SC_FINAL_RESULT {
    static constexpr int newsLasts = 6 * 3600;  // the maze closes at 18:00, so this ends with the day
    int passTime = 0;
    RECORD(passTime)
};

struct CS_GET_MAZE_RANK {
    RECORD()
};
struct MazeRanked {
    int rank = 0;  // 0: none
    std::string playerName, guildName;
    int result = 0;
    RECORD(rank, playerName, guildName, result)
};
struct MazeGuild {
    std::string guildName;
    int status = 0;  // state of the award for the guild's members: 0 none, 1 claimable, 2 claimed
    RECORD(guildName, status)
};
struct SC_GET_MAZE_RANK {
    std::vector<MazeRanked> rank;
    MazeRanked myRank;
    std::vector<MazeGuild> guildRank;     // the best three guilds
    int guildJoinStatus = 0, status = 0;  // states of the awards guildJoin and personal
    RECORD(rank, myRank, guildRank, guildJoinStatus, status)
};

enum class MazeAward : int { guildRank = 1, guildJoin, personal };
struct CS_TAKE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    MazeAward awardKind{};
    RECORD(awardKind)
};
struct SC_TAKE_AWARD {
    MazeAward awardKind{};
    RECORD(awardKind)
};
