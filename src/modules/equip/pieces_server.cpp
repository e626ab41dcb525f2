/*
 * Handles the requests that improve a worn piece of equipment: strengthening, inlaying and raising
 * stones, refining and stepping up. A handler checks the request first, then takes the materials,
 * and stores the changed piece only after that. Stepping up leaves the change to reforgeWorn();
 * the others work on a copy and store it with setUnit(), so a refusal leaves the worn piece as it
 * was. The player gets an answer either way.
 */
#include "config/EquipTables.h"
#include "config/ItemRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/dup/DupServer.h"
#include "modules/equip/EquipDefine.h"
#include "modules/equip/EquipServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/public/PublicDefine.h"
#include "modules/shop/ShopServer.h"
#include "protocol/EquipProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

constexpr int textHoleNotOpen = 100205;

// Gives a copy, which stays valid while the handlers take items from the bag. Changes to it take
// effect only through setUnit().
static std::optional<BagUnit> wornAt(Player& player, int pos) {
    const BagUnit* piece = unitAt(player, BagType::EQUIP, pos);
    return piece ? std::optional(*piece) : std::nullopt;
}

// ---- strengthening

// Returns nothing after paying, or why the player can't.
static std::optional<RetCode> payForTry(Player& player, const EquipStrengthRow& row, bool buysMissing) {
    // With 3 owned of 5 needed, the player pays for 2 and the 3 are taken. The payment comes first
    // because it can still fail, and no material has been taken by then.
    std::int64_t owned = std::min(row.num, countItem(player, row.item_id));
    if (owned < row.num) {
        if (!buysMissing) return ITEM_NOT_ENOUGH;
        if (!payForMissing(player, row.item_id, row.num - owned)) return GOLD_NOT_ENOUGH;
    }
    if (owned > 0) takeItem(player, row.item_id, owned);
    return {};
}

static RetCode strengthen(Player& player, const CS_PLAYER_EQUIP_STRENGTH& request) {
    const BagUnit* worn = findUnit(player, BagType::EQUIP, request.itemId);
    if (!worn || !isOpen(player, EQUIP_STRENGTH)) return ITEM_NOT_EXEIST;
    BagUnit piece = *worn;
    const EquipStrengthRow* row = conf::equip_strength_data().find(piece.strength + 1);
    if (!row) return MAX_STRENGTH;
    if (std::optional<RetCode> refusal = payForTry(player, *row, request.autoBuy == 1)) return *refusal;
    // The material is spent by now, so a failed try costs it too. prob is in percent: 25 gives a
    // chance of 0.25.
    if (!player.game.dice.chance(row->prob / 100.0)) return STRENGTH_FAIL;
    ++piece.strength;
    openHoles(piece);
    setUnit(player, BagType::EQUIP, piece);
    did(player, {Did::strengthen, piece.pos, piece.strength});
    return STRENGTH_OK;
}

static void onCSPlayerEquipStrength(Player& player, const CS_PLAYER_EQUIP_STRENGTH& request) {
    // This packet carries the result of a success as well.
    player.send(SC_ITEM_ERROR{strengthen(player, request), {packetType<CS_PLAYER_EQUIP_STRENGTH>().id}});
}

// ---- stones

static int stoneIn(const std::optional<BagUnit>& piece, int hole) {
    // Holes count from 1. A missing piece or a number out of range, which a request may hold,
    // reads as a locked hole, so callers need no range check of their own.
    bool exists = piece && hole >= 1 && hole <= std::ssize(piece->stone);
    return exists ? piece->stone[std::size_t(hole - 1)] : STONE_HOLE_LOCKED;
}

// The index isn't checked here: the caller must have found the hole open with stoneIn().
static void inlay(Player& player, BagUnit piece, int hole, int stoneTId) {
    piece.stone[std::size_t(hole - 1)] = stoneTId;
    setUnit(player, BagType::EQUIP, piece);
    did(player, {Did::inlay, stoneTId});
}

static void onCSPutStone(Player& player, const CS_PUT_STONE& request) {
    if (!isOpen(player, EQUIP_INLAY)) return player.sayError(texts::functionNotOpen);
    const BagUnit* pile = findUnit(player, BagType::BAG, request.itemId);
    if (!pile || !Item::getStoneAttr(pile->itemTId)) return player.sayError(texts::noMaterial);
    // The stone's subtype decides the hole, not the request. The id is copied here because the
    // pile may be gone after takeUnit().
    int stoneTId = pile->itemTId, hole = conf::item_data().at(stoneTId).subtype;
    std::optional<BagUnit> piece = wornAt(player, request.pos);
    int before = stoneIn(piece, hole);
    if (before == STONE_HOLE_LOCKED) return player.sayError(textHoleNotOpen);
    takeUnit(player, request.itemId);
    if (before != STONE_HOLE_EMPTY) grant(player, {{before}}, BagSource::OTHER);
    inlay(player, *piece, hole, stoneTId);
    player.send(SC_PUT_STONE{request.itemId, stoneTId});
}

// The stones to take for `count` of this kind. Missing ones are replaced by the lower stones that make them. Doesn't
// check whether the player has those.
static Awards stonesFor(Player& player, const StoneRow& stone, std::int64_t count) {
    // An example at 3 to 1: 2 stones of level 3 are wanted and 1 is owned, so the missing one asks
    // for 3 of level 2. If 2 of those are owned, 3 of level 1 are added. At the lowest level the
    // full count is asked for, even if the player has fewer, and takeItems() has to refuse.
    const StoneRow* lower = Item::getStoneAttr(stone.pre_tid);
    std::int64_t owned = countItem(player, stone.tid);
    if (owned >= count || !lower) return {{stone.tid, count}};
    Awards stones = stonesFor(player, *lower, (count - owned) * stone.material_num);  // as in checkStoneCnt()
    if (owned > 0) stones.push_back({stone.tid, owned});
    return stones;
}

static void onCSStoneUp(Player& player, const CS_STONE_UP& request) {
    if (!isOpen(player, EQUIP_INLAY)) return player.sayError(texts::functionNotOpen);
    std::optional<BagUnit> piece = wornAt(player, request.pos);
    const StoneRow* stone = Item::getStoneAttr(stoneIn(piece, request.hole));
    if (!stone || stone->next_tid == 0) return player.sayError(texts::noMaterial);
    // The stone in the hole is itself one of the material_num, so 2 more do where 3 are needed.
    bool isPaid = takeItems(player, stonesFor(player, *stone, stone->material_num - 1));
    if (!isPaid) return player.sayError(texts::noMaterial);
    inlay(player, *piece, request.hole, stone->next_tid);
    player.send(SC_STONE_UP{stone->next_tid});
}

// ---- refining

static bool isRefineSlotOpen(Player& player, int slot) {
    // refine() uses the slot number as an index, so its range is checked here first.
    if (slot < 1 || slot > EquipDefine::REFINE_SLOTS || !isOpen(player, EQUIP_REFINE)) return false;
    int needed = EquipDefine::refineRequirementOf(slot);
    switch (EquipDefine::refineGateOf(slot)) {
    case EquipDefine::RefineGate::tower: return hasPassed(player, needed);
    case EquipDefine::RefineGate::vip: return player.data.vip >= needed;
    default: return player.data.level >= needed;
    }
}

// Only a request for a single refining can reach a breakthrough.
static bool mayRefine(const EquipRefineRow& row, int rank, int from, int count) {
    // With a cap of 20 and 8 done, at most 12 are allowed.
    if (count < 1 || count > row.capOfRank(rank) - from) return false;
    // Leaves out `from` and includes the end: from 8, a count of 5 covers 9 to 13 and is refused
    // if a breakthrough lies at 10.
    auto isPassed = [=](const RefineBreakthrough& at) { return at.count > from && at.count <= from + count; };
    return count == 1 || std::ranges::none_of(row.up_effect, isPassed);
}

static bool refine(Player& player, const CS_EQUIP_REFINE& request) {
    std::optional<BagUnit> piece = wornAt(player, request.pos);
    if (!piece || !isRefineSlotOpen(player, request.refineType)) return false;
    const EquipRefineRow& row = conf::equip_refine_cfg().rows().at(std::size_t(request.refineType - 1));
    auto slot = std::ranges::find(piece->refine, request.refineType, &RefineLevel::refineType);
    // A slot that was never refined has no entry yet. The new one is added to the copy, so a later
    // refusal leaves no trace of it.
    if (slot == piece->refine.end()) slot = piece->refine.insert(slot, {request.refineType, 0});
    int rank = conf::item_data().at(piece->itemTId).diff;
    if (!mayRefine(row, rank, slot->refineCnt, request.count)) return false;
    if (!takeItem(player, row.id, request.count)) return false;
    slot->refineCnt += request.count;
    setUnit(player, BagType::EQUIP, *piece);
    did(player, {Did::refine, piece->pos, slot->refineCnt});
    return true;
}

static void onCSEquipRefine(Player& player, const CS_EQUIP_REFINE& request) {
    player.send(SC_EQUIP_REFINE{request.pos, request.refineType, Granted(refine(player, request))});
}

// ---- stepping up

static void onCSEquipStep(Player& player, const CS_EQUIP_STEP& request) {
    std::optional<BagUnit> piece = wornAt(player, request.pos);
    const EquipStepRow* row = piece ? conf::equip_step_cfg().find(piece->itemTId) : nullptr;
    // Both a missing row and a tid of 0 mean that there is nothing to step up to.
    if (!row || row->tid == 0 || !isOpen(player, EQUIP_FOUNDRY)) {
        return player.send(SC_EQUIP_STEP{ForgeResult::wrongMaterial});
    }
    Awards materials;
    for (auto [tid, num] : row->material_list) materials.push_back({tid, num});
    if (!takeItems(player, materials)) return player.send(SC_EQUIP_STEP{ForgeResult::tooFewMaterials});
    reforgeWorn(player, row->tid);
    did(player, {Did::stepUp, request.pos, conf::item_data().at(row->tid).step});
    player.send(SC_EQUIP_STEP{ForgeResult::ok, row->tid});
}

static const Feature equipPieces("equipPieces", [](Game& game) {
    game.on(onCSPlayerEquipStrength);
    game.on(onCSPutStone);
    game.on(onCSStoneUp);
    game.on(onCSEquipRefine);
    game.on(onCSEquipStep);
});

}
