/*
 * Creates the pieces a player wears, swaps them, and gives starting gear and materials. A new
 * piece takes its place from the item row and its open holes from its strength; putOn stores it
 * and reports the wear deed. wearItem gives the old piece back as it was, whereas exchangeWorn
 * grants a plain copy of it and moves its forging to the new piece. The Feature at the end hooks
 * the static functions into the game's events.
 */
#include "config/EquipRow.h"
#include "config/FunctionOpenRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipDefine.h"
#include "modules/equip/EquipServer.h"
#include "modules/item/NeededServer.h"
#include "server/Awards.h"
#include "server/Bots.h"
#include "server/Deeds.h"

namespace server {

// Locked holes become empty and inlaid stones stay, so a repeated call changes nothing more. A row
// with hole 2 opens indexes 0 and 1; a strength without a row opens none.
void openHoles(BagUnit& piece) {
    const EquipStrengthRow* row = conf::equip_strength_data().find(piece.strength);
    for (std::size_t i = 0; row && i < piece.stone.size() && int(i) < row->hole; ++i) {
        if (piece.stone[i] == STONE_HOLE_LOCKED) piece.stone[i] = STONE_HOLE_EMPTY;
    }
}

static BagUnit newPiece(Game& game, int itemTId, int strength) {
    BagUnit piece = newUnit(game, {.itemTId = itemTId, .strength = strength});
    piece.pos = conf::item_data().at(itemTId).subtype;
    openHoles(piece);
    return piece;
}

std::vector<BagUnit> equipmentSet(Game& game, int set, int strength) {
    std::vector<BagUnit> units;
    for (int pos = 1; pos <= BagDefine::WORN_PLACES; ++pos) {
        // Place 3 of set 2 gives 9000000 + 33000 + 2 = 9033002. Places start at 1 but the vector
        // at 0, so place 4 is found at index 3.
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
    // The old piece must be handed over before putOn fills its place. If that fails, the new piece
    // isn't worn.
    if (old && !giveUnit(player, *old, BagSource::OTHER)) return false;
    putOn(player, newPiece(player.game, itemTId, strength), source);
    return true;
}

// Strength, stones and refining move from the worn piece to the new one; the old item isn't given
// back here. An empty place gets an unforged piece.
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
    // Has to come before reforgeWorn, which replaces the old piece. Only the id is granted, so the
    // forging isn't doubled.
    if (old) grant(player, {{old->itemTId}}, BagSource::OTHER);
    reforgeWorn(player, itemTId);
}

static bool isFiner(Player& player, const ItemRow& item) {
    if (item.type != EQUIP_ROLE) return false;
    const BagUnit* worn = unitAt(player, BagType::EQUIP, item.subtype);
    return !worn || conf::item_data().at(worn->itemTId).defaultcolor < item.defaultcolor;
}

Awards wearBetterPieces(Player& player, const Awards& awards) {
    Awards left;
    for (const Award& award : awards) {
        // Each award is compared with what the earlier ones left on: over a worn colour 2, awards
        // of 3 and then 4 are both worn, and the 3 is granted back.
        if (isFiner(player, conf::item_data().at(award.itemTId))) exchangeWorn(player, award.itemTId);
        else left.push_back(award);
    }
    return left;
}

int usefulBlueprint(Player& player, int itemTId) {
    const auto& drawings = conf::equip_step_data().rows();
    if (!contains(drawings, itemTId, &EquipBlueprintRow::item_id)) return itemTId;
    std::vector<int> useful;
    for (const BagUnit& worn : wornItems(player)) {
        if (const EquipBlueprintRow* row = conf::equip_step_data().find(worn.itemTId)) useful.push_back(row->item_id);
    }
    // A blueprint stays as it is if a worn piece can use it, or if no worn piece has a step.
    // Otherwise the first worn piece with a step decides.
    return useful.empty() || contains(useful, itemTId) ? itemTId : useful.front();
}

// ---- first materials, and higher start levels

// Enough for a few attempts on each page.
static Awards firstMaterialsOf(int function) {
    using EquipDefine::stoneOf;
    switch (function) {
    case EQUIP_STRENGTH: return {{STRENGTH_STONE_TID, 12}};
    case EQUIP_INLAY: return {{stoneOf(1, 1), 6}, {stoneOf(2, 1), 2}};
    case EQUIP_COMPOSE: return {{stoneOf(3, 1), 9}, {28010002, 2}, {28010003, 2}};
    case EQUIP_MELT: return {{32519001, 2}, {32519002, 2}, {32519004, 2}};
    case EQUIP_REFINE: return {{7160001, 6}, {7160002, 4}};
    // the blueprint comes first: when it arrives, a pop-up offers to upgrade the ring
    case EQUIP_FOUNDRY: return {{7350008, 1}, {7310004, 2}, {28010004, 4}};
    default: return {};
    }
}

static void giveFirstMaterials(Player& player, const Deed& deed) {
    if (deed.what != Did::open) return;
    if (Awards materials = firstMaterialsOf(deed.target); !materials.empty())
        grant(player, materials, BagSource::OTHER);
}

static bool isOpenAt(int level, SYSFUNCDEFINE function) {
    return level >= conf::function_open().at(function).open_level;
}

// Quests and goals count given pieces as if the player had forged them.
static void countForging(Player& player, const BagUnit& piece) {
    if (piece.strength > 0) countPastDeed(player, {Did::strengthen, piece.pos, piece.strength});
    for (int stoneTId : piece.stone) {
        // Values up to STONE_HOLE_EMPTY are states of a hole, not stones.
        if (stoneTId > STONE_HOLE_EMPTY) countPastDeed(player, {Did::inlay, stoneTId});
    }
}

// Stones and refining that are usual at this level. The last piece gets none: the player can forge it.
static void forgeForLevel(BagUnit& piece, int level) {
    constexpr int refinedSlots = 3;
    if (piece.pos == BagDefine::WORN_PLACES) return;
    for (int hole = 1; isOpenAt(level, EQUIP_INLAY) && hole <= BagDefine::STONE_HOLES; ++hole) {
        int& value = piece.stone[std::size_t(hole - 1)];
        // Holes that the strength left locked are passed over. The stone's level is 2 at level 50
        // and, through max, 1 below level 20.
        if (value == STONE_HOLE_EMPTY) value = EquipDefine::stoneOf(hole, std::max(1, level / 20));
    }
    // Integer division gives 0 at level 59, 1 at 60 and 3 at 90; zero or less adds no slots.
    int refinings = (level - 45) / 15;
    for (int slot = 1; refinings > 0 && slot <= refinedSlots; ++slot) piece.refine.push_back({slot, refinings});
}

static void equipForLevel(Player& player, int level) {
    constexpr std::size_t bracer = 3;
    int set = level < 45 ? 1 : level < 75 ? 2 : 3;
    std::vector<BagUnit> pieces = equipmentSet(player.game, set, level / 7);
    // one step lower, so that the player can upgrade it with the first materials
    if (set == 3) pieces[bracer] = equipmentSet(player.game, 2, level / 7)[bracer];
    for (BagUnit& piece : pieces) {
        forgeForLevel(piece, level);
        // Comes after forgeForLevel, since stones and refining change the piece, and before
        // setUnits stores it.
        piece.power = detailOf(piece).power;
        countForging(player, piece);
    }
    setUnits(player, BagType::EQUIP, pieces);
    for (const EquipDefine::ForgePage& page : EquipDefine::COMPONENT_LIST) {
        if (isOpenAt(level, page.funcId)) grant(player, firstMaterialsOf(page.funcId), BagSource::OTHER);
    }
}

template <auto countNeeded> static Item::NeededCount neededBesideWorn(Player& player, int itemTId) {
    return countNeeded(itemTId, [&player](int pos) {
        auto* worn = findIn(wornItems(player), pos, &BagUnit::pos);
        return worn ? worn->itemTId : 0;
    });
}

static const Feature equip("equip", [](Game& game) {
    onNeed(game, neededBesideWorn<EquipDefine::neededBlueprints>);
    onNeed(game, neededBesideWorn<EquipDefine::neededFragments>);
    onNeed(game, neededBesideWorn<EquipDefine::neededPieces>);
    game.onStartAtLevel(equipForLevel);
    onBotLevel(game, equipForLevel);
    game.onDeed(giveFirstMaterials);
});

}
