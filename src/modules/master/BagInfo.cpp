/*
 * Keeps the client's copy of the item containers and turns bag packets into events. A full packet
 * replaces a container through initBag(). An update passes its removals and then its units through
 * remove() and apply(), which record what happened in a Changes, and tell() makes the events from
 * that record. Each container holds its units by position and an index by id, and put() and take()
 * keep the two in step. The marks for new items and the times of the last gains live beside the
 * containers.
 */
#include "modules/master/BagInfo.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"

const BagUnit* BagInfo::Container::at(int pos) const { return findIn(units_, pos); }

const BagUnit* BagInfo::Container::find(std::int64_t itemId) const {
    auto* found = findIn(indexById_, itemId);
    return found ? at(*found) : nullptr;
}

void BagInfo::Container::put(const BagUnit& unit) {
    // The unit may still lie in another cell, and another unit may lie in its new one. If unit 7
    // moves from cell 2 to cell 5, where unit 9 lies, cell 2 is emptied and 9 is taken out before
    // 7 goes in. Otherwise cell 2 would keep a copy of 7, and the index would still lead from 9 to
    // cell 5.
    take(unit.itemId);
    if (const BagUnit* replaced = at(unit.pos)) take(replaced->itemId);
    units_[unit.pos] = unit;
    indexById_[unit.itemId] = unit.pos;
}

std::optional<BagUnit> BagInfo::Container::take(std::int64_t itemId) {
    auto found = indexById_.find(itemId);
    if (found == indexById_.end()) return {};
    // Relies on the index never naming an empty cell, since mapped() needs a node that was really
    // extracted.
    BagUnit unit = std::move(units_.extract(found->second).mapped());
    indexById_.erase(found);
    return unit;
}

// Some units in an update are only reported, like gold that went to the purse. They have no cell.
static bool hasPlace(const BagUnit& unit) { return unit.pos != 0 && unit.itemId != 0; }

// An invalid unit is ignored. The rest of its packet is used.
static bool makesSense(const BagUnit& unit, int capacity) {
    if (!conf::item_data().find(unit.itemTId)) {
        warnOnce("不存在" + std::to_string(unit.itemTId) + "道具");
        return false;
    }
    // Position 0 passes, because it marks a unit that is only reported. Without a known capacity
    // there is no upper limit.
    if (unit.pos < 0 || (capacity > 0 && unit.pos > capacity)) {
        warnOnce("an item lies outside its container");
        return false;
    }
    // A count of 0 or less is no error and gives no warning: updateBag() takes it as a removal.
    return unit.cnt > 0;
}

void BagInfo::reset() {
    // The old contents are kept over a reconnection, so that initBag() can compare them with what
    // the server sends then. From empty containers, the whole bag would look like a gain.
    if (master().login().isReconnecting()) return;
    for (auto& [type, container] : containers_) container = {};
    newIds.clear();
    gainedAt.clear();
}

static Event::BagRefresh changesBetween(const BagInfo::Container& before, const BagInfo::Container& now) {
    Event::BagRefresh changes;
    for (const auto& [pos, unit] : now.units()) {
        const BagUnit* old = before.find(unit.itemId);
        // Units are matched by id, so one that has only changed its cell isn't listed. A count
        // that goes from 5 to 8 gives 3, one from 8 to 5 gives -3, and an unknown id gives its
        // full count.
        std::int64_t gain = unit.cnt - (old ? old->cnt : 0);
        if (gain != 0) changes.unitList.push_back({unit, gain});
    }
    for (const auto& [pos, unit] : before.units()) {
        if (!now.find(unit.itemId)) changes.deleteUnitList.push_back(unit);
    }
    return changes;
}

void BagInfo::initBag(const SC_BAG_INIT& packet) {
    Container& container = containers_[packet.bagType];
    // Empties the container but keeps its old state, which changesBetween() needs once the new
    // units are in.
    const Container before = std::exchange(container, {});
    container.capacity = packet.capacity;
    for (const BagUnit& unit : packet.units) {
        if (hasPlace(unit) && makesSense(unit, packet.capacity)) container.put(unit);
    }
    if (packet.bagType == BagType::BAG) {
        // Marks of units that are gone are dropped. Units that come with a full packet aren't
        // marked as new.
        std::erase_if(newIds, [&container](std::int64_t itemId) { return !container.find(itemId); });
        missed_ = changesBetween(before, container);
    }
    eventBus().dispatch(Event::BagDataIni{packet.bagType});
}

struct BagInfo::Changes {
    std::vector<ChangedUnit> units;
    std::vector<BagUnit> deleted;
    std::vector<std::int64_t> delIds, addIds, refreshIds;
};

void BagInfo::updateBag(const SC_BAG_UPDATE& packet) {
    Container& container = containers_[packet.bagType];
    Changes changes;
    // Removals come first. Otherwise apply() would find the removed unit still in its cell and
    // record a newcomer there as a refresh and not as an addition.
    for (std::int64_t itemId : packet.removed) remove(container, itemId, changes);
    for (const BagUnit& unit : packet.units) {
        // A count of 0 or less removes the unit. Other units that fail the check are skipped, and
        // the rest of the packet goes on.
        if (makesSense(unit, container.capacity)) apply(container, unit, changes);
        else if (unit.cnt <= 0) remove(container, unit.itemId, changes);
    }
    if (packet.bagType == BagType::BAG) {
        for (std::int64_t itemId : changes.delIds) newIds.erase(itemId);
        for (std::int64_t itemId : changes.refreshIds) newIds.erase(itemId);
        // Inserted last, so that an id that was removed and added again in one packet ends up as
        // new.
        newIds.insert(changes.addIds.begin(), changes.addIds.end());
    }
    // Comes after the container and the marks are final, because listeners may read both.
    tell(packet, changes);
}

void BagInfo::remove(Container& container, std::int64_t itemId, Changes& changes) {
    std::optional<BagUnit> unit = container.take(itemId);
    // An id that isn't in the container leaves no trace in the changes, so a repeated removal is
    // harmless to the record.
    if (!unit) return;
    changes.deleted.push_back(std::move(*unit));
    changes.delIds.push_back(itemId);
}

void BagInfo::apply(Container& container, const BagUnit& unit, Changes& changes) {
    // A unit without a cell is listed with its full count as the gain, but touches neither the
    // container nor the lists of ids.
    if (!hasPlace(unit)) return changes.units.push_back({unit, unit.cnt});

    // Both pointers lead into the container, so they must be read before remove() and put() change
    // it.
    const BagUnit* atPlace = container.at(unit.pos);
    const BagUnit* before = container.find(unit.itemId);  // the unit may have moved
    if (!before) before = atPlace;
    bool isSameItem = before && before->itemTId == unit.itemTId;
    // A pile of 10 that becomes 15 gives 5. If its cell now holds 15 of another item, all 15 are a
    // gain.
    changes.units.push_back({unit, isSameItem ? unit.cnt - before->cnt : unit.cnt});
    (before ? changes.refreshIds : changes.addIds).push_back(unit.itemId);

    // The displaced unit is removed here so that it gets into the record. put() would drop it
    // without a word.
    if (atPlace && atPlace->itemId != unit.itemId) remove(container, atPlace->itemId, changes);
    container.put(unit);
}

void BagInfo::tell(const SC_BAG_UPDATE& packet, const Changes& changes) {
    EventDispatcher& bus = eventBus();
    std::vector<BagUnit> gained;
    for (const ChangedUnit& unit : changes.units) {
        // The copy carries the gain in place of the pile's count: a pile that grew from 10 to 15
        // is listed with 5.
        if (unit.deltaCnt > 0) gained.emplace_back(unit).cnt = unit.deltaCnt;
        if (unit.deltaCnt > 0 && packet.bagType == BagType::BAG)
            gainedAt[unit.itemTId] = gameClock().getServerTime().seconds;

        bool cameOfStepUp =
            packet.source == BagSource::NONE && Item::isGrowthLineEquip(Item::getItemConfig(unit.itemTId));
        // The unit must also have come into an empty cell: a change to a piece that was already
        // there sends neither event.
        if (cameOfStepUp && contains(changes.addIds, unit.itemId)) {
            bus.dispatch(Event::MountEquipStepRefresh{1, unit});
            bus.dispatch(Event::ShowMountEquipStepLvUpUI{1, unit});
        }
    }

    if (packet.bagType == BagType::BAG) {
        bus.dispatch(Event::BagRefresh{packet.bagType, changes.units, changes.deleted});
        bus.dispatch(Event::BagAddUnit{packet.source, packet.paramList, gained});
        if (!changes.delIds.empty()) bus.dispatch(Event::BagDel{changes.delIds});
        if (!changes.addIds.empty()) bus.dispatch(Event::BagAdd{changes.addIds});
        if (!changes.refreshIds.empty()) bus.dispatch(Event::BagUpdate{changes.refreshIds});
    } else if (packet.bagType == BagType::EQUIP) {
        bus.dispatch(Event::RoleEquipUpdate{});
    } else {
        bus.dispatch(Event::EquipUpdate{});
    }
}

// ---- packets

static void onSCBagInit(const SC_BAG_INIT& packet) { kept<BagInfo>().initBag(packet); }

// Pieces that fill an empty place or replace another kind. A red one that replaces another has its own presentation.
static std::vector<Event::NewlyWorn> newlyWorn(const SC_BAG_UPDATE& packet) {
    constexpr int colorRed = 5;
    std::vector<Event::NewlyWorn> pieces;
    for (const BagUnit& unit : packet.units) {
        const ItemRow* item = conf::item_data().find(unit.itemTId);
        if (!item || unit.cnt <= 0 || unit.pos < 1 || unit.pos > BagDefine::WORN_PLACES) continue;
        const BagUnit* old = Bag::getItemByPos(BagType::EQUIP, unit.pos);
        // 0 as the old item says that the place was empty. The color is tested only for
        // replacements, so a red piece in an empty place is listed too.
        if (!old) pieces.push_back({unit.pos, unit.itemTId, 0});
        else if (old->itemTId != unit.itemTId && item->defaultcolor < colorRed) {
            pieces.push_back({unit.pos, unit.itemTId, old->itemTId});
        }
    }
    return pieces;
}

static void onSCBagUpdate(const SC_BAG_UPDATE& packet) {
    std::vector<Event::NewlyWorn> pieces;
    // Must run before updateBag(), because it compares the packet with what is still worn. The
    // events wait until after it, so that listeners find the new piece in its place.
    if (packet.bagType == BagType::EQUIP) pieces = newlyWorn(packet);
    kept<BagInfo>().updateBag(packet);
    for (const Event::NewlyWorn& piece : pieces) eventBus().dispatch(piece);
}

static const Feature containers("containers", [](Client& client) {
    client.on(onSCBagInit);
    client.on(onSCBagUpdate);
    client.network.ignore("SC_BAG_DRAG_SUCCESS");
});
