#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/ItemDefine.h"
#include "server/Fight.h"

namespace server {

constexpr std::int64_t firstWornId = 1'000'000'000;  // clear of the piles in the bag

// What the piece of each place gives, for each grade of its quality squared and each level of its strength.
static constexpr AttrUpdate gifts[] = {
    {UPDATE_ATTACK, 30},  {UPDATE_HIT, 8},   {UPDATE_DEFENSE, 25}, {UPDATE_CRITICAL, 8},
    {UPDATE_MAX_HP, 300}, {UPDATE_EVADE, 8}, {UPDATE_TENACITY, 8}, {UPDATE_ATTACK, 15},
};
constexpr int places = int(std::size(gifts));

std::vector<BagUnit> equipmentSet(int set, int strength) {
    std::vector<BagUnit> units;
    for (int pos = 1; pos <= places; ++pos) {
        units.push_back({.itemId = firstWornId + pos,
                         .itemTId = 9000000 + 11000 * pos + set,
                         .pos = pos,
                         .cnt = 1,
                         .strength = strength});
    }
    return units;
}

struct WornItems {
    std::vector<BagUnit> units;  // in the order of their places
    std::int64_t lastId = firstWornId + places;
    void begin(Player& player) {
        if (player.isPlain()) units = equipmentSet(1, 0);
    }
    RECORD(units, lastId)
};

const std::vector<BagUnit>& wornItems(Player& player) { return player.get<WornItems>().units; }

static int gradeOf(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    return item ? item->defaultcolor * item->defaultcolor + unit.strength : 0;
}

bool wearItem(Player& player, int itemTId, int strength, BagSource source) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->type != EQUIP_ROLE || item->subtype < 1 || item->subtype > places) return false;
    WornItems& worn = player.get<WornItems>();
    SC_BAG_UPDATE update{.bagType = BagType::EQUIP, .source = source};
    auto place = std::ranges::lower_bound(worn.units, item->subtype, {}, &BagUnit::pos);
    if (place != worn.units.end() && place->pos == item->subtype) {
        if (!giveItem(player, place->itemTId, 1, source)) return false;
        update.removed = {place->itemId};
        place = worn.units.erase(place);
    }
    update.units = {
        {.itemId = ++worn.lastId, .itemTId = itemTId, .pos = item->subtype, .cnt = 1, .strength = strength}};
    worn.units.insert(place, update.units[0]);
    player.send(update);
    refresh(player);
    return true;
}

static void addWorn(Player& player, Attributes& sum) {
    for (const BagUnit& unit : wornItems(player)) {
        auto [key, each] = gifts[unit.pos - 1];
        sum[key] += each * gradeOf(unit);
    }
}

static void dressFor(Player& player, int level) {
    player.get<WornItems>().units = equipmentSet(level < 45 ? 1 : level < 75 ? 2 : 3, level / 7);
}

static const Feature equip("equip", [](Game& game) {
    game.onEnter([](Player& player) { player.send(SC_BAG_INIT{BagType::EQUIP, places, wornItems(player)}); });
    game.onAttributes(addWorn);
    game.onGrow(dressFor);
});

}
