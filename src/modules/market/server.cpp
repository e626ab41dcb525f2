// The seller is paid by mail. An unsold offer stays until the seller takes it back.

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "config/MarketRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/item/Item.h"
#include "modules/item/NeededServer.h"
#include "modules/market/MarketDefine.h"
#include "modules/mount/MountDefine.h"
#include "protocol/MarketProtocol.h"
#include "server/Deeds.h"
#include "server/Returning.h"

namespace server {

constexpr int pageSize = 20;
constexpr int textBagIsFull = 100423, textOwnOffer = 50139001, textNotForSale = 50139002, textWrongPrice = 50139003;
constexpr int textTooManyOffers = 50139004, textSoldTitle = 50139005, textSoldMail = 50139006;
constexpr int textMoreThanNeeded = 50139030;

// One pile on sale. The price is for the whole pile, and both ways of making an offer keep it
// divisible by the count, so unitPrice() loses nothing.
struct Offer {
    std::int64_t saleId = 0;
    PlayerId ownerId{};
    BagUnit unit;  // as it was in the seller's bag
    std::int64_t totalPrice = 0;
    // Fixed when the offer is made, so a later change of VIP level doesn't alter it. Bots' offers
    // leave it at 0.
    std::int64_t fee = 0;  // as shown to the seller beforehand
    std::int64_t endTime = 0;
    RECORD(saleId, ownerId, unit, totalPrice, fee, endTime)

    std::int64_t unitPrice() const { return totalPrice / unit.cnt; }
    const ItemRow& item() const { return conf::item_data().at(unit.itemTId); }
};

// The offers of players and bots in one list, kept with the world. Adding or taking one can move
// the others, so pointers and references into the list must not be used after that.
struct MarketStalls {
    std::int64_t lastId = 0;
    std::int64_t day = 0;  // on which the bots' offers were made
    std::vector<Offer> offers;
    RECORD(lastId, day, offers)

    Offer& add(Offer offer) {
        // Counts up before use, so ids begin with 1 and the id of a sold offer doesn't come back.
        offer.saleId = ++lastId;
        return offers.emplace_back(std::move(offer));
    }
    const Offer* find(std::int64_t saleId) const { return findIn(offers, saleId, &Offer::saleId); }
    // The offer must exist, as the search result isn't checked here. Callers look it up first.
    Offer take(std::int64_t saleId) {
        auto found = std::ranges::find(offers, saleId, &Offer::saleId);
        Offer offer = std::move(*found);
        offers.erase(found);
        return offer;
    }
};

constexpr int maxPercent = 150;  // of the usual price, in the bots' offers

// An item needs a place in both levels of tabs and a price. The price also serves as a divisor
// later, so it can't be 0.
static bool isTradable(const ItemRow& item) { return item.l_tab > 0 && item.s_tab > 0 && item.market_price > 0; }

// Growth line equipment is worth its price times its step: 100 at step 3 gives 300. Step 0 counts
// as 1.
static std::int64_t worthOf(const ItemRow& item, int step) {
    return item.market_price * (Item::isGrowthLineEquip(item) ? std::max(1, step) : 1);
}

// ---- the bots' offers, new each day

static void stock(Game& game, MarketStalls& stalls) {
    constexpr int offersPerKind = 3, forgeOffers = 24;  // the latter fill more than a page
    constexpr int forgeBigTag = 2, forgeSubTag = 1, pricePerPile = 600;
    constexpr int maxInPile = 20, maxBlueprints = 2;  // a piece's last step takes 2 blueprints
    constexpr std::int64_t maxPrice = 3000;

    std::vector<Player*> sellers = game.bots();
    // Yesterday's offers of the bots go. Those of players stay, even expired ones, because the
    // items still belong to them.
    std::erase_if(stalls.offers, [&](const Offer& offer) { return contains(sellers, offer.ownerId, &Player::id); });
    if (sellers.empty()) return;

    std::map<std::pair<int, int>, std::vector<const ItemRow*>> kinds;
    for (const ItemRow& item : conf::item_data().rows()) {
        // Grouped by both tabs, so that each kind with a suitable item gets its share of offers.
        if (isTradable(item) && item.market_price <= maxPrice) kinds[{item.l_tab, item.s_tab}].push_back(&item);
    }
    auto offer = [&](const ItemRow& item) {
        int step = Item::isGrowthLineEquip(item) ? game.dice.between(1, int(Item::getEquipUpgrade(item.id).size())) : 0;
        std::int64_t worth = worthOf(item, step);
        int limit = std::min(item.maxnum, Item::isBlueprint(item) ? maxBlueprints : maxInPile);
        for (const MountKind& kind : MountDefine::TAB_LIST) {  // nobody can buy more pills than a line takes
            if (auto needed = kind.needed(item.id, 0, 0, 0)) limit = std::min(limit, int(*needed));
        }
        // Dear items come in small piles: a worth of 250 allows 600 / 250 = 2 pieces, 1000 still
        // allows one, and 10 would allow 60 but is held to the limit.
        int max = int(std::clamp<std::int64_t>(pricePerPile / worth, 1, limit));
        BagUnit unit = newUnit(game, {.itemTId = item.id, .cnt = game.dice.between(1, max), .step = step});
        // A price per piece, from the usual one up to half as much again: 250 at 130 percent is
        // 325.
        std::int64_t price = worth * game.dice.between(100, maxPercent) / 100;
        stalls.add({.ownerId = game.dice.pick(sellers)->id,
                    .unit = unit,
                    .totalPrice = price * unit.cnt,
                    .endTime = game.dayStart(1)});
    };
    for (auto& [kind, items] : kinds) {
        int offers = kind == std::pair(forgeBigTag, forgeSubTag) ? forgeOffers : offersPerKind;
        // Picks with repetition, so an item can be on offer several times at different prices.
        for (int number = 0; number < offers; ++number) offer(*game.dice.pick(items));
    }
}

// The way to reach the offers. The first access of a day replaces the bots' offers, which changes
// the list, so call this before taking pointers into it.
static MarketStalls& stallsOf(Game& game) {
    MarketStalls& stalls = game.world<MarketStalls>();
    if (stalls.day != game.dayStart()) {
        stalls.day = game.dayStart();
        stock(game, stalls);
    }
    return stalls;
}

// ---- browsing

static SaleItem toSaleItem(const Offer& offer) {
    const BagUnit& unit = offer.unit;
    // An offer stores only the unit. Its attributes are worked out anew whenever it is sent.
    EquipDetail detail = detailOf(unit);
    return {.saleId = offer.saleId,
            .itemTId = unit.itemTId,
            .itemId = unit.itemId,
            .ownerId = offer.ownerId,
            .count = unit.cnt,
            .unitPrice = offer.unitPrice(),
            .totalPrice = offer.totalPrice,
            .step = unit.step,
            .strength = unit.strength,
            .power = unit.power,
            .rune = unit.rune,
            .baseAttr = detail.baseAttr,
            .strengthAttr = detail.strengthAttr,
            .refine = detail.refineAttr,
            .refinement_attr = detail.refinement_attr,
            .refinement_lv = unit.refinement_lv,
            .endTime = offer.endTime};
}

// Zero in subTag or endStep, and anyQuality, mean that the player didn't narrow the search there.
// With endStep 0, startStep is ignored too.
static bool suits(const Offer& offer, const CS_SALE_PAGE& request) {
    const ItemRow& item = offer.item();
    const BagUnit& unit = offer.unit;
    bool isOfKind = item.l_tab == request.bigTag && (request.subTag == 0 || item.s_tab == request.subTag);
    bool isOfQuality =
        request.quality == anyQuality || Item::getShownColor(unit.itemTId, unit.step, unit.strength) == request.quality;
    bool isOfStep = request.endStep == 0 || (unit.step >= request.startStep && unit.step <= request.endStep);
    return isOfKind && isOfQuality && isOfStep;
}

static void onCSSalePage(Player& player, const CS_SALE_PAGE& request) {
    std::vector<const Offer*> found;
    for (const Offer& offer : stallsOf(player.game).offers) {
        // Expired offers are hidden from buyers, but stay in the list for their owner.
        if (offer.endTime > player.game.now() && suits(offer, request)) found.push_back(&offer);
    }
    // By item, and the cheapest first. Each page is a separate request that searches again, so
    // equal offers must keep their order or they could jump between pages.
    std::ranges::stable_sort(found, {},
                             [](const Offer* offer) { return std::pair(offer->item().id, offer->unitPrice()); });
    // Rounds up: 41 offers make (41 + 19) / 20 = 3 pages, and none make 0. The search terms are
    // sent back, since the client uses them to tell a further page from a new search.
    SC_SALE_ITEMLIST answer{.totalPage = (int(found.size()) + pageSize - 1) / pageSize,
                            .page = std::max(1, request.page),
                            .totalNum = int(found.size()),
                            .bigTag = request.bigTag,
                            .subTag = request.subTag,
                            .quality = request.quality,
                            .startStep = request.startStep,
                            .endStep = request.endStep};
    // Page 2 covers places 20 to 39. Beyond the last page the loop doesn't run, and the answer has
    // an empty list.
    std::size_t first = std::size_t(answer.page - 1) * pageSize;
    for (std::size_t place = first; place < std::min(found.size(), first + pageSize); ++place)
        answer.list.push_back(toSaleItem(*found[place]));
    player.send(answer);
}

static void onCSSaleStat(Player& player, const CS_SALE_STAT& request) {
    std::map<int, int> counts;
    for (const Offer& offer : stallsOf(player.game).offers) {
        // Sub-tabs without a current offer don't appear in the answer at all.
        if (offer.endTime > player.game.now() && offer.item().l_tab == request.bigTag) ++counts[offer.item().s_tab];
    }
    SC_SALE_STAT answer{.bigTag = request.bigTag};
    for (auto [subTag, count] : counts) answer.list.push_back({subTag, count});
    player.send(answer);
}

// ---- the player's own offers, with expired ones

static std::vector<const Offer*> offersOf(Player& player) {
    std::vector<const Offer*> own;
    for (const Offer& offer : stallsOf(player.game).offers) {
        if (offer.ownerId == player.id) own.push_back(&offer);
    }
    return own;
}

static void tellOwnOffers(Player& player) {
    SC_SALE_MYOWN answer;
    for (const Offer* offer : offersOf(player)) answer.list.push_back(toSaleItem(*offer));
    player.send(answer);
}
static void onCSSaleMyown(Player& player, const CS_SALE_MYOWN&) { tellOwnOffers(player); }

// Returns 0 if the offer is allowed, or else the text that tells why not. Nothing is changed here.
static int refusalOf(Player& player, const CS_SALE_ADDNEW& request) {
    const BagUnit* pile = findUnit(player, BagType::BAG, request.itemId);
    const ItemRow* item = pile ? conf::item_data().find(pile->itemTId) : nullptr;
    // Without a pile there is no item either, so the pile is read only when it exists. Bound items
    // and those that expire can't be sold.
    bool isForSale = item && isTradable(*item) && pile->isBind == ITEM_NO_BING_KEY && pile->expTime == 0;
    if (!isForSale || request.count < 1 || request.count > pile->cnt) return textNotForSale;

    // The highest price per piece grows with the step of growth line equipment: 500 becomes 1500
    // at step 3.
    std::int64_t max = item->market_price_max * (Item::isGrowthLineEquip(*item) ? std::max(1, pile->step) : 1);
    std::int64_t price = request.totalPrice / request.count;
    // The total must divide evenly: 3 pieces can cost 99 but not 100. The count was checked above,
    // so it isn't 0 here.
    if (request.totalPrice % request.count != 0 || price < item->market_price || price > max) return textWrongPrice;
    // Expired offers count towards the limit until the player takes them back.
    return std::ssize(offersOf(player)) < conf::systemParam(saleLimitParam) ? 0 : textTooManyOffers;
}

static void onCSSaleAddnew(Player& player, const CS_SALE_ADDNEW& request) {
    if (int refusal = refusalOf(player, request)) return player.send(SC_SALE_RESPONSE{refusal, SaleOperation::addNew});
    // Copied before takeUnit() reduces or removes the pile in the bag.
    BagUnit unit = *findUnit(player, BagType::BAG, request.itemId);
    unit.cnt = request.count;
    takeUnit(player, request.itemId, request.count);
    // The fee is in ten-thousandths of the total: 1000 gold at 2000 costs 200. The lifetime starts
    // now.
    const Offer& offer = stallsOf(player.game)
                             .add({.ownerId = player.id,
                                   .unit = unit,
                                   .totalPrice = request.totalPrice,
                                   .fee = request.totalPrice * saleFee(int(player.data.vip)) / 10000,
                                   .endTime = player.game.now() + conf::systemParam(saleSecondsParam)});
    player.send(SC_SALE_RESPONSE{0, SaleOperation::addNew, offer.saleId});
}

static void onCSSaleCancel(Player& player, const CS_SALE_CANCEL& request) {
    auto answer = [&](int code) { player.send(SC_SALE_RESPONSE{code, SaleOperation::cancel, request.saleId}); };
    MarketStalls& stalls = stallsOf(player.game);
    const Offer* offer = stalls.find(request.saleId);
    // Another player's offer gets the same answer as one that doesn't exist.
    if (!offer || offer->ownerId != player.id) return answer(SALE_IS_GONE);
    // The item is returned before the offer is taken out. With a full bag the offer stays on the
    // market, and nothing is lost.
    if (!giveUnit(player, offer->unit, BagSource::OTHER)) return answer(textBagIsFull);
    stalls.take(request.saleId);
    answer(0);
}

// ---- a sale

static void paySeller(Player& seller, const Offer& sold) {
    // A sale for 1000 with a fee of 200 brings 800. The mail lists all three amounts.
    std::int64_t gain = sold.totalPrice - sold.fee;
    std::string content = lang(textSoldMail, sold.item().name, sold.unit.cnt, sold.totalPrice, sold.fee, gain);
    sendMail(seller, lang(textSoldTitle), content, {{GOLD_TID, gain}});
    did(seller, {Did::sell, sold.unit.itemTId, sold.totalPrice});
}

// Also updates the seller's list of offers, which may be open.
static void tellSeller(Player& seller) {
    tellOwnOffers(seller);
    seller.tell(textSoldTitle);
}

static void onCSSaleBuy(Player& player, const CS_SALE_BUY& request) {
    auto answer = [&](int code) { player.send(SC_SALE_RESPONSE{code, SaleOperation::buy, request.saleId}); };
    MarketStalls& stalls = stallsOf(player.game);
    const Offer* offer = stalls.find(request.saleId);
    if (!offer || offer->endTime <= player.game.now()) return answer(SALE_IS_GONE);
    if (offer->ownerId == player.id) return answer(textOwnOffer);
    // the player can't use all of it, and couldn't resell the rest
    std::optional<std::int64_t> needed = stillNeeded(player, offer->unit.itemTId);
    // No value means that the item has no such limit. Someone who needs 5 more can't buy a pile of
    // 12, as piles are sold whole.
    if (needed && *needed < offer->unit.cnt) return answer(*needed == 0 ? Item::textHasIt : textMoreThanNeeded);
    if (player.data.gold < offer->totalPrice) return answer(SALE_TOO_DEAR);
    // The copy is bound, not the offer itself, which must remain as it was if the bag turns out to
    // be full.
    BagUnit unit = offer->unit;
    unit.isBind = ITEM_BING_KEY;  // can't be resold
    // Giving can fail, so it comes before the payment. The gold was checked above, and the offer
    // leaves the market last.
    if (!giveUnit(player, unit, BagSource::SHOP_BUY)) return answer(textBagIsFull);
    player.pay(UPDATE_GOLD, offer->totalPrice);
    // The earlier pointer is no longer valid after this, so the rest uses the offer that was taken
    // out.
    Offer sold = stalls.take(request.saleId);
    answer(0);
    Player* seller = player.game.find(sold.ownerId);
    // A bot gets neither gold nor a message.
    if (!seller || seller->isBot()) return;
    paySeller(*seller, sold);
    tellSeller(*seller);
}

// ---- bots as customers

// The player's offers that a customer finds at that time.
static std::vector<const Offer*> offersFor(Player& seller, std::int64_t now, int secondsOnOffer = 0) {
    // Derives the start of an offer from its end. If offers last 1000 seconds and the time is
    // 5000, 20 seconds on offer allow ends up to 5980, thus offers made by 4980. For a time in the
    // past, this also leaves out offers made later.
    std::int64_t latestEnd = now + conf::systemParam(saleSecondsParam) - secondsOnOffer;
    std::vector<const Offer*> offers = offersOf(seller);
    std::erase_if(offers, [&](const Offer* offer) { return offer->endTime <= now || offer->endTime > latestEnd; });
    return offers;
}

constexpr int minSecondsOnOffer = 20;  // seconds that an offer stays in its owner's list at least

// A customer looks at one of the player's offers. At the usual price most customers buy; at one and a half times as much,
// one in ten does. True: it was sold.
static bool receiveCustomer(Player& player, std::int64_t now) {
    Game& game = player.game;
    // The offer stays visible for a while, so that it doesn't vanish as soon as it is made.
    std::vector<const Offer*> offers = offersFor(player, now, minSecondsOnOffer);
    if (offers.empty()) return false;
    const Offer& offer = *game.dice.pick(offers);
    double percent = 100 * double(offer.unitPrice()) / double(worthOf(offer.item(), offer.unit.step));
    // At 100 percent of the usual price the chance is 250 - 160 = 90, at 150 percent it is 10, and
    // at 156.25 percent it reaches 0.
    if (!game.dice.chance(250 - 1.6 * percent)) return false;
    // Only the mail is sent here. The caller decides whether the seller is told at once.
    paySeller(player, stallsOf(game).take(offer.saleId));
    return true;
}

constexpr int minCustomerDelay = 60, maxCustomerDelay = 120;  // seconds between two customers

// The countdown is shared by all players and isn't saved, so it starts with the shortest delay
// again after a restart.
struct Customers {
    double next = minCustomerDelay;  // seconds until the next one
};

static void letBotsBuy(Game& game, double seconds) {
    if (!game.lively) return;
    double& next = game.unsaved<Customers>().next;
    next -= seconds;
    if (next > 0) return;
    // Set anew rather than added to, so a long pause brings one round of customers and not several
    // at once.
    next = game.dice.between(minCustomerDelay, maxCustomerDelay);
    game.commit([&] {
        // In each round, every player who is online gets one customer of their own.
        for (Player* player : game.online()) {
            if (receiveCustomer(*player, game.now())) tellSeller(*player);
        }
    });
}

// Bots also buy while the player or the server is offline.
static void makeUpPurchases(Player& player) {
    // Without a time when the player was last seen, there is no absence to make up for.
    if (!player.game.lively || lastSeen(player) == 0) return;
    std::int64_t end = 0;
    // After the last offer ends no customer could buy, so the loop stops there. Without offers the
    // end is 0, and it doesn't run.
    for (const Offer* offer : offersOf(player)) end = std::max(end, offer->endTime);
    // Replays the absence with the longest delay between customers: an hour away brings up to 3600
    // / 120 = 30 of them. Each sees the offers as of that time.
    for (std::int64_t time = lastSeen(player) + maxCustomerDelay; time <= std::min(end, player.game.now());
         time += maxCustomerDelay)
        receiveCustomer(player, time);
}

// Command "customer": a bot buys the player's cheapest offer.
static void sellCheapest(Player& player, const CommandArgs&) {
    // Without a minimum time on offer, so one that was just made can be sold too. Expired ones
    // can't.
    std::vector<const Offer*> offers = offersFor(player, player.game.now());
    if (offers.empty()) return;
    // The lowest total counts, not the price per piece. The id is copied out before the offer is
    // removed.
    std::int64_t cheapest = (*std::ranges::min_element(offers, {}, &Offer::totalPrice))->saleId;
    paySeller(player, stallsOf(player.game).take(cheapest));
    tellSeller(player);
}

// For a character that starts at a higher level: something to sell.
static void giveGoods(Player& player, int level) {
    constexpr int fromLevel = 35;
    constexpr std::pair<int, int> goods[] = {{8020002, 3}, {7160001, 12}, {28010002, 2}};
    if (level < fromLevel || player.isBot()) return;
    // Given unbound, because refusalOf() doesn't let bound items be sold.
    for (auto [itemTId, count] : goods)
        giveUnit(player, {.itemTId = itemTId, .cnt = count, .isBind = ITEM_NO_BING_KEY}, BagSource::OTHER);
}

// Registers the market with the server. Besides the requests of players, it needs the passing of
// time for customers, a player's arrival for missed purchases, and the start at a higher level for
// the goods.
static const Feature market("market", [](Game& game) {
    game.on(onCSSalePage);
    game.on(onCSSaleStat);
    game.on(onCSSaleMyown);
    game.on(onCSSaleAddnew);
    game.on(onCSSaleCancel);
    game.on(onCSSaleBuy);
    game.onPass(letBotsBuy);
    game.onEnter(makeUpPurchases);
    game.onStartAtLevel(giveGoods);
    game.addCommand("customer", sellCheapest);
});

}
