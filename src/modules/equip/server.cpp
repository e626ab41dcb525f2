#include "config/ItemRow.h"
#include "modules/bag/BagDefine.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/ItemDefine.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

static BagUnit newPiece(Game& game, int itemTId, int strength) {
    BagUnit piece = newUnit(game, {.itemTId = itemTId, .strength = strength});
    piece.pos = conf::item_data().at(itemTId).subtype;
    return piece;
}

std::vector<BagUnit> equipmentSet(Game& game, int set, int strength) {
    std::vector<BagUnit> units;
    for (int pos = 1; pos <= BagDefine::WORN_PLACES; ++pos) {
        units.push_back(newPiece(game, 9000000 + 11000 * pos + set, strength));
    }
    return units;
}

const std::vector<BagUnit>& wornItems(Player& player) { return unitsOf(player, BagType::EQUIP); }

static void putOn(Player& player, const BagUnit& piece, BagSource source) {
    setUnit(player, BagType::EQUIP, piece, source);
    did(player, {Did::wear, piece.pos});
}

bool wearItem(Player& player, int itemTId, int strength, BagSource source) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->type != EQUIP_ROLE || item->subtype < 1 || item->subtype > BagDefine::WORN_PLACES) return false;
    const BagUnit* old = unitAt(player, BagType::EQUIP, item->subtype);
    if (old && !giveItem(player, old->itemTId, 1, BagSource::OTHER)) return false;
    putOn(player, newPiece(player.game, itemTId, strength), source);
    return true;
}

void reforgeWorn(Player& player, int itemTId) {
    BagUnit piece = newPiece(player.game, itemTId, 0);
    if (const BagUnit* old = unitAt(player, BagType::EQUIP, piece.pos)) {
        piece.strength = old->strength;
        piece.stone = old->stone;
        piece.refine = old->refine;
    }
    putOn(player, piece, BagSource::OTHER);
}

void exchangeWorn(Player& player, int itemTId) {
    const BagUnit* old = unitAt(player, BagType::EQUIP, conf::item_data().at(itemTId).subtype);
    if (old) grant(player, {{old->itemTId}}, BagSource::OTHER);
    reforgeWorn(player, itemTId);
}

static void dressFor(Player& player, int level) {
    int set = level < 45 ? 1 : level < 75 ? 2 : 3;
    setUnits(player, BagType::EQUIP, equipmentSet(player.game, set, level / 7));
}

static const Feature equip("equip", [](Game& game) { game.onGrow(dressFor); });

}
