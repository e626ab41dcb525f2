// The windows of awards, and what the core asks of items: their pictures, and where the ways to them lead.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/ui/Flights.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"
#include "modules/item/ui/AwardUI.h"

static const Feature item("item", [](Client& client) {
    Awards example{{GOLD_CARD_TID, 2}, {BINDGOLD_CARD_TID, 30}, {ITEM_EXPLORATION, 5}};
    client.uiManager.add<ShowAwardUI>(Screen::ShowAwardUI, {.isAnchored = true, .zOrder = 700}, {.awards = example});
    client.uiManager.add<ItemViewTipsUI>(Screen::ItemViewTipsUI, {.zOrder = 700}, {"宝箱奖励", example});
    getWay() = [](int way) { return gainWays().go(way); };
    flightLooks().itemIcon = [](int itemTId) { return Item::getItemIcon(itemTId); };
});
