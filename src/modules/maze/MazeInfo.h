#pragma once
// The maze's state from the server. It opens for two slots a day, each with many races.

#include "config/ActivityRow.h"
#include "config/MazeRow.h"
#include "core/Kept.h"
#include "modules/item/AwardList.h"
#include "modules/maze/MazeInterface.h"
#include "platform/base/Geometry.h"
#include "protocol/MazeProtocol.h"

#include <optional>

namespace Event {
struct MazeRankRefresh {};
struct MazeAwardTaken {
    MazeAward kind;
};
}

enum class MazeClaim { none, ready, taken };

struct MazeInfo : NewAtLogin {
    // ---- the latest slot's ranking and awards
    bool rankHaveInit = false;     // the server has sent the ranking
    bool firstGetRankData = true;  // the next ranking is the one after the login, which opens no window
    std::vector<MazeRanked> rank;
    MazeRanked myRank;
    std::vector<MazeGuild> guildRank;
    MazeClaim guildJoinStatus = MazeClaim::none, status = MazeClaim::none;  // status: of the player's own award

    // ---- the present race's progress
    int percent = 0, stageId = 1;
    std::vector<MazeRunner> rankData;
    void resetTraceInfo() {
        percent = 0;
        stageId = 1;
        rankData.clear();
    }

    void synMazeRankData(const SC_GET_MAZE_RANK& data);
    void successGetAward(MazeAward kind);
    bool checkHaveAward() const;
    bool checkGuildAwardState() const;  // the award for the guild's rank is ready
};

inline MazeInfo& mazeInfo() { return kept<MazeInfo>(); }

namespace MazeInterface {

const ActivityRow& activityRow();
int currentSlot();              // MAZE2 while the day's second slot is open or about to open; else MAZE1
std::int64_t getRemainTime();   // during a race: seconds until its end
Vec2 getStagePos(int stageId);  // on the map of the stages
Awards getPassAward();

void reqEnterMaze();
void reqExitMaze();
void reqGetAward(MazeAward kind);

}

SCREEN(MazeRankAwardTipUI);
SCREEN(MazeTraceUI);
SCREEN(MazeDesUI, int stageId);
SCREEN(MazeAccountUI, int passTime);  // the result
