/*
 * Splits awards into numbers that are credited at once and items for the bag. grant limits drops,
 * offers each award to giveAsNumber, hands the remaining things to giveItems and passes what
 * doesn't fit to the overflow function. Other features register their takers, the drop limit and
 * the overflow function in the unsaved AwardTakers, and grant looks them up there. Prizes of timed
 * events take a side path: the bag is filled under a separate source, and showApart then lists
 * what was received.
 */
#include "server/Awards.h"

#include "config/AwardRow.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "server/Deeds.h"

namespace server {

constexpr int expFromAward = 0, expFromMonster = 14, expFromDungeon = 29;  // sources of experience

constexpr int honorItem = 10009, featsItem = 10010;

static const std::map<int, AttrKey> currencies = {
    {GOLD_TID, UPDATE_GOLD},      {BINDGOLD_CARD_TID, UPDATE_BIND_GOLD},
    {FAME_ITEM_TID, UPDATE_FAME}, {honorItem, UPDATE_HONOR},
    {featsItem, UPDATE_FEATS},
};

struct AwardTakers {
    std::map<int, void (*)(Player&, std::int64_t)> byItem;
    std::map<int, void (*)(Player&, int, std::int64_t)> byType;
    void (*overflow)(Player&, const Awards&, bool isLoot) = nullptr;
    std::int64_t (*allowDrop)(Player&, const Award&) = nullptr;
};

void onAward(Game& game, int itemTId, void (*take)(Player&, std::int64_t)) {
    // emplace keeps the first taker, and a second one for the same item fails the check. Takers by
    // type behave differently: there, a later one replaces the earlier.
    bool isNew = game.unsaved<AwardTakers>().byItem.emplace(itemTId, take).second;
    require(isNew, "two features take the award " + std::to_string(itemTId));
}

void onAwardOfType(Game& game, int itemType, void (*take)(Player&, int, std::int64_t)) {
    game.unsaved<AwardTakers>().byType[itemType] = take;
}

void onDrop(Game& game, std::int64_t (*allow)(Player&, const Award&)) { game.unsaved<AwardTakers>().allowDrop = allow; }
void onOverflow(Game& game, void (*keep)(Player&, const Awards&, bool isLoot)) {
    game.unsaved<AwardTakers>().overflow = keep;
}

Awards awardsOf(Game& game, int awardId) {
    Awards awards;
    if (awardId == 0) return awards;
    for (const AwardItem& item : conf::award().at(awardId).index) {
        // Each entry is rolled on its own, so one award can yield several items or none. A chance
        // of 100 or more doesn't use the dice.
        if (item.chance >= 100 || game.dice.chance(item.chance)) awards.push_back(toAward(item));
    }
    return awards;
}

// DROP has daily limits; SOURCE_JG_DROP, of bosses that don't respawn, has none.
static bool isMonsterDrop(BagSource source) { return source == BagSource::DROP || source == BagSource::SOURCE_JG_DROP; }

static int expSourceOf(BagSource source) {
    if (isMonsterDrop(source)) return expFromMonster;
    return source == BagSource::PASS_DUP ? expFromDungeon : expFromAward;
}

static auto* takerOfType(Game& game, int itemTId) {
    auto& takers = game.unsaved<AwardTakers>().byType;
    const ItemRow* item = conf::item_data().find(itemTId);
    // An item that is missing from the table is looked up as type 0.
    return findIn(takers, item ? item->type : 0);
}

// The client has already shown how a monster's coins fly to the player. UPDATE_PARAM tells it not to show that again.
static void addCurrency(Player& player, AttrKey key, std::int64_t more, BagSource source) {
    if (!isMonsterDrop(source)) return player.add(key, more);
    std::int64_t now = attribute(player.data, key) + more;
    // Written directly instead of through set, which would send its own packet with this key
    // alone. The mark has to travel in the same packet as the new total.
    setAttribute(player.data, key, now);
    player.send(SC_PLAYER_UPDATE_ATTR{{{key, now}, {UPDATE_PARAM, 1}}});
}

// False: the award is no number, but an item for the bag.
static bool giveAsNumber(Player& player, const Award& award, BagSource source) {
    int item = award.itemTId;
    // The order decides: a taker for the item itself goes before one for its type, and both go
    // before the currencies and experience. A new kind of number added here must be added to
    // goesIntoBag as well.
    if (auto* take = findIn(player.game.unsaved<AwardTakers>().byItem, item)) take(player, award.cnt);
    else if (auto* takeKind = takerOfType(player.game, item)) takeKind(player, item, award.cnt);
    else if (auto* currency = findIn(currencies, item)) addCurrency(player, *currency, award.cnt, source);
    else if (item == EXP_ITEM_TID) player.gainExp(award.cnt, expSourceOf(source));
    else return false;
    return true;
}

Award currencyAward(AttrKey currency, std::int64_t amount) {
    // Searches the map by value, which works because each attribute appears there only once.
    auto item = std::ranges::find(currencies, currency, &std::pair<const int, AttrKey>::second);
    require(item != currencies.end(), "no item stands for this attribute");
    return {.itemTId = item->first, .cnt = amount};
}

bool goesIntoBag(Game& game, int itemTId) {
    // Asks the same four questions as giveAsNumber, but gives nothing.
    return !game.unsaved<AwardTakers>().byItem.contains(itemTId) && !takerOfType(game, itemTId) &&
           !currencies.contains(itemTId) && itemTId != EXP_ITEM_TID;
}

static Awards withinLimits(Player& player, Awards drops) {
    auto* allow = player.game.unsaved<AwardTakers>().allowDrop;
    for (Award& drop : drops) {
        // Experience is exempt from the limit. A count lowered to 0 stays in the list, and grant
        // skips it later.
        if (allow && drop.itemTId != EXP_ITEM_TID) drop.cnt = allow(player, drop);
    }
    return drops;
}

// Prizes of timed events may come while the player is away, or while his connection is lost. They must reach him, but
// not together with the bag's new cells: at his return, these would replace newer ones.
static bool isShownApart(BagSource source) { return source == BagSource::WORLD_BOSS || source == BagSource::ROLL; }

static void showApart(Player& player, Awards awards, const Awards& mailed, BagSource source) {
    for (const Award& one : mailed) {
        // What went to the mail isn't shown as received: of 5 items with 2 mailed, 3 remain. If
        // all were mailed, the count falls to 0 and the loop below leaves the item out.
        if (auto* same = findIn(awards, one.itemTId, &Award::itemTId)) same->cnt -= one.cnt;
    }
    // the window for gifts adds up what a player has missed
    SC_BAG_UPDATE shown{.bagType = BagType::BAG, .source = player.session ? source : BagSource::GIFT};
    for (const Award& award : awards) {
        if (award.cnt <= 0) continue;
        BagUnit& unit = shown.units.emplace_back(toUnit(award));
        const ItemRow* item = conf::item_data().find(award.itemTId);
        // A unit without a step of its own takes the one from the item table.
        if (item && unit.step == 0) unit.step = item->step;
    }
    if (!shown.units.empty()) player.deliver(shown);
}

void grant(Player& player, const Awards& earned, BagSource source, std::vector<std::int64_t> paramList) {
    if (player.isBot()) return;
    const Awards awards = source == BagSource::DROP ? withinLimits(player, earned) : earned;
    Awards things, numbers;
    for (const Award& award : awards) {
        if (award.cnt <= 0) continue;
        // The condition itself credits the award; only what it refuses is left for the bag.
        if (!giveAsNumber(player, award, source)) things.push_back(award);
        else if (award.itemTId != EXP_ITEM_TID || !isMonsterDrop(source)) numbers.push_back(award);
    }
    // Must be worked out before giveItems, because paramList is moved away in that call and the
    // overflow function still needs the answer.
    const bool areLoot = isLoot(source, paramList);
    const bool isApart = isShownApart(source);
    // For prizes shown apart, the numbers are withheld here, since showApart lists them from the
    // complete awards. Otherwise they would be announced twice.
    Awards left = giveItems(player, things, isApart ? BagSource::SHOWN_APART : source, std::move(paramList),
                            isApart ? Awards() : numbers);
    if (!left.empty()) player.game.unsaved<AwardTakers>().overflow(player, left, areLoot);
    if (isApart) showApart(player, awards, left, source);
    // Deeds count what was granted after the limits, including numbers and the part that didn't
    // fit into the bag.
    for (const Award& award : awards) {
        if (award.cnt > 0) did(player, {Did::gain, award.itemTId, award.cnt});
    }
}

}
