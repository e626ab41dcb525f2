// The atlas: killed monsters leave cards. Collected cards make the player stronger for good.

#include "config/AtlasRow.h"
#include "config/ItemDefine.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/item/NeededServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/AtlasProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

// Level 0 means not activated yet. The copies are those still unspent, since an upgrade takes its
// price from them.
struct OwnCard {
    int level = 0;
    std::int64_t copies = 0;
    RECORD(level, copies)
};
struct AtlasRecord {
    std::map<int, OwnCard> cards;  // by item
    RECORD(cards)
};

// Creates an empty entry if the player has none, so even reading a card enlarges the record. An
// entry therefore doesn't prove that the player owns the card.
static OwnCard& cardOf(Player& player, int id) { return player.get<AtlasRecord>().cards[id]; }

// ---- attributes of cards

static std::vector<AtlasAttribute> attributesOfCard(const AtlasRow& row, int level) {
    // Level 0 and the level after the highest give an empty list. That is how the client learns
    // that a card has no current or no next attributes.
    if (level < 1 || level > int(row.card.size())) return {};
    const AtlasLevel& given = row.card[std::size_t(level - 1)];
    return {{given.type, given.value}};
}

static Attributes summed(const std::vector<AtlasAttribute>& attributes) {
    EquipAttribs list;
    for (auto [type, value] : attributes) list.push_back({type, value});
    return toAttributes(list);
}

static std::vector<AtlasAttribute> attributesOfAll(Player& player) {
    // Adding by type makes each attribute appear once, however many cards give it.
    std::map<int, std::int64_t> sum;
    for (const auto& [id, card] : player.get<AtlasRecord>().cards) {
        const AtlasRow* row = conf::atlas_data().find(id);
        // A saved card whose config row is gone adds nothing.
        if (!row) continue;
        for (auto [type, value] : attributesOfCard(*row, card.level)) sum[type] += value;
    }
    std::vector<AtlasAttribute> all;
    for (auto [type, value] : sum) all.push_back({type, value});
    return all;
}

static void addCards(Player& player, Attributes& sum) { addTo(sum, summed(attributesOfAll(player))); }

// ---- packets

static AtlasCard cardData(Player& player, const AtlasRow& row) {
    const OwnCard& own = cardOf(player, row.id);
    AtlasCard card{row.id, own.level, own.copies, attributesOfCard(row, own.level),
                   attributesOfCard(row, own.level + 1)};
    card.curPower = fightPowerOf(summed(card.curPro));
    card.nextPower = fightPowerOf(summed(card.nextPro));
    return card;
}

static void tellSum(Player& player) {
    // The power is computed from the whole sum here, not added up from the powers of single cards.
    std::vector<AtlasAttribute> attributes = attributesOfAll(player);
    player.send(SC_ATLAS_ATTRI{attributes, fightPowerOf(summed(attributes))});
}

static void onCSAtlasData(Player& player, const CS_ATLAS_DATA&) {
    SC_ATLAS_DATA all;
    for (const AtlasRow& row : conf::atlas_data().rows()) all.cardList.push_back(cardData(player, row));
    player.send(all);
    tellSum(player);
}

// ---- collecting and upgrading cards

static void gainCard(Player& player, int itemTId, std::int64_t count) {
    if (!conf::atlas_data().find(itemTId)) return;
    OwnCard& card = cardOf(player, itemTId);
    card.copies += count;
    // Sends the new total and not the gain, because the client replaces its number with it.
    player.send(SC_ATLAS_UPDATENUM{{{itemTId, card.copies}}});
}

static Item::NeededCount neededCards(Player& player, int itemTId) {
    const AtlasRow* row = conf::atlas_data().find(itemTId);
    if (!row) return {};
    const OwnCard& own = cardOf(player, itemTId);
    return row->neededCopies(own.level, own.copies);
}

// A request that fails a check is dropped without an answer and without any change. The checks
// repeat what the client knows, since the request carries nothing but the card's id.
static void onCSAtlasUpgrade(Player& player, const CS_ATLAS_UPGRADE& request) {
    const AtlasRow* row = conf::atlas_data().find(request.cardId);
    if (!row || !isOpen(player, PHOTO) || player.data.level < row->open_lvl) return;
    OwnCard& card = cardOf(player, row->id);
    if (card.level >= int(row->card.size())) return;
    // The entry of the next level is at the index of the current one: from level 1 to 2 the price
    // is card[1].count.
    std::int64_t needed = row->card[std::size_t(card.level)].count;
    if (card.copies < needed) return;
    card.copies -= needed;
    ++card.level;
    // addCards() reads the record, so the level has to rise before the attributes are computed
    // again.
    refreshAttributes(player);
    player.send(SC_ATLAS_DATA{{cardData(player, *row)}});
    tellSum(player);
    did(player, {Did::card, row->id, card.level});
}

// When the atlas opens, a player who has no cards yet gets the first five.
static void giveFirstCards(Player& player) {
    constexpr int firstCards = 5;
    // Looks at the values and not at the size of the record, because onCSAtlasData() leaves empty
    // entries for a player without cards.
    auto isKnown = [](const auto& card) { return card.second.level > 0 || card.second.copies > 0; };
    if (std::ranges::any_of(player.get<AtlasRecord>().cards, isKnown)) return;
    int given = 0;
    for (const AtlasRow& row : conf::atlas_data().rows()) {
        // The number of copies is the price of level 1, so each of these cards can be activated as
        // soon as the player reaches its level. The row must have at least one level.
        if (given++ < firstCards) gainCard(player, row.id, row.card.front().count);
    }
}

// Killed monsters leave cards for each player who has helped.
static void giveCards(Player& player, const Deed& deed) {
    if (deed.what == Did::open && deed.target == PHOTO) return giveFirstCards(player);
    if (deed.what != Did::kill || player.isBot() || !isOpen(player, PHOTO)) return;
    for (const AtlasRow& row : conf::atlas_data().rows()) {
        // The monster is compared first, so the dice are rolled only for its own cards. Each card
        // has its own roll, and one kill can leave several.
        if (row.model_id != deed.target || !player.game.dice.chance(row.chance)) continue;
        grant(player, {{row.id, 1}}, BagSource::DROP, {player.data.mapId, player.data.x, player.data.y});
    }
}

// A character that starts at a higher level has cards of outdoor monsters below that level.
static void prepareAtlas(Player& player, int level) {
    constexpr int opensAt = 36, levelsPerCardLevel = 4;
    if (level < opensAt) return;
    for (const AtlasRow& row : conf::atlas_data().rows()) {
        // With 15 card levels, a start at 50 gives a card open from 30 the level 20 / 4 = 5. A
        // card open from 10 would get 10 but stops at 15 / 2 = 7. Below four levels of difference
        // the result is 0 or less, and the card is left out.
        int cardLevel = std::min((level - row.open_lvl) / levelsPerCardLevel, int(row.card.size()) / 2);
        // The one copy is a spare beyond the level. With such a card, giveFirstCards() adds
        // nothing later.
        if (row.type == 1 && cardLevel > 0) cardOf(player, row.id) = {cardLevel, 1};
    }
}

static const Feature atlas("atlas", [](Game& game) {
    game.on(onCSAtlasData);
    game.on(onCSAtlasUpgrade);
    game.onAttributes(addCards);
    game.onDeed(giveCards);
    game.onStartAtLevel(prepareAtlas);
    // Awards of this type end in gainCard(), so the atlas counts them and the bag doesn't hold
    // them.
    onAwardOfType(game, ATLAS, gainCard);
    onNeed(game, neededCards);
});

}
