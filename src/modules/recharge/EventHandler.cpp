/*
 * Connects the shop to the network, the web service and the payment. A tap on the recharge button
 * reaches openRechargeUI, which needs an up-to-date goods list: if there is none, it requests one
 * and leaves a wait entry, and the handler of the answer sees that entry and calls it again.
 * Orders go from buyGoods to webLogic(), which gets pay() as a hook for the payment itself.
 */
#include "core/Client.h"
#include "core/Config.h"
#include "core/Feature.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/dialogs/WaitFor.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/Hud.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/recharge/Recharge.h"
#include "modules/recharge/ui/CashierUI.h"
#include "modules/recharge/ui/RechargeUI.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUser.h"
#include "modules/sdk/WebLogic.h"
#include "protocol/RechargeProtocol.h"

static constexpr const char* waitingForGoods = "recharge";
static constexpr int vietnameseIosVersion = 18;  // this edition sells on its web page only

static constexpr int textNotForSaleYet = 69561;

void Recharge::requestGoodsList() { network().sendMsg(CS_RECHARGE_GOODS_LIST{sdkInfo().getUserSdkInfo().channel}); }

void Recharge::buyGoods(const RechargeGoods& goods) {
    Value order;
    order.set("item_id", goods.item_id);
    order.set("moneyType", goods.moneyType);
    // Goods without a fixed amount are ordered by their ratio, with no price or name.
    if (goods.isCustomAmount()) {
        order.set("ratio", goods.ratio);
        return webLogic().requestPayGold(order);
    }
    // Sends whole prices as integers: 6.0 becomes 6, while 0.99 stays as it is.
    bool isWhole = goods.price == double(std::int64_t(goods.price));
    order.set("price", isWhole ? Value(std::int64_t(goods.price)) : Value(goods.price));
    order.set("name", goods.name);
    webLogic().requestPayGoods(order);
}

void Recharge::buyFromList(Call<std::optional<RechargeGoods>(const RechargeInfo&)> pick) {
    if (sayIfOffline()) return;  // the player could pay twice: an earlier payment may be unconfirmed
    // Goods that are already in the list are ordered at once, without a request.
    if (std::optional<RechargeGoods> goods = pick(rechargeInfo())) return buyGoods(*goods);
    waitFor<SC_RECHARGE_GOODS_LIST>();
    // A weak reference, so that waiting for the answer doesn't keep a closed window alive.
    WeakRef<Panel> window = uiManager().getFrontUI();
    network().sendMsg(CS_RECHARGE_GOODS_LIST{sdkInfo().getUserSdkInfo().channel}, [pick, window] {
        if (!window || !window->parentNode()) return;  // the window was closed
        // Reads rechargeInfo() and not the packet, so the new list must have been stored by now.
        // There is no third try.
        if (std::optional<RechargeGoods> goods = pick(rechargeInfo())) buyGoods(*goods);
        else refuse(textNotForSaleYet);
    });
}

void Master::openRechargeUI() {
    if (config().IsBanshu) return;
    if (isClosedEntry(ENTRY_RECHARGE)) return refuse(textNotForSaleYet);
    const SdkInfo& sdk = sdkInfo();
    if (sdk.isIos && sdk.getDeviceInfo().versionCode == vietnameseIosVersion) {
        return commonUI().showCenterMsg("Vui lòng xem hướng dẫn nạp thẻ tại trang chủ");
    }
    if (!sdk.getUserSdkInfo().isPayGoods && !sdk.getUserSdkInfo().isPayGold) return refuse(textNotForSaleYet);
    if (rechargeInfo().goodsDirty) {
        if (sayIfOffline()) return;
        // This entry also records that the player tapped: onSCRechargeGoodsList reopens the shop
        // only if it finds it. That second call gets past this branch once goodsDirty is false.
        waitting().add(waitingForGoods, {.delay = 1, .timeout = 5, .isForPacket = true});
        return Recharge::requestGoodsList();
    }
    const GoodsList& goods = rechargeInfo().goodsList;
    auto* gold = findIn(goods, GOLD_GOODS_ID);
    // The window opens if there is anything besides the gold goods. Gold alone gives 1 > 1, which
    // is false, and is ordered directly; an empty list is refused.
    if (goods.size() > (gold ? 1 : 0)) {
        if (!uiManager().isUIOnTopByName(Screen::RechargeUI.name)) uiManager().openUI(Screen::RechargeUI);
    } else if (gold) {
        Recharge::buyGoods(*gold);
    } else {
        refuse(textNotForSaleYet);
    }
}

// A desktop has no payment. With the stand-in servers, a cashier with play money takes its place.
static void pay(const PayOrder& order) {
    if (config().StandIn && sdkInfo().isWin32) return void(uiManager().openUI(Screen::CashierUI, order));
    if (order.isCustomAmount) SdkUser::payGold(order);
    else SdkUser::payGoods(order);
}

static void dirtyRechargeGoods() {
    // Clears goodsList but leaves gift packs and month cards in their lists. The event tells an
    // open window that its goods are outdated before the new list arrives.
    rechargeInfo().reset();
    Recharge::requestGoodsList();
    eventBus().dispatch(Event::UpdateRechargeUI{});
}

static void onSCRechargeGoodsList(const SC_RECHARGE_GOODS_LIST& packet) {
    // Must be read before the entry is removed. The removal comes before the list is checked, so
    // that an unreadable list also ends the waiting.
    bool hasTapped = waitting().isWaiting(waitingForGoods);  // the player wants to recharge
    waitting().remove(waitingForGoods);
    if (!rechargeInfo().setGoodsList(packet.goodsList, packet.firstPayList)) return warnOnce("goods list error");
    eventBus().dispatch(Event::UpdateRechargeUI{});
    // Not reached with an unreadable list, so a bad answer can't start an endless round of
    // requests.
    if (hasTapped) master().openRechargeUI();
}

static void onSCRechargeGoodsDirty(const SC_RECHARGE_GOODS_DIRTY&) { dirtyRechargeGoods(); }

// Verifies purchases that were paid while the web service was unavailable.
static void onEnterGameEnd(const Event::EnterGameEnd&) { webLogic().verifyPurchases(); }

static const Feature recharge("recharge", [](Client& client) {
    client.on(onSCRechargeGoodsList);
    client.on(onSCRechargeGoodsDirty);
    client.hear(onEnterGameEnd);
    // Anchored: if the player is brought to another map while he chooses, his next tap must not fall on something else.
    client.uiManager.add<RechargeUI>(Screen::RechargeUI, {.layout = "master/RechargeUISkin", .isAnchored = true});
    client.uiManager.add<CashierUI>(Screen::CashierUI, {.layout = "master/CashierUISkin", .isAnchored = true},
                                    CashierUI::example());
    hud().addButton(FUNCBTNDEFINE::PAY, {.open = [] { master().openRechargeUI(); }});
    webLogic().hooks.dirtyRechargeGoods = dirtyRechargeGoods;
    webLogic().hooks.pay = pay;
    webLogic().hooks.own = [](const Ref<Counted>& order) { Asker(windowInFront).own(order); };
});
