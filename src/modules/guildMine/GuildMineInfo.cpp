/*
 * Stores what the server reports about the player's digs, his own mines and those of other
 * members, and works out what he can do now. The three reports arrive separately and are empty
 * until then, so the checks test for them first. Packets replace a report or change single rows of
 * the members' list, where owner and produceTime together identify a mine.
 * checkRedPointInGuildSys() combines the single checks for the badge.
 */
#include "modules/guildMine/GuildMineInfo.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/utils/Time.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guildMine/GuildMineInterface.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// These limits are functions because they come from the configuration, which must be loaded before
// they are called.
int GuildMineDefine::MAX_DIG_TIMES() { return conf::systemParam(174); }
int GuildMineDefine::MAX_TRANS_TIMES() { return conf::systemParam(175); }
int GuildMineDefine::MAX_FREE_REFRESH() { return conf::systemParam(176); }
int GuildMineDefine::REFRESH_COST() { return conf::systemParam(177); }
int GuildMineDefine::REQ_ASSIST_CD() { return conf::systemParam(178); }

Color GuildMineDefine::colorOf(const MiningRow& mine) {
    constexpr Color colors[] = {{63, 255, 126}, {30, 255, 231}, {220, 61, 255}, {255, 206, 56}};
    // Colours count from 1 and the array from 0. Values outside are pulled to the nearest end: 0
    // gives the first colour, 9 the fourth.
    return colors[std::clamp(mine.color, 1, int(std::size(colors))) - 1];
}

GuildMineInfo& guildMineInfo() { return kept<GuildMineInfo>(); }

void askForMines() {
    network().sendMsg(CS_MINING_INFO{});
    network().sendMsg(CS_MY_MINING_INFO{});
    network().sendMsg(CS_TRANS_MINING_INFO{});
}

// When the next free dig becomes available, the red dot appears without a packet from the server.
void GuildMineInfo::synMiningInfo(SC_MINING_INFO packet) {
    // Fires slightly late on purpose, so that isFreeDigDue(), which compares whole seconds,
    // already holds when listeners ask: a wait of 30 seconds becomes 30.5.
    constexpr double aMoment = 0.5;
    miningInfo = std::move(packet);
    // Comes before the early return, so that no timer for an outdated time is left running.
    timers().delTimer(freeDigTimer_);
    std::int64_t wait = miningInfo->digRefreshTime - gameClock().getServerTime().seconds;
    if (wait <= 0) return;
    freeDigTimer_ =
        timers().addTimer([] { eventBus().dispatch(Event::MiningFreeDigUpdate{}); }, double(wait) + aMoment, 1);
}

// ---- ore of other members

static auto sameMine(PlayerId owner, std::int64_t produceTime) {
    // Captures copies, since the predicate is used after this function has returned.
    return [=](const MateMine& row) { return row.playerId == owner && row.produceTime == produceTime; };
}

static void dropOwn(std::vector<MateMine>& rows) {
    // The player's own mines are kept in myMiningInfo; here they would look like mines that he
    // could help with.
    std::erase_if(rows, [](const MateMine& row) { return row.playerId == master().attributes().playerId; });
}

void GuildMineInfo::synTransMiningInfo(SC_TRANS_MINING_INFO packet) {
    dropOwn(packet.transList);
    transMiningInfo = std::move(packet);
}

void GuildMineInfo::delTransMining(PlayerId owner, std::int64_t produceTime) {
    if (transMiningInfo) std::erase_if(transMiningInfo->transList, sameMine(owner, produceTime));
}

void GuildMineInfo::addTransMining(std::vector<MateMine> rows) {
    // Single mines may arrive before the complete list, so an empty one is started for them.
    if (!transMiningInfo) transMiningInfo.emplace();
    dropOwn(rows);
    // A mine that is already known is removed first, so sending it twice leaves one row, now at
    // the end.
    for (const MateMine& row : rows) delTransMining(row.playerId, row.produceTime);
    std::ranges::move(rows, std::back_inserter(transMiningInfo->transList));
}

void GuildMineInfo::updateTransMining(std::vector<MateMine> rows) {
    if (!transMiningInfo) return;
    for (const MateMine& row : rows) {
        // Only known mines are changed. Others, including the player's own, are ignored and not
        // added.
        if (auto* known = findIf(transMiningInfo->transList, sameMine(row.playerId, row.produceTime))) *known = row;
    }
}

// ---- calls for help

void GuildMineInfo::setReqAssistCd(std::int64_t produceTime) {
    // Stores the end of the wait and not its length, so nothing has to count down: a call at 1000
    // with a wait of 60 is noted as 1060. getReqAssistCd() returns this end time too.
    assistCds_[produceTime] = gameClock().getServerTime().seconds + GuildMineDefine::REQ_ASSIST_CD();
}

std::int64_t GuildMineInfo::getReqAssistCd(std::int64_t produceTime) const { return valueIn(assistCds_, produceTime); }

// ---- what the player can do

bool GuildMineInfo::hasDigsLeft() const {
    return miningInfo && miningInfo->digTimes < GuildMineDefine::MAX_DIG_TIMES();
}

bool GuildMineInfo::isFreeDigDue() const {
    // hasDigsLeft() must stay first, because it also makes sure that miningInfo isn't empty before
    // it's read.
    return hasDigsLeft() && miningInfo->digRefreshTime <= gameClock().getServerTime().seconds;
}

bool GuildMineInfo::checkCanFreeDig() const { return FuncOpen::checkSysFuncOpen(GUILD_MIME) && isFreeDigDue(); }

bool GuildMineInfo::checkHasMineAward() const {
    return FuncOpen::checkSysFuncOpen(GUILD_MIME) && myMiningInfo &&
           contains(myMiningInfo->mineList, MineState::arrived, &OwnMine::state);
}

bool GuildMineInfo::checkHasAssistAward() const {
    if (!FuncOpen::checkSysFuncOpen(GUILD_MINE_ASSIST) || !transMiningInfo) return false;
    const std::vector<MateMine>& all = transMiningInfo->transList;
    bool carries = std::ranges::any_of(all, [](const MateMine& row) {
        return row.state == MineState::carried && row.conveyPlayerId == master().attributes().playerId;
    });
    // Whoever is carrying ore gets no dot, even if other ore has arrived or waits. After that,
    // arrived ore counts whatever the number of trips, but waiting ore only while the player has
    // trips left.
    if (carries) return false;
    if (contains(all, MineState::arrived, &MateMine::state)) return true;
    return transMiningInfo->transTimes < GuildMineDefine::MAX_TRANS_TIMES() &&
           contains(all, MineState::waiting, &MateMine::state);
}

bool GuildMineInfo::checkEnterGuildTime() {
    std::int64_t member = gameClock().getServerTime().seconds - guildInfo().getEnterGuildTime();
    // Without a guild the answer is false, however large the time difference comes out.
    return guildInfo().getHasGuild() && member >= GuildMineDefine::LIMIT_ENTER_TIME;
}

bool GuildMineInfo::checkRedPointInGuildSys() const {
    // A closed entry or too short a membership hides the dot even if there's something to collect,
    // since openGuildMine() wouldn't let the player in.
    if (master().isClosedEntry(ENTRY_GUILD_MINE) || !checkEnterGuildTime()) return false;
    return checkCanFreeDig() || checkHasMineAward() || checkHasAssistAward();
}
