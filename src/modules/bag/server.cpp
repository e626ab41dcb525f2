// The containers of items, and the packets about them.

#include "config/DressTipRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "server/Awards.h"
#include "server/Fight.h"
#include "server/Request.h"

namespace server {

// The second number is the capacity reported by tellContainer for each container that is neither
// the main bag nor BagType::EQUIP.
constexpr int firstCapacity = 200, placesPerGrowthLine = 10;
constexpr int textCannotDiscard = 207;

using Units = std::vector<BagUnit>;

// The vectors must stay sorted by pos, because setUnit and Packing::put search them with
// lower_bound. One lastId serves all containers, so an id drawn from it in one container isn't
// drawn again in another.
struct Containers {
    std::map<int, Units> units;  // by BagType, each in the order of its positions
    int capacity = firstCapacity;
    // Raised before use, so the first id is 1. That leaves 0 free to mean "no id yet" in setUnit.
    std::int64_t lastId = 0;
    RECORD(units, capacity, lastId)

    void begin(Player& player) {  // the items of a new player
        std::vector<std::pair<int, int>> carried{{18020001, 20}, {ITEM_EXPLORATION, 60}};
        if (player.isTestPlayer()) carried.emplace_back(ITEM_DATA_BATTFLAGID_TYPP_1, 1);
        for (auto [itemTId, count] : carried) {
            ++lastId;
            // The ids 1, 2, 3 serve as positions too. This holds only while lastId starts at 0 and
            // the bag is empty, and it keeps the vector sorted.
            of(BagType::BAG).push_back({.itemId = lastId, .itemTId = itemTId, .pos = int(lastId), .cnt = count});
        }
        if (player.isTestPlayer()) fill(BagType::EQUIP, equipmentSet(player.game, 1, 0));
    }
    Units& of(BagType type) { return units[int(type)]; }
    // Replaces the whole container. Ids that the things bring along are overwritten, in the order
    // given, before the sort by position. Nothing is sent from here; setUnits does that.
    void fill(BagType type, Units things) {
        for (BagUnit& thing : things) thing.itemId = ++lastId;
        std::ranges::sort(things, {}, &BagUnit::pos);
        of(type) = std::move(things);
    }
};

// ---- any container

const Units& unitsOf(Player& player, BagType type) { return player.get<Containers>().of(type); }

// The result points into the container's vector. Don't keep it past a setUnit, a fill or a commit,
// which may move or replace the elements.
const BagUnit* findUnit(Player& player, BagType type, std::int64_t itemId) {
    return findIn(unitsOf(player, type), itemId, &BagUnit::itemId);
}

const BagUnit* unitAt(Player& player, BagType type, int pos) {
    return findIn(unitsOf(player, type), pos, &BagUnit::pos);
}

// Puts one unit at unit.pos, replacing whatever is there. Neither the capacity nor the count is
// checked, so the caller must pass sensible values.
void setUnit(Player& player, BagType type, BagUnit unit, BagSource source) {
    Containers& all = player.get<Containers>();
    Units& units = all.of(type);
    // A unit that already has an id keeps it, so a changed piece is still the same item to the
    // client.
    if (unit.itemId == 0) unit.itemId = ++all.lastId;
    // The caller's power is ignored and worked out anew from the unit's other values.
    unit.power = detailOf(unit).power;
    // Finds the first unit at or after pos. If it is exactly at pos it is overwritten, otherwise
    // the new one goes in before it, which keeps the order.
    auto place = std::ranges::lower_bound(units, unit.pos, {}, &BagUnit::pos);
    if (place != units.end() && place->pos == unit.pos) *place = unit;
    else units.insert(place, unit);
    player.send(SC_BAG_UPDATE{.bagType = type, .units = {unit}, .source = source});
    // Must follow the change above, so that the attributes are worked out from the new contents.
    // The main bag is left out.
    if (type != BagType::BAG) refreshAttributes(player);
}

// ---- giving

namespace {

// Works on a copy of the main bag. commit() puts it in place of the bag.
class Packing {
public:
    // The last id is copied as well as the units. A Packing that is dropped without commit()
    // therefore leaves no trace, not even used-up ids.
    explicit Packing(Player& player)
        : player_(player), all_(player.get<Containers>()), units_(all_.of(BagType::BAG)), lastId_(all_.lastId) {}

    // Fills up piles of the same item, then empty cells. Returns how many didn't fit.
    std::int64_t put(const BagUnit& thing) {
        // A maxnum of 0 still allows one item per pile. The row must exist, so callers test
        // canExist first.
        std::int64_t left = thing.cnt, max = std::max(1, conf::item_data().at(thing.itemTId).maxnum);
        auto topUp = [&](BagUnit& pile) {
            // Zero or less if the pile is full or nothing is left to place; then the pile isn't
            // reported as changed.
            std::int64_t more = std::min(left, max - pile.cnt);
            if (more <= 0) return;
            pile.cnt += more;
            left -= more;
            changed_[pile.pos] = pile;
        };
        // Piles with another expiry or binding stay apart. With a limit of 20, a pile of 15 and 30
        // to add, 5 join the pile and the remaining 25 go into empty cells as 20 and 5.
        for (BagUnit& pile : units_) {
            if (pile.itemTId == thing.itemTId && pile.expTime == thing.expTime && pile.isBind == thing.isBind)
                topUp(pile);
        }
        // Positions count from 1, and the lowest free one is taken first.
        for (int pos = 1; left > 0 && pos <= all_.capacity; ++pos) {
            auto place = std::ranges::lower_bound(units_, pos, {}, &BagUnit::pos);
            if (place != units_.end() && place->pos == pos) continue;
            // The insertion may move the other units, so this reference is good only until the
            // next one.
            BagUnit& pile = *units_.insert(place, thing);
            pile.itemId = ++lastId_;
            pile.pos = pos;
            // The copy came with the full count of thing. topUp starts from 0 and adds no more
            // than one pile may hold.
            pile.cnt = 0;
            topUp(pile);
        }
        // What did fit stays in the copy. The caller decides whether to commit a partial result,
        // as giveItems does, or to drop it, as giveUnit does.
        return left;
    }

    // Takes from the piles that pass the test: those that expire first, then bound ones, then sellable ones. Returns
    // false if there are too few.
    template <class Test> bool take(std::int64_t count, Test passes) {
        // Pointers are sorted instead of units, so units_ keeps its order by position and the
        // subtraction below reaches the real piles.
        std::vector<BagUnit*> piles;
        for (BagUnit& pile : units_) {
            if (passes(pile)) piles.push_back(&pile);
        }
        std::ranges::stable_sort(piles, {}, [](const BagUnit* pile) {
            // False sorts before true, so piles without expiry come last: expiry times 0, 500 and
            // 300 are used up as 300, 500, 0.
            return std::tuple(pile->expTime == 0, pile->expTime, pile->isBind != ITEM_BING_KEY);
        });
        for (BagUnit* pile : piles) {
            std::int64_t less = std::min(count, pile->cnt);
            // Piles emptied by an earlier take() remain in units_ with a count of 0 until
            // commit(), and are passed over here.
            if (less <= 0) continue;
            pile->cnt -= less;
            count -= less;
            changed_[pile->pos] = *pile;
        }
        return count == 0;
    }

    // Call it at most once, as it moves the units out of the Packing.
    void commit(SC_BAG_UPDATE update) {
        // Several changes at one position have left one entry with the final state, so the client
        // gets each pile once. Emptied piles are reported by id instead.
        for (const auto& [pos, pile] : changed_) {
            if (pile.cnt > 0) update.units.push_back(pile);
            else update.removed.push_back(pile.itemId);
        }
        std::erase_if(units_, [](const BagUnit& pile) { return pile.cnt == 0; });
        all_.of(BagType::BAG) = std::move(units_);
        all_.lastId = lastId_;
        update.bagType = BagType::BAG;
        player_.send(update);
    }

private:
    Player& player_;
    Containers& all_;
    Units units_;
    std::int64_t lastId_;
    std::map<int, BagUnit> changed_;  // by position
};

}

// Guards the at() lookups in put() and unitFor(), which need an existing row.
static bool canExist(int itemTId, std::int64_t count) { return count > 0 && conf::item_data().find(itemTId); }

static BagUnit unitFor(Game& game, const Award& thing, bool isLoot) {
    BagUnit unit = newUnit(game, thing);
    // This also decides which piles the loot can join, since put() compares isBind.
    if (isLoot && conf::item_data().at(thing.itemTId).l_tab > 0) unit.isBind = ITEM_NO_BING_KEY;
    return unit;
}

// A trial run: the temporary Packing is never committed, so the bag stays as it is.
bool hasRoom(Player& player, const Award& thing, bool isLoot) {
    return canExist(thing.itemTId, thing.cnt) && Packing(player).put(unitFor(player.game, thing, isLoot)) == 0;
}

// All or nothing. If even one of the items doesn't fit, the Packing is dropped and nothing is
// sent.
bool giveUnit(Player& player, BagUnit unit, BagSource source) {
    Packing packing(player);
    if (!canExist(unit.itemTId, unit.cnt) || packing.put(unit) > 0) return false;
    packing.commit({.source = source});
    return true;
}

// Tables and shops list only the man's costume. A woman gets hers.
static int itemForSex(const Player& player, int itemTId) {
    const DressTipRow* costume = conf::dress_tip().find(itemTId);
    // Either costume of the pair is recognized, so an id that has already been translated comes
    // out the same.
    bool isCostume = costume && (itemTId == costume->man_award || itemTId == costume->woman_award);
    return isCostume ? costume->costumeFor(player.data.sex == SEX_MAN) : itemTId;
}

bool giveItem(Player& player, int itemTId, std::int64_t count, BagSource source, std::int64_t expTime) {
    Award thing{.itemTId = itemForSex(player, itemTId), .cnt = count, .validTime = expTime};
    if (!canExist(thing.itemTId, count)) return false;
    return giveUnit(player, newUnit(player.game, thing), source);
}

bool isLoot(BagSource source, const std::vector<std::int64_t>& paramList) {
    if (source == BagSource::MAIL) return contains(paramList, lootInMail);
    return source == BagSource::DROP || source == BagSource::SOURCE_JG_DROP || source == BagSource::PASS_DUP;
}

// Packs what fits and returns the rest with the remaining counts, unlike giveItem, which gives all
// or nothing. All changes go out in one packet.
Awards giveItems(Player& player, const Awards& things, BagSource source, std::vector<std::int64_t> paramList,
                 const Awards& onlyShown) {
    if (things.empty() && onlyShown.empty() && paramList.empty()) return {};
    // Must come before the next line, which moves paramList away.
    const bool areLoot = isLoot(source, paramList);
    SC_BAG_UPDATE update{.source = source, .paramList = std::move(paramList)};
    // These entries have neither id nor position: they are in the packet but don't enter the bag.
    for (const Award& award : onlyShown) update.units.push_back({.itemTId = award.itemTId, .cnt = award.cnt});
    Packing packing(player);
    Awards left;
    for (Award thing : things) {
        thing.itemTId = itemForSex(player, thing.itemTId);
        if (!canExist(thing.itemTId, thing.cnt)) {
            warnOnce("an award of no item: " + std::to_string(thing.itemTId));
            // Such an award isn't in the returned rest either, so the caller won't try to deliver
            // it again.
            continue;
        }
        thing.cnt = packing.put(unitFor(player.game, thing, areLoot));
        if (thing.cnt > 0) left.push_back(thing);
    }
    packing.commit(std::move(update));
    return left;
}

// ---- taking

static bool isUsableAs(Player& player, const BagUnit& pile, int itemTId) {
    // An item is still usable in the very second of its expTime. onCSBagDelete draws the line at
    // the same place.
    return pile.itemTId == itemTId &&
           (pile.expTime == 0 || pile.expTime >= player.game.now() || isUsableOutOfDate(itemTId));
}

// Uses the same test as takeItems, so expired piles don't count unless their kind is usable out of
// date.
std::int64_t countItem(Player& player, int itemTId) {
    std::int64_t count = 0;
    for (const BagUnit& pile : unitsOf(player, BagType::BAG)) {
        if (isUsableAs(player, pile, itemTId)) count += pile.cnt;
    }
    return count;
}

// All or nothing, over the whole list. As the takes share one copy, asking for 3 and 3 of an item
// with 5 in the bag fails at the second take, and the bag keeps its 5.
bool takeItems(Player& player, const Awards& things) {
    player.game.unsaved<Request>().mustSpend(player);
    Packing packing(player);
    for (const Award& thing : things) {
        if (!packing.take(thing.cnt, [&](const BagUnit& pile) { return isUsableAs(player, pile, thing.itemTId); }))
            return false;
    }
    packing.commit({});
    return true;
}

bool takeItem(Player& player, int itemTId, std::int64_t count) { return takeItems(player, {{itemTId, count}}); }

// Looks at the id alone and not at the expiry, so onCSBagDelete can remove expired piles with it.
bool takeUnit(Player& player, std::int64_t itemId, std::int64_t count) {
    Packing packing(player);
    if (!packing.take(count, [itemId](const BagUnit& pile) { return pile.itemId == itemId; })) return false;
    packing.commit({});
    return true;
}

// Expired items may be deleted even if their kind may not.
static void onCSBagDelete(Player& player, const CS_BAG_DELETE& request) {
    // Requests for other containers are refused just like unknown ids.
    const BagUnit* pile = request.bagType == BagType::BAG ? findUnit(player, BagType::BAG, request.itemId) : nullptr;
    if (!pile) return player.send(SC_BAG_DEL_SUCCESS{Granted::no, request.itemId});
    bool hasExpired = pile->expTime > 0 && pile->expTime < player.game.now();
    if (!hasExpired && conf::item_data().at(pile->itemTId).destroyable == 0) return player.sayError(textCannotDiscard);
    player.send(SC_BAG_DEL_SUCCESS{Granted::yes, request.itemId});
    takeUnit(player, request.itemId, pile->cnt);
}

// ---- whole containers

static void tellContainer(Player& player, BagType type) {
    int capacity = type == BagType::BAG     ? bagCapacity(player)
                   : type == BagType::EQUIP ? BagDefine::WORN_PLACES
                                            : placesPerGrowthLine;
    player.send(SC_BAG_INIT{type, capacity, unitsOf(player, type)});
}

// The market once sold pieces above their highest step. Old saves may have some.
static void correctSteps(Player& player) {
    for (auto& [type, units] : player.get<Containers>().units) {
        for (BagUnit& unit : units) {
            const ItemRow* item = conf::item_data().find(unit.itemTId);
            int step = item ? stepWithin(*item, unit.step) : unit.step;
            // exchange() stores the corrected step and returns the old one, so the power is worked
            // out again only where the step has changed.
            if (std::exchange(unit.step, step) != step) unit.power = detailOf(unit).power;
        }
    }
}

static void tellContainers(Player& player) {
    // Comes first, so that the client is sent the corrected steps.
    correctSteps(player);
    // Goes through every number between the two types. Empty containers are sent as well, since
    // of() creates a missing one.
    for (int type = int(BagType::BAG); type <= int(BagType::PET_CAT_EQUIP); ++type)
        tellContainer(player, BagType(type));
}

int bagCapacity(Player& player) { return player.get<Containers>().capacity; }

void enlargeBag(Player& player, int cells) {
    player.get<Containers>().capacity += cells;
    // The whole bag is sent again, because SC_BAG_INIT is the packet that carries the capacity.
    tellContainer(player, BagType::BAG);
}

void setUnits(Player& player, BagType type, Units units) {
    player.get<Containers>().fill(type, std::move(units));
    tellContainer(player, type);
}

void emptyBag(Player& player) { setUnits(player, BagType::BAG, {}); }

// "give ITEM COUNT [STEP STRENGTH [SECONDS]]"
static void giveByCommand(Player& player, const CommandArgs& words) {
    // Missing words count as 0, so "give 5020001 3" means step 0, strength 0 and no expiry.
    auto word = [&](std::size_t place) { return place < words.all.size() ? words.whole(place) : 0; };
    std::int64_t until = word(4) != 0 ? player.game.now() + word(4) : 0;
    grant(player, {{word(0), word(1), word(2), word(3), until}}, BagSource::GM);
}

// Items for a character that starts at a higher level: some in each tab of the bag. No other feature relies on them.
static void prepareBag(Player& player, int level) {
    constexpr int fromLevel = 10;
    if (level < fromLevel) return;
    // At level 34 the last entry gives 34 / 10 = 3 pieces. The check above ensures at least one.
    const Awards things{{9010101},     {19010001},   {19010003, 2},        {5020001, 3},
                        {18020002, 5}, {1290036, 2}, {7020001, level / 10}};
    giveItems(player, things, BagSource::OTHER);
}

static const Feature bag("bag", [](Game& game) {
    game.onEnter(tellContainers);
    game.on(onCSBagDelete);
    game.onStartAtLevel(prepareBag);
    game.addCommand("give", giveByCommand);
});

}
