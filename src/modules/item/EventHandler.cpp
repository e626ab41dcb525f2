/*
 * Connects items to the client. The Feature at the end registers packet handlers, screens, drops,
 * checks of need and gain ways. Equipment details from the server are stored and then announced,
 * and error packets are sorted by the request that they answer.
 */
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Item.h"
#include "modules/item/Needed.h"
#include "modules/item/Screens.h"
#include "modules/item/drops/DropController.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "protocol/EquipProtocol.h"

static constexpr int textAskRecharge = 39001;

static void onSCEquipDetail(const SC_EQUIP_DETAIL& packet) {
    const EquipDetail& detail = packet.detail;
    const ItemRow* item = conf::item_data().find(detail.itemTId);
    if (!item) return warnOnce("details of an unknown item");
    if (item->type == EQUIP_ROLE) {
        // Stored before the event goes out, because listeners look the piece up again when it
        // arrives. The event only refers to the packet's detail, so a listener that needs it later
        // must copy it.
        kept<ItemInfo>().setRoleEquipCache(detail);
        eventBus().dispatch(Event::RoleEquipDetail{detail});
    } else {
        kept<ItemInfo>().setOtherEquipCache(detail);
        eventBus().dispatch(Event::OtherEquipDetail{detail});
    }
}

static void onStrengthResult(int code) {
    if (code == STRENGTH_OK) return eventBus().dispatch(Event::EquipStrengthOKEvent{});
    if (code == STRENGTH_FAIL) return eventBus().dispatch(Event::EquipStrengthFailEvent{});
    // Reached by every code except STRENGTH_OK and STRENGTH_FAIL. The event goes out before the
    // player is told the reason.
    eventBus().dispatch(Event::EquipStrengthStopAutoEvent{});
    auto recharge = [] { master().openRechargeUI(); };
    if (code == GOLD_NOT_ENOUGH) {
        showTips(windowInFront, {.text = lang(textAskRecharge), .validWhileSame = [] {
            return master().attributes().gold;
        }, .confirm = recharge, .yes = lang(texts::yes), .no = lang(texts::no)});
    } else if (retCodeOf(code) == BINDGOLD_NOT_ENOUGH) {
        recharge();
    } else {
        Public::retCode(code);
    }
}

template <class... Requests> static bool answersOneOf(const SC_ITEM_ERROR& error) {
    // The last entry of the context is compared with the packet id of each type in Requests. The
    // check for an empty context must come first, since back() needs an element.
    return !error.context.empty() && ((error.context.back() == packetType<Requests>().id) || ...);
}

static void onSCItemError(const SC_ITEM_ERROR& error) {
    if (answersOneOf<CS_PLAYER_EQUIP_STRENGTH>(error)) onStrengthResult(error.code);
    else if (answersOneOf<CS_USE_BY_ID, CS_USE_BY_TID, CS_BAG_DRAG>(error)) refuse(error.code);
}

static Item::NeededCount neededExperience(int itemTId) {
    constexpr int givesExperience = 7;  // in the column effect
    const ItemRow* item = conf::item_data().find(itemTId);
    const PlayerData& own = master().attributes();
    // With maxExp 1000, exp 1000 is full and exp 999 isn't. A maxExp of 0 never counts as full,
    // though 0 >= 0 would hold.
    bool isFull = own.maxExp > 0 && own.exp >= own.maxExp;  // at the highest level
    bool isExperienceItem = item && (item->effect == givesExperience || isExpBuffItem(itemTId));
    // 0 means that no more can be used, nullopt that this check sets no limit.
    return isExperienceItem && isFull ? Item::NeededCount(0) : std::nullopt;
}

static const Feature item("item", [](Client& client) {
    client.on(onSCEquipDetail);
    client.on(onSCItemError);
    for (const char* packet :
         {"SC_DRUG_BAG_INFO", "SC_ITEM_LOG", "SC_TAKE_STONE", "SC_FLY_TO_BAG", "SC_FALLING_TO_BAG"}) {
        client.network.ignore(packet);
    }
    addItemScreens(client.uiManager);
    DropController::init(client);

    Item::addNeed(neededExperience);
    // The capacity is read whenever the check runs, not once at registration, so the result
    // follows the bag's growth.
    Item::addNeed([](int itemTId) { return Item::neededExpansions(itemTId, Bag::getCapacity()); });
    addGeneralGainWays();
    // Ways opened here run without an item and with argument 0. For an unknown number the result
    // is false and go tells the player nothing.
    gainWayOpener() = [](int way) { return gainWays().go(way); };
    flightLooks().itemIcon = [](int itemTId) { return Item::getItemIcon(itemTId); };
});
