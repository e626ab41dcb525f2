#pragma once

#include "config/InvestRow.h"
#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/master/KeptOnReconnect.h"
#include "protocol/InvestProtocol.h"

#include <set>

enum class InvestType { plan, fund };

class Investment {
public:
    explicit Investment(InvestType type) : type(type) {}
    InvestType type;

    InvestState state = INVEST_STATE_0;
    ServerTime overTime;
    int days = 0;                   // the plan's current day, from 1; 0: not bought
    std::set<int> taken, vipTaken;  // the plan's days, or the fund's levels

    using Rows = std::vector<const InvestAwardRow*>;
    static constexpr int maxRows = 7;  // the most that fit into the window
    Rows rows() const;                 // the awards, in the order in which they can be taken
    int dayOrLevelOf(const InvestAwardRow& row) const { return type == InvestType::plan ? row.day : row.lv; }
    int reachedRows() const;  // how many the player has reached
    Claim claimOf(const InvestAwardRow& row, InvestAward kind) const;

    bool isOnSale() const;
    bool isOpen() const;                              // the offer is on sale, or has awards left
    bool hasAward(int from = 1, int to = 100) const;  // there is an award to take in these rows

private:
    bool isReached(const InvestAwardRow& row) const;
};

struct InvestPlan : NewAtLogin, Investment {
    InvestPlan() : Investment(InvestType::plan) {}
};
// Pays at certain levels of the player. The old state is kept, so that a purchase during a reconnect is announced.
struct RankFund : Investment, KeptOnReconnect<RankFund> {
    RankFund() : Investment(InvestType::fund) {}
};

struct InvestSeen : KeptOnReconnect<InvestSeen> {
    bool isSeen = false;  // the player has seen the window; until then the plan's button shines
};

Investment& investment(InvestType type);
