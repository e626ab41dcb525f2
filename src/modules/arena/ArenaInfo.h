#pragma once

#include "core/Kept.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/ArenaProtocol.h"

#include <map>

struct ArenaMainInfo {
    int ranking = 0;  // 1 is the best; 0: not known yet
    std::int64_t honorAward = 0;
    int leftTimes = -1, boughtTimes = 0;  // challenges of today; -1: not known yet
    std::int64_t cd = 0;                  // when the cooldown after a challenge ends, in server time
    bool isCd = false;                    // no challenges until the cooldown ends
    std::vector<ArenaRival> rivalList;    // the best place last, except if isFirst
    std::vector<ArenaTop> topList;
    bool isFirst = false;  // the player has never fought here, and should challenge the second rival

    int totalTimes() const, usedTimes() const;
    std::int64_t secondsOfCooldown() const;
    bool mustWait() const { return isCd && secondsOfCooldown() > 0; }
};

class ArenaInfo : public KeptOnReconnect<ArenaInfo> {
public:
    bool isRequiredData() const { return hasData_; }
    bool isAsked = false;  // the first data has been requested
    const ArenaMainInfo& getMainInfo() const { return main_; }
    void setMainInfo(ArenaPanel panel);

    // The last challenge, from which the duel is shown.
    const ArenaChallenge& getChallengeInfo() const { return challenge_; }
    void setChallengeInfo(ArenaChallenge challenge) { challenge_ = std::move(challenge); }

    bool isGetAward() const { return isGetAward_; }  // the player has taken today's honour
    void setOldInfo(const SC_ARENA_OLD_RANK_PANEL& old) { isGetAward_ = old.isGetAward; }

    const ArenaRankRow* getRankingInfo(int ranking) const;  // nullptr: that place isn't known
    void setRankingInfo(const ArenaRankRow& row) { rankings_[row.ranking] = row; }

    const std::vector<ArenaLogRow>& getLogList() const { return log_; }
    void setLogList(std::vector<ArenaLogRow> log) { log_ = std::move(log); }

private:
    bool hasData_ = false, isGetAward_ = false;
    ArenaMainInfo main_;
    ArenaChallenge challenge_;
    std::map<int, ArenaRankRow> rankings_;
    std::vector<ArenaLogRow> log_;
};

// The last duel whose result was shown. After a lost connection the server sends the duel again.
struct SeenDuel {
    std::optional<ArenaChallenge> duel;
};

inline ArenaInfo& arenaInfo() { return kept<ArenaInfo>(); }
