#include "modules/dupPages/push/PushRules.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/dupPages/PageParts.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/playHall/PlayHall.h"
#include "modules/settings/Settings.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"

#include <set>

namespace DupPush {

using namespace Dup;

using DupDefine::UI_PUSH_TYPE;

static constexpr int lastQuietLevel = 50, quietSecondsAfterLogin = 60, DupPushCountDownCnt = 60;
static constexpr double halfAnHour = 1800;

enum class DupPushState { ShowBein, Showing, ShowCD };  // may be suggested; was given to the card; waits out the pause

struct Pushes {
    DupPushState ShowMeltingState{}, ShowNewDupState{}, ShowSweepState{}, ShowRecommendState{};
    bool hadLogin = false;                           // the dungeons' data have arrived
    bool LoginInOneMinute = true;                    // until a minute after the main screen has opened
    std::optional<std::int64_t> KeepLevelForNewDup;  // the player's level at the last check
    std::set<std::string> toldOf;                    // dungeons that were suggested as new
    bool isPausing = false;
    double quietUntil = 0;            // by timers().now(); set when the player ignored a card
    std::optional<double> lastCheck;  // when a change of power last led to a check; in timers().now()
    Scope waits;

    void setAllButMelting(DupPushState state) { ShowNewDupState = ShowSweepState = ShowRecommendState = state; }
};

static Pushes& pushes() { return kept<Pushes>(); }

struct SecondsWithoutCheck : NewAtLogin {
    int count = 0;
};

static bool isOnNormalMap() {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    return map && map->maptype == BattleDefine::MAP_TYPE_NORMAL;
}

bool checkCanDupPush() {
    bool isActivityShown =
        uiManager().isUIOpened(Screen::ActivityOpenUI) || uiManager().isUIOpened(Screen::ActivityBossOpenUI);
    return master().attributes().level > lastQuietLevel && !pushes().LoginInOneMinute && !isActivityShown;
}

static bool hasNewDup() {
    const Pushes& state = pushes();
    bool hasRisen = state.KeepLevelForNewDup && master().attributes().level > *state.KeepLevelForNewDup;
    if (!state.hadLogin || state.ShowNewDupState != DupPushState::ShowBein || !hasRisen) return false;
    return std::ranges::any_of(getNewDupByLvlUp(), [&](auto& dup) { return !state.toldOf.contains(dup.name); });
}

void restForToday() { kept<SettingsInfo>().setNumber(SETTINGS_DUP_PUSH_CLOSED, gameClock().getServerTime().seconds); }

void restForHalfAnHour() { pushes().quietUntil = timers().now() + halfAnHour; }

static bool isResting() {
    ServerTime closed{kept<SettingsInfo>().getNumber(SETTINGS_DUP_PUSH_CLOSED)};
    return timers().now() < pushes().quietUntil || Time::IsSameDate(closed, gameClock().getServerTime());
}

// False: the check must be repeated later.
static bool suggest() {
    if (!network().isLoginDataComplete()) return false;  // the data may be outdated
    if (uiManager().isInAWindow()) return false;         // the player is busy
    if (EscortState::inConvoyOrGuard()) return false;    // no dungeon can be entered during an escort
    // In a boss fight, the card would wait, and be withdrawn if the player then enters a dungeon.
    if (isOnNormalMap() && popUps().fight() == Fight::battle) return false;
    std::vector<UI_PUSH_TYPE> types;
    auto addOnce = [&, rests = isResting()](UI_PUSH_TYPE type, DupPushState& state) {
        if (rests || (pushes().hadLogin && state != DupPushState::ShowBein) || getPushEntries(type).empty()) return;
        types.push_back(type);
        state = DupPushState::Showing;
    };
    // Smelting is suggested at most once, and the next line may use that up without a card.
    addOnce(UI_PUSH_TYPE::MELTING, pushes().ShowMeltingState);
    if (!checkCanDupPush() || !isOnNormalMap()) return true;
    if (hasNewDup()) {
        // The card only takes the first type of a list, so smelting gets its own.
        if (!types.empty()) uiManager().openUI(Screen::DupPushUI, std::exchange(types, {}));
        types.push_back(UI_PUSH_TYPE::NEW_DUP);
        for (const DupPushEntry& dup : getNewDupByLvlUp()) pushes().toldOf.insert(dup.name);
    }
    addOnce(UI_PUSH_TYPE::SWEEP, pushes().ShowSweepState);
    addOnce(UI_PUSH_TYPE::CHALLENGE, pushes().ShowRecommendState);
    if (!types.empty()) uiManager().openUI(Screen::DupPushUI, types);
    return true;
}

// A level reached in a dungeon or battle is checked on the next normal map.
static void dupPushByLevelUp() {
    std::optional<std::int64_t>& seen = pushes().KeepLevelForNewDup;
    std::int64_t level = master().attributes().level;
    if (!seen) seen = level;
    if (level <= *seen || !isOnNormalMap() || uiManager().isInAWindow()) return;
    if (suggest()) seen = level;
}

// Every half hour, checks again what can be suggested.
static void showEquipMeltingTips() {
    int& seconds = kept<SecondsWithoutCheck>().count;
    if (++seconds < DupDefine::DUP_MELTING_NOTICE_TIME) return;
    seconds = 0;
    suggest();
}

void dupPushCountDown() {
    pushes().setAllButMelting(DupPushState::ShowCD);
    if (pushes().isPausing) return;
    pushes().isPausing = true;
    timers().after(pushes().waits, DupPushCountDownCnt, [] {
        pushes().setAllButMelting(DupPushState::ShowBein);
        pushes().isPausing = false;
    });
}

// ---- the events that lead to a check

static void onDupDataRecv(const Event::DupDataRecv&) {
    pushes().hadLogin = true;
    if (uiManager().isUIOpened(Screen::BattleUI)) suggest();
}

static void onBattleUILoadFinish(const Event::BATTLEUI_LOADJ_COMP&) {
    dupPushByLevelUp();
    timers().after(pushes().waits, quietSecondsAfterLogin, [] { pushes().LoginInOneMinute = false; });
}

static void onRefreshDupStamina(const Event::StaminaAdd&) { suggest(); }

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) dupPushByLevelUp();
    if (!update.changed(&PlayerData::fight)) return;
    std::optional<double>& last = pushes().lastCheck;
    double now = timers().now();
    bool hasRisen = update.before.fight < master().attributes().fight;
    if (last && (now - *last <= DupDefine::DUP_PUSH_INTERVAL || !hasRisen)) return;
    suggest();
    last = now;
}

static void onArrival(const Event::MapChangeEnd&) {
    if (!pushes().hadLogin) return;
    if (!isOnNormalMap()) return uiManager().closeUI(Screen::DupPushUI);  // no dungeon can be entered from a battle
    suggest();
    dupPushByLevelUp();
}

// The next account may have another level.
static void forgetPlayer(const Event::BackLogin&) {
    pushes().KeepLevelForNewDup.reset();
    pushes().lastCheck.reset();
    pushes().toldOf.clear();
    pushes().quietUntil = 0;
}

// After a reconnect, an open card checks whether its suggestion still holds.
static void onLoginDataComplete(const Event::LoginDataComplete&) { eventBus().dispatch(Event::DupStateUpdate{}); }

void addPushTriggers(Client& client) {
    client.hear(forgetPlayer);
    client.hear(onLoginDataComplete);
    client.hear(onDupDataRecv);
    hud().every(1, showEquipMeltingTips);
    client.hear(onBattleUILoadFinish);
    client.hear(onRefreshDupStamina);
    client.hear(onPlayerDataUpdate);
    client.hear(onArrival);
}

}

void Dup::dupPush() { DupPush::suggest(); }
