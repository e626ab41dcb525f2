#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/PopUps.h"
#include "modules/achieve/AchieveInfo.h"
#include "modules/achieve/ui/AchieveGetUI.h"
#include "modules/achieve/ui/AchieveUI.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/Master.h"

bool AchieveInterface::checkRedDot() { return achieveInfo().checkRedDot(); }

static void askForOverview() { network().sendMsg(CS_ACHIEVE_DATA{}); }

static void onEnterGameEnd(const Event::EnterGameEnd&) { askForOverview(); }

static void onSCAchieveData(const SC_ACHIEVE_DATA& overview) {
    achieveInfo().setOverview(overview);
    eventBus().dispatch(Event::AchieveData{});
    eventBus().dispatch(Event::AchieveDataChange{});
}

static void onSCAchieveAdd(const SC_ACHIEVE_ADD& reached) {
    auto& list = achieveInfo().overview.statusList;
    std::erase_if(list, [&](const AchieveStatus& one) { return one.achieveId == reached.achieveId; });
    list.push_back({reached.achieveId, ACHIEVE_STATE_CANREWARD});
    eventBus().dispatch(Event::AddAchieve{reached.achieveId, reached.value});
    eventBus().dispatch(Event::AchieveDataChange{});
    askForOverview();
}

static void onSCAchieveTypeData(const SC_ACHIEVE_TYPE_DATA& type) {
    for (AchieveProgress one : type.list) {
        one.progress = std::clamp(one.progress, 0, 100);
        achieveInfo().progress[one.achieveId] = one;
    }
    eventBus().dispatch(Event::AchieveTypeData{});
}

static void onSCAchieveAward(const SC_ACHIEVE_AWARD& award) {
    if (award.result == Granted::yes) achieveInfo().gotAchieveReward(award.achieveId);
    eventBus().dispatch(Event::AchieveAward{award.achieveId, award.result});
    eventBus().dispatch(Event::AchieveDataChange{});
    askForOverview();
}

// ---- the pop-up for new achievements

namespace {

struct AchievementPopUp : NewAtLogin {
    int newest = 0;  // the latest achievement since the last pop-up; 0: none
    double notBefore = 0;
};

}

// The pop-up never covers an NPC's dialog. Handing in a quest may bring an achievement and open the next quest's dialog
// at the same moment, so each pop-up waits for a second. Beginners achieve a lot, so there is one pop-up per minute,
// for the newest. The others wait behind the red dot of the character button.
static void offerAchievement() {
    constexpr double secondsBetweenPopUps = 60;
    timers().addTimer([] {
        popUps().add({.kind = "achievement", .turn = Turn::card, .show = [] {
            auto& popUp = kept<AchievementPopUp>();
            if (!popUp.newest) return;
            bool isPlaceTaken = uiManager().isUIOpened(Screen::AchieveGetUI) ||
                                uiManager().isUIOpened(Screen::GuideFirstRechargeUI) ||
                                uiManager().isUIOpened(Screen::WorldBossDiceUI) ||  // the dice may outlast their boss
                                uiManager().isUIOpened(Screen::ItemAwardUI2) || GuideInterface::isSomebodySpeaking();
            if (isPlaceTaken || timers().now() < popUp.notBefore) return offerAchievement();
            popUp.notBefore = timers().now() + secondsBetweenPopUps;
            int newest = std::exchange(popUp.newest, 0);
            if (BattleUIInterface::isBattleUIReady()) uiManager().openUI(Screen::AchieveGetUI, newest, FactionAward{});
        }});
    }, 1, 1);
}

static void onShowAddAchieveUI(const Event::AddAchieve& gained) {
    int& newest = kept<AchievementPopUp>().newest;
    const bool isOffered = newest != 0;
    newest = gained.achieveId;
    if (!isOffered) offerAchievement();
}

// An achievement claimed in the window needs no pop-up.
static void onAchieveAward(const Event::AchieveAward& claimed) {
    auto& popUp = kept<AchievementPopUp>();
    if (popUp.newest == claimed.achieveId) popUp.newest = 0;
}

static const Feature achieve("achieve", [](Client& client) {
    client.hear(onEnterGameEnd);
    client.hear(onShowAddAchieveUI);
    client.hear(onAchieveAward);
    client.uiManager.add<AchieveWindowUI>(Screen::AchieveWindowUI, {.layout = WindowUI::layout, .isFullScreen = true});
    client.uiManager.add<AchieveGetUI>(
        Screen::AchieveGetUI, {.layout = "char/CharAchieveGetUISkin", .isCard = true, .isPlayAudio = false}, 2011, {});
    // It also shows the awards of the faction war during that war. Achievements wait in offerAchievement().
    popUps().add(Screen::AchieveGetUI, {.turn = Turn::card, .max = Foreground::presentation, .inFights = true});
    badges().add<Event::AchieveDataChange>("achieve", AchieveInterface::checkRedDot);
    hud().addBadge(FUNCBTNDEFINE::ROLE, "achieve");
    client.on(onSCAchieveData);
    client.on(onSCAchieveAdd);
    client.on(onSCAchieveTypeData);
    client.on(onSCAchieveAward);
});
