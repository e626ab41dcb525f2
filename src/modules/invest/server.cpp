/*
 * Sells the plan and the fund on the server and pays their awards. Investments holds each player's
 * record; a request is checked against it, may change it, and is answered by sending the plan or
 * the fund again, also when nothing changed. Entering, a new day and a recharge send both, after
 * followMerger has brought the fund in line with a merger. When one of the two functions opens,
 * begin sets the end of the sale, which they share.
 */
#include "config/InvestRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/InvestProtocol.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"
#include "server/Deeds.h"

namespace server {

constexpr int daysOnSale = 7;

struct Investments {
    std::int64_t saleEnd = 0;     // when the sale of the plan and the fund ends
    int boughtOn = 0;             // the server's day on which the plan was bought; 0: not bought
    // Bit 0 stands for day 1, so days 1 and 3 taken give 1 + 4 = 5.
    int taken = 0, vipTaken = 0;  // the plan's days with a taken award, one bit each
    bool hasFund = false;
    std::vector<int> levels, vipLevels;  // the fund's levels with a taken award
    bool isMerged = false;               // the fund uses the award levels of merged servers
    RECORD(saleEnd, boughtOn, taken, vipTaken, hasFund, levels, vipLevels, isMerged)

    void begin(Player& player) { saleEnd = player.game.dayStart(daysOnSale + 1) - 1; }
};

// The day of purchase counts as 1: bought on day 10, day 12 gives 3. Without a purchase the result
// is 0, so no award is due, as their days begin at 1.
static int dayNumberSince(Player& player, int boughtOn) { return boughtOn ? player.game.today() - boughtOn + 1 : 0; }

static void sendPlan(Player& player) {
    if (!isOpen(player, INVEST_PLAN)) return;
    const auto& mine = player.get<Investments>();
    player.send(SC_INVEST_DATA{.state = mine.boughtOn ? INVEST_STATE_2 : INVEST_STATE_1,
                               .awardBits = mine.taken,
                               .vipAwardBits = mine.vipTaken,
                               .days = dayNumberSince(player, mine.boughtOn),
                               .investOverTime = mine.saleEnd});
}

static void sendFund(Player& player) {
    if (!isOpen(player, RANKFUND)) return;
    const auto& mine = player.get<Investments>();
    auto levels = [](const std::vector<int>& taken) {
        std::vector<InvestLevel> levels;
        for (int level : taken) levels.push_back({level});
        return levels;
    };
    player.send(SC_INVEST2_DATA{.state = mine.hasFund ? INVEST_STATE_2 : INVEST_STATE_1,
                                .lvList = levels(mine.levels),
                                .vipList = levels(mine.vipLevels),
                                .overTime = mine.saleEnd});
}

// Before begin has run, saleEnd is 0 and nothing is on sale. The config row is checked here
// because payFor reads it with at.
static bool isOnSale(Player& player) {
    return conf::invest_data().find(1) && player.game.now() < player.get<Investments>().saleEnd;
}

static bool payFor(Player& player) { return player.pay(UPDATE_GOLD, conf::invest_data().at(1).gold); }

static void onCSInvest(Player& player, const CS_INVEST&) {
    int& boughtOn = player.get<Investments>().boughtOn;
    bool mayBuy = isOpen(player, INVEST_PLAN) && !boughtOn && isOnSale(player);
    if (mayBuy) {
        // The day is stored only if the payment went through. A second request then finds boughtOn
        // set and costs nothing.
        if (payFor(player)) boughtOn = player.game.today();
    }
    sendPlan(player);
}

static void onCSInvest2(Player& player, const CS_INVEST2&) {
    bool& hasFund = player.get<Investments>().hasFund;
    bool mayBuy = isOpen(player, RANKFUND) && !hasFund && isOnSale(player);
    if (mayBuy) hasFund = payFor(player);
    sendFund(player);
}

// A kind that is neither ordinary nor vip, as a request might carry, is for nobody.
static bool isForHim(Player& player, InvestAward kind) {
    return kind == InvestAward::ordinary || (kind == InvestAward::vip && player.data.vip >= vipLevelForAwards);
}

static Awards awardsIn(Player& player, const InvestAwardRow& row, InvestAward kind) {
    return awardsFor(player.data.sex, kind == InvestAward::vip ? row.vip_award : row.award);
}

// Sends the state again too, so that a client with an outdated view is corrected. sendPlan and
// sendFund stay silent while their function is closed.
static void refuse(Player& player) {
    sendPlan(player);
    sendFund(player);
    player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
}

static void onCSInvestAward(Player& player, const CS_INVEST_AWARD& request) {
    auto& mine = player.get<Investments>();
    auto* row = findIn(conf::invest_award_data().rows(), request.dayIndex, &InvestAwardRow::day);
    int& taken = request.awardKind == InvestAward::vip ? mine.vipTaken : mine.taken;
    bool isDue =
        row && row->day > 0 && row->day <= dayNumberSince(player, mine.boughtOn) && isForHim(player, request.awardKind);
    // isDue is tested first, because row may be null. Day 3 tests 1 << 2, which is 4, against the
    // taken bits.
    if (!isDue || taken & 1 << (row->day - 1)) return refuse(player);
    taken |= 1 << (row->day - 1);
    grant(player, awardsIn(player, *row, request.awardKind), BagSource::OTHER);
    sendPlan(player);
}

static std::vector<int>& takenOfFund(Player& player, InvestAward kind) {
    auto& mine = player.get<Investments>();
    return kind == InvestAward::vip ? mine.vipLevels : mine.levels;
}

// Goes by the stored isMerged, not by the server's present state: followMerger needs the old list
// to find what was earned before.
static bool isOwedByFund(Player& player, const InvestAwardRow& row, InvestAward kind) {
    const auto& mine = player.get<Investments>();
    return mine.hasFund && row.isOfFund(mine.isMerged) && row.lv <= player.data.level && isForHim(player, kind) &&
           !contains(takenOfFund(player, kind), row.lv);
}

static void onCSInvest2Award(Player& player, const CS_INVEST2_AWARD& request) {
    const InvestAwardRow* row = conf::invest_award_data().find(request.pid);
    if (!row || !isOwedByFund(player, *row, request.awardKind)) return refuse(player);
    // Recorded by level, not by row id, so rows of both lists with the same level pay only once.
    takenOfFund(player, request.awardKind).push_back(row->lv);
    grant(player, awardsIn(player, *row, request.awardKind), BagSource::OTHER);
    sendFund(player);
}

// Merged servers have other award levels. Awards that were earned before are mailed.
static void followMerger(Player& player) {
    constexpr int textMail = 50171001, textMailBody = 50171002;
    bool& isMerged = player.get<Investments>().isMerged;
    // Equal means that the record already follows the server, so this can run at each entry and
    // still pays once.
    if (isMerged == (mergeDay(player.game) > 0)) return;
    Awards owed;
    for (const InvestAwardRow& row : conf::invest_award_data().rows()) {
        for (InvestAward kind : {InvestAward::ordinary, InvestAward::vip}) {
            if (!isOwedByFund(player, row, kind)) continue;
            // Without this, the new list could pay a level again that is mailed here.
            takenOfFund(player, kind).push_back(row.lv);
            std::ranges::copy(awardsIn(player, row, kind), std::back_inserter(owed));
        }
    }
    // Flipped after the loop, since isOwedByFund picks the rows by this very field.
    isMerged = !isMerged;
    mailWhatIsLeft(player, textMail, textMailBody, owed);
}

// followMerger comes first, so that the fund is sent with the levels it has just marked.
static void sendInvestments(Player& player) {
    followMerger(player);
    sendPlan(player);
    sendFund(player);
}

static const Feature invest("invest", [](Game& game) {
    game.onEnter(sendInvestments);
    game.onNewDay(sendInvestments);
    game.onDeed([](Player& player, const Deed& deed) {
        if (deed.what == Did::recharge) sendInvestments(player);
        if (deed.what == Did::open && (deed.target == INVEST_PLAN || deed.target == RANKFUND)) {
            player.get<Investments>().begin(player);  // the sale starts when the function opens, not at the first login
            sendInvestments(player);
        }
    });
    game.on(onCSInvest);
    game.on(onCSInvest2);
    game.on(onCSInvestAward);
    game.on(onCSInvest2Award);
});

}
