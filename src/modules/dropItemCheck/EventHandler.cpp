/*
 * Keeps the day's drop counts in step with the server and announces each change. A full list
 * replaces all counts, while an update sets a single item.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "modules/dropItemCheck/ui/DropItemCheckUI.h"

static void onSCHookStat(const SC_HOOK_STAT& packet) {
    auto& counts = kept<DropItemCheckInfo>().dropItemList;
    counts.clear();
    for (const DropCount& drop : packet.list) counts[drop.itemId] = drop.num;
    eventBus().dispatch(Event::DropItemUpdate{});
}

static void onSCUpdateHookStat(const SC_UPDATE_HOOK_STAT& packet) {
    if (packet.list.empty()) return;
    // The number is the item's new total for the day, not an increase, so it replaces the old one.
    kept<DropItemCheckInfo>().dropItemList[packet.list[0].itemId] = packet.list[0].num;
    eventBus().dispatch(Event::DropItemUpdate{});
}

static const Feature dropItemCheck("dropItemCheck", [](Client& client) {
    client.on(onSCHookStat);
    client.on(onSCUpdateHookStat);
    client.uiManager.add<DropItemCheckUI>(Screen::DropItemCheckUI, {});
});
