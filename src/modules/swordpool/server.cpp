/*
 * Keeps each player's sword pool on the server. Other features report deeds; onPoolDeed() turns
 * those within the day's limit into spirit, activity points and experience, and gainPoolExp()
 * turns experience into levels, awards and attributes. Activity points aren't added up but counted
 * anew from the tallies, and the saved sum lets newDay() find boxes that were earned and not
 * taken, which are then mailed. Missed experience of the day before can be bought back, as far as
 * the pool has room. Before the pool is open, requests are ignored and no attributes are given.
 */
#include "config/BossRow.h"
#include "config/ItemDefine.h"
#include "config/SwordPoolRow.h"
#include "config/TaskRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ChatServer.h"
#include "modules/dup/DupDefine.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/luomo/LuoMoServer.h"
#include "modules/mount/MountServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/public/PublicDefine.h"
#include "protocol/SwordPoolProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

constexpr int extraOfLastBox = 1;  // the row of the last box's additional item
// buying back costs a tenth of the missed experience, at least 1
constexpr int minPrice = 1, expPerGold = 10;

struct SwordPoolRecord {
    int level = 0;
    std::int64_t exp = 0;
    int openedOn = 0;              // the server's day; 0: not open yet
    int welcomedOn = 0;            // on that day the first box is free
    int day = 0;                   // the day to which `liveness` and `boxes` belong
    int liveness = 0;              // the day's activity points, when last counted
    std::vector<int> boxes;        // taken today
    std::vector<int> owedBoxes;    // earned on an earlier day and not taken
    std::map<int, int> retrieved;  // bought back, by event
    RECORD(level, exp, openedOn, welcomedOn, day, liveness, boxes, owedBoxes, retrieved)

    void newDay() {
        // Has to run before the resets below. With 60 points and boxes at 20, 40 and 80, of which
        // the first was taken, the box at 40 is owed. The list is added to, so boxes that weren't
        // mailed yet remain.
        for (const PoolBoxRow& box : conf::romo_award_cfg().rows()) {
            if (liveness >= box.value && !contains(boxes, box.id)) owedBoxes.push_back(box.id);
        }
        liveness = 0;
        boxes.clear();
        // Purchases refer to the day before, so they lose their meaning when the day changes.
        retrieved.clear();
    }
};

static SwordPoolRecord& poolOf(Player& player) { return player.get<SwordPoolRecord>(); }

// ---- the day's events: each counts deeds of other features

struct CountedDeed {
    int event;
    Did what;
    std::vector<int> targets;  // {0}: any
};

// The table is built once, at the first call. The first number of each entry is the id of a row in
// romo_retrieve, which has to exist, because most callers use at(). A list of targets must not be
// empty, since callers read its front().
static const std::vector<CountedDeed>& countedDeeds() {
    auto quest = [](TaskType type) { return std::vector<int>{int(type)}; };
    auto dup = [](DupType kind) { return std::vector<int>{int(kind)}; };
    static const std::vector<CountedDeed> deeds = [&] {
        std::vector<int> advance;
        // Other kinds may lie between the two ends of the range, so each one is checked.
        for (int kind = int(DupType::ADVANCE); kind <= int(DupType::ADVANCElingqi); ++kind) {
            if (isAdvanceKind(DupType(kind))) advance.push_back(kind);
        }
        std::vector<int> worldBosses;
        for (const BossRow& boss : conf::worldboss().rows()) {
            // Bosses of other types are reported with the same deed and must not count for this
            // event.
            if (boss.type == BossType::WORLD) worldBosses.push_back(boss.id);
        }
        return std::vector<CountedDeed>{{1, Did::taskOfType, quest(TaskType::TYPE_DAILY)},
                                        {2, Did::taskOfType, quest(TaskType::TYPE_GUILD)},
                                        {3, Did::passDupKind, dup(DupType::STORY)},
                                        {4, Did::passDupKind, dup(DupType::EXP)},
                                        {5, Did::passDupKind, advance},
                                        {6, Did::fightBoss, worldBosses},
                                        {7, Did::arena, {0}},
                                        {8, Did::escort, {0}},
                                        {10, Did::passDupKind, dup(DupType::MATCH)},
                                        {12, Did::taskOfType, quest(TaskType::TYPE_BOUNTIY)},
                                        {14, Did::answer, {0}},
                                        {15, Did::taskOfType, quest(TaskType::TYPE_POWER)},
                                        {16, Did::passDupKind, dup(DupType::VIP)},
                                        {17, Did::join, {ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::HEAVENBOX2}},
                                        {18, Did::dig, {0}},
                                        {19, Did::passDupKind, dup(DupType::STRESS)}};
    }();
    return deeds;
}

static int doneToday(Player& player, const CountedDeed& counted) {
    std::int64_t done = 0;
    for (int target : counted.targets) done += tally(player, counted.what, target).today;
    return int(done);
}

// How often the event counts per day without bought attempts. Each story or VIP dungeon can be won once a day, so the
// number of those open to the player is the limit.
static int freePerDay(Player& player, const CountedDeed& counted) {
    int max = conf::romo_retrieve().at(counted.event).basics_number;
    // Targets are dungeon kinds only for passDupKind; for other deeds the same number would mean
    // something else.
    DupType kind = counted.what == Did::passDupKind ? DupType(counted.targets.front()) : DupType{};
    if (kind != DupType::STORY && kind != DupType::VIP) return max;
    auto mayEnter = [&](const DupRow& dup) {
        return dup.type == kind && player.data.level >= dup.enter_lev && player.data.vip >= dup.vip_lv;
    };
    // A player who may enter one story dungeon gets a limit of 1, even if the table allows more.
    // If none is open, the limit is 0 and sendData() leaves the event out.
    return std::min(max, int(std::ranges::count_if(conf::duplicate().rows(), mayEnter)));
}

// How often the event counts today. Bought attempts raise the limit, also on a later day.
static int allowedToday(Player& player, const CountedDeed& counted) {
    const PoolEventRow& row = conf::romo_retrieve().at(counted.event);
    if (row.max_numb <= row.basics_number) return freePerDay(player, counted);
    // Used and remaining attempts together include the bought ones: 3 free and 2 bought give 5.
    // Bought attempts that weren't used are still among the remaining ones on the next day. The
    // advance dungeons share one counter under their own number instead of the row's function.
    Attempts attempts{row.act_type == DupType::ADVANCE ? int(DupDefine::AdvanceDupOpen) : row.funcid,
                      row.basics_number};
    return std::min(row.max_numb, attempts.used(player) + attempts.left(player));
}

static PoolEvent eventOf(Player& player, const CountedDeed& counted, int done) {
    int allowed = allowedToday(player, counted);
    // Deeds beyond the limit aren't shown: 4 wins with 3 allowed are sent as 3 of 3.
    return {counted.event, std::min(done, allowed), allowed};
}

static const PoolLevelRow& levelRow(int level) { return conf::romo_data().at(level); }
static int topLevelOfPool() { return int(conf::romo_data().rows().size()) - 1; }

// The experience that the pool can still take. 0: it is full.
static std::int64_t roomOf(const SwordPoolRecord& pool) {
    // With 15 experience at level 0, steps of 60 and 70 and a last level of 2, the room is -15 +
    // 60 + 70 = 115. The last level's own lv_exp isn't counted, as nothing follows it.
    std::int64_t room = -pool.exp;
    for (int level = pool.level; level < topLevelOfPool(); ++level) room += levelRow(level).lv_exp;
    // Experience is still added at the last level, which would make the room negative.
    return std::max<std::int64_t>(0, room);
}

static int missedYesterday(Player& player, const CountedDeed& counted) {
    const SwordPoolRecord& pool = poolOf(player);
    if (roomOf(pool) == 0) return 0;
    const PoolEventRow& row = conf::romo_retrieve().at(counted.event);
    // On its first day the pool has no yesterday.
    if (pool.openedOn == 0 || pool.openedOn >= player.game.today()) return 0;
    // A function that was opened today is open now but wasn't yesterday, so nothing was missed
    // there.
    bool wasOpen = isOpen(player, SYSFUNCDEFINE(row.funcid)) && tally(player, Did::open, row.funcid).today == 0;
    if (!wasOpen) return 0;
    // What was bought back counts as done, so it can't be bought twice. With 3 free attempts, 2
    // wins yesterday and none bought back, 1 is missing; after the purchase it is 0.
    std::int64_t done = valueIn(pool.retrieved, row.id);
    for (int target : counted.targets) done += tally(player, counted.what, target).yesterday;
    return int(std::max<std::int64_t>(0, freePerDay(player, counted) - done));
}

// Also saves the sum: the next day must know which boxes were earned.
static int countLiveness(Player& player) {
    // A reference, so that the sum ends up in the record.
    int& sum = poolOf(player).liveness;
    // On the day of opening the sum starts at the value of the first box, which can then be taken
    // without any deed.
    sum = poolOf(player).welcomedOn == player.game.today() ? conf::romo_award_cfg().at(1).value : 0;
    for (const CountedDeed& counted : countedDeeds()) {
        const PoolEventRow& row = conf::romo_retrieve().at(counted.event);
        // Only free attempts give points. Bought ones bring experience and spirit, but don't raise
        // this sum.
        sum += row.liveness * std::min(doneToday(player, counted), row.basics_number);
    }
    return sum;
}

// ---- attributes

// The special attributes are percentages of the usual values at the player's level.
static Attributes attributesAt(Player& player, int poolLevel) {
    // Indexed by the type minus firstPoolAttribute, so the order here must match the order of
    // those types.
    constexpr AttrKey special[] = {UPDATE_ATTACK, UPDATE_DEFENSE, UPDATE_MAX_HP,
                                   UPDATE_HIT,    UPDATE_EVADE,   UPDATE_CRITICAL};
    constexpr int whole = 10000;
    // sendPower() also asks for the level after the present one, which doesn't exist at the top.
    // There both powers are equal.
    const PoolLevelRow& row = levelRow(std::min(poolLevel, topLevelOfPool()));
    Attributes sum = toAttributes(row.add_property);
    Attributes usual = balancedAttributes(expectedAttack(int(player.data.level)));
    for (auto [type, value] : row.activation_property) {
        AttrKey key = special[type - firstPoolAttribute];
        // The product comes before the division, to keep the precision: a value of 250 with a
        // usual 4000 gives 4000 * 250 / 10000 = 100.
        sum[key] += usual[key] * value / whole;
    }
    return sum;
}

static void addPool(Player& player, Attributes& sum) {
    // The record starts at level 0, whose row may have attributes too; a player gets them only
    // once the pool is open.
    if (poolOf(player).openedOn != 0) addTo(sum, attributesAt(player, poolOf(player).level));
}

// ---- packets

static void sendPower(Player& player) {
    auto powerAt = [&](int level) { return fightPowerOf(attributesAt(player, level)); };
    player.send(SC_ROMO_FIGHT{powerAt(poolOf(player).level), powerAt(poolOf(player).level + 1)});
}

static void sendData(Player& player) {
    const SwordPoolRecord& pool = poolOf(player);
    SC_ROMO_DATA data{.exp = pool.exp, .level = pool.level};
    for (const CountedDeed& counted : countedDeeds()) {
        PoolEvent event = eventOf(player, counted, doneToday(player, counted));
        if (event.buyCount > 0) data.eventList.push_back(event);
    }
    // The data has to precede the power: when the client sees a new level, it notes the power it
    // still has as the one before the rise.
    player.send(data);
    sendPower(player);
}

static void sendLiveness(Player& player) {
    player.send(SC_ROMO_LIVENESS_INFO{countLiveness(player), poolOf(player).boxes, {extraOfLastBox}});
}

// 20 experience cost 2; 5 would cost 0 by the division, so the minimum of 1 applies.
static std::int64_t priceOf(std::int64_t exp) { return std::max<std::int64_t>(minPrice, exp / expPerGold); }

// Experience that the player can buy back of this event; 0: of all
static SC_ROMO_RETRIEVE_DATA retrievalOf(Player& player, int event) {
    SC_ROMO_RETRIEVE_DATA all;
    std::int64_t room = roomOf(poolOf(player));
    for (const CountedDeed& counted : countedDeeds()) {
        int times = event == 0 || event == counted.event ? missedYesterday(player, counted) : 0;
        if (times == 0) continue;
        // Each entry could be bought alone, so each is limited to the room by itself. The sum is
        // limited below.
        std::int64_t exp = std::min<std::int64_t>(room, conf::romo_retrieve().at(counted.event).exp * times);
        all.list.push_back({counted.event, times, exp, priceOf(exp)});
        all.retrieveExp += exp;
        all.money += priceOf(exp);
    }
    if (all.retrieveExp > room) {
        // Several entries may fit singly but not together. The total is then cut to the room, and
        // the price is at most that of the room, so nobody pays for experience that would be lost.
        all.retrieveExp = room;
        all.money = std::min(all.money, priceOf(room));
    }
    return all;
}

static void sendRetrieval(Player& player) { player.send(retrievalOf(player, 0)); }

static void sendPool(Player& player) {
    if (!isOpen(player, SWORD_POOL)) return;
    // The first call after the function opened sets the day. It must happen before the packets are
    // built, as missedYesterday() reads it.
    if (poolOf(player).openedOn == 0) poolOf(player).openedOn = player.game.today();
    sendData(player);
    sendLiveness(player);
    sendRetrieval(player);
}

static void onCSRomoData(Player& player, const CS_ROMO_DATA&) { sendPool(player); }

// ---- levels

static void gainPoolExp(Player& player, std::int64_t exp) {
    SwordPoolRecord& pool = poolOf(player);
    pool.exp += exp;
    bool hasRisen = false;
    // One gain can pass several levels. With steps of 60 and 70, 130 experience at an empty level
    // 0 leaves 70 at level 1 and 0 at level 2.
    while (pool.level < topLevelOfPool() && pool.exp >= levelRow(pool.level).lv_exp) {
        const PoolLevelRow& finished = levelRow(pool.level);
        pool.exp -= finished.lv_exp;
        ++pool.level;
        hasRisen = true;
        // Level and experience are already final for this step when the awards are given, as an
        // award may itself contain pool experience and lead back here.
        sendData(player);
        grant(player, finished.award_list, BagSource::OTHER);
        did(player, {Did::swordPool, 0, pool.level});
    }
    // The loop has already sent the data of the last level reached, so only a gain without a rise
    // still needs it.
    if (hasRisen) refreshAttributes(player);
    else sendData(player);
    if (hasRisen && pool.level == topLevelOfPool()) sendRetrieval(player);  // nothing more to buy back
}

// Called for each deed of the player. The tally must already include the deed, because the count
// before it is found by subtracting the deed's amount.
static void onPoolDeed(Player& player, const Deed& deed) {
    if (deed.what == Did::open && deed.target == SWORD_POOL) {
        // Set before sendPool(), so that the first points sent already include the free box.
        poolOf(player).welcomedOn = player.game.today();
        return sendPool(player);
    }
    // The special attributes depend on the player's level, so the pool's power changes although
    // the pool's level doesn't.
    if (deed.what == Did::level && poolOf(player).openedOn != 0) sendPower(player);
    for (const CountedDeed& counted : countedDeeds()) {
        bool isMeant =
            counted.what == deed.what && (counted.targets.front() == 0 || contains(counted.targets, deed.target));
        const PoolEventRow* row = isMeant ? conf::romo_retrieve().find(counted.event) : nullptr;
        if (!row || !isOpen(player, SWORD_POOL) || !isOpen(player, SYSFUNCDEFINE(row->funcid))) continue;
        int done = doneToday(player, counted), before = done - int(deed.amount);
        PoolEvent event = eventOf(player, counted, done);
        player.send(SC_ROMO_COUNT{event.eventId, event.num, event.buyCount});
        // Only what lies within the limit is rewarded. With 3 allowed, the fourth win gives 3 -
        // min(3, 3) = 0. Once 2 more are bought, the fifth gives 5 - min(4, 5) = 1, and the fourth
        // isn't made up for.
        int counts = event.num - std::min(before, event.buyCount);
        if (counts <= 0) continue;
        addSpirit(player, row->spirit * counts);
        // countLiveness() also saves the new sum, which newDay() needs.
        player.send(SC_ROMO_LIVENESS_VALUE{countLiveness(player)});
        gainPoolExp(player, row->exp * counts);
    }
}

// ---- boxes, buying back, swords

static Awards awardsOf(const PoolBoxRow& box) {
    Awards awards = box.award;
    if (box.id != PoolBoxRow::last) return awards;
    const PoolExtraRow& extra = conf::romo_extra_cfg().at(extraOfLastBox);
    awards.push_back({extra.item_id, extra.item_num});
    return awards;
}

static void payOwedBoxes(Player& player) {
    constexpr int textMail = 50156004, textMailBody = 50156005;
    Awards owed;
    // The list is emptied as it is read, so the same box isn't mailed again at the next entry or
    // day.
    for (int box : std::exchange(poolOf(player).owedBoxes, {}))
        std::ranges::copy(awardsOf(conf::romo_award_cfg().at(box)), std::back_inserter(owed));
    mailWhatIsLeft(player, textMail, textMailBody, owed);
}

static void onCSRomoLivenessAward(Player& player, const CS_ROMO_LIVENESS_AWARD& request) {
    using enum SC_ROMO_LIVENESS_AWARD::Result;
    const PoolBoxRow* box = conf::romo_award_cfg().find(request.box);
    if (!box || !isOpen(player, SWORD_POOL)) return;
    std::vector<int>& boxes = poolOf(player).boxes;
    if (contains(boxes, box->id)) return player.send(SC_ROMO_LIVENESS_AWARD{box->id, claimedBefore});
    // The points are counted now and not taken from the record, so the check fits the deeds done
    // so far.
    if (countLiveness(player) < box->value) return player.send(SC_ROMO_LIVENESS_AWARD{box->id, lacksActivity});
    // The box is noted before anything is given, so a repeated request ends at claimedBefore. The
    // answer precedes the awards, whose experience may send further packets of the pool.
    boxes.push_back(box->id);
    player.send(SC_ROMO_LIVENESS_AWARD{box->id, claimed});
    grant(player, awardsOf(*box), BagSource::OTHER);
}

static void onCSRomoRetrieve(Player& player, const CS_ROMO_RETRIEVE& request) {
    if (!isOpen(player, SWORD_POOL) || player.data.vip == 0) return;
    // The amount and price are worked out here; the request only names the event, or 0 for all.
    SC_ROMO_RETRIEVE_DATA missed = retrievalOf(player, request.eventId);
    if (missed.list.empty()) return;
    if (!player.pay(UPDATE_GOLD, missed.money)) return player.sayError(texts::noGold);
    // Has to be noted before sendRetrieval(), or the client would be offered the same attempts
    // again.
    for (const PoolRetrieval& one : missed.list) poolOf(player).retrieved[one.eventId] += one.times;
    gainPoolExp(player, missed.retrieveExp);
    sendRetrieval(player);
}

static void onCSRomoModeChange(Player& player, const CS_ROMO_MODE_CHANGE& request) {
    const std::vector<int>& models = levelRow(poolOf(player).level).model;
    // A level's row lists the swords that can be worn at it; 0 takes the sword off.
    bool isHis = request.modelId == 0 || contains(models, request.modelId);
    if (isHis && isOpen(player, SWORD_POOL)) player.set(UPDATE_ROMO_FIGURE, request.modelId);
}

// Gives a player who starts at a higher level a pool that fits it. Level 60 gives (60 - 24) / 5 =
// 7, unless the table ends earlier.
static void preparePool(Player& player, int level) {
    constexpr int opensAt = 24, levelsEach = 5;
    if (level < opensAt) return;
    SwordPoolRecord& pool = poolOf(player);
    pool.openedOn = player.game.today();
    // Stays below the last level, so that the pool can still take experience.
    pool.level = std::min((level - opensAt) / levelsEach, topLevelOfPool() - 1);
    pool.exp = levelRow(pool.level).lv_exp / 2;
    if (pool.level > 0) player.set(UPDATE_ROMO_FIGURE, levelRow(pool.level).model.back());
}

static const Feature swordpool("swordpool", [](Game& game) {
    game.on(onCSRomoData);
    game.on(onCSRomoLivenessAward);
    game.on(onCSRomoRetrieve);
    game.on(onCSRomoModeChange);
    game.onEnter(sendPool);
    game.onNewDay(sendPool);
    game.onEnter(payOwedBoxes);
    game.onNewDay(payOwedBoxes);
    game.onAttributes(addPool);
    game.onDeed(onPoolDeed);
    game.onStartAtLevel(preparePool);
    // Awards of this item become experience of the pool.
    onAward(game, SWORD_POOL_EXP_TID, gainPoolExp);
    game.addCommand("pool", [](Player& player, const CommandArgs& words) { gainPoolExp(player, words.whole()); });
});

}
