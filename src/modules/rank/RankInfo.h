#pragma once
// The leaderboards as the server last sent them, kept until there are new ones or the connection is lost.

#include "core/Kept.h"
#include "modules/rank/Rank.h"

#include <map>

// A player on a leaderboard.
struct RankVo {
    static constexpr int notRanked = -1;

    PlayerId id{};
    int index = 0;  // the rank, from 1
    std::string name;
    int vip = 0;
    std::string guildName;   // empty: the player is in no guild
    std::int64_t value = 0;  // power, level or step
    std::int64_t fight = 0;
    int platLv = 0;
    int unionId = 0;
};

class RankInfo : public NewAtLogin {
public:
    using List = std::vector<RankVo>;

    void reqRankData(RankType type);
    void reqPlayerLooks(RankType type, PlayerId playerId);

    const List* getRankTypeList(RankType type) const;  // nullptr: not loaded
    const RankVo& getMyRankVo(RankType type);          // the player's row; if he isn't ranked, made once from his data

    void parseRankList(const SC_RANK_DATA& data);
    void rankUpdated();
    void resetData();

private:
    std::map<RankType, List> lists_;
    std::map<RankType, RankVo> own_;
};
inline RankInfo& rankInfo() { return kept<RankInfo>(); }
