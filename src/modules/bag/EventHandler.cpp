#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "modules/bag/BagInfo.h"
#include "modules/bag/Reminders.h"
#include "modules/bag/ui/BagDialogs.h"
#include "modules/bag/ui/BagUI.h"
#include "modules/bag/ui/BagUI1.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/item/FastUse.h"
#include "modules/item/ItemDefine.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/power/Power.h"

static constexpr int textDiscarded = 69558;
static constexpr int colorRed = 5;
static constexpr int levelOfLvUpDan = 59;  // who enters the game at it is reminded of the pill
static constexpr int zOrderOfNewEquip = 250, zOrderOverOffers = 10;

// ---- packets

static void onSCBagInit(const SC_BAG_INIT& packet) { moduleInfo<BagInfo>().initBag(packet); }

// Pieces that fill an empty place, or replace another kind; red ones have a show of their own.
static std::vector<BagInfo::DelayShow> newlyWorn(const SC_BAG_UPDATE& packet) {
    std::vector<BagInfo::DelayShow> shows;
    for (const BagUnit& unit : packet.units) {
        const ItemRow* item = conf::item_data().find(unit.itemTId);
        if (!item || unit.cnt <= 0 || unit.pos < 1 || unit.pos > BagDefine::WORN_PLACES) continue;
        const BagUnit* old = Bag::getItemByPos(BagType::EQUIP, unit.pos);
        if (!old) shows.push_back({unit.pos, unit.itemTId});
        else if (old->itemTId != unit.itemTId && item->defaultcolor < colorRed) {
            shows.push_back({unit.pos, unit.itemTId, old->itemTId});
        }
    }
    return shows;
}

static void onSCBagUpdate(const SC_BAG_UPDATE& packet) {
    std::vector<BagInfo::DelayShow> shows;
    if (packet.bagType == BagType::EQUIP) shows = newlyWorn(packet);
    moduleInfo<BagInfo>().updateBag(packet);
    for (const auto& show : shows) GuideInterface::showEquipPre(show.pos, show.itemTId, show.oldItemTId);
}

static void onSCBagDelSuccess(const SC_BAG_DEL_SUCCESS& packet) {
    if (packet.result != 1) return;
    say(textDiscarded);
    eventBus().dispatch(Event::BagDelSuccess{packet.itemId});
}

// ---- reminders

static void onBagEnterGameEnd(const Event::EnterGameEnd&) {
    if (master().attributes().level == levelOfLvUpDan) Bag::checkLvUpDan();
    Bag::checkMapItem();
}

static void onBagPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) Bag::checkLvUpDan();
}

static void onBagDataIni(const Event::BagDataIni&) { untilConnect<BagReminders>().followBag(); }

static void onBagRefresh(const Event::BagRefresh& change) {
    BagReminders& reminders = untilConnect<BagReminders>();
    reminders.followBag();
    auto isUsedDrawing = [&](const ChangedUnit& unit) {
        return unit.itemId == reminders.offeredDrawing && unit.deltaCnt < 0;
    };
    // The piece that a used drawing changes comes next. Before that the second drawing would be offered for it as well.
    if (std::ranges::any_of(change.unitList, isUsedDrawing)) {
        reminders.offeredDrawing = 0;
        return;
    }
    if (!Bag::getBagUnitByItemId(reminders.offeredDrawing)) reminders.offeredDrawing = 0;
    Bag::checkMapItem();
}

static void onItemFastUse(const Event::ItemFastUse& offer) {
    auto isNeverOffered = [](const BagUnit& unit) {
        const ItemRow* item = conf::item_data().find(unit.itemTId);
        return !item || item->market_ftype == MARKET_FTYPE_NO_FAST_USE;
    };
    if (std::ranges::none_of(offer.fastUseItems, isNeverOffered)) openFastUseUI(offer.fastUseItems);
}

static void onEquipFlyBagFinishDelayShow(const Event::EquipFlyBagFinishDelayShow&) {
    auto show = std::exchange(moduleInfo<BagInfo>().delayShowParam, std::nullopt);
    if (!show) return;
    GuideInterface::swordPoolShowEquip(show->pos, show->itemTId, show->oldItemTId);
    Power::showFightUpdate();
    if (Panel* popup = uiManager().getOpenedUI("FunctionNoticeFinishUI")) {
        popup->setZOrder(zOrderOfNewEquip);
        uiManager().updateZOrder();
    }
}

static bool isBagFull() { return Bag::getCapacity() > 0 && Bag::getRemainCapacity() <= 0; }

static const Feature bag("bag", [](Client& client) {
    client.on(onSCBagInit);
    client.on(onSCBagUpdate);
    client.on(onSCBagDelSuccess);
    client.network.ignore("SC_BAG_DRAG_SUCCESS");
    client.hear(onBagEnterGameEnd);
    client.hear(onBagPlayerDataUpdate);
    client.hear(onBagDataIni);
    client.hear(onBagRefresh);
    client.hear(onItemFastUse);
    client.hear(onEquipFlyBagFinishDelayShow);

    client.uiManager.add<BagUI>(Screen::BagUI, {.layout = BagUI::layout, .needCache = true, .needPrepare = true},
                                "ALL");
    client.uiManager.add<BagUI1>(Screen::BagUI1, {});
    client.uiManager.add<BagDiscardUI>(Screen::BagDiscardUI, {.zOrder = zOrderOverOffers}, {});
    client.uiManager.add<BagUseUI>(Screen::BagUseUI, {}, 1, 20);
    badges().add<Event::BagDataIni, Event::BagRefresh>("bag", isBagFull);
});
