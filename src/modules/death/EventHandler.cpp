/*
 * Turns the server's messages about death and revival into player state, panels and events. A
 * death records its time, sets the hp to 0 and opens the panel that fits the map, if there is one;
 * a revival clears the time, restores the hp and closes whichever of these panels is open. The
 * kept LostConnection links a disconnect to the next report of a death, so that a death reported
 * twice keeps its first time.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/Kept.h"
#include "core/SystemEvents.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/PopUps.h"
#include "core/utils/Math.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/death/BattleDeadUI.h"
#include "modules/death/Death.h"
#include "modules/master/EscortState.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/settings/Settings.h"
#include "modules/union/Union.h"
#include "protocol/MapProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/ScreenDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"

using namespace BattleDefine;

// Maps that handle the player's death in their own way.
static constexpr MapType withoutDeathPanel[] = {MAP_TYPE_DUPLICATE, MAP_TYPE_ASYN_1V1, MAP_TYPE_SYN_1V1,
                                                MAP_TYPE_CROSS_MUL_DUPLICATE, MAP_TYPE_GUILD_DUPLICATE};

// The server reports a death again after a reconnect.
struct LostConnection {
    // Set at each disconnect and used up by the next report of a death, or cleared when the player
    // enters the game alive.
    bool wasDead = false;
};

static void onDisconnect(const Event::Disconnect&) { kept<LostConnection>().wasDead = master().attributes().hp <= 0; }

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    // If he enters alive, the old death is over. Without the reset, his next death would pass for
    // the old one and keep its time.
    if (master().attributes().hp <= 0) return;
    kept<LostConnection>().wasDead = false;
    master().state().diedAt = 0;
}

static void onSCPlayerDead(const SC_PLAYER_DEAD& death) {
    // For a repeated report both values stay as they were: a death at 100, reported again at 120,
    // still counts from 100, and the escort is judged by the moment of death.
    if (!std::exchange(kept<LostConnection>().wasDead, false)) {
        master().state().diedAt = timers().now();
        master().state().diedEscorting = EscortState::inConvoying();
    }
    updatePlayerData(UPDATE_HP, 0);
    uiManager().closeUI(Screen::TopTipsUI);  // the tip would cover the buttons to revive
    // Boss maps and union battles come first, so their panels open even if the setting to revive
    // at home is on. That setting and the listed maps suppress only the general panel.
    MapType map = MapTypeUtil::typeByRecord();
    if (map == MAP_TYPE_BOSS || map == MAP_TYPE_CROSS_BOSS) {
        uiManager().openUI(Screen::WorldBossTipsUI, death);
    } else if (MapTypeUtil::isUnionBattle(map)) {
        uiManager().openUI(Screen::UnionDeadUI, death.killerName);
    } else if (!contains(withoutDeathPanel, map) && !kept<SettingsInfo>().getSettingsInfo(SETTINGS_ID_HOOK_HOME)) {
        uiManager().openUI(Screen::BattleDeadUI, death.killerName, death.deathType, death.fightDiff, death.extra);
    }
    eventBus().dispatch(Event::PlayerDead{});
}

// A player who revives elsewhere loses his target: otherwise auto-fight would lead him back to where he died.
static void dropDistantTarget(Vec2 revivesAt) {
    constexpr float nearby = 100;
    // If the position is unknown, the distance becomes 0 and the target is kept.
    Vec2 placeOfDeath = sceneProxy().getPlayerPosition().value_or(revivesAt);
    if (Math::distance(placeOfDeath, revivesAt) > nearby) sceneProxy().resetPlayerTargetId();
}

static void onSCPlayerRelive(const SC_PLAYER_RELIVE& relive) {
    master().state().diedAt = 0;
    // Must come before playerRelive(), which is given the new place: the distance is measured from
    // where the player still lies.
    dropDistantTarget({float(relive.x), float(relive.y)});
    updatePlayerData(UPDATE_HP, relive.hp);
    sceneProxy().playerRelive(actorId(master().attributes().playerId), {float(relive.x), float(relive.y)}, relive.hp);
    // The map decided at death which of the three was opened, so each is tried.
    for (std::string_view panel : {Screen::BattleDeadUI.name, Screen::WorldBossTipsUI.name, Screen::UnionDeadUI.name}) {
        if (uiManager().isUIOpened(panel)) uiManager().closeUI(panel);
    }
    eventBus().dispatch(Event::HeroRelive{});
}

static void onMainPlayerDeadNotice(const Event::MainPlayerDeadNotice&) {
    // With the panel open, onSCPlayerDead() announces the death itself; a second event would be a
    // duplicate.
    if (!uiManager().isUIOpened(Screen::BattleDeadUI)) eventBus().dispatch(Event::PlayerDead{});
}

static void onPlayerDead(const Event::PlayerDead&) { ResManager::loadRelivePlaces(master().getCurMapId()); }

static const Feature death("death", [](Client& client) {
    // The last four values follow the parameters of onShow(); 7 selects the equipment entry there.
    client.uiManager.add<BattleDeadUI>(
        Screen::BattleDeadUI,
        {.foreground = Foreground::presentation, .zOrder = BattleDefine::DEATH_Z_ORDER, .canNotCloseByKeyEsc = true},
        "赤风狼王", 7, 3600, 0);
    popUps().addToFights(Screen::BattleDeadUI);
    client.on(onSCPlayerDead);
    client.on(onSCPlayerRelive);
    client.hear(onMainPlayerDeadNotice);
    client.hear(onPlayerDead);
    client.hear(onDisconnect);
    client.hear(onEnterGameEnd);
});
