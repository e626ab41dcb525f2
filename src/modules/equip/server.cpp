#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/ItemDefine.h"
#include "server/Game.h"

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
    std::vector<BagUnit> units;  // one for each place, in their order
    std::int64_t lastId = firstWornId + places;
    void begin(Player&) { units = equipmentSet(1, 0); }  // a newcomer's attributes count it in
    RECORD(units, lastId)
};

const std::vector<BagUnit>& wornItems(Player& player) { return player.get<WornItems>().units; }

std::int64_t fightOf(const PlayerData& data) {
    return data.maxHp / 4 + 5 * (data.attack + data.defense) + 6 * (data.hit + data.evade + data.critic + data.tenaci);
}

void refreshFight(Player& player) { player.set(UPDATE_FIGHT, fightOf(player.data)); }

static int gradeOf(const BagUnit& unit) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    return item ? item->defaultcolor * item->defaultcolor + unit.strength : 0;
}

bool wearItem(Player& player, int itemTId, int strength, BagSource source) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->type != EQUIP_ROLE || item->subtype < 1 || item->subtype > places) return false;
    WornItems& worn = player.get<WornItems>();
    BagUnit& place = worn.units.at(std::size_t(item->subtype - 1));
    if (!giveItem(player, place.itemTId, 1, source)) return false;
    BagUnit before = std::exchange(
        place, {.itemId = ++worn.lastId, .itemTId = itemTId, .pos = item->subtype, .cnt = 1, .strength = strength});
    player.send(
        SC_BAG_UPDATE{.bagType = BagType::EQUIP, .units = {place}, .removed = {before.itemId}, .source = source});
    auto [key, each] = gifts[item->subtype - 1];
    std::int64_t now = attribute(player.data, key) + each * (gradeOf(place) - gradeOf(before));
    player.set(key, std::max<std::int64_t>(1, now));
    if (player.data.hp > player.data.maxHp) player.set(UPDATE_HP, player.data.maxHp);
    refreshFight(player);
    return true;
}

static const Feature equip("equip", [](Game& game) {
    game.onEnter([](Player& player) { player.send(SC_BAG_INIT{BagType::EQUIP, places, wornItems(player)}); });
});

}
