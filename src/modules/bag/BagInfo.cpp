/*
 * Keeps the client's copy of the server's containers and answers questions about the main bag from
 * it. A first packet replaces a container as a whole, and later ones remove and overwrite single
 * units in it. The lookups walk through the main bag by position and change nothing.
 */
#include "modules/bag/BagInfo.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/bag/Bag.h"
#include "modules/item/ItemDefine.h"

// A unit without a position or an id fills no place; both packets skip such units.
static bool lies(const BagUnit& unit) { return unit.pos != 0 && unit.itemId != 0; }

void BagInfo::initBag(const SC_BAG_INIT& packet) {
    Container& container = containers[packet.bagType] = {packet.capacity, {}};
    for (const BagUnit& unit : packet.units)
        if (lies(unit)) container.units[unit.pos] = unit;
}

void BagInfo::updateBag(const SC_BAG_UPDATE& packet) {
    auto& units = containers[packet.bagType].units;
    // Removal comes first. If a packet lists item 7 as removed and also at a new position, the
    // other order would erase it again.
    std::erase_if(units, [&](const auto& unit) { return Common::IsInList(packet.removed, unit.second.itemId); });
    for (const BagUnit& unit : packet.units)
        if (lies(unit)) units[unit.pos] = unit;
}

const std::map<int, BagUnit>& Bag::getBagByType(BagType type) { return moduleInfo<BagInfo>().units(type); }

static const std::map<int, BagUnit>& mainBag() { return Bag::getBagByType(BagType::BAG); }

// An expTime of 0 means no end. The last second still counts: with 100, the unit is good at 100
// and no longer at 101.
static bool isGood(const BagUnit& unit) {
    return unit.expTime == 0 || unit.expTime >= gameClock().getServerTime().seconds;
}

std::int64_t Bag::getCntByItemTId(int itemTId) {
    std::int64_t count = 0;
    for (const auto& [pos, unit] : mainBag())
        if (unit.itemTId == itemTId && isGood(unit)) count += unit.cnt;
    return count;
}

std::vector<std::int64_t> Bag::getItemIdByItemTId(int itemTId) {
    std::vector<std::int64_t> ids;
    // Expired piles are included here, so their counts may add up to more than getCntByItemTId()
    // returns.
    for (const auto& [pos, unit] : mainBag())
        if (unit.itemTId == itemTId) ids.push_back(unit.itemId);
    return ids;
}

// The pointer leads into the container's map. It is invalid once the unit is removed or the bag
// comes whole again.
const BagUnit* Bag::getBagUnitByItemId(std::int64_t itemId) {
    for (const auto& [pos, unit] : mainBag())
        if (unit.itemId == itemId) return &unit;
    return nullptr;
}

bool Bag::checkIsBattleFiag(std::int64_t itemId) {
    const BagUnit* unit = getBagUnitByItemId(itemId);
    const ItemRow* item = unit ? conf::item_data().find(unit->itemTId) : nullptr;
    return item && item->type == EQUIP_BETTLEFLAG;
}

// So far no item does anything by itself.
void Bag::useItemById(std::int64_t itemId) {
    if (getBagUnitByItemId(itemId)) say(69559);
}
