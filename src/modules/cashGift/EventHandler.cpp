/*
 * Keeps the client's view of the daily packs and decides when their window, button and red dot are
 * available. A message from the server replaces the whole list of states; packs newly taken are
 * announced one by one, then a general refresh follows. The checks for buying and claiming go
 * through the same gate as the window, so both are false while the feature is closed.
 */
#include "config/CashGiftRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/utils/Clock.h"
#include "core/utils/Time.h"
#include "modules/battleScene/Hud.h"
#include "modules/cashGift/CashGift.h"
#include "modules/cashGift/ui/CashGiftWindowUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/settings/Settings.h"

void CashGiftInfo::setStateList(std::vector<CashGiftEntry> list) {
    // The new list must be in place before the loop, since getStateByType() reads it. A pack that
    // goes from bought to taken is announced; packs in the first list are not, because there is no
    // earlier entry to compare with.
    std::vector<CashGiftEntry> before = std::exchange(stateList_, std::move(list));
    for (const CashGiftEntry& entry : before) {
        bool isNew = entry.state != CashGiftState::taken && getStateByType(entry.typeId) == CashGiftState::taken;
        if (isNew) eventBus().dispatch(Event::CashGiftGetAward{entry.typeId});
    }
}

CashGiftState CashGiftInfo::getStateByType(int typeId) const {
    auto* entry = findIn(stateList_, typeId, &CashGiftEntry::typeId);
    return entry ? entry->state : CashGiftState::canBuy;
}

static Gate cashGiftGate() { return Gate().func(CASH_GIFT).entry(ENTRY_CASH_GIFT); }

static bool hasPackInState(CashGiftState state) {
    if (!CashGift::checkCashGiftOpen()) return false;
    for (int pack = 1; pack <= CashGiftRow::packs; ++pack) {
        // A pack the server hasn't sent counts as canBuy here.
        if (kept<CashGiftInfo>().getStateByType(pack) == state) return true;
    }
    return false;
}

bool CashGift::checkCashGiftOpen() { return cashGiftGate().ok(); }
bool CashGift::checkGiftCanBuy() { return hasPackInState(CashGiftState::canBuy); }
bool CashGift::checkHasGiftCanGet() { return hasPackInState(CashGiftState::bought); }

bool CashGift::openCashGiftUI() {
    if (!cashGiftGate().checkOrSay()) return false;
    uiManager().openUI(Screen::CashGiftWindowUI);
    return true;
}

static void onSCPlayerCashLimit(const SC_PLAYER_CASH_LIMIT& limit) {
    kept<CashGiftInfo>().setStateList(limit.list);
    eventBus().dispatch(Event::CashGiftRefresh{});
}

// New packs can be bought each day. The red dot shows until the player has looked, or while a pack can be claimed.
static bool hasNews() {
    ServerTime seen{kept<SettingsInfo>().getNumber(SETTINGS_CASH_GIFT_SEEN)};
    // Compares calendar dates, not elapsed time: a look just before midnight no longer counts just
    // after it.
    bool isNew = !Time::IsSameDate(seen, gameClock().getServerTime());
    return (isNew && CashGift::checkGiftCanBuy()) || CashGift::checkHasGiftCanGet();
}

static const Feature cashGift("cashGift", [](Client& client) {
    client.on(onSCPlayerCashLimit);
    client.uiManager.add<CashGiftWindowUI>(Screen::CashGiftWindowUI, {.layout = WindowUI::layout});
    badges().add<Event::CashGiftRefresh>("gift", hasNews);
    hud().addButton(FUNCBTNDEFINE::CASH_GIFT, {.open = [] {
        // Saved before the badge is refreshed, because hasNews() reads it. A pack waiting to be
        // claimed keeps the dot regardless.
        kept<SettingsInfo>().setNumber(SETTINGS_CASH_GIFT_SEEN, gameClock().getServerTime().seconds);
        badges().refresh("gift");
        CashGift::openCashGiftUI();
    }});
});
