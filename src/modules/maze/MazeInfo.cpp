/*
 * Keeps the ranking and the award states that the server sends, and combines them with the
 * activity times and entry rules to tell whether the maze is open, finished or has something to
 * claim. Data comes in through synMazeRankData() and successGetAward(). The requests only send a
 * message; their outcome arrives later as a message of its own.
 */
#include "modules/maze/MazeInfo.h"

#include "config/SceneRow.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/MapProtocol.h"

using ACTIVITY_ID::MAZE1, ACTIVITY_ID::MAZE2;

// ---- the ranking

void MazeInfo::synMazeRankData(const SC_GET_MAZE_RANK& data) {
    rankHaveInit = true;
    rank = data.rank;
    myRank = data.myRank;
    guildRank = data.guildRank;
    // Numbers outside the enum are pulled to its ends: -1 becomes none, 5 becomes taken.
    guildJoinStatus = MazeClaim(std::clamp(data.guildJoinStatus, 0, 2));
    status = MazeClaim(std::clamp(data.status, 0, 2));
}

void MazeInfo::successGetAward(MazeAward kind) {
    if (kind == MazeAward::guildJoin) guildJoinStatus = MazeClaim::taken;
    if (kind == MazeAward::personal) status = MazeClaim::taken;
    if (kind != MazeAward::guildRank) return;
    // The server marks only the player's own guild as ready, so the entries of other guilds stay
    // as they are.
    for (MazeGuild& guild : guildRank) {
        if (guild.status == int(MazeClaim::ready)) guild.status = int(MazeClaim::taken);
    }
}

bool MazeInfo::checkGuildAwardState() const { return contains(guildRank, int(MazeClaim::ready), &MazeGuild::status); }

bool MazeInfo::checkHaveAward() const {
    return status == MazeClaim::ready || guildJoinStatus == MazeClaim::ready || checkGuildAwardState();
}

// ---- times and awards

static bool isMazeFuncOpen() { return FuncOpen::checkSysFuncOpen(MAZE) && !master().isClosedEntry(ENTRY_PLAY_MAZE); }

const ActivityRow& MazeInterface::activityRow() { return conf::activity_all().at(MAZE1); }

bool MazeInterface::checkMazeOpen() {
    const PlayHallInfo& hall = playHallInfo();
    return isMazeFuncOpen() && (hall.checkActicityOpen(MAZE1) || hall.checkActicityOpen(MAZE2));
}

bool MazeInterface::checkPassMaze() { return !mazeInfo().rankHaveInit || mazeInfo().myRank.result != 0; }
bool MazeInterface::hasAward() { return mazeInfo().checkHaveAward() && isMazeFuncOpen(); }
// Answers MAZE1 even when neither slot is open, so callers ask checkMazeOpen() first.
int MazeInterface::currentSlot() { return playHallInfo().checkActicityOpen(MAZE2) ? MAZE2 : MAZE1; }

std::int64_t MazeInterface::getRemainTime() {
    ServerTime now = gameClock().getServerTime();
    std::optional<ServerTime> end = playHallInfo().getTime(MAZE1);
    // The first slot counts until its end has passed. If it ended 60 s ago and the second ends in
    // 900 s, the result is 900. Without a second end, or with one that has passed as well, it is
    // 0.
    if (!end || *end - now < 0) end = playHallInfo().getTime(MAZE2);
    return end ? std::max<std::int64_t>(0, *end - now) : 0;
}

// Points on the map of the stages, by column and row. Rows are counted from the bottom.
Vec2 MazeInterface::getStagePos(int stageId) {
    constexpr float columns[] = {120, 285, 455, 630, 800}, rows[] = {70, 195, 325, 445};
    constexpr Vec2 first{86, 50};
    const MazeStageRow* stage = conf::maze_stage_config().find(stageId);
    if (!stage || stage->mini_pos.size() < 2) return first;
    // Values outside the map are clamped: {2, 1} gives (455, 195), and {7, 0} gives (800, 70). The
    // corner {0, 0} has a point of its own, (86, 50), instead of (120, 70).
    int column = std::clamp(stage->mini_pos[0], 0, 4), row = std::clamp(stage->mini_pos[1], 0, 3);
    return column == 0 && row == 0 ? first : Vec2{columns[column], rows[row]};
}

Awards MazeInterface::getPassAward() { return conf::awardsOf(conf::maze_rank_award().at(1).award); }

// ---- the player's actions

void MazeInterface::openMazeUI() {
    if (Gate().func(MAZE).entry(ENTRY_PLAY_MAZE).checkOrSay()) uiManager().openUI(Screen::MazeUI);
}

void MazeInterface::reqEnterMaze() {
    if (!checkMazeOpen()) return refuse(texts::activityNotOpen);
    if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);
    if (SceneProxyInterface::getMapConfigByeMapId(master().getCurMapId()).is_shoes != 1)
        return refuse(texts::cannotGoFromHere);
    // If the message can't be sent, the windows stay open and the player can try again.
    if (!network().sendMsg(CS_MAZE_ENTER{currentSlot()})) return;
    uiManager().closeUI(Screen::MazeRankUI);
    uiManager().closeUI(Screen::MazeUI);
}

void MazeInterface::reqExitMaze() { network().sendMsg(CS_EXIT_MAZE{}); }
void MazeInterface::reqGetAward(MazeAward kind) { network().sendMsg(CS_TAKE_AWARD{kind}); }
