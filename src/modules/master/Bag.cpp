// Each unit in the containers has a row in item_data.

#include "modules/master/Bag.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/master/BagInfo.h"

static const BagInfo::Container& containerOf(BagType type) { return kept<BagInfo>().container(type); }

// Collects the units of the main bag that pass the test, which gets the unit and its config row.
// The result is in order of position, because the container's map is sorted by it.
template <class Test> static Bag::Units unitsWhere(Test passes) {
    Bag::Units units;
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::BAG)) {
        if (passes(unit, Item::getItemConfig(unit.itemTId))) units.push_back(&unit);
    }
    return units;
}

// ---- any container

const std::map<int, BagUnit>& Bag::getBagByType(BagType type) { return containerOf(type).units(); }
const BagUnit* Bag::getItemByPos(BagType type, int pos) { return containerOf(type).at(pos); }
const BagUnit* Bag::getUnitByItemId(BagType type, std::int64_t itemId) { return containerOf(type).find(itemId); }

// An item's piles in the order in which the server uses them up: those that expire first, then bound ones. Expired
// piles come last.
static Bag::Units inOrderOfUse(int itemTId, BagType type) {
    Bag::Units piles;
    for (const auto& [pos, unit] : Bag::getBagByType(type)) {
        if (unit.itemTId == itemTId) piles.push_back(&unit);
    }
    // In a tuple, false sorts before true. A pile that expires at 500 precedes one that expires at
    // 900, and both precede a pile with expTime 0, which would come first without the second
    // element. Equal piles stay in order of position, because the sort is stable.
    std::ranges::stable_sort(piles, {}, [](const BagUnit* pile) {
        return std::tuple(Bag::isExpired(*pile), pile->expTime == 0, pile->expTime, pile->isBind != ITEM_BING_KEY);
    });
    return piles;
}

const BagUnit* Bag::getItemByItemTId(int itemTId, BagType type) {
    Units piles = inOrderOfUse(itemTId, type);
    return piles.empty() ? nullptr : piles.front();
}

std::vector<std::int64_t> Bag::getItemIdByItemTId(int itemTId, BagType type) {
    std::vector<std::int64_t> ids;
    for (const BagUnit* pile : inOrderOfUse(itemTId, type)) ids.push_back(pile->itemId);
    return ids;
}

std::int64_t Bag::getCntByItemTId(int itemTId, BagType type) {
    // The time is read once, so that all piles are measured against the same moment.
    std::int64_t now = gameClock().getServerTime().seconds, count = 0;
    for (const auto& [pos, unit] : getBagByType(type)) {
        if (unit.itemTId != itemTId) continue;
        // An expTime of 0 or less means no expiry. A pile with expTime 500 counts up to second
        // 499, and beyond that only if the item is usable out of date.
        if (unit.expTime <= 0 || now < unit.expTime || isUsableOutOfDate(itemTId)) count += unit.cnt;
    }
    return count;
}

int Bag::getCapacity(BagType type) { return containerOf(type).capacity; }
// A unit fills one cell whatever its count, so 37 units in a bag of 40 leave 3 cells.
int Bag::getRemainCapacity(BagType type) { return getCapacity(type) - int(getBagByType(type).size()); }

// Items without a type, like experience, are never in a bag.
bool Bag::isTooFullFor(int itemTId) {
    constexpr int secondsUntilShown = 30;  // award windows are closed by then
    const ItemRow* item = conf::item_data().find(itemTId);
    // An unknown item, one without a type, a bag without a known capacity and a bag with a free
    // cell all give false. Only a bag that is really full needs the closer look below.
    if (!item || item->type == 0 || getCapacity() <= 0 || getRemainCapacity() > 0) return false;
    for (const BagUnit* pile : inOrderOfUse(itemTId, BagType::BAG)) {
        // One free place in a pile counts as room, however large the award is: with a maxnum of
        // 99, a pile of 98 is enough.
        if (pile->cnt < item->maxnum) return false;
    }
    // The bag may be full just because this item has come in. If it was last gained at second
    // 1000, the answer stays false up to 1030 and can be true from 1031. An item with no recorded
    // gain has no such delay.
    auto* gained = findIn(kept<BagInfo>().gainedAt, itemTId);
    return !gained || gameClock().getServerTime().seconds > *gained + secondsUntilShown;
}

// ---- the main bag

const BagUnit* Bag::getBagUnitByItemId(std::int64_t itemId) { return getUnitByItemId(BagType::BAG, itemId); }

const BagUnit* Bag::getEquip(int itemTId, int step, int strength) {
    for (const auto& [pos, unit] : getBagByType(BagType::BAG)) {
        if (unit.itemTId == itemTId && unit.step == step && unit.strength == strength) return &unit;
    }
    return nullptr;
}

Bag::Units Bag::getItemsByTabId(BagTab tab) {
    using Order = std::tuple<int, std::int64_t, int, int>;
    std::map<Order, const BagUnit*> sorted;
    for (const auto& [pos, unit] : getBagByType(BagType::BAG)) {
        const ItemRow& item = Item::getItemConfig(unit.itemTId);
        // The map does the sorting. The step is negated so that higher steps come first, as -3
        // precedes -1. The position at the end keeps the key unique: without it, two piles of the
        // same item and step would overwrite each other.
        if (tab == BagTab::ALL || BagTab(item.tabid) == tab)
            sorted[{item.sort, -std::int64_t(unit.step), item.id, pos}] = &unit;
    }
    Units units;
    for (const auto& [order, unit] : sorted) units.push_back(unit);
    return units;
}

Bag::Units Bag::getItemByTypeAndSubType(int type, int subtype) {
    return unitsWhere(
        [&](const BagUnit&, const ItemRow& item) { return item.type == type && item.subtype == subtype; });
}

Bag::Units Bag::getItemByFunId(int funcid) {
    return unitsWhere([&](const BagUnit&, const ItemRow& item) { return item.funcid == funcid; });
}

Bag::Units Bag::getRuneItems() {
    return unitsWhere([](const BagUnit&, const ItemRow& item) { return Item::isRune(item); });
}

Bag::Units Bag::getMarketCanBeSoldList() {
    Units units = getItemsByTabId(BagTab::ALL);
    // Erasing keeps the order that getItemsByTabId() has produced.
    std::erase_if(units, [](const BagUnit* unit) { return !isItemCanBeSoldInMarket(unit->itemId); });
    return units;
}

static bool isPastExpTime(const BagUnit& unit) {
    return unit.expTime > 0 && unit.expTime < gameClock().getServerTime().seconds;
}

// An item that is usable out of date is never expired, so getExpireItemId() leaves it out and
// inOrderOfUse() doesn't move it to the end.
bool Bag::isExpired(const BagUnit& unit) { return isPastExpTime(unit) && !isUsableOutOfDate(unit.itemTId); }

std::vector<std::int64_t> Bag::getExpireItemId() {
    std::vector<std::int64_t> ids;
    for (const auto& [pos, unit] : getBagByType(BagType::BAG)) {
        if (isExpired(unit)) ids.push_back(unit.itemId);
    }
    return ids;
}

bool Bag::isItemCanBeSoldInMarket(std::int64_t itemId) {
    const BagUnit* unit = getBagUnitByItemId(itemId);
    // An id that isn't in the main bag gives false too, so worn items can't be sold.
    if (!unit || unit->isBind != ITEM_NO_BING_KEY) return false;
    const ItemRow& item = Item::getItemConfig(unit->itemTId);
    return item.l_tab > 0 && item.s_tab > 0;
}

bool Bag::checkIsBattleFiag(std::int64_t itemId) {
    const BagUnit* unit = getBagUnitByItemId(itemId);
    return unit && Item::getItemConfig(unit->itemTId).type == EQUIP_BETTLEFLAG;
}

bool Bag::isNew(std::int64_t itemId) { return kept<BagInfo>().newIds.contains(itemId); }

// The mark is set by BagInfo::updateBag(), which also drops it when the pile changes or goes.
// Erasing an id without a mark does nothing.
void Bag::readItemByItemId(std::int64_t itemId) { kept<BagInfo>().newIds.erase(itemId); }

// ---- worn items

const BagUnit* Bag::getWornInPlaceOf(const ItemRow& item) {
    std::optional<BagType> container = ItemType2BagType(item.type);
    // In the containers for worn items the subtype is the position. The main bag's cells have no
    // such meaning, so a lookup there would return an unrelated unit.
    return container && container != BagType::BAG ? getItemByPos(*container, item.subtype) : nullptr;
}
