#include "core/Client.h"
#include "core/Feature.h"
#include "modules/dropItemCheck/DropItemCheck.h"
#include "protocol/HookProtocol.h"

static void addDropItemData(const std::vector<DropCount>& list) {
    for (const DropCount& item : list) moduleInfo<DropItemCheckInfo>().dropItemList[item.itemId] = item.num;
}

static void onSCHookStat(const SC_HOOK_STAT& packet) {
    moduleInfo<DropItemCheckInfo>().dropItemList.clear();
    addDropItemData(packet.list);
}
static void onSCUpdateHookStat(const SC_UPDATE_HOOK_STAT& packet) { addDropItemData(packet.list); }

static const Feature dropItemCheck("dropItemCheck", [](Client& client) {
    client.on(onSCHookStat);
    client.on(onSCUpdateHookStat);
});
