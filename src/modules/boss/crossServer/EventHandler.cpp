/*
 * Connects the cross-server bosses to the client: it stores what the server sends, and opens or
 * closes the boss panels as the player changes maps. Packets update the shared CrossServerBossInfo
 * and, if it is open, the trace panel. A map change runs through three events: the first closes
 * the play hall, the second the panels that no longer fit, and the third opens those of the new
 * map. The way leads from the lobby map, with the list of bosses, to a boss's map, with the trace
 * panel.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/CrossServerBossInfo.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/crossServer/ui/CrossServerBossListUI.h"
#include "modules/boss/crossServer/ui/CrossServerBossTraceUI.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/dup/DupEvents.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr int lobbyMap = MapTypeUtil::CROSS_BOSS_TEMP_MAP_ID;  // its exits lead to the bosses

static CrossServerBossInfo& crossBosses() { return kept<CrossServerBossInfo>(); }
static CrossServerBossTraceUI* trace() { return uiManager().opened<CrossServerBossTraceUI>(); }

// An open trace panel counts as being at a boss, so this depends on the panel being closed on
// leaving.
bool CrossServerBossInterface::isAtTheBosses() { return trace() || master().getCurMapId() == lobbyMap; }
const BossLeader& CrossServerBossInterface::getLeader() { return crossBosses().leader; }

// ---- packets

static void onSCCrossBossPanel(const SC_CROSS_BOSS_PANEL& panel) {
    // The states are stored before the event goes out, so that listeners read the new ones.
    crossBosses().synBossState(panel);
    eventBus().dispatch(Event::CrossServerBossPanelRefresh{});
}

static void onSCCrossBossInfo(const SC_CROSS_BOSS_INFO& info) {
    std::vector<BossHurt> ranking = info.list;
    // Sorts a copy, as the packet is const. Both the panel and the leader are taken from the
    // sorted ranking.
    std::ranges::stable_sort(ranking, {}, &BossHurt::rank);
    if (trace()) trace()->setRankList(ranking, info.remainHP);
    // Stored even without a trace panel, because getLeader() can be asked at other times.
    crossBosses().leader = BossLeader::of(ranking);
}

static void onSCCrossBossMyHurt(const SC_CROSS_BOSS_MY_HURT& own) {
    if (trace()) trace()->setMyDamage(own.hurt);
}

// ---- changes of map

static void clearLeftEdge() {
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
}

static void onMapChangeBegin(const Event::MapChangeBegin& change) {
    if (change.mapId == lobbyMap || change.mapType == BattleDefine::MAP_TYPE_CROSS_BOSS) {
        uiManager().closeUI(Screen::PlayHallUI);
    }
}

static void onMapChange(const Event::MapChange& change) {
    using BattleDefine::MAP_TYPE_CROSS_BOSS;
    // Going from one cross-server boss map to another doesn't count as leaving.
    bool leavesBoss = change.oldMapType == MAP_TYPE_CROSS_BOSS && change.mapType != MAP_TYPE_CROSS_BOSS;
    if (change.mapId == lobbyMap || leavesBoss) {
        uiManager().closeSilently(Screen::CrossServerBossTraceUI);
        uiManager().closeUI(Screen::WorldBossREUI);
    }
    // The list belongs to the lobby map alone, so a change to any other map closes it.
    if (change.mapId == lobbyMap) clearLeftEdge();
    else uiManager().closeSilently(Screen::CrossServerBossListUI);
}

// Runs at the end of a map change and again when the main screen is ready, so it must bear being
// called twice on the same map. On a map that is neither the lobby nor a cross-server boss's, it
// does nothing.
static void showPanelOfMap() {
    const BossRow* row = conf::bossOfMap(master().getCurMapId());
    if (master().getCurMapId() == lobbyMap) {
        clearLeftEdge();
        crossBosses().isInMidMap = true;
        // The second call finds the list open and leaves it as it is.
        if (!uiManager().isUIOpened(Screen::CrossServerBossListUI)) uiManager().openUI(Screen::CrossServerBossListUI);
    } else if (row && row->type == BossType::CROSS) {
        clearLeftEdge();
        uiManager().openUI(Screen::CrossServerBossTraceUI, row->id);
    }
}

static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    showPanelOfMap();
    bool isInOpenWorld = change.sceneId != lobbyMap && MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_NORMAL);
    // The exchange runs only in the open world, so the flag outlasts the boss's map. From the
    // lobby to a boss and then home, DupExit is sent once, on the arrival home; later changes
    // between open maps send none.
    if (isInOpenWorld && std::exchange(crossBosses().isInMidMap, false)) eventBus().dispatch(Event::DupExit{});
    // Asks for the bosses' states after each map change, wherever the player is.
    network().sendMsg(CS_CROSS_BOSS_PANEL{});
}

// For a guest who enters without a login, the main screen is ready later than the map.
static void onMainScreen(const Event::BATTLEUI_LOADJ_COMP&) { showPanelOfMap(); }

static void closedEntryUpdate(const Event::ClosedEntryUpdate&) {
    // The event doesn't say here which entry has changed, so the closed state is looked up.
    if (!master().isClosedEntry(ENTRY_PLAY_BOSS)) return;
    uiManager().closeUI(Screen::WorldBossAwardPoolUI);
    // The message is meant for a player at a boss; without the trace panel he gets none.
    if (!trace()) return;
    say(LANG_FUNC_NOT_OPEN);
    trace()->onClose();
}

static const Feature crossServerBoss("crossServerBoss", [](Client& client) {
    using namespace ACTIVITY_ID;
    client.on(onSCCrossBossPanel);
    client.on(onSCCrossBossInfo);
    client.on(onSCCrossBossMyHurt);
    client.network.ignore("SC_CROSS_BOSS_ALL");
    client.hear(onMapChangeBegin);
    client.hear(onMapChange);
    client.hear(onMapChangeEnd);
    client.hear(onMainScreen);
    client.hear(closedEntryUpdate);
    client.uiManager.add<CrossServerBossListUI>(
        Screen::CrossServerBossListUI,
        {.foreground = Foreground::world, .isPlayAudio = false, .zOrder = -1, .canNotCloseByKeyEsc = true});
    // The window is set up from the entry that BossFightPanel provides.
    client.uiManager.add<CrossServerBossTraceUI>(Screen::CrossServerBossTraceUI, BossFightPanel::entry, 1610301);
    popUps().addToFights(Screen::CrossServerBossListUI, Screen::CrossServerBossTraceUI);
    // The three activities share one set of callbacks: going there opens the hall's cross-server
    // page, the notice is unwanted while the player is at the bosses already, and advertising
    // needs a living boss within his level.
    activities().add({CROSS_SERVER_BOSS_1, CROSS_SERVER_BOSS_2, CROSS_SERVER_BOSS_3},
                     {.go = [] { BossHallInterface::openBossHallUI(CROSS_BOSS); }, .wantsNotice = [] {
        return !CrossServerBossInterface::isAtTheBosses();
    }, .mayAdvertise = [] { return crossBosses().checkHaveBossToOperate(); }});
});
