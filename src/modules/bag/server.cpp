#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/item/ItemDefine.h"
#include "server/Game.h"

namespace server {

constexpr int capacity = 200, wornAtOnce = 10;

struct MainBag {
    std::vector<BagUnit> units;  // in the order of their positions
    std::int64_t lastId = 0;
    RECORD(units, lastId)

    void begin(Player&) {  // what newcomers carry
        for (auto [itemTId, count] : {std::pair{18020001, 20}, {ITEM_EXPLORATION, 60}, {24010001, 1}}) {
            units.push_back({.itemId = ++lastId, .itemTId = itemTId, .pos = int(lastId), .cnt = count});
        }
    }
};

std::int64_t countItem(Player& player, int itemTId) {
    std::int64_t count = 0;
    for (const BagUnit& unit : player.get<MainBag>().units)
        if (unit.itemTId == itemTId) count += unit.cnt;
    return count;
}

// What changes in the bag; nothing when there is no room.
static std::optional<SC_BAG_UPDATE> put(MainBag& bag, int itemTId, std::int64_t count, std::int64_t expTime = 0) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || count <= 0) return {};
    SC_BAG_UPDATE update{.bagType = BagType::BAG};
    std::int64_t most = std::max(1, item->maxnum);
    auto fill = [&](BagUnit& unit) {
        std::int64_t more = std::min(count, most - unit.cnt);
        if (more <= 0) return;
        unit.cnt += more, count -= more;
        update.units.push_back(unit);
    };
    for (BagUnit& unit : bag.units)
        if (unit.itemTId == itemTId && unit.expTime == expTime) fill(unit);
    for (int pos = 1; count > 0 && pos <= capacity; ++pos) {
        auto place = std::ranges::lower_bound(bag.units, pos, {}, &BagUnit::pos);
        if (place != bag.units.end() && place->pos == pos) continue;
        fill(*bag.units.insert(place,
                               BagUnit{.itemId = ++bag.lastId, .itemTId = itemTId, .pos = pos, .expTime = expTime}));
    }
    return count > 0 ? std::nullopt : std::optional(std::move(update));
}

bool hasRoom(Player& player, int itemTId, std::int64_t count) {
    MainBag bag = player.get<MainBag>();
    return put(bag, itemTId, count).has_value();
}

bool giveItem(Player& player, int itemTId, std::int64_t count, BagSource source, std::int64_t expTime) {
    MainBag bag = player.get<MainBag>();
    auto update = put(bag, itemTId, count, expTime);
    if (!update) return false;
    update->source = source;
    player.get<MainBag>() = std::move(bag);
    player.send(*update);
    return true;
}

bool takeItem(Player& player, int itemTId, std::int64_t count) {
    if (count < 0 || countItem(player, itemTId) < count) return false;
    SC_BAG_UPDATE update{.bagType = BagType::BAG};
    std::vector<BagUnit>& units = player.get<MainBag>().units;
    for (BagUnit& unit : units) {
        if (unit.itemTId != itemTId || count == 0) continue;
        std::int64_t less = std::min(count, unit.cnt);
        unit.cnt -= less, count -= less;
        if (unit.cnt > 0) update.units.push_back(unit);
        else update.removed.push_back(unit.itemId);
    }
    std::erase_if(units, [](const BagUnit& unit) { return unit.cnt == 0; });
    player.send(update);
    return true;
}

// The growth lines wear nothing yet; what the player wears is told by modules/equip.
static void tellContainers(Player& player) {
    player.send(SC_BAG_INIT{BagType::BAG, capacity, player.get<MainBag>().units});
    for (int worn = int(BagType::EXTKUNG_EQUIP); worn <= int(BagType::PET_CAT_EQUIP); ++worn) {
        player.send(SC_BAG_INIT{BagType(worn), wornAtOnce, {}});
    }
}

void emptyBag(Player& player) {
    player.get<MainBag>().units.clear();
    player.send(SC_BAG_INIT{BagType::BAG, capacity, {}});
}

static const Feature bag("bag", [](Game& game) { game.onEnter(tellContainers); });

}
