/*
 * Works out on the client what the plan and the fund still offer: which award rows belong to each,
 * which are reached, taken or ready, and whether the offer is open. One class serves both, and its
 * type decides whether a row counts by day or by level. isOpen, reachedRows and hasAward ask
 * rows() anew at each call, so a merger shows without a reset.
 */
#include "modules/invest/Investment.h"

#include "modules/master/Master.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

Investment& investment(InvestType type) {
    if (type == InvestType::plan) return kept<InvestPlan>();
    return kept<RankFund>();
}

Investment::Rows Investment::rows() const {
    Rows rows;
    bool isMerged = master().getMergeDays() > 0;
    for (const InvestAwardRow& row : conf::invest_award_data().rows()) {
        if (type == InvestType::plan ? row.day > 0 : row.isOfFund(isMerged)) rows.push_back(&row);
    }
    std::ranges::sort(rows, {}, [this](const InvestAwardRow* row) { return dayOrLevelOf(*row); });
    // Cut after sorting, so that the lowest days or levels stay.
    if (rows.size() > maxRows) rows.resize(maxRows);
    return rows;
}

bool Investment::isReached(const InvestAwardRow& row) const {
    return dayOrLevelOf(row) <= (type == InvestType::plan ? days : master().attributes().level);
}

int Investment::reachedRows() const {
    return int(std::ranges::count_if(rows(), [this](const InvestAwardRow* row) { return isReached(*row); }));
}

// Taken comes before the other checks. On day 3 and below the VIP level, an untaken ordinary award
// of day 2 is ready, but its VIP award is not yet.
Claim Investment::claimOf(const InvestAwardRow& row, InvestAward kind) const {
    bool isVip = kind == InvestAward::vip;
    if ((isVip ? vipTaken : taken).contains(dayOrLevelOf(row))) return Claim::taken;
    bool isHis = !isVip || vipInfo().getVipLv() >= vipLevelForAwards;
    return isReached(row) && isHis ? Claim::ready : Claim::notYet;
}

bool Investment::isOnSale() const {
    return state == INVEST_STATE_1 && overTime > gameClock().getServerTime() && master().getOpenDays() > 0;
}

// The fund stays open until all awards are taken. The plan closes on its last day, when nothing is left to
// take.
bool Investment::isOpen() const {
    if (state != INVEST_STATE_2) return isOnSale();
    Rows all = rows();
    if (type == InvestType::plan) return days < int(all.size()) || hasAward();
    return std::ranges::any_of(
        all, [this](const InvestAwardRow* row) { return !taken.contains(row->lv) || !vipTaken.contains(row->lv); });
}

// Both ends count from 1 and belong to the range; 1 to 0 is empty and gives false.
bool Investment::hasAward(int from, int to) const {
    if (state != INVEST_STATE_2) return false;
    Rows all = rows();
    for (int i = std::max(1, from); i <= std::min(to, int(all.size())); ++i) {
        for (InvestAward kind : {InvestAward::ordinary, InvestAward::vip}) {
            if (claimOf(*all[std::size_t(i - 1)], kind) == Claim::ready) return true;
        }
    }
    return false;
}
