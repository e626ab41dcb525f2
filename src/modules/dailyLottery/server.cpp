// The daily lottery. Five draws a day are free; each 1000 gold that are recharged add ten more.

#include "config/DailyLotteryRow.h"
#include "modules/friend/FriendServer.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/DailyLotteryProtocol.h"
#include "protocol/OperateActivityProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

// Sent to the client as the number of draws left, so a fresh record starts with five.
static constexpr int freePerDay = 5;
static constexpr std::int64_t goldForDraws = 1000;

// A player's draws. `paid` never exceeds `left`, and the difference is what remains of the free
// draws. With 13 left, 10 of them paid, a new day gives max(13, 10 + 5) = 15: free draws are
// filled up to five and do not pile up.
struct LotteryRecord {
    int day = 0;
    int left = freePerDay, made = 0;
    std::int64_t recharged = 0;  // gold that counts towards the next paid draws
    int paid = 0;  // how many of `left` were paid for. Free draws are used first, and are renewed each day
    RECORD(day, left, made, recharged, paid)
    void newDay() { left = std::max(left, paid + freePerDay); }
};
struct LotteryWorld {
    std::vector<LotteryLog> logs;  // the latest first
    RECORD(logs)
};
struct LotteryView {
    bool isOpen = false;  // the lottery's window is open, so new winners are sent to it
};
struct LotteryClock {
    double wait = 0;  // seconds until a bot wins
};

// Gives 0 if no lottery is running, which the callers that change a record check for.
static int runningLottery(Player& player) { return operatedId(player.game, ACTIVITY_TYPE::DAILYLOTTERY); }

static void tellTimes(Player& player, int activity) {
    const LotteryRecord& mine = player.get<LotteryRecord>();
    player.send(SC_DAILY_LOTTERY_TIMES_INFO{
        .activityId = activity, .gold = mine.recharged, .times = mine.left, .lotteryTimes = mine.made});
}

static void tellPanel(Player& player, int activity) {
    constexpr int type = 1;
    const LotteryRecord& mine = player.get<LotteryRecord>();
    // The gold still missing for the next ten draws: after 300 it is 700. onDeed() keeps the
    // remainder below 1000, so this stays above 0, which the client needs to show its hint.
    player.send(SC_DAILY_LOTTERY_PANEL{.activityId = activity,
                                       .lotteryType = type,
                                       .changeGold = goldForDraws - mine.recharged,
                                       .log = player.game.world<LotteryWorld>().logs});
}

static void tellLottery(Player& player, int activity) {
    SC_DAILY_LOTTERY_AWARD_CFG cfg{activity};
    for (const DailyLotteryRow& row : conf::daily_lottery().rows()) cfg.awards.push_back({row.item_id, row.num});
    // The client counts no draws before it has the prizes, so these go first, and the times after
    // them make it show the right number.
    player.send(cfg);
    tellTimes(player, activity);
}

// Picks a row with a chance in proportion to its weight. With weights 50, 30 and 20, a throw of 85
// goes to 35, 5 and then -15, so the third row is drawn; a throw of 50 reaches 0 at the first. The
// table must have at least one row.
static const DailyLotteryRow& drawOne(Game& game) {
    const auto& rows = conf::daily_lottery().rows();
    int sum = 0;
    for (const DailyLotteryRow& row : rows) sum += row.weight;
    int thrown = game.dice.between(1, sum);
    for (const DailyLotteryRow& row : rows) {
        thrown -= row.weight;
        if (thrown <= 0) return row;
    }
    return rows.back();
}

static void note(Game& game, const std::vector<LotteryLog>& news) {
    std::vector<LotteryLog>& logs = game.world<LotteryWorld>().logs;
    // Inserted one by one, so the last of the news ends up in front. The packet below keeps the
    // order in which they were drawn, and the client puts them on top in the same way.
    for (const LotteryLog& log : news) logs.insert(logs.begin(), log);
    if (logs.size() > lotteryLogsKept) logs.resize(lotteryLogsKept);
    for (Player* player : game.online()) {
        if (player->unsaved<LotteryView>().isOpen) player->send(SC_DAILY_LOTTERY_NEW_LOG{news});
    }
}

static void onCSDailyLotteryPanel(Player& player, const CS_DAILY_LOTTERY_PANEL& request) {
    if (request.activityId != runningLottery(player)) return;
    player.unsaved<LotteryView>().isOpen = true;
    tellPanel(player, request.activityId);
}

static void onCSDailyLottery(Player& player, const CS_DAILY_LOTTERY& request) {
    constexpr double doubleChance = 8;  // percent: a single draw's chance of a double prize
    LotteryRecord& mine = player.get<LotteryRecord>();
    SC_DAILY_LOTTERY answer{request.activityId, {}};
    bool isValidCount = request.count == 1 || request.count == lotteryDrawsAtOnce;
    // The check for 0 is needed because a request with id 0 would equal the answer for no running
    // lottery.
    if (!isValidCount || request.activityId != runningLottery(player) || request.activityId == 0 ||
        mine.left < request.count) {
        // The empty list of results tells the client that nothing was drawn, and it lets the
        // player draw again.
        return player.send(answer);
    }
    mine.left -= request.count;
    // Free draws go first. With 12 left, 10 of them paid, ten draws use 2 free and 8 paid ones,
    // and min(10, 2) leaves 2 paid.
    mine.paid = std::min(mine.paid, mine.left);
    mine.made += request.count;
    Awards awards;
    std::vector<LotteryLog> news;
    for (int i = 0; i < request.count; ++i) {
        const DailyLotteryRow& row = drawOne(player.game);
        int times = request.count == 1 && player.game.dice.chance(doubleChance) ? 2 : 1;
        awards.push_back({.itemTId = row.item_id, .cnt = row.num * times});
        // The number stays single here, with the factor beside it, as the client multiplies them
        // itself. The award and the log get the product.
        answer.results.push_back({row.id, row.item_id, row.num, times});
        news.push_back({player.data.playerName, row.item_id, row.num * times});
    }
    grant(player, awards, BagSource::OTHER);
    player.send(answer);
    tellTimes(player, request.activityId);
    note(player.game, news);
}

static void onDeed(Player& player, const Deed& deed) {
    int activity = runningLottery(player);
    if (deed.what != Did::recharge || activity == 0) return;
    LotteryRecord& mine = player.get<LotteryRecord>();
    mine.recharged += deed.amount;
    // With 300 kept and 2900 recharged, 3200 gives 3 times ten draws, and 200 stay for the next.
    // The limit of 1000 keeps the number small enough for an int.
    int more = int(std::min<std::int64_t>(mine.recharged / goldForDraws, 1000)) * lotteryDrawsAtOnce;
    mine.left += more;
    mine.paid += more;
    mine.recharged %= goldForDraws;
    tellTimes(player, activity);
    // The client takes the missing gold from the panel, not from the times.
    tellPanel(player, activity);
}

static void drawAsBots(Game& game, double seconds) {
    constexpr int soonest = 3, latest = 9;
    double& wait = game.unsaved<LotteryClock>().wait;
    // The clock stands still while the game is not lively. It starts at 0, so the first lively
    // pass already brings a winner.
    if (!game.lively || (wait -= seconds) > 0) return;
    wait = game.dice.between(soonest, latest);
    std::vector<Player*> bots = onlineBots(game);
    if (bots.empty()) return;
    const DailyLotteryRow& row = drawOne(game);
    // A bot only appears in the list of winners; nothing is granted to it and no draws are
    // counted.
    note(game, {{game.dice.pick(bots)->data.playerName, row.item_id, row.num}});
}

static const Feature dailyLottery("dailyLottery", [](Game& game) {
    onOperated(game, ACTIVITY_TYPE::DAILYLOTTERY, tellLottery);
    game.on(onCSDailyLotteryPanel);
    game.on(onCSDailyLottery);
    game.on<CS_DAILY_LOTTERY_CLOSE>(
        [](Player& player, const CS_DAILY_LOTTERY_CLOSE&) { player.unsaved<LotteryView>().isOpen = false; });
    game.onDeed(onDeed);
    game.onPass(drawAsBots);
});

}
