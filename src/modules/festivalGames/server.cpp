/*
 * Holds the rules that the festival games share: the weekly record, payment, weighted draws,
 * progress boxes and the list of winners. `draw` takes the payment first and then only notes the
 * prizes as unpaid, because the client is still playing its animation. payOut moves them into the
 * bag at the next draw, at the change of the week or some seconds later, and mailDraw mails them
 * when the player comes back after a longer absence. Each of these ways empties the same list
 * through takeUnpaid, so a prize is paid once. Code that needs the current week's record must get
 * it through festivalOf.
 */
#include "config/ItemDefine.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/festivalGames/FestivalGamesServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/item/NeededServer.h"
#include "server/Deeds.h"
#include "server/Returning.h"

namespace server {

int activityIdOf(FestivalGame game) {
    // The ids are indexed by the value of the enum, so their order must follow it.
    constexpr int ids[] = {3111500, 3111600, 3111300, 3111700};
    return ids[int(game)];
}

// ---- paying

static Awards takeUnpaid(Played& played) {
    Awards awards;
    // The list is emptied before it is read, so a second call finds nothing to pay. Ids that are
    // no longer in the table are dropped. Rows with another award_type were already turned into
    // unpaidGold by `draw`.
    for (int id : std::exchange(played.unpaid, {})) {
        const FestivalPrizeRow* row = conf::festival_prize().find(id);
        if (row && row->award_type == 0) awards.push_back({.itemTId = row->item_id, .cnt = row->cnt});
    }
    if (std::int64_t gold = std::exchange(played.unpaidGold, 0)) awards.push_back({.itemTId = GOLD_TID, .cnt = gold});
    return awards;
}

void payOut(Player& player, Played& played) {
    Awards awards = takeUnpaid(played);
    if (!awards.empty()) grant(player, awards, BagSource::OTHER);
}

static void mailWhatIsLeft(Player& player, const Awards& left) {
    constexpr int textMail = 50127002, textMailBody = 50127003;
    mailWhatIsLeft(player, textMail, textMailBody, left);
}

// Collects the awards of boxes that were reached but not taken. It doesn't mark them as taken, so
// the caller has to replace the record afterwards, or they would be mailed again.
static Awards unopenedBoxes(FestivalRecord& record) {
    Awards left;
    for (const FestivalBoxRow& box : conf::festival_box().rows()) {
        const Played& played = record.of(box.game);
        if (played.draws >= box.box_time && !contains(played.boxes, box.box_time))
            left.insert(left.end(), box.award.begin(), box.award.end());
    }
    return left;
}

// Returns the record of the current week. The first call in a new week settles the old record
// before replacing it, because the unpaid prizes and unopened boxes disappear with it. Earned free
// draws are then added to the new week's own: with 10 earned ones left, the player starts with 10
// more than usual.
FestivalRecord& festivalOf(Player& player) {
    FestivalRecord& record = player.get<FestivalRecord>();
    int week = operatedWeek(player.game);
    if (record.week == week) return record;
    payOut(player, record.wheel);  // a draw that the client still shows is unpaid
    payOut(player, record.digging);
    mailWhatIsLeft(player, unopenedBoxes(record));
    FestivalRecord last = std::exchange(record, {.week = week, .day = record.day});
    for (FestivalGame game : {FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        // Week 0 marks a record that was never used, so there is nothing to carry over.
        if (last.week == 0) continue;
        record.earn(game, last.earned[game]);
        // for records saved before `earned` existed
        record.of(game).free = std::max(record.of(game).free, last.of(game).free);
    }
    return record;
}

static bool payWithMedals(Player& player, FestivalGame game, int count) {
    if (game != FestivalGame::wheel) return false;
    return takeItem(player, wheelMedal, count);
}

// Uses free draws first, then medals, then gold. Medals must cover the whole rest, or gold pays
// for all of it. Ten wheel turns with 3 free ones need 7 medals, or the price of 7 single draws,
// since the price for ten applies only when none is free. On failure the free draws stay
// untouched.
bool payFor(Player& player, FestivalGame game, int count) {
    FestivalRecord& record = festivalOf(player);
    Played& played = record.of(game);
    int free = std::min(played.free, count), rest = count - free;
    bool isPaid = rest == 0 || payWithMedals(player, game, rest);
    if (!isPaid) {
        std::int64_t price = rest == tenDraws ? FestivalRules::tenGold : rest * FestivalRules::oneGold;
        if (!player.pay(UPDATE_GOLD, price)) return false;
        if (game == FestivalGame::wheel)
            player.game.world<FestivalWorld>().pool += price * FestivalRules::poolRate / 100;
    }
    // Subtracting, instead of storing a number worked out earlier, keeps free draws that were
    // added during the payment.
    played.free -= free;
    // The weekly free draws are used up before the earned ones. With 15 free, 10 of them earned,
    // five draws leave 10 earned, and the sixth leaves 9.
    record.earned[game] = std::min(record.earned[game], played.free);
    return true;
}

// ---- drawing

const FestivalPrizeRow& drawOne(Game& game, const std::vector<const FestivalPrizeRow*>& rows) {
    int sum = 0;
    for (const FestivalPrizeRow* row : rows) sum += row->weight;
    int roll = game.dice.between(1, std::max(1, sum));
    for (const FestivalPrizeRow* row : rows) {
        roll -= row->weight;
        if (roll <= 0) return *row;
    }
    return *rows.back();
}

// Keeps the order of the table, on which the pyramid relies to derive a level from a place. The
// pointers lead into the table itself.
std::vector<const FestivalPrizeRow*> prizesOf(FestivalGame game) {
    std::vector<const FestivalPrizeRow*> rows;
    for (const FestivalPrizeRow& row : conf::festival_prize().rows()) {
        if (row.game == game) rows.push_back(&row);
    }
    return rows;
}

bool isOfUse(Player& player, const FestivalPrizeRow& row, const Awards& won) {
    std::optional<std::int64_t> needed = stillNeeded(player, row.item_id);
    // No value means that the item has no limit. If one more is needed and `won` already holds
    // one, 1 > 1 fails and the row is left out.
    return !needed || *needed > std::ranges::count(won, row.item_id, &Award::itemTId);
}

GamePrize prizeOf(const FestivalPrizeRow& row) {
    return {row.id, row.item_id, row.cnt, row.award_type, row.can_up, row.is_best};
}

std::vector<GamePrize> prizeListOf(FestivalGame game) {
    std::vector<GamePrize> pool;
    for (const FestivalPrizeRow* row : prizesOf(game)) pool.push_back(prizeOf(*row));
    return pool;
}

struct LastDraw {
    // Zero means that no draw is waiting for payAfterLeaving.
    std::int64_t at = 0;
};

std::vector<DrawnPrize> draw(Player& player, FestivalGame game, int count) {
    if (count != 1 && count != tenDraws) return {};
    if (!payFor(player, game, count)) return {};
    Played& mine = festivalOf(player).of(game);
    // The previous draw is paid before new prizes are noted, so the unpaid list holds one draw at
    // a time.
    payOut(player, mine);
    std::vector<const FestivalPrizeRow*> rows = prizesOf(game);
    std::vector<DrawnPrize> drawn;
    std::vector<GamePrize> prizes;
    for (int i = 0; i < count; ++i) {
        const FestivalPrizeRow& row = drawOne(player.game, rows);
        mine.unpaid.push_back(row.id);
        drawn.push_back({row.id});
        prizes.push_back(prizeOf(row));
        if (row.award_type == 0) continue;
        std::int64_t& pool = player.game.world<FestivalWorld>().pool;
        // Here cnt is a percentage of the pool: 10 percent of 20000 wins 2000. The pool shrinks at
        // once, so a second such prize in the same batch takes its share of the rest, but it never
        // falls below poolAtFirst.
        std::int64_t won = pool * row.cnt / 100;
        pool = std::max(FestivalRules::poolAtFirst, pool - won);
        mine.unpaidGold += won;
    }
    mine.draws += count;
    player.unsaved<LastDraw>().at = player.game.now();
    addWinner(player, game, prizes);
    return drawn;
}

// ---- the latest winners

static void addWinner(Game& game, FestivalGame kind, const std::string& name, std::vector<BoxItem> items) {
    constexpr std::size_t recordsKept = 20;
    std::vector<Winner>& records = game.world<FestivalWorld>().records[int(kind)];
    records.insert(records.begin(), {name, game.now(), std::move(items)});
    if (records.size() > recordsKept) records.resize(recordsKept);
}

// Shares of the pool aren't listed, and a draw that won nothing else leaves no record.
void addWinner(Player& player, FestivalGame kind, const std::vector<GamePrize>& prizes) {
    std::vector<BoxItem> items;
    for (const GamePrize& prize : prizes) {
        if (prize.awardType == 0) items.push_back({prize.itemId, prize.cnt});
    }
    if (!items.empty()) addWinner(player.game, kind, player.data.playerName, std::move(items));
}

struct BotDrawClock {
    double wait = 0;  // seconds until the next bot wins
};

// Adds a winner to each game's list in the name of a random bot. Nothing is granted or paid. The
// clock is reset before the bots are looked up, so without bots the next try also comes 40 seconds
// later.
static void drawAsBots(Game& game, double seconds) {
    constexpr double secondsBetween = 40;
    double& wait = game.unsaved<BotDrawClock>().wait;
    if (!game.lively || (wait -= seconds) > 0) return;
    wait = secondsBetween;
    std::vector<Player*> bots = onlineBots(game);
    if (bots.empty()) return;
    for (FestivalGame kind : {FestivalGame::pyramid, FestivalGame::wheel, FestivalGame::eggs, FestivalGame::digging}) {
        addWinner(*game.dice.pick(bots), kind, {prizeOf(drawOne(game, prizesOf(kind)))});
    }
}

// ---- boxes

std::vector<GameBox> boxesOf(FestivalGame game) {
    std::vector<GameBox> boxes;
    for (const FestivalBoxRow& row : conf::festival_box().rows()) {
        if (row.game != game) continue;
        GameBox box{row.box_time};
        for (const Award& award : row.award) box.rewardList.push_back({award.itemTId, award.cnt});
        // Inserting at the front reverses the order of the table, so its first row ends up at the
        // back.
        boxes.insert(boxes.begin(), box);
    }
    return boxes;
}

std::vector<GotBox> takenBoxes(const Played& played) {
    std::vector<GotBox> boxes;
    for (int box : played.boxes) boxes.push_back({box});
    return boxes;
}

// Refuses a box that doesn't exist, isn't reached yet or was already taken. It is marked as taken
// before the grant.
bool openBox(Player& player, FestivalGame game, int boxTime) {
    Played& played = festivalOf(player).of(game);
    const auto& rows = conf::festival_box().rows();
    auto* row = findIf(rows, [&](const auto& box) { return box.game == game && box.box_time == boxTime; });
    if (!row || played.draws < boxTime || contains(played.boxes, boxTime)) return false;
    played.boxes.push_back(boxTime);
    grant(player, row->award, BagSource::OTHER);
    return true;
}

// ---- all games

// Mails the last draw's unpaid prizes. The empty answer makes the client forget that draw.
template <class Answer> static void mailDraw(Player& player, Played& played) {
    Awards missed = takeUnpaid(played);
    if (missed.empty()) return;
    mailWhatIsLeft(player, missed);
    player.send(Answer{});
}

// If the player leaves the page early, the prizes go into the bag when the animation would have ended.
static void payAfterLeaving(Game& game, double) {
    constexpr int maxSecondsToShow = 15;
    for (Player* player : game.online()) {
        // A reference, so that setting it to zero below stops further payments for this draw.
        std::int64_t& drawn = player->unsaved<LastDraw>().at;
        if (drawn == 0 || game.now() - drawn < maxSecondsToShow) continue;
        drawn = 0;
        FestivalRecord& record = player->get<FestivalRecord>();
        payOut(*player, record.wheel);
        payOut(*player, record.digging);
    }
}

// Mails prizes that the player hasn't seen, except after a quick reconnect: the open page still shows them.
static void mailMissedDraws(Player& player) {
    constexpr int secondsToReconnect = 30;
    if (isReconnecting(player) && player.game.now() - player.unsaved<LastDraw>().at < secondsToReconnect) return;
    // Reads the record directly, because festivalOf would pay the prizes into the bag at a change
    // of the week.
    FestivalRecord& record = player.get<FestivalRecord>();
    mailDraw<SC_LUCKY_RANDOM>(player, record.wheel);
    mailDraw<SC_SEARCHGOLD_RANDOM>(player, record.digging);
}

static void tellGames(Player& player) {
    tellPyramid(player);
    payOutWheelAndTellState(player);
    tellEggs(player);
    payOutDiggingAndTellState(player);
}

// Recharged gold earns free draws for the pyramid, and spent gold for the digging.
static void onDeed(Player& player, const Deed& deed) {
    bool isRecharge = deed.what == Did::recharge, isSpent = deed.what == Did::spend && deed.target == UPDATE_GOLD;
    if (!isRecharge && !isSpent) return;
    FestivalRecord& mine = festivalOf(player);
    std::int64_t& sum = isRecharge ? mine.pay : mine.cost;
    std::int64_t before = std::exchange(sum, sum + deed.amount),
                 step = isRecharge ? FestivalRules::rechargeForFree : FestivalRules::spentForFree;
    // Counts the full steps that the new sum has passed, so small amounts add up. With a step of
    // 100, going from 250 to 420 gives 4 - 2 = 2 free draws.
    int more = int(sum / step - before / step);
    mine.earn(isRecharge ? FestivalGame::pyramid : FestivalGame::digging, more);
    player.send(SC_PYRAMID_PAYDATA{mine.pay, mine.cost, mine.pyramid.free});
    if (isSpent && more > 0) tellDigs(player);
}

static const Feature festivalGames("festivalGames", [](Game& game) {
    // Stands before tellGames, which calls festivalOf and could pay the missed prizes before they
    // are mailed.
    game.onEnter(mailMissedDraws);
    game.onEnter(tellGames);
    game.onNewDay(tellGames);
    game.onDeed(onDeed);
    game.onPass(drawAsBots);
    game.onPass(payAfterLeaving);
});

}
