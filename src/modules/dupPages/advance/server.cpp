// The advance dungeons. The first win in each is free; each later one takes one of the daily attempts, which all of
// them share. A win earns up to three stars, and a card.

#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "modules/dup/DupDefine.h"
#include "modules/dup/DupServer.h"
#include "server/Deeds.h"

namespace server {

constexpr int maxStars = 3, textNothingToSweep = 10348;

// The best result in each dungeon. A dungeon that was never won has no entry and counts as 0
// stars, which the rest of the code reads as "the first win is still to come".
struct AdvanceStars {
    struct Best {
        int dupId = 0, stars = 0;
        RECORD(dupId, stars)
    };
    std::vector<Best> best;
    RECORD(best)

    int of(int dupId) const {
        auto* found = findIn(best, dupId, &Best::dupId);
        return found ? found->stars : 0;
    }
    // Keeps the maximum and at most one entry for each dungeon. After 2 stars, a run with 3
    // replaces the entry and a run with 1 changes nothing; 0 is never stored.
    void raise(int dupId, int stars) {
        if (stars <= of(dupId)) return;
        std::erase_if(best, [&](const Best& one) { return one.dupId == dupId; });
        best.push_back({dupId, stars});
    }
};

static int starsOf(Player& player, const DupRow& row) { return player.get<AdvanceStars>().of(row.id); }
static bool isListed(const DupRow& row) { return isAdvanceKind(row.type) && row.level_step != 0; }

// ---- attempts

static Attempts advanceAttempts() {
    // Holds only the function id and the number of free attempts. The used and bought counts are
    // looked up by player, so building it anew for each request loses nothing.
    return {.function = int(DupDefine::AdvanceDupOpen), .free = conf::systemParam(DupDefine::paramAdvanceAttempts)};
}

static int maxPurchases(Player& player) {
    const VipRow* vip = conf::vip_data().find(player.data.vip);
    return vip ? vip->jinjie_num : conf::systemParam(DupDefine::paramAdvancePurchases);
}

// Limited by the price table too, so that a count of purchases below this limit is always a valid
// index into ResetAdvanceCost. If VIP allows 5 and the table has 3 prices, the result is 3.
static int maxResets(Player& player) { return std::min(maxPurchases(player), int(DupDefine::ResetAdvanceCost.size())); }

static bool canSweep(Player& player, const DupRow& row) {
    return isListed(row) && starsOf(player, row) == maxStars && advanceAttempts().left(player) > 0;
}

static void sendAdvanceInfo(Player& player) {
    const Attempts attempts = advanceAttempts();
    SC_DUP_ADVANCE_INFO info{.times = attempts.left(player), .resetTimes = attempts.bought(player)};
    for (const DupRow& row : conf::duplicate().rows()) {
        if (!isListed(row)) continue;
        // The shared count is not shown on a dungeon that was never won: it reports 0 of 1, so the
        // client offers a fight even with no attempts left. For the others, 2 used and 1 left give
        // maxNum 3 and num 2. With none left both numbers are equal, and the client goes on to the
        // reset.
        int stars = starsOf(player, row), used = stars == 0 ? 0 : attempts.used(player);
        info.list.push_back({.dupId = row.id,
                             .starLevel = stars,
                             .sweep = canSweep(player, row),
                             .name = row.name,
                             .maxNum = stars == 0 ? 1 : used + info.times,
                             .num = used,
                             .remainNum = std::max(0, maxResets(player) - info.resetTimes),
                             .resetTime = info.resetTimes});
    }
    player.send(info);
}

static void onCSDupAdvanceInfo(Player& player, const CS_DUP_ADVANCE_INFO&) { sendAdvanceInfo(player); }

static void onCSDupAdvanceBuyCount(Player& player, const CS_DUP_ADVANCE_BUY_COUNT&) {
    const Attempts attempts = advanceAttempts();
    // Price rows are numbered from 1 by purchase, so after 2 purchases row 3 is looked up. Without
    // such a row nothing is bought, but the reply with the current counts still goes out.
    const AdvancePriceRow* price = conf::jinjie_num_config().find(attempts.bought(player) + 1);
    if (price) attempts.buy(player, maxPurchases(player), price->gold);
    player.send(SC_DUP_ADVANCE_BUY_COUNT{attempts.left(player), attempts.bought(player)});
}

static void onCSDupAdvanceReset(Player& player, const CS_DUP_ADVANCE_RESET&) {
    const Attempts attempts = advanceAttempts();
    int bought = attempts.bought(player);
    // A reset is sold only when no attempt is left. The second condition also keeps the index into
    // the price table in range. Refused or not, the client gets the current state back.
    if (attempts.left(player) == 0 && bought < maxResets(player)) {
        attempts.buy(player, maxResets(player), DupDefine::ResetAdvanceCost[std::size_t(bought)]);
    }
    sendAdvanceInfo(player);
}

// ---- cards

// The dungeon's drops. With three stars, the last ones are replaced by its finest items.
static Awards cardsOf(Game& game, const DupRow& row, int stars) {
    Awards cards = awardsOf(game, row.drop_award);
    require(!cards.empty(), "an advance dungeon without cards");
    // Replaces from the end, as far as the shorter list reaches. With 5 cards and 2 finest items,
    // the first item goes to index 4 and the second to index 3. With fewer stars the loop does not
    // run.
    for (std::size_t i = 0; stars == maxStars && i < std::min(cards.size(), row.star3_show.size()); ++i) {
        cards[cards.size() - 1 - i] = {row.star3_show[i]};
    }
    return cards;
}

static void onCSDupSweep(Player& player, const CS_DUP_SWEEP& request) {
    const DupRow* row = conf::duplicate().find(request.dupId);
    if (!maySweepOrSay(player)) return;
    // The row is tested first, as canSweep needs a real one. It also makes sure of an attempt to
    // use and of three stars, which is why the cards below are drawn with maxStars.
    if (!row || !canSweep(player, *row)) return player.sayError(textNothingToSweep);
    advanceAttempts().use(player);
    Awards awards = awardsWithBonus(player.game, *row, row->pass_award), cards = cardsOf(player.game, *row, maxStars);
    awards.push_back(player.game.dice.pick(cards));
    settleSweep(player, row->type, {{.awardItem = awards, .dupId = row->id}});
    sendAdvanceInfo(player);
}

struct AdvanceRun : DupRun {
    using DupRun::DupRun;
    // The time for the second star runs from the creation of the run, not from onStart.
    std::int64_t beganAt = game.now();

    // The first star is certain, so each win records at least 1 and the dungeon counts as won.
    // Time is scaled by 1000 to match pass_time: with 90000, a win 90 after the start still earns
    // the star and 91 does not. pass_hp is a fraction: at 0.5, 500 of 1000 life is enough, and the
    // client is told 50.
    std::vector<DupStar> stars() const {
        bool isInTime = (game.now() - beganAt) * 1000 <= row.pass_time;
        bool hasLife = double(hero.data.hp) >= double(hero.data.maxHp) * row.pass_hp;
        return {{.typeIndex = 0, .star = 1}, {1, isInTime, row.pass_time}, {2, hasLife, int(row.pass_hp * 100)}};
    }
    void onStart() override {
        DupRun::onStart();
        every(1, [this] { tellAll(SC_DUP_ADVANCE_STAR_INFO{row.id, stars()}); });
    }
    void tellTrace(Player& one) override {
        one.send(SC_DUP_ADVANCE_TRACE{{endTime}, goals()});
        one.send(SC_DUP_ADVANCE_STAR_INFO{row.id, stars()});
    }
    void onWin(Player& one) override {
        std::vector<DupStar> summary = stars();
        int earned = int(std::ranges::count(summary, 1, &DupStar::star));
        // Must be read before raise() stores the new stars. Otherwise a first win would use an
        // attempt and pay the ordinary award.
        bool isFirst = starsOf(one, row) == 0;
        if (!isFirst) use(advanceAttempts(), one);
        one.get<AdvanceStars>().raise(row.id, earned);

        // The card is drawn once, and the same one is paid out and shown, together with the full
        // set it came from.
        Awards cards = cardsOf(game, row, earned), drawn{game.dice.pick(cards)};
        DupAwardGroup pass{prizes(isFirst ? row.first_award : row.pass_award)};
        if (isFirst) pass.awardType = DupAwardType::firstPass;
        settle(one, {pass, {drawn, DupAwardType::extra}});
        one.send(SC_DUP_FLOP{.dupId = row.id, .awardList = drawn, .dupSummary = summary, .cardAwardList = cards});
    }
};

// Every easier listed dungeon of the same kind must have been won: level_step 3 needs both 1 and
// 2. Attempts are only checked here and used on the win; a dungeon never won can be entered
// without any.
static DupApplyResult refuseAdvance(Player& player, const DupRow& row) {
    for (const DupRow& other : conf::duplicate().rows()) {
        bool isEasier = isListed(other) && other.type == row.type && other.level_step < row.level_step;
        if (isEasier && starsOf(player, other) == 0) return DupApplyResult::notOpen;
    }
    bool lacksAttempt = starsOf(player, row) != 0 && advanceAttempts().left(player) == 0;
    return lacksAttempt ? DupApplyResult::noAttemptLeft : DupApplyResult::ok;
}

// A character that starts at a higher level has passed the dungeons far below it, with more stars the lower they are.
static void prepareAdvance(Player& player, int level) {
    for (const DupRow& row : conf::duplicate().rows()) {
        // Whole division: 30 levels above enter_lev give 2 stars, 36 or more give 3, and fewer
        // than 12 give 0. A level below enter_lev gives 0 or less, which the next line skips.
        int stars = std::min((level - row.enter_lev) / 12, maxStars);
        if (!isListed(row) || stars <= 0) continue;
        player.get<AdvanceStars>().raise(row.id, stars);
        markPassed(player, row.id);
    }
}

static const Feature advanceDungeons("dupAdvance", [](Game& game) {
    using enum DupType;
    // All seven kinds share one run class and one entry check; refuseAdvance tells them apart by
    // row.type.
    addDupKind<AdvanceRun>(
        game,
        {ADVANCEzhanji, ADVANCExianyu, ADVANCElingwu, ADVANCEshenbing, ADVANCEfaqi, ADVANCElingchong, ADVANCElingqi},
        refuseAdvance);
    game.on(onCSDupAdvanceInfo);
    game.on(onCSDupAdvanceBuyCount);
    game.on(onCSDupAdvanceReset);
    game.on(onCSDupSweep);
    game.onStartAtLevel(prepareAdvance);
});

}
