/*
 * Connects the first recharge offer to the rest of the client: its windows, the button on the main
 * screen, the badge, the guide and the advertising rows. The server's SC_CHARGE_AWARD_INFO is
 * stored as kept state, and the phase from firstChargeIconPhase decides how the button looks and
 * whether the function is open. After a change, events and hud().refreshButtons() bring the views
 * up to date through the functions registered at the end.
 */
#include "core/Client.h"
#include "core/Config.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/firstCharge/ui/FirstChargeShowcase.h"
#include "modules/firstCharge/ui/FirstChargeUI.h"
#include "modules/firstCharge/ui/GuideFirstRechargeUI.h"
#include "modules/firstCharge/ui/NewFirstChargeUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/KeptOnReconnect.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/shop/Advertisement.h"
#include "qkgame/define/ScreenDefine.h"

static bool offersDaily() { return FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_DAY; }
static bool isOffered() { return FirstCharge::firstChargeIconPhase() != FIRST_CHARGE_ICON_OVER; }

static void onSCChargeAwardInfo(const SC_CHARGE_AWARD_INFO& info) {
    // Replaces the kept state before anyone is told, so that listeners to FirstChargeRefresh find
    // the new values. state is a reference, so the correction of day 0 to 1 reaches the kept copy
    // too.
    SC_CHARGE_AWARD_INFO& state = kept<FirstChargeInfo>().state.emplace(info);
    if (state.day == 0) state.day = 1;
    eventBus().dispatch(Event::FirstChargeRefresh{});
    FuncOpen::notifyFuncStateChange(FIRSTCHARGEGIFT, isOffered());
    hud().refreshButtons();
}

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    // A change in either of the two sums is enough; updates that touch neither raise no event
    // here.
    if (!update.changed(&PlayerData::dayCharge) && !update.changed(&PlayerData::allCharge)) return;
    eventBus().dispatch(Event::FIRST_CHARGE_REFRESH_GOLD{});
}

static void closedEntryUpdate(const Event::ClosedEntryUpdate&) {
    if (!master().isClosedEntry(ENTRY_FIRST_CHARGE)) return;
    say(LANG_FUNC_NOT_OPEN);  // even if no window is open
    uiManager().closeUI(Screen::FirstChargeUI);
    uiManager().closeUI(Screen::NewFirstChargeUI);
}

static void onEnterGameEnd(const Event::EnterGameEnd&) { hud().refreshButtons(); }

static void onGuideWantsWindow(const Event::GuideWantsWindow& guide) {
    if (guide.guideId == GUIDE_ID::FIRST_RECHARGE_GUIDE) {
        // The icon can be absent or hidden, and this guide opens only with the icon in view.
        Control* icon = BattleUIInterface::getFirstRechargeIcon();
        bool isStillOffered = !config().IsBanshu && !FirstCharge::isFirstChargeAllGot();
        if (isStillOffered && icon && icon->isVisible()) uiManager().openUI(Screen::GuideFirstRechargeUI);
    }
    if (guide.guideId == GUIDE_ID::FIRST_RECHARGE_GUIDE2) {
        // Waits for the end of the dungeon that the current quest leads to, as entering it would close the window.
        popUps().add({.kind = "firstCharge", .show = [] {
            // Tested when the pop-up's turn comes, not when it is queued, since the offer may have
            // changed in between.
            if (FirstCharge::isOfferedAmongTasks()) uiManager().openUI(Screen::NewFirstChargeUI);
        }});
        // The guide is given up here even if the queued window has yet to open or never does.
        GuideInterface::giveUp();
    }
}

// ---- the button on the main screen

static void openByButton() {
    FirstCharge::openFirstChargeUI();
    FirstCharge::removeIconEffect();
}

struct FirstChargeSeen : KeptOnReconnect<FirstChargeSeen> {
    bool isSeen = false;  // the icon shines until then
};

static bool isUnseen() { return !kept<FirstChargeSeen>().isSeen; }

void FirstCharge::removeIconEffect() {
    // The exchange sets the flag and returns its old value, so only the first call redraws the
    // buttons.
    bool wasSeen = std::exchange(kept<FirstChargeSeen>().isSeen, true);
    if (!wasSeen) hud().refreshButtons();
}

static std::string buttonIcon() { return offersDaily() ? BattleDefine::BATTLE_UI_ICON_NAME_DAY_CHARGE : ""; }

static std::string buttonCaption() {
    constexpr int textDaily = 50128003;
    return offersDaily() ? lang(textDaily) : "";
}

static bool offersFirst() { return FirstCharge::firstChargeIconPhase() == FIRST_CHARGE_ICON_FIRST; }

static const Feature firstCharge("firstCharge", [](Client& client) {
    client.hear(onGuideWantsWindow);
    client.uiManager.add<GuideFirstRechargeUI>(
        Screen::GuideFirstRechargeUI,
        {.foreground = Foreground::world, .isPlayAudio = false, .isMaskClickAndThrough = true});
    hud().addSlidingScreen(Screen::GuideFirstRechargeUI, {580, 0});
    client.on(onSCChargeAwardInfo);
    client.hear(onPlayerDataUpdate);
    client.hear(closedEntryUpdate);
    client.hear(onEnterGameEnd);
    client.uiManager.add<NewFirstChargeUI>(Screen::NewFirstChargeUI, {});
    // closes after 12 seconds, as the story goes on soon and the icon stays
    popUps().add(Screen::NewFirstChargeUI, Turn::news, 12);
    client.uiManager.add<FirstChargeUI>(Screen::FirstChargeUI, {}, {});

    // The condition is a function, so a change of its answer has to be announced:
    // onSCChargeAwardInfo does that with notifyFuncStateChange.
    funcConditions().openWhile(FIRSTCHARGEGIFT, isOffered);
    badges().add<Event::FirstChargeRefresh>("firstrechargereward", FirstCharge::isRedDot);
    // Passes functions and not values, so that shine, icon and caption can follow the state;
    // removeIconEffect and onSCChargeAwardInfo call refreshButtons after changing it.
    hud().addButton(FUNCBTNDEFINE::FIRSTCHARGEGIFT, {.open = openByButton,
                                                     .shines = isUnseen,
                                                     .icon = buttonIcon,
                                                     .caption = buttonCaption,
                                                     .staysAsReminder = offersFirst});
    addFirstChargeShowcase(client);

    constexpr int chargeGainWay = 27;
    // The argument is ignored. This way in makes the same call as the button, but without calling
    // removeIconEffect after it.
    gainWays().add(chargeGainWay, [](int) { FirstCharge::openFirstChargeUI(); });
    // Rows that advertise the daily gifts. While the first recharge is offered, they and all rows after them are hidden.
    Advertisement::add(3, [](int) { return FirstCharge::isOfferedDaily(); },
                       [] { return kept<FirstChargeInfo>().isIn(FIRST_CHARGE_PHASE_FIRST); });
});
