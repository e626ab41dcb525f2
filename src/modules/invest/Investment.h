#pragma once
// One of the two offers, as sent by the server.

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
    int days = 0;                   // of the plan
    std::set<int> taken, vipTaken;  // the plan's days, or the fund's levels

    using Rows = std::vector<const InvestAwardRow*>;
    static constexpr int maxRows = 7;  // as many as fit into the window
    Rows rows() const;                 // its awards, in the order in which they can be taken
    int numberOf(const InvestAwardRow& row) const { return type == InvestType::plan ? row.day : row.lv; }
    int reached() const;  // the number of rows that are reached
    Claim claimOf(const InvestAwardRow& row, InvestAward kind) const;

    bool isOnSale() const;
    bool isOpen() const;                              // there is something to buy or take
    bool hasAward(int from = 1, int to = 100) const;  // in one of those rows

private:
    bool isReached(const InvestAwardRow& row) const;
};

struct InvestPlan : Investment {
    InvestPlan() : Investment(InvestType::plan) {}
};
struct RankFund : Investment, KeptOnReconnect<RankFund> {
    RankFund() : Investment(InvestType::fund) {}
};

struct InvestLook : KeptOnReconnect<InvestLook> {
    bool isDone = false;  // the plan's button shines until the player has looked
};

Investment& investment(InvestType type);
