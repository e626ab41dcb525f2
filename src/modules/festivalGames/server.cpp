// The festival's games: what is drawn, what it costs, and what the boxes hold. Each week begins anew. The wheel and the
// digging pay when the client has shown the draw; who is gone by then finds his prizes in the mail.

#include "config/FestivalGameRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/festivalGames/FestivalGames.h"
#include "modules/festivalGames/FestivalGamesDefine.h"
#include "modules/operateActivity/OperateActivityServer.h"
#include "protocol/FestivalGamesProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

using enum FestivalGame;

static constexpr int activityIds[] = {3111500, 3111600, 3111300, 3111700};
static constexpr std::int64_t oneGold = 100, tenGold = 1000, eggGold = 100, resetGold = 50;
static constexpr int freeAtFirst = 5, freeADay = 1, eggsInAll = 4, goldItem = 1001;
static constexpr std::int64_t rechargeForFree = 100, spentForFree = 300;
static constexpr std::int64_t poolAtFirst = 20000;
static constexpr int poolRate = 20;  // percent of what is paid for the wheel
static constexpr int pyramidLevels = 5;
static constexpr std::size_t recordsKept = 20;

struct Played {
    int draws = 0, free = freeAtFirst;
    std::vector<int> boxes;   // taken, by the draws that open them
    std::vector<int> unpaid;  // drawn, and not shown yet: rows of festival_prize
    std::int64_t unpaidGold = 0;
    RECORD(draws, free, boxes, unpaid, unpaidGold)
};
struct LaidEgg {
    int prize = 0;  // a row of festival_prize
    bool isOpened = false;
    RECORD(prize, isOpened)
};
struct FestivalRecord {
    int week = 0, day = 0;
    Played pyramid, wheel, eggs, digging;
    int level = 1;
    std::int64_t pay = 0, cost = 0;  // recharged and spent in this week
    std::vector<LaidEgg> laid;
    RECORD(week, day, pyramid, wheel, eggs, digging, level, pay, cost, laid)

    void newDay() { digging.free += freeADay; }
    Played& of(FestivalGame game) {
        switch (game) {
        case FestivalGame::pyramid: return pyramid;
        case FestivalGame::wheel: return wheel;
        case FestivalGame::eggs: return eggs;
        default: return digging;
        }
    }
};
struct FestivalWorld {
    std::int64_t pool = poolAtFirst;
    std::map<int, std::vector<Winner>> records;  // by the game, the latest first
    RECORD(pool, records)
};

// ---- paying

static Awards unpaidOf(Played& played) {
    Awards awards;
    for (int id : std::exchange(played.unpaid, {})) {
        const FestivalPrizeRow* row = conf::festival_prize().find(id);
        if (row && row->award_type == 0) awards.push_back({.itemTId = row->item_id, .cnt = row->cnt});
    }
    if (std::int64_t gold = std::exchange(played.unpaidGold, 0)) awards.push_back({.itemTId = goldItem, .cnt = gold});
    return awards;
}

static void payOut(Player& player, Played& played) {
    Awards awards = unpaidOf(played);
    if (!awards.empty()) grant(player, awards, BagSource::OTHER);
}

static void mailWhatIsLeft(Player& player, const Awards& left) {
    constexpr int textMail = 31105002, textMailBody = 31105003;
    if (!left.empty()) sendMail(player, lang(textMail), lang(textMailBody), mergeSame(left));
}

static Awards unopenedBoxes(FestivalRecord& record) {
    Awards left;
    for (const FestivalBoxRow& box : conf::festival_box().rows()) {
        const Played& played = record.of(box.game);
        if (played.draws >= box.box_time && !std::ranges::count(played.boxes, box.box_time))
            left.insert(left.end(), box.award.begin(), box.award.end());
    }
    return left;
}

static FestivalRecord& festivalOf(Player& player) {
    FestivalRecord& record = player.get<FestivalRecord>();
    int week = operatedWeek(player.game);
    if (record.week == week) return record;
    for (FestivalGame game : {wheel, digging}) payOut(player, record.of(game));  // a draw that he is watching
    mailWhatIsLeft(player, unopenedBoxes(record));
    record = {.week = week, .day = record.day};
    return record;
}

// Free draws first, then medals, then gold. False: he can't pay.
static bool payFor(Player& player, FestivalGame game, int count) {
    Played& played = festivalOf(player).of(game);
    int free = std::min(played.free, count), rest = count - free;
    bool isPaid = rest == 0 || (game == wheel && takeItem(player, wheelMedal, rest));
    if (!isPaid) {
        std::int64_t price = rest == several ? tenGold : rest * oneGold;
        if (!player.pay(UPDATE_GOLD, price)) return false;
        if (game == wheel) player.game.world<FestivalWorld>().pool += price * poolRate / 100;
    }
    played.free -= free;
    return true;
}

// ---- drawing

static const FestivalPrizeRow& drawOne(Game& game, const std::vector<const FestivalPrizeRow*>& rows) {
    int sum = 0;
    for (const FestivalPrizeRow* row : rows) sum += row->weight;
    int throwOf = game.dice.between(1, std::max(1, sum));
    for (const FestivalPrizeRow* row : rows) {
        throwOf -= row->weight;
        if (throwOf <= 0) return *row;
    }
    return *rows.back();
}

static std::vector<const FestivalPrizeRow*> prizesOf(FestivalGame game) {
    std::vector<const FestivalPrizeRow*> rows;
    for (const FestivalPrizeRow& row : conf::festival_prize().rows()) {
        if (row.game == game) rows.push_back(&row);
    }
    return rows;
}

static GamePrize prizeOf(const FestivalPrizeRow& row) {
    return {row.id, row.item_id, row.cnt, row.award_type, row.can_up, row.is_best};
}

static std::vector<GamePrize> poolOf(FestivalGame game) {
    std::vector<GamePrize> pool;
    for (const FestivalPrizeRow* row : prizesOf(game)) pool.push_back(prizeOf(*row));
    return pool;
}

static std::vector<GameBox> boxesOf(FestivalGame game) {
    std::vector<GameBox> boxes;
    for (const FestivalBoxRow& row : conf::festival_box().rows()) {
        if (row.game != game) continue;
        GameBox box{row.box_time};
        for (const Award& award : row.award) box.rewardList.push_back({award.itemTId, award.cnt});
        boxes.insert(boxes.begin(), box);
    }
    return boxes;
}

static std::vector<GotBox> takenBoxes(const Played& played) {
    std::vector<GotBox> boxes;
    for (int box : played.boxes) boxes.push_back({box});
    return boxes;
}

// ---- who has drawn what

static void note(Game& game, FestivalGame kind, const std::string& name, std::vector<BoxItem> items) {
    std::vector<Winner>& records = game.world<FestivalWorld>().records[int(kind)];
    records.insert(records.begin(), {name, game.now(), std::move(items)});
    if (records.size() > recordsKept) records.resize(recordsKept);
}

static void note(Player& player, FestivalGame kind, const std::vector<GamePrize>& prizes) {
    std::vector<BoxItem> items;
    for (const GamePrize& prize : prizes) {
        if (prize.awardType == 0) items.push_back({prize.itemId, prize.cnt});
    }
    if (!items.empty()) note(player.game, kind, player.data.playerName, std::move(items));
}

struct LuckClock {
    double wait = 0;  // seconds until residents are lucky again
};

// Now and then a resident is lucky, too.
static void drawAsResidents(Game& game, double seconds) {
    constexpr double secondsBetween = 40;
    double& wait = game.unsaved<LuckClock>().wait;
    if (!game.lively || (wait -= seconds) > 0) return;
    wait = secondsBetween;
    std::vector<Player*> residents = game.residents();
    if (residents.empty()) return;
    for (FestivalGame kind : {pyramid, wheel, eggs, digging}) {
        note(*game.dice.pick(residents), kind, {prizeOf(drawOne(game, prizesOf(kind)))});
    }
}

template <class Answer> static void tellRecords(Player& player, FestivalGame game) {
    player.send(Answer{player.game.world<FestivalWorld>().records[int(game)]});
}

// ---- boxes

static bool openBox(Player& player, FestivalGame game, int boxTime) {
    Played& played = festivalOf(player).of(game);
    const auto& rows = conf::festival_box().rows();
    auto row = std::ranges::find_if(rows, [&](const auto& box) { return box.game == game && box.box_time == boxTime; });
    if (row == rows.end() || played.draws < boxTime || std::ranges::count(played.boxes, boxTime)) return false;
    played.boxes.push_back(boxTime);
    grant(player, row->award, BagSource::OTHER);
    return true;
}

// ---- the pyramid

static void tellPyramid(Player& player) {
    const FestivalRecord& mine = festivalOf(player);
    player.send(SC_PYRAMID_DATA{activityIds[int(pyramid)], operatedEnd(player.game), mine.pyramid.free, mine.level,
                                oneGold, tenGold, rechargeForFree, 0, poolOf(pyramid), mine.pay, mine.cost,
                                GoldType::gold});
}

static int levelOfPlace(std::size_t place) {  // from the top
    constexpr std::size_t lastOfRow[] = {0, 3, 8, 15, 24};
    return pyramidLevels - int(std::ranges::lower_bound(lastOfRow, place) - lastOfRow);
}

// A prize that raises the pyramid does so only from the level below. The one at its top lets it begin anew.
static GamePrize drawFromPyramid(Game& game, int& level) {
    std::vector<const FestivalPrizeRow*> all = prizesOf(pyramid), lit;
    for (std::size_t place = 0; place < all.size(); ++place) {
        if (levelOfPlace(place) <= level) lit.push_back(all[place]);
    }
    GamePrize prize = prizeOf(drawOne(game, lit));
    bool rises = prize.canUp == level + 1 || prize.canUp == 1;
    if (rises) level = prize.canUp;
    else prize.canUp = 0;
    return prize;
}

static void onCSLottery(Player& player, const CS_LOTTERY& wish) {
    constexpr int good = 0, wrongCount = 1, cantPay = 2;
    FestivalRecord& mine = festivalOf(player);
    auto refuse = [&](int result) { player.send(SC_LOTTERY_RESULT{result, mine.pyramid.free, mine.level, {}}); };
    if (wish.count != 1 && wish.count != several) return refuse(wrongCount);
    if (!payFor(player, pyramid, wish.count)) return refuse(cantPay);
    SC_LOTTERY_RESULT answer{good};
    Awards awards;
    for (int i = 0; i < wish.count; ++i) {
        GamePrize prize = drawFromPyramid(player.game, mine.level);
        awards.push_back({.itemTId = prize.itemId, .cnt = prize.cnt});
        answer.rewardList.push_back(prize);
    }
    grant(player, awards, BagSource::OTHER);
    note(player, pyramid, answer.rewardList);
    answer.freeTime = mine.pyramid.free;
    answer.level = mine.level;
    player.send(answer);
}

// ---- the wheel

static void tellWheel(Player& player) {
    player.send(SC_LUCKY_CONFIG{activityIds[int(wheel)], operatedEnd(player.game), GoldType::gold, oneGold, tenGold,
                                GoldType::gold, poolAtFirst, poolRate, freeAtFirst, poolOf(wheel), boxesOf(wheel)});
}

static void tellWheelPanel(Player& player) {
    Played& mine = festivalOf(player).wheel;
    payOut(player, mine);
    player.send(SC_LUCKY_PANEL{mine.draws, mine.free, player.game.world<FestivalWorld>().pool, takenBoxes(mine)});
}

struct LastDraw {
    std::int64_t at = 0;
};

// What is drawn waits in `unpaid` until the client has shown it.
static std::vector<DrawnPrize> draw(Player& player, FestivalGame game, int count) {
    if ((count != 1 && count != several) || !payFor(player, game, count)) return {};
    Played& mine = festivalOf(player).of(game);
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
        std::int64_t won = pool * row.cnt / 100;
        pool = std::max(poolAtFirst, pool - won);
        mine.unpaidGold += won;
    }
    mine.draws += count;
    player.unsaved<LastDraw>().at = player.game.now();
    note(player, game, prizes);
    return drawn;
}

static void onCSLuckyRandom(Player& player, const CS_LUCKY_RANDOM& wish) {
    std::vector<DrawnPrize> drawn = draw(player, wheel, wish.count);
    player.send(SC_LUCKY_RANDOM{drawn.empty() ? 0 : festivalOf(player).wheel.unpaidGold, drawn});
}

// ---- the eggs

static void layEggs(Player& player) {
    FestivalRecord& mine = festivalOf(player);
    std::vector<const FestivalPrizeRow*> rows = prizesOf(eggs);
    mine.laid.clear();
    for (int i = 0; i < eggsInAll; ++i) {
        const FestivalPrizeRow& row = drawOne(player.game, rows);
        mine.laid.push_back({row.id});
        if (row.is_best) std::erase_if(rows, [](const FestivalPrizeRow* other) { return other->is_best != 0; });
    }
}

static void tellEggs(Player& player) {
    player.send(SC_KICKEGG_DATA{activityIds[int(eggs)], operatedEnd(player.game), GoldType::gold, resetGold, eggGold,
                                boxesOf(eggs), poolOf(eggs), freeAtFirst});
}

static void tellEggPanel(Player& player) {
    FestivalRecord& mine = festivalOf(player);
    if (mine.laid.empty()) layEggs(player);
    SC_KICKEGG_PANEL_DATA panel{mine.eggs.draws, mine.eggs.free, {}, takenBoxes(mine.eggs)};
    for (int i = 0; i < std::ssize(mine.laid); ++i) {
        const LaidEgg& egg = mine.laid[std::size_t(i)];
        const FestivalPrizeRow* row = conf::festival_prize().find(egg.prize);
        panel.rewardState.push_back({i + 1, row ? row->is_best : 0, egg.isOpened});
    }
    player.send(panel);
}

static void open(Player& player, const std::vector<LaidEgg*>& chosen) {
    constexpr int good = 0;
    SC_KICKEGG_OPENONE answer{good};
    Awards awards;
    for (LaidEgg* egg : chosen) {
        egg->isOpened = true;
        const FestivalPrizeRow* row = conf::festival_prize().find(egg->prize);
        if (!row) continue;  // it was taken out of the table since
        awards.push_back({.itemTId = row->item_id, .cnt = row->cnt});
        answer.rewardList.push_back(prizeOf(*row));
    }
    festivalOf(player).eggs.draws += int(chosen.size());
    grant(player, awards, BagSource::OTHER);
    note(player, eggs, answer.rewardList);
    player.send(answer);
}

static constexpr int noSuchEgg = 1, cantPayForEgg = 2;

static void onCSKickeggOpenone(Player& player, const CS_KICKEGG_OPENONE& wish) {
    FestivalRecord& mine = festivalOf(player);
    LaidEgg* egg = wish.awardId >= 1 && wish.awardId <= std::ssize(mine.laid)
                       ? &mine.laid[std::size_t(wish.awardId - 1)]
                       : nullptr;
    if (!egg || egg->isOpened) return player.send(SC_KICKEGG_OPENONE{noSuchEgg, {}});
    bool isFree = mine.eggs.free > 0;
    if (isFree) --mine.eggs.free;
    else if (!player.pay(UPDATE_GOLD, eggGold)) return player.send(SC_KICKEGG_OPENONE{cantPayForEgg, {}});
    open(player, {egg});
}

static bool payWithFreeEggs(Player& player, int count) {
    int& free = festivalOf(player).eggs.free;
    return free >= count && (free -= count, true);
}

static void onCSKickeggOpenall(Player& player, const CS_KICKEGG_OPENALL&) {
    std::vector<LaidEgg*> whole;
    for (LaidEgg& egg : festivalOf(player).laid) {
        if (!egg.isOpened) whole.push_back(&egg);
    }
    if (whole.empty()) return player.send(SC_KICKEGG_OPENONE{noSuchEgg, {}});
    if (!payWithFreeEggs(player, int(whole.size())) && !player.pay(UPDATE_GOLD, eggGold * std::ssize(whole)))
        return player.send(SC_KICKEGG_OPENONE{cantPayForEgg, {}});
    open(player, whole);
}

static void onCSKickeggReset(Player& player, const CS_KICKEGG_RESET&) {
    constexpr int good = 0, cantPay = 2;
    // Free blows are worth more than new eggs cost, so they only pay for who has no gold.
    bool isPaid = player.pay(UPDATE_GOLD, resetGold) || payWithFreeEggs(player, eggsInAll);
    if (isPaid) layEggs(player);
    player.send(SC_KICKEGG_RESET{isPaid ? good : cantPay});
}

// ---- digging

static void tellDigging(Player& player) {
    player.send(SC_SEARCHGOLD_DATA{activityIds[int(digging)], operatedEnd(player.game), oneGold, tenGold,
                                   GoldType::gold, festivalOf(player).digging.free, spentForFree, 0, poolOf(digging),
                                   boxesOf(digging)});
}

static void tellDiggingPanel(Player& player) {
    Played& mine = festivalOf(player).digging;
    payOut(player, mine);
    player.send(SC_SEARCHGOLD_PANEL{mine.draws, mine.free, takenBoxes(mine), freeADay});
}

// ---- all of them

// Whoever reconnects during the show gets his prize in its window, not by mail.
static void mailWhatHeMissed(Player& player) {
    constexpr int secondsOfAShow = 30;
    if (player.game.now() - player.unsaved<LastDraw>().at < secondsOfAShow) return;
    FestivalRecord& record = player.get<FestivalRecord>();
    for (FestivalGame game : {wheel, digging}) mailWhatIsLeft(player, unpaidOf(record.of(game)));
}

static void tellGames(Player& player) {
    tellPyramid(player);
    tellWheel(player);
    tellWheelPanel(player);
    tellEggs(player);
    tellEggPanel(player);
    tellDigging(player);
    tellDiggingPanel(player);
}

// Gold that is recharged earns free draws on the pyramid, and gold that is spent earns them in the mine.
static void onDeed(Player& player, const Deed& deed) {
    bool isRecharge = deed.what == Did::recharge, isSpent = deed.what == Did::spend && deed.target == UPDATE_GOLD;
    if (!isRecharge && !isSpent) return;
    FestivalRecord& mine = festivalOf(player);
    std::int64_t& sum = isRecharge ? mine.pay : mine.cost;
    std::int64_t before = std::exchange(sum, sum + deed.amount), step = isRecharge ? rechargeForFree : spentForFree;
    int more = int(sum / step - before / step);
    (isRecharge ? mine.pyramid : mine.digging).free += more;
    player.send(SC_PYRAMID_PAYDATA{mine.pay, mine.cost, mine.pyramid.free});
}

static const Feature festivalGames("festivalGames", [](Game& game) {
    game.onEnter(mailWhatHeMissed);
    game.onEnter(tellGames);
    game.onNewDay(tellGames);
    game.onDeed(onDeed);
    game.onPass(drawAsResidents);

    game.on(onCSLottery);
    game.on<CS_PYRAMID_RECORD>([](Player& player, const auto&) { tellRecords<SC_PYRAMID_RECORD>(player, pyramid); });

    game.on(onCSLuckyRandom);
    game.on<CS_LUCKY_PANEL>([](Player& player, const auto&) { tellWheelPanel(player); });
    game.on<CS_LUCKY_AWARD>([](Player& player, const auto&) { tellWheelPanel(player); });
    game.on<CS_LUCKY_AWARD_TIMES>([](Player& player, const CS_LUCKY_AWARD_TIMES& wish) {
        openBox(player, wheel, wish.boxTime);
        tellWheelPanel(player);
    });
    game.on<CS_LUCKY_LOGS>([](Player& player, const auto&) { tellRecords<SC_LUCKY_LOGS>(player, wheel); });

    game.on(onCSKickeggOpenone);
    game.on(onCSKickeggOpenall);
    game.on(onCSKickeggReset);
    game.on<CS_KICKEGG_PANEL_DATA>([](Player& player, const auto&) { tellEggPanel(player); });
    game.on<CS_KICKEGG_GET_BOXAWARD>([](Player& player, const CS_KICKEGG_GET_BOXAWARD& wish) {
        player.send(SC_KICKEGG_GET_BOXAWARD{openBox(player, eggs, wish.boxTime) ? 0 : 1});
    });
    game.on<CS_KICKEGG_RECORD>([](Player& player, const auto&) { tellRecords<SC_KICKEGG_RECORD>(player, eggs); });

    game.on<CS_SEARCHGOLD_PANEL>([](Player& player, const auto&) { tellDiggingPanel(player); });
    game.on<CS_SEARCHGOLD_AWARD>([](Player& player, const auto&) { tellDiggingPanel(player); });
    game.on<CS_SEARCHGOLD_RANDOM>([](Player& player, const CS_SEARCHGOLD_RANDOM& wish) {
        player.send(SC_SEARCHGOLD_RANDOM{draw(player, digging, wish.count)});
    });
    game.on<CS_SEARCHGOLD_AWARD_TIMES>([](Player& player, const CS_SEARCHGOLD_AWARD_TIMES& wish) {
        openBox(player, digging, wish.boxTime);
        tellDiggingPanel(player);
    });
    game.on<CS_SEARCHGOLD_LOGS>([](Player& player, const auto&) { tellRecords<SC_SEARCHGOLD_LOGS>(player, digging); });
});

}
