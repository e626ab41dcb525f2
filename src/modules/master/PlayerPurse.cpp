/*
 * Supplies the currency displays with amounts and with ways to get more, and offers a recharge
 * when gold is short. Amounts are looked up by name in the player's record or counted in the bag.
 * A change of either sends PurseRefresh, which carries no values, so a display has to ask for its
 * amount again.
 */
#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/base/Scene.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/RechargeOffer.h"

static std::int64_t amount(std::string_view kind) {
    const PlayerData& player = master().attributes();
    const std::pair<std::string_view, std::int64_t> amounts[] = {
        {"gold", player.gold},       {"bindGold", player.bindGold}, {"fame", player.fame},
        {"honor", player.honor},     {"feats", player.feats},       {"lilian", player.lilian},
        {"jungong", player.jungong}, {"prestige", player.prestige}, {"guildDonate", player.guildDonate},
    };
    for (const auto& [name, amount] : amounts)
        if (name == kind) return amount;
    // Maps of all kinds count together: two of one kind and three of another give 5.
    if (kind == "treasureMap") {
        std::int64_t maps = 0;
        for (int itemTId : TREASURE_MAP_TIDS) maps += Bag::getCntByItemTId(itemTId);
        return maps;
    }
    // An unknown name gives 0, the same as an empty purse.
    return kind == "exploration" ? Bag::getCntByItemTId(ITEM_EXPLORATION) : 0;
}

static void onPurseChange(const Event::PlayerDataUpdate&) { eventBus().dispatch(Event::PurseRefresh{}); }
template <class BagEvent> static void onPurseItemsChange(const BagEvent&) {
    eventBus().dispatch(Event::PurseRefresh{});
}

void offerRecharge(std::int64_t price, ValidWhileSame wanted) {
    constexpr int textNeedsGold = 89343;
    // The price and the condition are captured by value, because this function has long returned
    // when the delay of 0.1 seconds ends.
    performWithDelay(*stage().currentScene(), [price, wanted] {
        auto recharge = [] { master().openRechargeUI(); };
        // The offer holds only while gold is still short. For a price of 100 it is valid with 40
        // gold, but no longer once the player has 100.
        showTips(windowInFront, {.text = lang(textNeedsGold, price), .validWhileSame = [price, wanted] {
            return price > master().attributes().gold && wanted.holds();
        }, .confirm = recharge, .yes = lang(texts::yes), .no = lang(texts::no)});
    }, 0.1f);
}

bool Master::checkGold(std::int64_t amount) {
    // Exactly enough is enough. Nothing is deducted here.
    if (amount <= attributes().gold) return true;
    // The offer appears later, while false is returned at once. The caller must give up its
    // purchase and not wait for the recharge.
    offerRecharge(amount);
    return false;
}

static const Feature purse_("purse", [](Client& client) {
    client.hear(onPurseChange);
    client.hear(onPurseItemsChange<Event::BagDataIni>);
    client.hear(onPurseItemsChange<Event::BagRefresh>);
    client.purse.amount = amount;
    client.purse.getMore = [](std::string_view kind, DisplayObject& anchor) {
        // Only plain gold leads to the recharge window. Bound gold, like the other kinds, shows
        // where it can be gained.
        if (kind == "gold") master().openRechargeUI();
        else showGainWay(kind, anchor);
    };
});
