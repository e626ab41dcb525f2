/*
 * Sells gold and the goods of other features, from the list for the client to the delivery after
 * payment. An order fixes the buyer and the item under a new id; the receipt brings this id back,
 * and acceptReceipt() delivers what was ordered, once. Both steps run inside commitToDisk(), so
 * the web service answers only when the change is on disk. Gold from purchases and from the
 * command passes through the same deliver(), which keeps the balance, the sums and the VIP
 * experience in step.
 */
#include "core/utils/Lang.h"
#include "core/utils/Url.h"
#include "modules/recharge/RechargeServer.h"
#include "modules/vip/VipServer.h"
#include "platform/base/Json.h"
#include "protocol/RechargeProtocol.h"
#include "server/Calendar.h"
#include "server/Deeds.h"
#include "server/Web.h"

namespace server {

// Must equal the client's GOLD_GOODS_ID, by which the client picks this entry out of the list.
constexpr const char* customAmountItem = "gold";  // the goods whose amount the player chooses
constexpr std::int64_t goldPerYuan = 10;
constexpr int codeGoodsChanged = 40;

struct Goods {
    const char* id;
    std::int64_t money, firstBonus, laterBonus;  // a bonus below 0 is gold, else bound gold
    int tag;                                     // 1: a bargain, 2: the first purchase counts double
    int vip;
    std::int64_t gold() const { return money * goldPerYuan; }
};
// The order here is the order on screen. "gold6" costs 6 and gives 60 gold, with 60 more the first
// time; "gold30" gives 300 and 300 more at first, later 300 and 15 bound gold. The ids are saved
// with players and orders: a renamed one would earn its first bonus again, and its open orders
// could no longer be delivered.
static constexpr Goods goodsList[] = {
    {"gold6", 6, -60, 0, 2, 0},        {"gold30", 30, -300, 15, 2, 0},      {"gold68", 68, -680, 40, 2, 0},
    {"gold128", 128, 640, 90, 0, 0},   {"gold198", 198, 1280, 160, 0, 0},   {"gold328", 328, 2280, 300, 0, 0},
    {"gold648", 648, 5280, 680, 0, 0}, {"gold998", 998, -2000, -600, 1, 0}, {"gold1998", 1998, -6000, -1500, 1, 3},
};

// Not saved, as it holds pointers to functions, which are valid only in this run of the program.
// Features register again at each start.
struct RegisteredGoods {
    std::vector<FeatureGoods> all;
};

void sellGoods(Game& game, const FeatureGoods& goods) { game.unsaved<RegisteredGoods>().all.push_back(goods); }

static std::string goodsText(Game& game) {
    Value::List list;
    auto add = [&](Value::Object entry) {
        // merge() adds only keys that the entry lacks, so these are defaults, and the "0" for
        // hidden goods below survives.
        entry.merge(
            Value::Object{{"is_display", "1"}, {"money_type", "CNY"}, {"attr1", ""}, {"attr2", ""}, {"tag", ""}});
        list.push_back(std::move(entry));
    };
    for (const FeatureGoods& goods : game.unsaved<RegisteredGoods>().all) {
        // Hidden from the recharge window. The last pair decides whether the client puts the goods
        // into cashList or monthCardList.
        add({{"is_display", "0"},
             {"item_id", goods.id},
             {"item_name", lang(goods.name)},
             {"item_title", lang(goods.name)},
             {"item_icon", ""},
             {"amount", std::to_string(goods.price() * 100)},
             {goods.kind == GoodsKind::cashGift ? "tag" : "item_type",
              goods.kind == GoodsKind::cashGift ? "cash" : "3"}});
    }
    int picture = 0;
    for (const Goods& goods : goodsList) {
        std::string money = std::to_string(goods.money), gold = std::to_string(goods.gold());
        // The amount is in hundredths, hence the "00": 6 becomes "600", which the client divides
        // by 100.
        add({{"item_id", goods.id},
             {"item_name", goods.tag == 1 ? "限时特惠" : gold + " 元宝"},
             {"item_title", "¥" + money + " 得 " + gold + " 元宝"},
             {"item_icon", "RechargeIcon." + std::to_string(++picture)},
             {"amount", money + "00"},
             {"item_tab", std::to_string(goods.tag)},
             {"gold", gold},
             {"first_gold", std::to_string(goods.firstBonus)},
             {"plus_gold", std::to_string(goods.laterBonus)},
             {"display_condition", goods.vip ? "{\"vip\": " + std::to_string(goods.vip) + "}" : ""}});
    }
    // The gold for 10 yuan, so 100. The client divides it by 10 to get its ratio.
    add({{"item_id", customAmountItem}, {"item_tab", "0"}, {"gold", std::to_string(goldPerYuan * 10)}});
    return toJson(list);
}

// ---- the game server's part

struct RechargeRecord {
    // The ids whose first bonus is used up, each once. The client gets them with the list to show
    // the right bonus.
    std::vector<std::string> bought;
    std::int64_t day = 0;  // the day whose payments UPDATE_PAY_TODAY counts
    RECORD(bought, day)
};

// Resets the day's payments at midnight, or at the first login after it.
static void startDay(Player& player) {
    // A reference into the saved record, so the assignment below changes the record itself. A
    // second call on the same day does nothing.
    std::int64_t& day = player.get<RechargeRecord>().day;
    if (daysSince(player.game, day) == 0) return;
    day = player.game.today();
    player.set(UPDATE_PAY_TODAY, 0);
}

static void deliver(Player& player, std::int64_t gold, std::int64_t gift) {
    // Must come first: a payment just after midnight would otherwise join the old day's sum and be
    // wiped with it.
    startDay(player);
    // The gift follows the rule of the bonuses: -60 adds 60 gold here, 15 adds 15 bound gold
    // below. The sums, the VIP experience and the deed count only the gold paid for, so a first
    // "gold6" adds 120 to the balance but 60 to the total.
    player.add(UPDATE_GOLD, gold + std::max<std::int64_t>(0, -gift));
    if (gift > 0) player.add(UPDATE_BIND_GOLD, gift);
    player.add(UPDATE_PAY_TODAY, gold);
    player.add(UPDATE_PAY_TOTAL, gold);
    gainVipExp(player, gold);
    did(player, {Did::recharge, 0, gold});
    // Makes the client ask for the list again, and so learn which first bonuses are gone.
    player.send(SC_RECHARGE_GOODS_DIRTY{});
}

void rechargeGold(Player& player, std::int64_t gold) { deliver(player, gold, 0); }

static void deliver(Player& player, const Goods& goods) {
    std::vector<std::string>& bought = player.get<RechargeRecord>().bought;
    bool isFirst = !contains(bought, goods.id);
    if (isFirst) bought.push_back(goods.id);
    // A first bonus of 0 means there is none, so the later bonus applies from the first purchase
    // on.
    deliver(player, goods.gold(), isFirst && goods.firstBonus ? goods.firstBonus : goods.laterBonus);
}

static void onCSRechargeGoodsList(Player& player, const CS_RECHARGE_GOODS_LIST&) {
    player.send(SC_RECHARGE_GOODS_LIST{goodsText(player.game), player.get<RechargeRecord>().bought});
}

// ---- the web service's part

struct Order {
    PlayerId player{};
    std::string item;
    bool delivered = false;
    RECORD(player, item, delivered)
};
// An order must stay here after its delivery: without it a repeated receipt would be refused
// instead of accepted.
struct Orders {
    std::map<std::string, Order> byId;
    std::map<std::string, std::int64_t> times;  // when each order was made
    RECORD(byId, times)
};

static std::int64_t orderedAt(Game& game, const std::string& order) {
    // An order without a noted time counts as made now.
    return valueIn(game.world<Orders>().times, order, game.now());
}

static const Goods* goodsOf(const std::string& id) { return findIn(goodsList, id, &Goods::id); }

static const FeatureGoods* featureGoodsOf(Game& game, const std::string& id) {
    return findIn(game.unsaved<RegisteredGoods>().all, id, &FeatureGoods::id);
}

// The current price. None: not for sale to this buyer, or without a fixed price. `buyer` may be null.
static std::optional<std::int64_t> priceFor(Game& game, Player* buyer, const std::string& id) {
    const Goods* goods = goodsOf(id);
    // An unknown buyer counts as VIP level 0. Features' goods have no price without a buyer, as
    // maySell() needs one.
    if (goods && (buyer ? buyer->data.vip : 0) >= goods->vip) return goods->money;
    const FeatureGoods* featureGoods = featureGoodsOf(game, id);
    if (featureGoods && buyer && featureGoods->maySell(*buyer)) return featureGoods->price();
    return {};
}

static Value order(Web& web, Game& game, const std::map<std::string, std::string>& fields) {
    auto field = [&](const char* name) { return valueIn(fields, name); };
    std::string item = field("itemId");
    PlayerId buyer{std::atoll(field("player_id").c_str())};
    std::optional<std::int64_t> price = priceFor(game, game.find(buyer), item);
    // Compared as texts, so the client must send exactly "6" for a price of 6. If the price has
    // changed since the list was sent, the order is refused rather than charged differently.
    bool isOnSale = price && field("money") == std::to_string(*price);
    // An amount that the player chooses has no price to compare; acceptReceipt() checks its range.
    if (item != customAmountItem && !isOnSale) return webError(codeGoodsChanged, "40");
    // The random part keeps orders for the same goods apart.
    std::string id = item + "-" + randomText().substr(0, 16);
    game.world<Orders>().byId[id] = {buyer, item};
    game.world<Orders>().times[id] = game.now();
    return successJson(Value::Object{{"order_id", id}, {"url", web.address() + "/Pay/notify"}});
}

// A receipt that comes a second time is accepted, but delivers nothing.
static bool acceptReceipt(Game& game, const std::map<std::string, std::string>& receipt) {
    auto field = [&](const char* name) { return valueIn(receipt, name); };
    auto& orders = game.world<Orders>().byId;
    auto order = orders.find(field("order_id"));
    if (order == orders.end()) return false;
    std::int64_t money = std::atoll(field("money").c_str());
    const Goods* goods = goodsOf(order->second.item);
    const FeatureGoods* featureGoods = featureGoodsOf(game, order->second.item);
    Player* player = game.find(order->second.player);
    if (!player) return false;
    // The item comes from the order, so the receipt can't change it. maySell() isn't asked again,
    // as the player has already paid.
    if (goods || featureGoods) {
        if (money != (goods ? goods->money : featureGoods->price())) return false;
    } else if (order->second.item != customAmountItem || money < 1 || money > maxMoney) {
        return false;
    }
    if (order->second.delivered) return true;
    // Saved in the same commit as the delivery. Saved apart, a power cut between the two could
    // deliver twice or not at all.
    order->second.delivered = true;
    if (goods) deliver(*player, *goods);
    else if (featureGoods) featureGoods->deliver(*player, orderedAt(game, order->first));
    else deliver(*player, money * goldPerYuan, 0);
    return true;
}

// The phone deletes the receipt of a delivered purchase, so a power cut mustn't undo the delivery.
static bool commitToDisk(Game& game, const Call<void()>& change) {
    game.store.setWaitingForDisk(true);
    bool isSaved = game.commit(change);
    // Switched off again, so that only this commit waits for the disk.
    game.store.setWaitingForDisk(false);
    return isSaved;
}

// Answers only after the purchase is saved. If saving fails, the phone keeps its receipt and sends it again.
static void serveShop(Web& web, Game& game) {
    web.onSigned("/Pay/order/", [&](const auto& fields) {
        Value reply;
        // The reply leaves only if the order was saved; otherwise the client could pay for an id
        // that the server has lost after a restart.
        return commitToDisk(game, [&] { reply = order(web, game, fields); }) ? reply : webError(0, "not saved");
    });
    web.on("/Pay/verify/", [&game](const WebRequest& request) {
        bool isGood = false;
        // A failed save has its own status, to set it apart from a receipt that was read and
        // refused.
        if (!commitToDisk(game, [&] { isGood = acceptReceipt(game, Url::parseURL(request.body)); }))
            return WebReply{.status = 500};
        return WebReply{.body = isGood ? "success" : "unknown receipt", .type = "text/plain"};
    });
}

static const Feature recharge{"recharge", [](Game& game) {
    game.on(onCSRechargeGoodsList);
    game.onEnter(startDay);
    game.onNewDay(startDay);
    // Gives gold without an order and without a bonus, but with the other effects of a payment.
    game.addCommand("recharge", [](Player& player, const CommandArgs& words) { rechargeGold(player, words.whole()); });
}, serveShop};

}
