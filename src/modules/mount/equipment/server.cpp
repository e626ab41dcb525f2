/*
 * Answers the two requests that improve a piece worn by a growth line: merging in a piece of the
 * same item to raise its step, and feeding it other pieces for strength. Both handlers change a
 * copy of the worn piece and store it with setUnit only after the last check, so a refusal leaves
 * the bags as they were.
 */
#include "config/EquipTables.h"
#include "modules/bag/BagServer.h"
#include "modules/mount/MountServer.h"

#include <set>

namespace server {

// The client names the bag, so it must belong to a line before it is searched. The step handler
// relies on this when it dereferences findIn.
static std::optional<BagUnit> wornByALine(Player& player, BagType bagType, std::int64_t itemId) {
    const BagUnit* worn =
        contains(MountDefine::TAB_LIST, bagType, &MountKind::bagType) ? findUnit(player, bagType, itemId) : nullptr;
    return worn ? std::optional(*worn) : std::nullopt;
}

static void onCSMountEquipStep(Player& player, const CS_MOUNT_EQUIP_STEP& request) {
    std::optional<BagUnit> piece = wornByALine(player, request.bagType, request.itemId);
    const BagUnit* material = findUnit(player, BagType::BAG, request.materialId);
    if (!piece || !material || material->itemTId != piece->itemTId)
        return player.send(SC_MOUNT_EQUIP_STEP{Granted::no});

    MountType line = findIn(MountDefine::TAB_LIST, request.bagType, &MountKind::bagType)->sType;
    bool fits = material->step >= piece->step && material->step <= lineOf(player, line).step;
    // Worn step 2 becomes 3 with material of step 2, and 5 with material of step 5. fits must be
    // computed before this line changes the step.
    piece->step = std::max(piece->step + 1, material->step);
    piece->strength = std::max(piece->strength, material->strength);
    if (!fits || !Item::getEquipUpgradeAttr(piece->itemTId, piece->step))
        return player.send(SC_MOUNT_EQUIP_STEP{Granted::no});
    takeUnit(player, request.materialId);
    setUnit(player, request.bagType, *piece);
    player.send(SC_MOUNT_EQUIP_STEP{Granted::yes});
}

static void onCSMountEquipStrength(Player& player, const CS_MOUNT_EQUIP_STRENGTH& request) {
    std::optional<BagUnit> piece = wornByALine(player, request.bagType, request.itemId);
    const ItemUpgradeRow* cap = piece ? Item::getEquipUpgradeAttr(piece->itemTId, piece->step) : nullptr;
    if (!cap || piece->strength >= cap->max_level) return player.send(SC_MOUNT_EQUIP_STRENGTH{Granted::no});

    // The set drops repeated ids, so a piece sent twice counts once.
    std::set<std::int64_t> fed(request.materials.begin(), request.materials.end());
    for (std::int64_t itemId : fed) {
        const BagUnit* material = findUnit(player, BagType::BAG, itemId);
        const ItemUpgradeRow* worth = material ? Item::getEquipUpgradeAttr(material->itemTId, material->step) : nullptr;
        if (!worth) return player.send(SC_MOUNT_EQUIP_STRENGTH{Granted::no});
        piece->exp += worth->strengthen_exp;
    }
    // With 50 experience and levels costing 20 and then 40, one level is gained and 30 stays in
    // exp. Whatever is left at the cap stays there too.
    while (piece->strength < cap->max_level) {
        const ItemUpgradeExpRow* next = Item::getEquipUpgradeExpAttr(piece->itemTId, piece->strength + 1);
        if (!next || piece->exp < next->upgrade_exp) break;
        piece->exp -= next->upgrade_exp;
        ++piece->strength;
    }
    // Taken only now, because an unknown piece late in the list still refuses the whole request.
    for (std::int64_t itemId : fed) takeUnit(player, itemId);
    setUnit(player, request.bagType, *piece);
    player.send(SC_MOUNT_EQUIP_STRENGTH{Granted::yes});
}

static const Feature lineEquipment("lineEquipment", [](Game& game) {
    game.on(onCSMountEquipStep);
    game.on(onCSMountEquipStrength);
});

}
