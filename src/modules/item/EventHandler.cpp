// What the server answers about items, and what the feature adds.

#include "config/BuffRow.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/dialogs/CurrencyGetWayUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "modules/equip/Equip.h"
#include "modules/festivalActivity/Fireworks.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/item/Gains.h"
#include "modules/item/Item.h"
#include "modules/item/ItemDefine.h"
#include "modules/item/Screens.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "protocol/EquipProtocol.h"

static constexpr int textOfferRecharge = 39001, textRechargeYes = 70547, textRechargeNo = 70554;
static constexpr int textBuffLasts = 6226, textUsedSoMany = 69557, textUsed = 84609;

static void onSCEquipDetail(const SC_EQUIP_DETAIL& packet) {
    const EquipDetail& detail = packet.detail;
    const ItemRow* item = conf::item_data().find(detail.itemTId);
    if (!item) return warnOnce("details of an unknown item");
    if (item->type == EQUIP_ROLE) {
        moduleInfo<ItemInfo>().setRoleEquipCache(detail);
        eventBus().dispatch(Event::RoleEquipDetail{detail});
    } else {
        moduleInfo<ItemInfo>().setOtherEquipCache(detail);
        eventBus().dispatch(Event::OtherEquipDetail{detail});
    }
}

// ---- refusals

static void onStrengthResult(int code) {
    if (code == STRENGTH_OK) return eventBus().dispatch(Event::EquipStrengthOKEvent{});
    if (code == STRENGTH_FAIL) return eventBus().dispatch(Event::EquipStrengthFailEvent{});
    eventBus().dispatch(Event::EquipStrengthStopAutoEvent{});
    auto recharge = [] { master().openRechargeUI(); };
    if (code == GOLD_NOT_ENOUGH) {
        showTips({.text = lang(textOfferRecharge),
                  .confirm = recharge,
                  .yes = lang(textRechargeYes),
                  .no = lang(textRechargeNo)});
    } else if (retCodeOf(code) == BINDGOLD_NOT_ENOUGH) {
        recharge();
    } else {
        Public::retCode(code);
    }
}

template <class... Requests> static bool answersOneOf(const SC_ITEM_ERROR& error) {
    return !error.context.empty() && ((error.context.back() == packetType<Requests>().id) || ...);
}

static void onSCItemError(const SC_ITEM_ERROR& error) {
    if (answersOneOf<CS_PLAYER_EQUIP_STRENGTH>(error)) onStrengthResult(error.code);
    else if (answersOneOf<CS_USE_BY_ID, CS_USE_BY_TID, CS_BAG_DRAG>(error)) say(error.code);
}

// ---- results

static void tellHowLongItLasts(int buffId) {
    const BuffData* buff = master().buffs().getBuffInfoByBuffId(buffId);
    const BuffRow* row = conf::buff_data().find(buffId);
    if (!buff || !row) return;
    Time::DHMS left = Time::getDHMSByTime(double(buff->activeTime - gameClock().getServerTime().seconds));
    say(textBuffLasts, row->name, left.days, left.hours, left.minutes);
}

// Above the window that shows what was in it.
static void tellThatGiftIsOpen() {
    constexpr float aboveMiddle = 210;
    Vec2 middle{stage().width() / 2, stage().height() / 2};
    commonUI().showCenterMsg(lang(textUsed), {248, 236, 212}, middle + Vec2{0, aboveMiddle});
}

static void onSCUseItemSuccess(const SC_USE_ITEM_SUCCESS& used) {
    const ItemRow* item = conf::item_data().find(used.itemTId);
    if (used.result != 1 || !item) return;
    bool isPill = item->minlv == APTITUDE_PILL_MINLV || item->minlv == GROWTH_PILL_MINLV;
    if (BagUICode(item->uiid) != BagUICode::ITEM || isPill || item->id == EVIL_PILL_TID) return;
    if (isExpBuffItem(item->id)) {
        tellHowLongItLasts(item->effect_param1);
    } else if (isFirework(item->id)) {
        uiManager().closeUI(Screen::BagUI);
        FestivalInterface::playYanhuaEffect();
        say(textUsed);
    } else if (item->is_autouse == 1) {
        return;
    } else if (item->type == GIFT_BOX) {
        tellThatGiftIsOpen();
    } else {
        showMsg(richLang(textUsedSoMany, Item::colorName(item->id, item->name), used.count));
        say(textUsed);
    }
}

static void onSCUseGift(const SC_USE_GIFT& gift) {
    std::vector<BagUnit> units = Item::siftGiftFashionItem(gift.units);
    if (!units.empty()) uiManager().openUI(Screen::ItemReceiveUI, toAwards(units), "");
}

static void onSCEquipRefine(const SC_EQUIP_REFINE& packet) {
    if (packet.result == 1) eventBus().dispatch(Event::RefreshEquipRefrine{packet.pos, packet.refineType});
    else commonUI().showCenterMsg("精炼失败");
    EquipInterface::notifyPageRed(EquipPage::refine);
}

static const Feature item("item", [](Client& client) {
    client.on(onSCEquipDetail);
    client.on(onSCItemError);
    client.on(onSCUseItemSuccess);
    client.on(onSCUseGift);
    client.on(onSCEquipRefine);
    for (const char* packet :
         {"SC_DRUG_BAG_INFO", "SC_ITEM_LOG", "SC_TAKE_STONE", "SC_FLY_TO_BAG", "SC_FALLING_TO_BAG"}) {
        client.network.ignore(packet);
    }
    client.hear(Item::onBagAddUnit);

    addItemScreens(client.uiManager);

    addGeneralGainWays();
    getWay() = [](int way) { return gainWays().go(way); };
    flightLooks().itemIcon = [](int itemTId) { return Item::getItemIcon(itemTId); };
});
