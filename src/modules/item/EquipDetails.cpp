/*
 * Finds equipment details in the two maps of ItemInfo and, on a miss, can ask the server for them.
 * getEquipDetail picks the map by the item's kind, the get functions of Item may send a request,
 * and the known functions only look. The setters build an answer's key from the answer's own
 * fields, so a later lookup succeeds only if the same fields of the BagUnit are equal.
 */
#include "modules/item/EquipDetails.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/base/UserAction.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

// The number of refinings of each kind. The list's order doesn't matter.
template <class Refinings> static std::map<int, int> refineCounts(const Refinings& list) {
    // The map sorts by type, so lists with (2, 5), (1, 3) and with (1, 3), (2, 5) give equal keys.
    // Of two entries with the same type, the last one's count stays.
    std::map<int, int> counts;
    for (const auto& refining : list) counts[refining.refineType] = refining.refineCnt;
    return counts;
}

// The order must be that of RoleKey and of the key in getRoleEquipCache. The first four parts are
// all int, so a swap would compile and the lookups would just miss.
static auto roleKeyOf(const EquipDetail& detail) {
    return std::tuple(detail.itemTId, detail.step, detail.strength, detail.lv, detail.stone,
                      refineCounts(detail.refineAttr));
}

const EquipDetail* ItemInfo::getRoleEquipCache(const BagUnit& unit, int level) const {
    return findIn(roleEquipCache_,
                  {unit.itemTId, unit.step, unit.strength, level, unit.stone, refineCounts(unit.refine)});
}

void ItemInfo::setRoleEquipCache(const EquipDetail& detail) { roleEquipCache_[roleKeyOf(detail)] = detail; }

const EquipDetail* ItemInfo::getOtherEquipCache(const BagUnit& unit, BagType bagType) const {
    return findIn(otherEquipCache_, {unit.itemTId, unit.step, unit.strength, unit.refinement_lv, unit.itemId, bagType});
}

void ItemInfo::setOtherEquipCache(const EquipDetail& detail) {
    // A newer answer for the same key replaces the older one.
    otherEquipCache_[{detail.itemTId, detail.step, detail.strength, detail.refinement_lv, detail.itemId,
                      detail.bagType}] = detail;
}

// The screen sends this request by itself, so it doesn't count as the player's action.
static void askForDetail(const BagUnit& unit, BagType bagType, int level) {
    UserAction::ByItself byItself;
    network().sendMsg(CS_EQUIP_DETAIL_TID{.itemId = unit.itemId,
                                          .bagType = bagType,
                                          .itemTId = unit.itemTId,
                                          .step = unit.step,
                                          .strength = unit.strength,
                                          .lv = level,
                                          .stone = unit.stone,
                                          .refine = unit.refine,
                                          .refinement_lv = unit.refinement_lv});
}

const EquipDetail* Item::knownRoleEquip(const BagUnit& unit) {
    return kept<ItemInfo>().getRoleEquipCache(unit, int(master().attributes().level));
}

const EquipDetail* Item::knownOtherEquip(const BagUnit& unit, BagType bagType) {
    return kept<ItemInfo>().getOtherEquipCache(unit, bagType);
}

const EquipDetail* Item::getRoleEquipCache(const BagUnit& unit, BagType bagType, int level, bool request) {
    // Replaced before the lookup, so that the key and the request carry the same real level. For a
    // player at level 80, 0 looks up and asks for 80.
    if (level == 0) level = int(master().attributes().level);
    const EquipDetail* detail = kept<ItemInfo>().getRoleEquipCache(unit, level);
    if (!detail && request) askForDetail(unit, bagType, level);
    return detail;
}

const EquipDetail* Item::getOtherEquipCache(const BagUnit& unit, BagType bagType, bool request) {
    const EquipDetail* detail = kept<ItemInfo>().getOtherEquipCache(unit, bagType);
    // The key of growth lines' equipment has no wearer's level, so 0 is sent. The unit's
    // refinement_lv goes along in the request.
    if (!detail && request) askForDetail(unit, bagType, 0);
    return detail;
}

const EquipDetail* Item::getEquipDetail(const BagUnit& unit, BagType bagType, int level, bool request) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (item && isRoleEquip(*item)) return getRoleEquipCache(unit, bagType, level, request);
    // `level` has no effect on this branch. An unknown item, or one of neither kind, gives nullptr
    // and sends nothing.
    return item && isGrowthLineEquip(*item) ? getOtherEquipCache(unit, bagType, request) : nullptr;
}
