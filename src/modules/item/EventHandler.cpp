// What the core asks of items: their pictures, and where the ways to them lead.

#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/ui/Flights.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"

static const Feature item{"item", [](Client&) {
    getWay() = [](int way) { return gainWays().go(way); };
    flightLooks().itemIcon = [](int itemTId) { return Item::getItemIcon(itemTId); };
}};
