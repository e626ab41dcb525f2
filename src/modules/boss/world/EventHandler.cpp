/*
 * Connects the server's messages about world and elite bosses to the kept WorldBossInfo and to the
 * windows on screen. Handlers store what later readers need, then update a window if it is open,
 * or dispatch events so that lists and red dots read the state again. Map changes open and close
 * the damage ranking, and much of the code takes an open ranking as the sign that the player is at
 * a world or elite boss. The Feature at the end registers the handlers, screens and activities.
 */
#include "config/MonsterRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/WorldBossInfo.h"
#include "modules/boss/world/ui/BossFightPanel.h"
#include "modules/boss/world/ui/BossPopups.h"
#include "modules/dup/DupEvents.h"
#include "modules/master/BuffBook.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/ui/PlayerSigns.h"
#include "modules/playHall/PlayHall.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/ScreenDefine.h"

static WorldBossInfo& worldBosses() { return kept<WorldBossInfo>(); }
// Null while the ranking isn't open, so callers must check it.
static WorldBossDamageRankUI* damageRank() { return uiManager().opened<WorldBossDamageRankUI>(); }

int WorldBoss::getBossNum() { return worldBosses().boxesToday; }
int WorldBoss::getBoxesPerDay() { return conf::systemParam(paramEliteBoxesPerDay); }
// Elite bosses don't count here. It is also true while the boss function is closed to the player,
// or while the living world bosses are above his level.
bool WorldBoss::isAllBossKilled() { return !worldBosses().checkHaveBossToOperate(); }

void WorldBoss::askAwardPool() {
    // A pool window that is open but hidden doesn't count as shown, so the request still goes out.
    Panel* pool = uiManager().getOpenedUI(Screen::WorldBossAwardPoolUI);
    if (!pool || !pool->isVisible()) network().sendMsg(CS_REDENVELOPE_TIPS{});
}

// ---- which bosses are alive

static void tellBossStates() {
    // Must come after the change to worldBosses(), since the events carry no data and listeners
    // have to read the state themselves.
    eventBus().dispatch(Event::WorldBossStateRefres{});
    eventBus().dispatch(Event::WorldBossUIRefresh{});
}

static void onSCUpdateBossState(const SC_UPDATE_BOSS_STATE& update) {
    worldBosses().updateBossState(update.state);
    tellBossStates();
}

static void onLevelChange(const Event::PlayerDataUpdate& update) {
    // The level decides which living bosses the player can fight, so the dots and the list can
    // change without any message about a boss.
    if (update.changed(&PlayerData::level)) tellBossStates();
}

static void onSCEliteBoxNum(const SC_ELITE_BOX_NUM& count) {
    worldBosses().boxesToday = count.boxNum;
    tellBossStates();
}

// Announces a boss that the player has ticked in the list, unless he is on its map or has had all boxes of today.
static void announceIfFollowed(int bossId) {
    const BossRow* row = conf::worldboss().find(bossId);
    // Ids without a row in this table are passed over.
    if (!row || row->map_id == master().getCurMapId()) return;
    if (WorldBoss::getBossNum() >= WorldBoss::getBoxesPerDay()) return;
    if (contains(WorldBossInfo::getBossFollow(), row->id)) {
        uiManager().openUI(Screen::ActivityBossOpenUI, row->id);
    }
}

static void onSCEliteBossRefresh(const SC_ELITE_BOSS_REFRESH& back) { announceIfFollowed(back.bossTId); }

// A boss may have come back while the connection was lost.
static void onSCWorldBossPanel(const SC_WORLD_BOSS_PANEL& panel) {
    std::vector<int> back;
    for (const WorldBossState& boss : panel.bossState) {
        // Compared before synBossState, which clears the old states. A boss not heard of yet
        // counts as away, not dead, so the first panel after login announces nothing.
        bool wasDead = worldBosses().getBossState(boss.bossTId).killed == WORLD_BOSS_STATE_DEAD;
        if (wasDead && boss.killed == WORLD_BOSS_STATE_ALIVE) back.push_back(boss.bossTId);
    }
    worldBosses().synBossState(panel);
    tellBossStates();
    // Announced last, when the new states are already in place for whatever the window reads.
    for (int bossId : back) announceIfFollowed(bossId);
}

// ---- changes of map

static const BossRow* worldBossOfMap(int mapId) {
    const BossRow* row = conf::bossOfMap(mapId);
    // Cross-server bosses are left out, so their maps neither open this ranking nor change
    // bossType.
    return row && row->type != BossType::CROSS ? row : nullptr;
}

static void onBossMapChange(const Event::MapChange& change) {
    // Kept after the player leaves the map; only entering another world or elite boss's map
    // replaces it.
    if (const BossRow* row = worldBossOfMap(change.mapId)) worldBosses().bossType = row->type;
    // With isReturn the ranking stays open, and showDamageRank then finds it and does nothing. On
    // other changes it closes here, so that the next boss map can open it for its own boss.
    if (!damageRank() || change.isReturn) return;
    uiManager().closeSilently(Screen::WorldBossDamageRankUI);
    eventBus().dispatch(Event::DupExit{});
}

// For a guest who enters without a login, the main screen is ready later than the map.
template <class Arrival> static void showDamageRank(const Arrival&) {
    const BossRow* row = worldBossOfMap(master().getCurMapId());
    // Two events lead here, and whichever comes second finds the ranking open and stops.
    if (!row || damageRank()) return;
    uiManager().closeUI(Screen::BossHallUI);
    uiManager().closeUI(Screen::PlayHallUI);
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
    uiManager().openUI(Screen::WorldBossDamageRankUI, row->id);
}

// ---- the fight

static void onSCWorldBossHurtRank(const SC_WORLD_BOSS_HURT_RANK& ranking) {
    if (damageRank()) damageRank()->setRankList(ranking.list, ranking.remainHP);
    // Stored even when no ranking is open, as the award pool window takes its names from here
    // later.
    worldBosses().leader = BossLeader::of(ranking.list);
}

static void onSCWorldBossMyHurt(const SC_WORLD_BOSS_MY_HURT& own) {
    if (damageRank()) damageRank()->setMyDamage(own.hurt);
}

static void onSCWorldBossBuff(const SC_WORLD_BOSS_BUFF& shield) {
    // The server sends the shield for cross-server bosses too, so without a damage ranking another
    // open fight panel gets it.
    BossFightPanel* panel = damageRank() ? damageRank() : uiManager().opened<BossFightPanel>();
    if (panel) panel->setBossShield(shield);
}

static void onSCBossLairCloses(const SC_BOSS_LAIR_CLOSES& closing) {
    // A closing time of 0 means that the map stays open, for example after the boss has come back.
    if (auto* panel = uiManager().opened<BossFightPanel>()) panel->setClosing(closing.closesAt);
}

static void onSCEliteBossInfo(const SC_ELITE_BOSS_INFO& info) {
    if (damageRank()) damageRank()->setEliteBossData(info);
}

static void onSCPlayerDeadTime(const SC_PLAYER_DEAD_TIME& wait) { AddRevieBuff(reliveWaitBuff, wait.seconds); }

// ---- dice and red packets

static void onSCBeginDice(const SC_BEGIN_DICE& dice) {
    // Cleared before the window opens, or the last round's winner would still count as the best
    // throw.
    worldBosses().bestThrow = {};
    // The seconds are those left, not the full round: a player who arrives 9 seconds into a round
    // of 15 gets 6, counted from now.
    uiManager().openUI(Screen::WorldBossDiceUI, dice.awardId, dice.seconds, gameClock().getServerTime().seconds);
}

static void onSCBestDice(const SC_BEST_DICE& best) {
    // Stored first, because showBestThrow gets no argument, and a window opened later needs the
    // value too.
    worldBosses().bestThrow = best;
    if (auto* dice = uiManager().opened<WorldBossDiceUI>()) dice->showBestThrow();
}

static void onSCShakeDice(const SC_SHAKE_DICE& own) {
    if (auto* dice = uiManager().opened<WorldBossDiceUI>()) dice->updateDice(own.point, own.isBest);
}

static void onSCRedenvelopeTips(const SC_REDENVELOPE_TIPS& tips) {
    // The answer may arrive after the player has left the bosses; then it is dropped.
    if (!damageRank() && !CrossServerBossInterface::isAtTheBosses()) return;
    const BossLeader& leader = damageRank() ? worldBosses().leader : CrossServerBossInterface::getLeader();
    uiManager().openUI(Screen::WorldBossAwardPoolUI, tips.pool, leader.TopGuild, leader.TopPlayer);
}

static void addBossScreens(UIManager& screens) {
    screens.add<WorldBossDamageRankUI>(Screen::WorldBossDamageRankUI, BossFightPanel::entry, 1620701);
    screens.add<ActivityBossOpenUI>(Screen::ActivityBossOpenUI,
                                    {.layout = "playhall/ActivityOpenUISkin", .isCard = true, .isPlayAudio = false},
                                    1620711);
    popUps().add(Screen::ActivityBossOpenUI, Turn::card);
    screens.add<WorldBossDiceUI>(Screen::WorldBossDiceUI,
                                 {.foreground = Foreground::world, .canNotCloseByKeyEsc = true}, 1620731, 15, 0);
    // As a pop-up, this window delays the one of a red packet (WorldBossREUI).
    popUps().add(Screen::WorldBossDiceUI, {.turn = Turn::award, .max = Foreground::window, .inFights = true});
    popUps().addToFights(Screen::WorldBossDamageRankUI, Screen::WorldBossTipsUI);
    screens.add<WorldBossAwardPoolUI>(Screen::WorldBossAwardPoolUI, {}, 600, "流云山庄", "唐小棠");
    screens.add<WorldBossTipsUI>(
        Screen::WorldBossTipsUI,
        {.foreground = Foreground::presentation, .zOrder = BattleDefine::DEATH_Z_ORDER, .canNotCloseByKeyEsc = true},
        {.killerName = "撼岳石魔"});
}

static const Feature worldBoss("worldBoss", [](Client& client) {
    client.on(onSCWorldBossPanel);
    client.on(onSCUpdateBossState);
    client.on(onSCEliteBoxNum);
    client.on(onSCEliteBossRefresh);
    client.on(onSCWorldBossHurtRank);
    client.on(onSCWorldBossMyHurt);
    client.on(onSCWorldBossBuff);
    client.on(onSCBossLairCloses);
    client.on(onSCEliteBossInfo);
    client.on(onSCPlayerDeadTime);
    client.on(onSCBeginDice);
    client.on(onSCBestDice);
    client.on(onSCShakeDice);
    client.on(onSCRedenvelopeTips);
    // Nothing here uses this message, so it is declared as ignored instead of getting a handler.
    client.network.ignore("SC_WORLD_BOSS_JOIN_AWARD");
    client.hear(onLevelChange);
    client.hear(onBossMapChange);
    client.hear(showDamageRank<Event::MapChangeEnd>);
    client.hear(showDamageRank<Event::BATTLEUI_LOADJ_COMP>);
    addBossScreens(client.uiManager);
    // Reads bossType at each call, so the answer follows the map changes without being set again.
    worldNeeds().isEliteBoss = [] { return worldBosses().bossType == BossType::ELITE; };
    // The three activities share one entry: all lead to the boss hall, and may be advertised only
    // while the player has a world boss to fight.
    activities().add({ACTIVITY_ID::WORLD_BOSS1, ACTIVITY_ID::WORLD_BOSS2, ACTIVITY_ID::WORLD_BOSS3}, {.go = [] {
        BossHallInterface::openBossHallUI(PLAYHALL_BOSS);
    }, .mayAdvertise = [] { return worldBosses().checkHaveBossToOperate(); }});
});
