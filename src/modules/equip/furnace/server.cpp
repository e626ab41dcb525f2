/*
 * Handles the requests to compose items and to smelt runes in the furnace. The three handlers for
 * composing check their recipe against the config tables, then leave payment and product to
 * compose(). Smelting raises the player's FurnaceRecord, from which tellFurnace() informs the
 * client and addFurnace() adds to the attributes. The Feature at the end connects these functions
 * to the game.
 */
#include "config/EquipTables.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipDefine.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/NeededServer.h"
#include "modules/public/PublicDefine.h"
#include "protocol/EquipProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

constexpr int textFurnaceAtTop = 100196, textNoRunes = 14010;
// onCSGemSyn() checks the count against this before multiplying it, so a huge number in a request
// can't overflow the product.
constexpr std::int64_t maxComposedAtOnce = 999999;

// ---- composing

static bool isValidCount(std::int64_t count) { return count >= 1 && count <= maxComposedAtOnce; }

// Checks neither the recipe nor the count: that is up to the caller. The product is granted only
// once takeItems() has succeeded.
static ForgeResult compose(Player& player, const Awards& sources, int productTId, std::int64_t count) {
    if (!isOpen(player, EQUIP_COMPOSE)) return ForgeResult::wrongMaterial;
    if (!takeItems(player, sources)) return ForgeResult::tooFewMaterials;
    grant(player, {{productTId, count}}, BagSource::OTHER);
    did(player, {Did::compose, productTId, count});
    return ForgeResult::ok;
}

// The source's material_num is the price. The request counts by that of the product.
static void onCSGemSyn(Player& player, const CS_GEM_SYN& request) {
    const StoneRow* source = Item::getStoneAttr(request.sourceTId);
    const StoneRow* product = source ? Item::getStoneAttr(source->next_tid) : nullptr;
    // If the product's material_num is 3, a count of 2 has to come with a consumeCnt of 6.
    bool isRecipe =
        product && isValidCount(request.count) && request.consumeCnt == request.count * product->material_num;
    if (isRecipe && compose(player, {{source->tid, request.count * source->material_num}}, product->tid,
                            request.count) == ForgeResult::ok) {
        player.send(SC_GEM_SYN{product->tid, 0, request.count});
    } else {
        player.sayError(texts::noMaterial);
    }
}

static void onCSItemNormalCompose(Player& player, const CS_ITEM_NORMAL_COMPOSE& request) {
    const ItemComposeRow* row = conf::item_compose_cfg().find(request.targetTId);
    // The request counts the material, not the product: at 60 apiece, 120 makes 2 and 90 is
    // refused.
    bool isRecipe =
        row && row->tid == request.sourceTId && isValidCount(request.consumeCnt) && request.consumeCnt % row->num == 0;
    std::int64_t count = isRecipe ? request.consumeCnt / row->num : 0;
    // Without a value, stillNeeded() sets no limit, as count is then compared with itself.
    bool isNeeded = isRecipe && stillNeeded(player, row->id).value_or(count) >= count;
    if (isRecipe && !isNeeded) player.sayError(Item::textHasIt);  // the client doesn't count costumes in mails
    if (!isNeeded) return player.send(SC_ITEM_NORMAL_COMPOSE{ForgeResult::wrongMaterial});
    ForgeResult result = compose(player, {{row->tid, request.consumeCnt}}, row->id, count);
    player.send(SC_ITEM_NORMAL_COMPOSE{result});
}

// Each slot holds fragments of another kind than the target, and all slots hold the same number.
static bool isClipRecipe(const CS_ITEM_COMPOSE& request) {
    if (!EquipDefine::isClip(request.targetTId)) return false;
    if (std::ssize(request.consume) != EquipDefine::fragmentsNeededFor(request.targetTId)) return false;
    return std::ranges::all_of(request.consume, [&request](const FragmentUse& use) {
        return EquipDefine::isClip(use.consumeTId) && use.consumeTId != request.targetTId &&
               isValidCount(use.consumeCnt) && use.consumeCnt == request.consume[0].consumeCnt;
    });
}

static void onCSItemCompose(Player& player, const CS_ITEM_COMPOSE& request) {
    if (!isClipRecipe(request)) return player.send(SC_ITEM_COMPOSE{ForgeResult::wrongMaterial});
    Awards sources;
    // One kind may fill several slots and is then listed several times.
    for (auto [fragmentTId, count] : request.consume) sources.push_back({fragmentTId, count});
    // isClipRecipe() has made sure that all slots hold the same number, so the first one gives the
    // number of products.
    player.send(SC_ITEM_COMPOSE{compose(player, sources, request.targetTId, sources[0].cnt), request.targetTId});
}

// ---- smelting

struct FurnaceRecord {
    int step = 0;
    std::int64_t value = 0, delta = 0;  // experience at this step, latest gain
    RECORD(step, value, delta)

    const SmeltRow* next() const { return conf::smelt().find(step + 1); }
    // May climb several steps at once. With limits of 50 and 80, 60 points at step 0 lead to step
    // 1 with 10 left. Below the top, value ends under the next limit; at the top, the rest is
    // dropped.
    void gain(std::int64_t exp) {
        value += exp;
        while (next() && value >= next()->upperlimit) {
            value -= next()->upperlimit;
            ++step;
        }
        if (!next()) value = 0;
    }
};

static void tellFurnace(Player& player) {
    const FurnaceRecord& furnace = player.get<FurnaceRecord>();
    player.send(SC_MELTING_INFO{.step = furnace.step,
                                .value = furnace.value,
                                .power = conf::smelt().at(furnace.step).fight,
                                .delta = furnace.delta});
}

static void onCSMeltingInfo(Player& player, const CS_MELTING_INFO&) { tellFurnace(player); }

// At the furnace's highest step, the remaining runes stay in the bag.
static void onCSMelting(Player& player, const CS_MELTING& request) {
    if (!isOpen(player, EQUIP_MELT)) return player.sayError(texts::functionNotOpen);
    FurnaceRecord& furnace = player.get<FurnaceRecord>();
    if (!furnace.next()) return player.sayError(textFurnaceAtTop);
    std::int64_t gained = 0, runes = 0;
    for (std::int64_t itemId : request.itemIds) {
        // Each id is looked up anew, so one that is listed twice finds just what the first time
        // left.
        const BagUnit* rune = findUnit(player, BagType::BAG, itemId);
        std::int64_t exp = rune ? EquipInterface::getMeltingExp(rune->itemTId) : 0;
        // Unknown ids and items without experience are skipped, and the other runes still count.
        if (exp == 0 || !furnace.next()) continue;
        takeUnit(player, itemId);
        furnace.gain(exp);
        gained += exp;
        ++runes;
    }
    if (runes == 0) return player.sayError(textNoRunes);
    furnace.delta = gained;
    // Needed because addFurnace() reads the step, which may have risen.
    refreshAttributes(player);
    did(player, {Did::smelt, 0, runes});
    // Tells only the gain. The new step and value go out through tellFurnace() when the client
    // asks for them.
    player.send(SC_MELTING{gained});
}

static void addFurnace(Player& player, Attributes& sum) {
    for (auto [type, value] : conf::smelt().at(player.get<FurnaceRecord>().step).attrib) {
        // Whatever is neither ATK nor DEF is added to the maximum health.
        sum[type == ATK ? UPDATE_ATTACK : type == DEF ? UPDATE_DEFENSE : UPDATE_MAX_HP] += value;
    }
}

static void prepareFurnace(Player& player, int level) {
    constexpr int firstLevel = 42, levelsPerStep = 8;
    // A start at level 58 gives step (58 - 42) / 8 = 2. Levels 43 to 49 give step 0 with 40
    // points, and up to 42 the record stays as it is.
    if (level > firstLevel) player.get<FurnaceRecord>() = {.step = (level - firstLevel) / levelsPerStep, .value = 40};
}

static const Feature equipFurnace("equipFurnace", [](Game& game) {
    game.on(onCSGemSyn);
    game.on(onCSItemNormalCompose);
    game.on(onCSItemCompose);
    game.on(onCSMeltingInfo);
    game.on(onCSMelting);
    game.onEnter(tellFurnace);
    game.onAttributes(addFurnace);
    game.onStartAtLevel(prepareFurnace);
});

}
