#include "modules/item/Needed.h"

#include "config/ItemRow.h"
#include "core/Kept.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

#include <set>

// What the item makes his; of a box with a costume for each sex, that costume.
static const DressTipRow* lookFrom(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    const DressGiftRow* box = item ? conf::dress_gift_cfg().find(item->effect_param1) : nullptr;
    return conf::dress_tip().find(box && !box->man_award.empty() ? box->man_award.front().itemTId : itemTId);
}

int Item::ownCut(int itemTId) {
    const DressTipRow* look = conf::dress_tip().find(itemTId);
    bool isCostume = look && (itemTId == look->man_award || itemTId == look->woman_award);
    return isCostume ? look->costumeFor(master().attributes().sex == SEX_MAN) : itemTId;
}

Item::Lacking Item::stillNeeded(int itemTId, const Call<Lacking(const DressTipRow&)>& lacking,
                                const Call<std::int64_t(int)>& countInBag) {
    const DressTipRow* look = lookFrom(itemTId);
    Lacking needed = look ? lacking(*look) : Lacking();
    if (!needed) return {};
    for (int same : std::set{itemTId, look->id, look->man_award, look->woman_award}) {
        if (same != 0) *needed -= countInBag(same);
    }
    return std::max<std::int64_t>(0, *needed);
}

Item::Lacking Item::lackingExpansions(int itemTId, int capacity) {
    constexpr int addsCells = 10;  // the effect
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->effect != addsCells || capacity <= 0) return {};
    return std::max(0, largestBag - capacity) / std::max(1, item->effect_param1);
}

namespace {
struct Needs : std::map<DressTipRow::Kind, Call<Item::Lacking(const DressTipRow&)>> {
    std::vector<Call<Item::Lacking(int)>> ofOthers;
};
}

void Item::addNeed(DressTipRow::Kind kind, Call<Lacking(const DressTipRow&)> lacking) {
    require(kept<Needs>().emplace(kind, std::move(lacking)).second, "two features know of one kind of looks");
}

void Item::addNeed(Call<Lacking(int)> lacking) { kept<Needs>().ofOthers.push_back(std::move(lacking)); }

static Item::Lacking lackingOf(const DressTipRow& look) {
    auto known = kept<Needs>().find(look.type);
    return known == kept<Needs>().end() ? Item::Lacking() : known->second(look);
}

std::optional<std::int64_t> Item::stillNeeded(int itemTId) {
    for (const auto& lacking : kept<Needs>().ofOthers) {
        if (Lacking needed = lacking(itemTId))
            return std::max<std::int64_t>(0, *needed - Bag::getCntByItemTId(itemTId));
    }
    return stillNeeded(itemTId, lackingOf, [](int same) { return Bag::getCntByItemTId(same); });
}

bool Item::isHis(int itemTId) {
    const DressTipRow* look = lookFrom(itemTId);
    return look && lackingOf(*look) == 0;
}
