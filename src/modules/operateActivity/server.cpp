/*
 * Runs the weekly activities on the server and sells the daily bargains. The table rows say which
 * activities exist, and the command "operate" can override their status. At login and on a new day
 * the player gets the configuration of all rows, then each kind's registered function sends its
 * data. Spending, sign-ins and exchanges share one Operated record per player, which must be
 * reached through operatedOf, because that is where a new week resets it and mails what was
 * earned. Bargains have no row in the table and keep their own counts.
 */
#include "config/OperateActivityRow.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/item/NeededServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "protocol/OperateActivityProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"
#include "server/Deeds.h"

namespace server {

static constexpr int daysOfActivity = 7;
static constexpr std::int64_t secondsOfHour = 3600;

// ---- the configuration

struct OperatedStatuses {
    std::map<int, ACTIVITY_STATUS> list;  // only the activities that a command has opened or closed
    RECORD(list)
};

// Holds function pointers, which mean nothing after a restart, so it is unsaved and filled again
// when the features are set up.
struct OperatedTellers {
    std::map<ACTIVITY_TYPE, void (*)(Player&, int)> list;
};

// Days since the opening. Unlike the date, they never go back, so no week begins twice.
static int daysPassed(Game& game) { return game.today() - 1 - daysBeforeOpening(game); }
// From 1 to 7: with 9 days passed, 9 % 7 + 1 = 3.
static int dayOfWeek(Game& game) { return daysPassed(game) % daysOfActivity + 1; }
// dayStart counts from today, so on day 3 this is the start of the day two days ago.
std::int64_t operatedStart(Game& game) { return game.dayStart(1 - dayOfWeek(game)); }
int operatedWeek(Game& game) {
    // Rounded up to whole weeks. With 10 days before the opening, (10 + 6) / 7 = 2 weeks come
    // before, and the opening day is in week 3. The result is at least 1, so it differs from the 0
    // of a fresh Operated.
    int weeksBefore = (daysBeforeOpening(game) + daysOfActivity - 1) / daysOfActivity;
    return weeksBefore + daysPassed(game) / daysOfActivity + 1;
}
// The midnight after day 7: on day 3 that is 1 - 3 + 7 = 5 days ahead.
std::int64_t operatedEnd(Game& game) { return game.dayStart(1 - dayOfWeek(game) + daysOfActivity); }

static ACTIVITY_STATUS statusOf(Game& game, int activity) {
    // A row that no command has touched is open.
    return valueIn(game.world<OperatedStatuses>().list, activity, ACTIVITY_STATUS_OPEN);
}

int operatedId(Game& game, ACTIVITY_TYPE kind) {
    for (const OperateActivityRow& row : conf::operate_activity().rows()) {
        // If several rows of a kind are open, the first in the table counts, and the requests of
        // players are accepted for that one alone.
        if (row.activity_type == kind && statusOf(game, row.id) == ACTIVITY_STATUS_OPEN) return row.id;
    }
    return 0;
}

void onOperated(Game& game, ACTIVITY_TYPE kind, void (*tell)(Player&, int)) {
    // There is one function per kind: a second call for the same kind replaces the first.
    game.unsaved<OperatedTellers>().list[kind] = tell;
}

static ActivityCnfEntry entryOf(Game& game, const OperateActivityRow& row) {
    // The values follow the order of ActivityDesc's fields. The client reads the JSON by the names
    // of those fields, so a value in the wrong place would appear under another name.
    ActivityDesc desc{row.ui_template,      row.view_desc,        row.view_desc1,
                      row.view_desc2,       row.view_desc4,       row.main_back_image,
                      row.main_back_image1, row.main_back_image2, row.recharge_button_show};
    return {row.id,
            row.activity_type,
            statusOf(game, row.id),
            row.name,
            operatedEnd(game),
            operatedEnd(game),
            toJson(encoded(desc))};
}

// The end of an activity is sent in both packets: some of the client's features handle one, some the other.
static void tell(Player& player, const std::vector<const OperateActivityRow*>& rows) {
    SC_ADMIN_ACTIVITY_CNF cnf;
    for (const OperateActivityRow* row : rows) cnf.activity_cnf.push_back(entryOf(player.game, *row));
    player.send(cnf);
    const auto& tellers = player.game.unsaved<OperatedTellers>().list;
    // The data follows the configuration. A kind without a function gets its configuration alone,
    // and an activity that hasn't begun or is over still gets its data unless it is closed.
    for (const ActivityCnfEntry& entry : cnf.activity_cnf) {
        auto* teller = findIn(tellers, entry.activity_type);
        if (entry.status != ACTIVITY_STATUS_CLOSE && teller) (*teller)(player, entry.id);
        if (entry.status != ACTIVITY_STATUS_OPEN) player.send(SC_ADMIN_ACTIVITY_STATUS_UPDATE{entry.id, entry.status});
    }
}

static void tellOperated(Player& player) {
    std::vector<const OperateActivityRow*> rows;
    for (const OperateActivityRow& row : conf::operate_activity().rows()) rows.push_back(&row);
    tell(player, rows);
}

static void changeStatus(Player& player, const CommandArgs& words) {
    const OperateActivityRow& row = conf::operate_activity().at(words.whole(0));
    auto status = ACTIVITY_STATUS(words.whole(1));
    // Stored before tell(), which reads the status back through statusOf.
    player.game.world<OperatedStatuses>().list[row.id] = status;
    tell(player, {&row});
    // tell() sends this packet for statuses other than OPEN; here it also announces an opening.
    player.send(SC_ADMIN_ACTIVITY_STATUS_UPDATE{row.id, status});
}

// ---- what a player has done in the activities

struct Operated {
    // The week to which all other fields belong; 0 until the first use.
    int week = 0;
    std::int64_t spent = 0;
    // Ids of rows in operate_tier and in operate_sign_in. signedDays also holds the place of the
    // bonus once that is taken.
    std::vector<int> tiers, signedDays;  // awards taken
    std::map<int, int> exchanges;        // exchanges made, by row
    RECORD(week, spent, tiers, signedDays, exchanges)
};

static RewardState stateOf(const Operated& mine, const OperateTierRow& tier) {
    // Tested first, because the gold spent stays above the tier after its award is taken. With 350
    // spent, an untaken tier of 300 is ready and one of 400 is not.
    if (contains(mine.tiers, tier.id)) return REWARD_STATE_GOT;
    return mine.spent >= tier.gold ? REWARD_STATE_GET : REWARD_STATE_NO;
}

// The last award of the sign-in is for signing in on all days before it.
static int bonusPlace() { return int(conf::operate_sign_in().rows().size()); }
static int daysSigned(const Operated& mine) {
    // The bonus is left out of the count, so taking it doesn't look like an eighth day.
    return int(std::ranges::count_if(mine.signedDays, [](int place) { return place < bonusPlace(); }));
}
static bool isBonusLeft(const Operated& mine) {
    // With eight rows this asks for seven signed days and no 8 among them.
    return daysSigned(mine) == bonusPlace() - 1 && !contains(mine.signedDays, bonusPlace());
}

// Awards that were earned and not claimed are mailed when the week is over.
static void mailWhatIsLeft(Player& player, const Operated& mine) {
    constexpr int textMail = 50148002, textSignInMail = 132661, textMailBody = 50148003;
    Awards left;
    for (const OperateTierRow& tier : conf::operate_tier().rows()) {
        // The awards of all unclaimed tiers go into one mail, and the bonus gets its own below.
        // Days without a sign-in are lost, since they were not earned.
        if (stateOf(mine, tier) == REWARD_STATE_GET) left.insert(left.end(), tier.award.begin(), tier.award.end());
    }
    mailWhatIsLeft(player, textMail, textMailBody, left);
    if (isBonusLeft(mine))
        mailWhatIsLeft(player, textSignInMail, textMailBody, conf::operate_sign_in().at(bonusPlace()).award);
}

// Gives the player's record for the current week. The change of week happens here, at the first
// use in the new week, and not at midnight itself. A fresh record has week 0 and takes the same
// path with nothing spent or signed.
static Operated& operatedOf(Player& player) {
    Operated& mine = player.get<Operated>();
    int week = operatedWeek(player.game);
    if (mine.week == week) return mine;
    // The old record is moved out and the new week is in place before the mails are written, so a
    // further call from there would find the current week and mail nothing twice.
    Operated last = std::exchange(mine, {.week = week});
    mailWhatIsLeft(player, last);
    return mine;
}

// ---- awards for gold spent

static void tellTiers(Player& player, int activity) {
    const Operated& mine = operatedOf(player);
    SC_ADMIN_ACTIVITY_2 packet{activity, mine.spent};
    for (const OperateTierRow& tier : conf::operate_tier().rows()) {
        packet.awardList.push_back({tier.id, stateOf(mine, tier), tier.gold, tier.award});
    }
    player.send(packet);
}

static void countSpentGold(Player& player, std::int64_t gold) {
    int activity = operatedId(player.game, ACTIVITY_TYPE::ACC_CONSUME);
    // Gold spent while the activity isn't open doesn't count towards its awards, even if it opens
    // later in the week.
    if (activity == 0) return;
    Operated& mine = operatedOf(player);
    SC_UPDATE_AWARD_STATUS reached{activity};
    std::int64_t before = std::exchange(mine.spent, mine.spent + gold);
    for (const OperateTierRow& tier : conf::operate_tier().rows()) {
        // Picks the tiers that this spending has crossed. Going from 250 to 350 reports a tier of
        // 300, but not one of 200, which was reported earlier, or one of 400.
        if (before < tier.gold && mine.spent >= tier.gold) reached.list.push_back({tier.id, stateOf(mine, tier)});
    }
    player.send(SC_UPDATE_ACTIVITY_2_GOLD{activity, mine.spent});
    if (!reached.list.empty()) player.send(reached);
}

static void onCSGetAward(Player& player, const CS_GET_AWARD& request) {
    const OperateTierRow* tier = conf::operate_tier().find(request.awardId);
    // operatedId gives 0 if none is open, so a request with activity 0 would match without the
    // first test.
    bool isOn = request.activityId != 0 && request.activityId == operatedId(player.game, ACTIVITY_TYPE::ACC_CONSUME);
    if (!isOn || !tier) return;
    // An award that is taken or not yet earned is answered with the full list, which brings the
    // client's page up to date.
    if (stateOf(operatedOf(player), *tier) != REWARD_STATE_GET) return tellTiers(player, request.activityId);
    // Noted before the grant, so the same request sent again finds the tier taken.
    operatedOf(player).tiers.push_back(tier->id);
    grant(player, tier->award, BagSource::OTHER);
    player.send(SC_GET_AWARD{request.activityId, request.awardId});
}

// ---- double rewards

static std::int64_t hourOfWeek(Game& game, int day, int hour) {
    // Day and hour are those of the current week. On day 3, a row for day 5 at 12 gives an offset
    // of 2 days and 43200 seconds; for a day that has passed the offset is negative.
    return Time::onDay({game.now()}, hour * secondsOfHour, day - dayOfWeek(game)).seconds;
}
static std::int64_t startOf(Game& game, const OperateDoubleRow& row) {
    return hourOfWeek(game, row.day, row.start_hour);
}
static std::int64_t endOf(Game& game, const OperateDoubleRow& row) { return hourOfWeek(game, row.day, row.end_hour); }

static std::vector<DoubledArea> doubledAreas(Game& game) {
    std::vector<DoubledArea> areas;
    if (operatedId(game, ACTIVITY_TYPE::DOUBLE) == 0) return areas;
    for (const OperateDoubleRow& row : conf::operate_double().rows()) {
        // The start belongs to the period and the end doesn't, so of two periods that meet at an
        // hour, just the later one applies at that hour.
        if (startOf(game, row) <= game.now() && game.now() < endOf(game, row)) areas.push_back({row.area});
    }
    return areas;
}

bool isDoubled(Game& game, AreaDefine area) { return contains(doubledAreas(game), area, &DoubledArea::area_index); }

static void tellDoubled(Player& player, int activity) {
    Game& game = player.game;
    SC_DOUBLE_ACTIVITY_CFG schedule{activity};
    for (const OperateDoubleRow& row : conf::operate_double().rows()) {
        // The times are those of this week, which is why the schedule has to be sent again when a
        // new week begins.
        schedule.list.push_back({row.id, row.area, row.desc, row.title, startOf(game, row), endOf(game, row)});
    }
    player.send(schedule);
    player.send(SC_DOUBLE_ACTIVITY_UPDATE{activity, doubledAreas(game)});
}

// The areas in the last broadcast, in table order. It starts empty, so periods already running are
// announced at the first check after a start.
struct ToldDoubled {
    std::vector<AreaDefine> areas;
};

static void watchDoubled(Game& game) {
    ToldDoubled& sent = game.unsaved<ToldDoubled>();
    std::vector<DoubledArea> now = doubledAreas(game);
    // Both lists come from the table in the same order, so comparing them in order is enough.
    // Without this return, all players would get a packet at each check.
    if (std::ranges::equal(now, sent.areas, {}, &DoubledArea::area_index)) return;
    sent.areas.clear();
    for (const DoubledArea& doubled : now) sent.areas.push_back(doubled.area_index);
    int activity = operatedId(game, ACTIVITY_TYPE::DOUBLE);
    for (Player* player : game.online()) player->send(SC_DOUBLE_ACTIVITY_UPDATE{activity, now});
}

// ---- the sign-in

static void tellSignIn(Player& player, int activity) {
    const Operated& mine = operatedOf(player);
    SC_SIGN_IN_ACTIVITY_CFG packet{
        .activityId = activity, .sign_in_day = daysSigned(mine), .today_id = dayOfWeek(player.game)};
    for (const OperateSignInRow& day : conf::operate_sign_in().rows()) {
        bool isTaken = contains(mine.signedDays, day.id);
        // A day that isn't taken is sent as ready, even if it is in the future or was missed. The
        // client combines this with today_id and sign_in_day to find what can really be taken.
        packet.list.push_back({day.id, isTaken ? SIGN_IN_ACTIVITY_REWARD_GOT : SIGN_IN_ACTIVITY_REWARD_GET, day.award});
    }
    player.send(packet);
}

static void onCSSignInGetReward(Player& player, const CS_SIGN_IN_GET_REWARD& request) {
    Operated& mine = operatedOf(player);
    bool isOn =
        request.activityId != 0 && request.activityId == operatedId(player.game, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD);
    // A missed day can't be made up: just today's place is due, or the bonus after all seven days.
    bool isDue = request.place == dayOfWeek(player.game) || (request.place == bonusPlace() && isBonusLeft(mine));
    if (!isOn || !isDue || contains(mine.signedDays, request.place)) {
        player.send(SC_SIGN_IN_GET_REWARD{.result = Refused::yes, .activityId = request.activityId});
        if (isOn) tellSignIn(player, request.activityId);  // the client's page is outdated
        return;
    }
    // Noted before the grant and before tellSignIn, which counts the signed days from this list.
    mine.signedDays.push_back(request.place);
    grant(player, conf::operate_sign_in().at(request.place).award, BagSource::OTHER);
    player.send(SC_SIGN_IN_GET_REWARD{
        .activityId = request.activityId, .place = request.place, .state = SIGN_IN_ACTIVITY_REWARD_GOT});
    // The reply carries the state of one place; the full packet also brings the new number of
    // signed days, on which the bonus depends.
    tellSignIn(player, request.activityId);
}

// ---- drops, and their exchange

static constexpr int songs[] = {7529001, 7529002, 7529003};
// Both the announcement and the drops use this list, so the client shows the areas where songs
// really drop.
static constexpr AreaDefine songAreas[] = {AreaDefine::DUP_STORY, AreaDefine::DUP_STEP};

static void tellDrops(Player& player, int activity) {
    SC_ADMIN_ACTIVITY_5 packet{.activityId = activity, .areas = {std::begin(songAreas), std::end(songAreas)}};
    for (int song : songs) packet.dropItems.push_back({song});
    player.send(packet);
}

static void dropSongs(Player& player, DupType kind, std::int64_t runs) {
    constexpr std::int64_t maxAtOnce = 20;
    constexpr int textGained = 71027;
    bool isOn = operatedId(player.game, ACTIVITY_TYPE::SPECIAL_DROP) != 0;
    if (!isOn || !contains(songAreas, DupDefine::doubleAreaOf(kind))) return;
    Awards found;
    // Each run gives one kind of song. A sweep of 50 runs counts as 20.
    for (std::int64_t run = 0; run < std::min(runs, maxAtOnce); ++run) {
        found.push_back({player.game.dice.pick(songs), player.game.dice.between(1, 2)});
    }
    // Leaves at most one entry for each of the three songs, so the player reads at most three
    // messages, however many runs there were.
    found = mergeSame(found);
    grant(player, found, BagSource::DROP, {player.data.mapId, player.data.x, player.data.y});
    // after a sweep, a window covers the drops
    for (const Award& song : found)
        player.tell(textGained, {conf::item_data().at(song.itemTId).name, std::to_string(song.cnt)});
}

static int exchangesLeft(const Operated& mine, const OperateExchangeRow& row) {
    // Stays at 0 if the table's limit is lowered below what the player has already exchanged.
    return std::max(0, row.times - valueIn(mine.exchanges, row.id));
}

static void tellExchanges(Player& player, int activity) {
    SC_ADMIN_ACTIVITY_6 packet{activity};
    for (const OperateExchangeRow& row : conf::operate_exchange().rows()) {
        packet.itemGroup.push_back({row.source, {row.target, row.cnt}, exchangesLeft(operatedOf(player), row)});
    }
    player.send(packet);
}

static void onCSExchangeActivity6(Player& player, const CS_EXCHANGE_ACTIVITY_6& request) {
    // The request names the item and not the row, so an item should be the target of one row.
    auto* row = findIn(conf::operate_exchange().rows(), request.targetItemTId, &OperateExchangeRow::target);
    bool isOn =
        request.activityId != 0 && request.activityId == operatedId(player.game, ACTIVITY_TYPE::SPECIAL_CONVERT);
    if (!isOn || !row) return;
    Operated& mine = operatedOf(player);
    // The need is checked before anything is taken, so a player who has enough of the item keeps
    // the payment.
    if (stillNeeded(player, row->target) == 0) player.sayError(Item::textHasIt);
    else if (exchangesLeft(mine, *row) > 0) {
        // An exchange is counted and granted once the payment has been taken; if that fails, the
        // count stays as it was.
        if (takeItems(player, row->source)) {
            ++mine.exchanges[row->id];
            grant(player, {{row->target, row->cnt}}, BagSource::OTHER);
        }
    }
    // Sent after a refusal too, so the client's number of remaining exchanges is correct in either
    // case.
    player.send(SC_EXCHANGE_ACTIVITY_6{request.activityId, {{row->target, exchangesLeft(mine, *row)}}});
}

// ---- bargains

static constexpr int firstDayOfBargains = 8;

// The limits hold for a day: newDay empties the counts, and all goods can be bought again.
struct RushBuys {
    int day = 0;
    std::map<int, int> bought;
    RECORD(day, bought)
    void newDay() { bought.clear(); }
};

static std::int64_t expiryOf(const Game& game, const RushGoodsRow& row) {
    // The value `tonight` in the table stands for the coming midnight and is turned into a real
    // time here. Other values are passed on as they are.
    return row.item_time == row.tonight ? game.dayStart(1) : row.item_time;
}

static void tellBargains(Player& player) {
    // Nothing is sent before that day, so the client has no goods to show.
    if (player.game.openDay() < firstDayOfBargains) return;
    SC_RUSH_GOODS_LIST goods;
    for (const RushGoodsRow& row : conf::rush_goods_data().rows()) {
        goods.list.push_back({.id = row.id,
                              .item_id = row.item_id,
                              .min_num = row.min_num,
                              .show_price = row.show_price,
                              .price = row.price,
                              .limit_num = row.limit_num,
                              .item_time = expiryOf(player.game, row)});
    }
    player.send(goods);
    SC_RUSH_GOODS_INFO bought;
    for (auto [id, count] : player.get<RushBuys>().bought) bought.list.push_back({id, count});
    player.send(bought);
}

static void onCSRushGoodsList(Player& player, const CS_RUSH_GOODS_LIST&) { tellBargains(player); }

static void onCSRushGoods(Player& player, const CS_RUSH_GOODS& request) {
    const RushGoodsRow* row = conf::rush_goods_data().find(request.id);
    bool isOn = row && player.game.openDay() >= firstDayOfBargains;
    // The row may be null, so isOn has to be tested before the limit is read. The full lists are
    // the answer to an unknown good, a sold-out one and a request that comes too early.
    if (!isOn || player.get<RushBuys>().bought[request.id] >= row->limit_num) return tellBargains(player);
    // The price is for min_num items together. Payment comes before the count, so a player with
    // too little gold doesn't use up the limit.
    if (!player.pay(UPDATE_GOLD, row->price)) return player.sayError(texts::tooLittleGold);
    int count = ++player.get<RushBuys>().bought[request.id];
    grant(player, {{.itemTId = row->item_id, .cnt = row->min_num, .validTime = expiryOf(player.game, *row)}},
          BagSource::SHOP_BUY);
    player.send(SC_RUSH_GOODS{request.id, count});
}

// The meaning of target and amount depends on the deed: a currency and a sum for spending, a kind
// of dungeon and a number of runs for passing one.
static void onDeed(Player& player, const Deed& deed) {
    if (deed.what == Did::spend && deed.target == UPDATE_GOLD) countSpentGold(player, deed.amount);
    if (deed.what == Did::passDupKind) dropSongs(player, DupType(deed.target), deed.amount);
}

static const Feature operateActivity("operateActivity", [](Game& game) {
    onOperated(game, ACTIVITY_TYPE::ACC_CONSUME, tellTiers);
    onOperated(game, ACTIVITY_TYPE::DOUBLE, tellDoubled);
    onOperated(game, ACTIVITY_TYPE::SPECIAL_LOGIN_AWARD, tellSignIn);
    onOperated(game, ACTIVITY_TYPE::SPECIAL_DROP, tellDrops);
    onOperated(game, ACTIVITY_TYPE::SPECIAL_CONVERT, tellExchanges);
    game.on(onCSGetAward);
    game.on(onCSSignInGetReward);
    game.on(onCSExchangeActivity6);
    game.on(onCSRushGoodsList);
    game.on(onCSRushGoods);
    // Both happen on a new day as well as at login, because the day of the sign-in, the end of the
    // week and the expiry of the bargains change at midnight.
    for (auto hook : {&Game::onEnter, &Game::onNewDay}) {
        (game.*hook)(tellOperated);
        (game.*hook)(tellBargains);
    }
    game.onDeed(onDeed);
    game.onClock(1, watchDoubled);
    game.addCommand("operate", changeStatus);
});

}
