#include "core/Client.h"
#include "core/Feature.h"
#include "modules/bag/Bag.h"
#include "modules/bag/BagInfo.h"

static void tell(BagType type) {
    if (type == BagType::BAG) eventBus().dispatch(Event::BagRefresh{type});
    if (type == BagType::EQUIP) eventBus().dispatch(Event::EquipRefresh{});
}

static void onSCBagInit(const SC_BAG_INIT& packet) {
    moduleInfo<BagInfo>().initBag(packet);
    tell(packet.bagType);
}

static void onSCBagUpdate(const SC_BAG_UPDATE& packet) {
    moduleInfo<BagInfo>().updateBag(packet);
    tell(packet.bagType);
}

static const Feature bag("bag", [](Client& client) {
    client.on(onSCBagInit);
    client.on(onSCBagUpdate);
});
