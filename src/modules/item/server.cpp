// Using items: the common checks, and the effects that belong to no other feature.

#include "config/DressTipRow.h"
#include "config/EquipRow.h"
#include "config/ItemDefine.h"
#include "config/ShopRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "modules/equip/EquipServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/NeededServer.h"
#include "modules/union/UnionServer.h"
#include "protocol/LoginProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

constexpr int textTooFewItems = 50137001, textExpired = 212;
constexpr int textNotNow = 50137002, textFullOfLife = 50137003, textAtTopLevel = 50137004, textBagIsLargest = 50137005;
constexpr int textNoFaction = 100912, textLeaveGuildFirst = 100914;
constexpr int textNotEvil = 15502, textNotForWornPiece = 69570;

struct UseEffects : std::map<ItemEffect, UseEffect> {};

void onUse(Game& game, ItemEffect effect, UseEffect use) {
    // emplace leaves an entry that is already there as it was and returns false, so a second claim
    // on the same effect fails this check instead of replacing the first handlers.
    bool isNew = game.unsaved<UseEffects>().emplace(effect, use).second;
    require(isNew, "two features have the item effect " + std::to_string(int(effect)));
}

// ---- the two packets

// `take` takes the items out of the bag; false: there are too few. Returns the refusal's text, or 0.
static int use(Player& player, int itemTId, std::int64_t count, const Call<bool()>& take) {
    const ItemRow* item = conf::item_data().find(itemTId);
    // An unknown item, a count of zero or less, and a count above what the player holds get the
    // same answer. The count must be positive because the effects multiply by it: -2 would turn a
    // gain into a loss and a price into a payment.
    if (!item || count <= 0 || count > countItem(player, itemTId)) return textTooFewItems;
    if (player.data.level < item->minlv) return texts::levelTooLow;
    if (item->funcid != 0 && !isOpen(player, SYSFUNCDEFINE(item->funcid))) return texts::functionNotOpenYet;
    auto* effect = findIn(player.game.unsaved<UseEffects>(), ItemEffect(item->effect));
    if (!effect) return texts::functionNotOpenYet;
    // The effect's own check runs before anything is taken, so a refusal costs the player nothing.
    // An effect registered without one goes straight on.
    if (int refusal = effect->refusal ? effect->refusal(player, *item, count) : 0) return refusal;
    // Can still fail after the count above, which is by kind, while takeUnit works on a single
    // pile. With piles of 3 and 5, asking for 4 from the first passes there and stops here. Taking
    // comes before apply so that no effect runs without its items.
    if (!take()) return textTooFewItems;
    effect->apply(player, *item, count);
    player.send(SC_USE_ITEM_SUCCESS{Granted::yes, itemTId, count});
    did(player, {Did::use, itemTId, count});
    return 0;
}

static void onCSUseById(Player& player, const CS_USE_BY_ID& request) {
    const BagUnit* pile = findUnit(player, BagType::BAG, request.itemId);
    int refusal = textTooFewItems;
    // An expTime of 0 means no expiry, and at the very moment of expTime the pile can still be
    // used.
    if (pile && pile->expTime > 0 && pile->expTime < player.game.now() && !isUsableOutOfDate(pile->itemTId)) {
        refusal = textExpired;
    } else if (pile) {
        refusal =
            use(player, pile->itemTId, request.count, [&] { return takeUnit(player, request.itemId, request.count); });
    }
    if (refusal) player.send(SC_ITEM_ERROR{refusal, {packetType<CS_USE_BY_ID>().id}});
}

static void onCSUseByTid(Player& player, const CS_USE_BY_TID& request) {
    int refusal =
        use(player, request.itemTId, request.count, [&] { return takeItem(player, request.itemTId, request.count); });
    if (refusal) player.send(SC_ITEM_ERROR{refusal, {packetType<CS_USE_BY_TID>().id}});
}

// For effects whose apply ignores the count: without this, a request for 5 would take 5 items and
// have the effect of one.
static int onlyOne(Player&, const ItemRow&, std::int64_t count) { return count == 1 ? 0 : textNotNow; }

// ---- attributes and experience

static void addAttribute(Player& player, const ItemRow& item, std::int64_t count) {
    player.add(AttrKey(item.effect_param1), item.effect_param2 * count);
}

// effect_param1 is a percentage of maxHp. Multiplying before dividing rounds once, at the end: 3
// items of 10 % at maxHp 1555 give 46650 / 100 = 466, while rounding each would give 465. The
// result stops at maxHp.
static void heal(Player& player, const ItemRow& item, std::int64_t count) {
    std::int64_t max = player.data.maxHp;
    player.set(UPDATE_HP, std::min(max, player.data.hp + max * item.effect_param1 * count / 100));
}

// Death is tested first, because a dead player with less than maxHp would pass the second test and
// be healed.
static int whyNotHeal(Player& player, const ItemRow&, std::int64_t) {
    if (player.isDead()) return textNotNow;
    return player.data.hp >= player.data.maxHp ? textFullOfLife : 0;
}

static void addBuff(Player& player, const ItemRow& item, std::int64_t) { player.addBuff(item.effect_param1); }

static void calm(Player& player, const ItemRow& item, std::int64_t count) {
    player.set(UPDATE_EVIL, std::max<std::int64_t>(0, player.data.evil - item.effect_param1 * count));
}

static int whyNotCalm(Player& player, const ItemRow&, std::int64_t) { return player.data.evil > 0 ? 0 : textNotEvil; }

static void gainExperience(Player& player, const ItemRow& item, std::int64_t count) {
    player.gainExp(item.effect_param1 * count, 0);
}

// True only at the top level: below that, a full bar raises the level.
static bool isFullOfExperience(const Player& player) { return player.data.exp >= player.data.maxExp; }

static int whyNoExperience(Player& player, const ItemRow&, std::int64_t) {
    return isFullOfExperience(player) ? textAtTopLevel : 0;
}

static int whyNoBuff(Player& player, const ItemRow& item, std::int64_t count) {
    int refusal = isExpBuffItem(item.id) ? whyNoExperience(player, item, count) : 0;
    return refusal ? refusal : onlyOne(player, item, count);
}

// Says 0 under the same condition that makes use() refuse the item, so the two agree. Other items,
// and ids without a row, get nullopt.
static Item::NeededCount neededExperience(Player& player, int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    bool isForIt = item && (ItemEffect(item->effect) == ItemEffect::experience || isExpBuffItem(itemTId));
    return isForIt && isFullOfExperience(player) ? Item::NeededCount(0) : std::nullopt;
}

// Gives a whole bar and not just the missing part, so the bar fills whatever it held: 300 of 1000
// becomes 1300.
static void levelUp(Player& player, const ItemRow&, std::int64_t) { player.gainExp(player.data.maxExp, 0); }

// Tests the level and not the bar, unlike whyNoExperience: at the top level there is no level to
// gain, even while the bar is still filling.
static int whyNoLevel(Player& player, const ItemRow& item, std::int64_t count) {
    return player.data.level >= topLevel ? textAtTopLevel : onlyOne(player, item, count);
}

// The life gained from moreLife items, as a running total. It is kept apart from maxHp because the
// onAttributes hook below adds it in when the attributes are summed.
struct EatenLife {
    std::int64_t hitPoints = 0;
    RECORD(hitPoints)
};

static void addLife(Player& player, const ItemRow& item, std::int64_t count) {
    player.get<EatenLife>().hitPoints += item.effect_param1 * count;
    refreshAttributes(player);
}

// Swaps factions 1 and 2. The tasks are settled while unionId still names the old faction, and
// skipCityAwards runs when it names the new one. whyNotChangeCamp keeps out 0, which would
// otherwise become 1.
static void changeCamp(Player& player, const ItemRow&, std::int64_t) {
    settleCampTasks(player);
    player.set(UPDATE_ATTRIB_UNION, player.data.unionId == 1 ? 2 : 1);
    skipCityAwards(player);
}

static int whyNotChangeCamp(Player& player, const ItemRow& item, std::int64_t count) {
    if (player.data.unionId == 0) return textNoFaction;
    if (player.currentPlay()) return textNotNow;  // the war of the factions, for example
    return player.data.guildId != GuildId::None ? textLeaveGuildFirst : onlyOne(player, item, count);
}

// ---- gifts

static Awards contentsOf(Player& player, const ItemRow& item, std::int64_t count) {
    Awards contents;
    auto add = [&](const Awards& things) {
        for (Award thing : things) {
            thing.cnt *= count;
            contents.push_back(thing);
        }
    };
    if (const DressGiftRow* bySex = conf::dress_gift_cfg().find(item.effect_param1)) {
        add(player.data.sex == SEX_MAN ? bySex->man_award : bySex->woman_award);
    } else {
        const GiftRow& gift = conf::gift_data().at(item.effect_param1);
        add(gift.fix_award);
        // Fixed contents are multiplied, but the random part is drawn anew for each gift: 3 gifts
        // with 2 stones and a random list give 6 stones and 3 separate draws. An empty list has
        // nothing to pick from.
        for (std::int64_t i = 0; i < count && !gift.random_award.empty(); ++i) {
            contents.push_back(player.game.dice.pick(gift.random_award));
        }
    }
    return mergeSame(contents);
}

// BagSource::COLLECT makes the client offer the contents for use, and SC_USE_GIFT opens a window with them.
static void openGift(Player& player, const ItemRow& item, std::int64_t count) {
    // Drawn once and used for both the grant and the window, since a second call could draw other
    // things.
    Awards contents = contentsOf(player, item, count);
    grant(player, contents, BagSource::COLLECT);
    SC_USE_GIFT opened{item.id, {}};
    for (const Award& thing : contents) opened.units.push_back(toUnit(thing));
    player.send(opened);
}

static std::optional<std::int64_t> priceOfFlag(const ItemRow& item) {
    for (const ShopRow& row : conf::shop_data().rows()) {
        if (row.category_id == ShopTab::battleFlag && row.item_id == item.id) return row.discount_price;
    }
    return {};
}

// Relies on whyNoFlag, which use() runs just before: it has made sure that there is a price to
// dereference and enough gold for the whole count.
static void raiseFlag(Player& player, const ItemRow& item, std::int64_t count) {
    player.pay(UPDATE_GOLD, *priceOfFlag(item) * count);
    grant(player, contentsOf(player, item, count), BagSource::COLLECT);
}

static int whyNoFlag(Player& player, const ItemRow& item, std::int64_t count) {
    std::optional<std::int64_t> price = priceOfFlag(item);
    if (!price) return texts::functionNotOpenYet;
    return player.data.gold < *price * count ? texts::noGold : 0;
}

// ---- bag and equipment

static void addCells(Player& player, const ItemRow& item, std::int64_t count) {
    enlargeBag(player, int(item.effect_param1 * count));
}

// The whole count has to fit, as addCells does not cut it short. Reaching largestBag exactly is
// allowed.
static int whyNoCells(Player& player, const ItemRow& item, std::int64_t count) {
    return bagCapacity(player) + item.effect_param1 * count > Item::largestBag ? textBagIsLargest : 0;
}

static Item::NeededCount neededExpansions(Player& player, int itemTId) {
    return Item::neededExpansions(itemTId, bagCapacity(player));
}

static void wear(Player& player, const ItemRow& item, std::int64_t) { exchangeWorn(player, item.id); }

// Goes from the worn pieces to their rows in equip_step_data, where item_id names the drawing that
// belongs to a piece. The first match counts.
static const BagUnit* pieceOfBlueprint(Player& player, const ItemRow& drawing) {
    for (const BagUnit& worn : unitsOf(player, BagType::EQUIP)) {
        const EquipBlueprintRow* row = conf::equip_step_data().find(worn.itemTId);
        if (row && row->item_id == drawing.id) return &worn;
    }
    return nullptr;
}

static void useBlueprint(Player& player, const ItemRow& item, std::int64_t) {
    reforgeWorn(player, conf::equip_change_drawing().at(item.id).equip_id);
}

static int whyNoBlueprint(Player& player, const ItemRow& item, std::int64_t count) {
    return pieceOfBlueprint(player, item) ? onlyOne(player, item, count) : textNotForWornPiece;
}

// Hooks the packets, the extra life, the effects and the needed counts into the game. Effects
// given without a second function have no check besides those in use(), so their apply must cope
// with any count that the player holds.
static const Feature item("item", [](Game& game) {
    game.on(onCSUseById);
    game.on(onCSUseByTid);
    game.onAttributes([](Player& player, Attributes& sum) { sum[UPDATE_MAX_HP] += player.get<EatenLife>().hitPoints; });
    onUse(game, ItemEffect::attribute, {addAttribute});
    onUse(game, ItemEffect::heal, {heal, whyNotHeal});
    onUse(game, ItemEffect::buff, {addBuff, whyNoBuff});
    onUse(game, ItemEffect::calm, {calm, whyNotCalm});
    onUse(game, ItemEffect::experience, {gainExperience, whyNoExperience});
    onNeed(game, neededExperience);
    onUse(game, ItemEffect::levelUp, {levelUp, whyNoLevel});
    onUse(game, ItemEffect::moreLife, {addLife});
    onUse(game, ItemEffect::changeCamp, {changeCamp, whyNotChangeCamp});
    onUse(game, ItemEffect::gift, {openGift});
    onUse(game, ItemEffect::battleFlag, {raiseFlag, whyNoFlag});
    // The client shows the fireworks when it hears that they were used.
    onUse(game, ItemEffect::firework, {[](Player&, const ItemRow&, std::int64_t) {}, onlyOne});
    onUse(game, ItemEffect::bagCells, {addCells, whyNoCells});
    onNeed(game, neededExpansions);
    onUse(game, ItemEffect::wear, {wear, onlyOne});
    onUse(game, ItemEffect::drawing, {useBlueprint, whyNoBlueprint});
});

}
