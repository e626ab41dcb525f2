/*
 * Requests leaderboards from the server and keeps the answers by type. parseRankList replaces one
 * type's list and, if the player is in it, his own row; otherwise getMyRankVo builds that row from
 * his attributes. An update notice drops both maps before its event goes out, so listeners find no
 * list until a new request is answered.
 */
#include "modules/rank/RankInfo.h"

#include "core/net/Network.h"
#include "core/utils/Common.h"
#include "modules/master/Master.h"
#include "modules/mount/MountInfo.h"

void RankInfo::reqRankData(RankType type) { network().sendMsg(CS_RANK_DATA{type}); }

void RankInfo::reqPlayerLooks(RankType type, PlayerId playerId) {
    network().sendMsg(CS_RANK_PLAYER_DATA{type, playerId});
}

const RankInfo::List* RankInfo::getRankTypeList(RankType type) const { return findIn(lists_, type); }

static std::int64_t getSelfRankValue(RankType type) {
    const PlayerData& own = master().attributes();
    if (type == RankType::Fight) return own.fight;
    if (type == RankType::Lev) return own.level;
    const RankKind* kind = RankDefine::findKind(type);
    // For a growth line the value is its current step. A type with no line, or one that findKind
    // doesn't know, gives 0.
    return kind && kind->line ? mountInfo()[*kind->line].step : 0;
}

const RankVo& RankInfo::getMyRankVo(RankType type) {
    if (auto* known = findIn(own_, type)) return *known;
    const PlayerData& own = master().attributes();
    // The row is stored, so a later level gain doesn't show until resetData() or a list that
    // contains the player.
    return own_[type] = {.id = own.playerId,
                         .index = RankVo::notRanked,
                         .name = Common::stripServerName(own.playerName),
                         .vip = int(own.vip),
                         .guildName = own.guildName,
                         .value = getSelfRankValue(type),
                         .fight = own.fight};
}

void RankInfo::parseRankList(const SC_RANK_DATA& data) {
    List& list = lists_[data.type];
    list.clear();
    for (const RankEntry& entry : data.list) {
        // The size is read before the push: the first entry finds an empty list and gets rank 1.
        list.push_back({.id = entry.roleId,
                        .index = int(list.size()) + 1,
                        .name = Common::stripServerName(entry.name),
                        .vip = entry.vip,
                        .guildName = entry.guildName,
                        .value = entry.rankValue,
                        .fight = entry.fight,
                        .platLv = entry.platLv,
                        .unionId = entry.unionId});
        if (entry.roleId == master().attributes().playerId) own_[data.type] = list.back();
    }
    eventBus().dispatch(Event::RankDataInit{data.type});
}

void RankInfo::rankUpdated() {
    resetData();
    eventBus().dispatch(Event::RankDataUpdate{});
}

void RankInfo::resetData() {
    lists_.clear();
    own_.clear();
}
