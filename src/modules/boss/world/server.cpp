// Which bosses are alive, and how players reach them. The fight is in lair_server.cpp.

#include "config/ActivityRow.h"
#include "config/SystemParamRow.h"
#include "core/utils/TimeWindows.h"
#include "modules/boss/world/BossServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "platform/base/Change.h"
#include "qkgame/define/BattleDefine.h"
#include "server/Activities.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Exits.h"

namespace server {

// A record counts as a death while the current time is below until, so 0 means the boss isn't
// dead. The killer's name stays after the boss is back.
struct BossDeath {
    int boss = 0;
    std::int64_t until = 0;
    std::string killer = {};
    RECORD(boss, until, killer)
};

struct BossDeaths {
    std::vector<BossDeath> list;
    RECORD(list)

    BossDeath& of(int boss) {
        // A boss without a record gets one here, even when the caller only reads. Adding it can
        // move the vector's storage, so don't keep the returned reference across a call for
        // another boss.
        auto* found = findIn(list, boss, &BossDeath::boss);
        return found ? *found : list.emplace_back(BossDeath{boss});
    }
};

// ---- which bosses are alive

static std::vector<int> activitiesOf(BossType type) {
    using namespace ACTIVITY_ID;
    if (type == BossType::WORLD) return {WORLD_BOSS1, WORLD_BOSS2, WORLD_BOSS3};
    if (type == BossType::CROSS) return {CROSS_SERVER_BOSS_1, CROSS_SERVER_BOSS_2, CROSS_SERVER_BOSS_3};
    // Elite bosses end up here: they keep no hours, so runningBossActivity gives 0 for them.
    return {};
}

int runningBossActivity(Game& game, BossType type) {
    for (int activity : activitiesOf(type)) {
        if (isActivityTime(game, activity)) return activity;
    }
    return 0;
}

WorldBossState stateOfBoss(Game& game, const BossRow& row) {
    const BossDeath& death = game.world<BossDeaths>().of(row.id);
    bool isItsTime = row.type == BossType::ELITE || runningBossActivity(game, row.type);
    WorldBossLife life = isItsTime ? WORLD_BOSS_STATE_ALIVE : WORLD_BOSS_STATE_AWAY;
    // A death outranks the hours. With until at 1600, the boss is dead at 1599 even if its
    // activity is open, and from 1600 on it is alive or away again.
    if (game.now() < death.until) life = WORLD_BOSS_STATE_DEAD;
    return {row.id, life, death.until, death.killer};
}

struct BossFights {
    std::map<int, BossFight> byBoss;
    std::map<int, std::int64_t> until;  // the end of the boss's activity; 0: none is open
    RECORD(byBoss, until)
};

BossFight& fightOf(Game& game, const BossRow& row) {
    BossFights& fights = game.world<BossFights>();
    BossFight& fight = fights.byBoss[row.id];
    // The end of the activity tells one opening from the next. If it differs from the stored one,
    // the fight belongs to an earlier opening and is emptied; calls within the same opening keep
    // it.
    if (changeTo(fights.until[row.id], activityEnd(game, runningBossActivity(game, row.type)))) fight = {};
    return fight;
}

void noteBossDeath(Game& game, const BossRow& row, const std::string& killer) {
    bool isElite = row.type == BossType::ELITE;
    // An elite boss killed at 1000 with a respawn of 600 is dead until 1600. The others stay dead
    // until their current activity ends.
    std::int64_t until = isElite ? game.now() + row.respawn : activityEnd(game, runningBossActivity(game, row.type));
    game.world<BossDeaths>().of(row.id) = {row.id, until, killer};
}

// ---- what clients are told

template <class Panel> static Panel panelWithHours(Game& game, BossType type) {
    int second = int(game.secondOfDay());
    // Second 45296 of the day is sent as 12, 34, 56. The braces fill by position, so both panel
    // types must begin with hour, minute and second, followed by the two lists.
    Panel panel{second / 3600, second / 60 % 60, second % 60, {}, {}};
    for (int activity : activitiesOf(type)) {
        for (TimeWindow window : parseWindows(conf::activity_all().at(activity).open_week)) {
            // Windows count in minutes of the day: 1230 becomes 20:30. Just the start is sent.
            panel.refreshTimeList.push_back({window.from / 60, window.from % 60});
        }
    }
    return panel;
}

static void tellWorldBosses(Player& player) {
    auto panel = panelWithHours<SC_WORLD_BOSS_PANEL>(player.game, BossType::WORLD);
    for (const BossRow& row : conf::worldboss().rows()) panel.bossState.push_back(stateOfBoss(player.game, row));
    player.send(panel);
}

static void tellCrossBosses(Player& player) {
    // A new value in WorldBossLife needs an entry at the same position here, or the lookup below
    // reads past the end.
    constexpr CrossBossLife lives[] = {BOSS_STATE_REFRESH, BOSS_STATE_DEAD,
                                       BOSS_STATE_NOT_REFRESH};  // indexed by WorldBossLife
    auto panel = panelWithHours<SC_CROSS_BOSS_PANEL>(player.game, BossType::CROSS);
    for (const BossRow& row : conf::kuafu_boss_config().rows()) {
        WorldBossState state = stateOfBoss(player.game, row);
        panel.bossState.push_back({row.id, lives[state.killed], state.refTime, state.killer});
    }
    player.send(panel);
}

static void onCSCrossBossPanel(Player& player, const CS_CROSS_BOSS_PANEL&) { tellCrossBosses(player); }

// What was last announced, by boss id. World and cross bosses share this map, so their ids must
// differ.
struct SentBossStates {
    std::map<int, WorldBossState> states;
};

static void tellChange(Player& player, const BossRow& row, const WorldBossState& state) {
    if (row.type == BossType::CROSS) return tellCrossBosses(player);
    player.send(SC_UPDATE_BOSS_STATE{state});
    if (row.type == BossType::ELITE && state.killed == WORLD_BOSS_STATE_ALIVE)
        player.send(SC_ELITE_BOSS_REFRESH{row.id});
}

// Bosses rise and activities open merely because time passes, so this has to compare states again
// and again. With nobody online the stored states are left alone, and a change is found once
// somebody is back.
static void tellBossChanges(Game& game) {
    if (game.online().empty()) return;
    SentBossStates& sent = game.unsaved<SentBossStates>();
    for (const Table<BossRow>* table : {&conf::worldboss(), &conf::kuafu_boss_config()}) {
        for (const BossRow& row : table->rows()) {
            WorldBossState state = stateOfBoss(game, row);
            // A boss seen for the first time is stored with its current state, which then equals
            // itself, so nothing is sent.
            WorldBossState& before = sent.states.try_emplace(row.id, state).first->second;
            if (before == state) continue;
            before = state;
            for (Player* player : game.online()) tellChange(*player, row, state);
        }
    }
}

// ---- the boxes of elite bosses

static Attempts eliteBoxes() {
    return {.function = PLAYHALL_ELITE_BOSS, .free = conf::systemParam(paramEliteBoxesPerDay)};
}

static void tellEliteBoxes(Player& player) {
    player.send(SC_ELITE_BOX_NUM{eliteBoxes().used(player), eliteBoxes().bought(player)});
}

bool giveEliteBox(Player& player, const BossRow& row) {
    // The attempt is used up before anything is granted. With none left, the caller gets false and
    // the player no award.
    if (!eliteBoxes().use(player)) return false;
    grant(player, awardsOf(player.game, row.award), BagSource::WORLD_BOSS);
    tellEliteBoxes(player);
    return true;
}

// ---- entering

static void enterUnlessGone(Player& player, const BossRow& row) {
    // Only world bosses turn players away while dead or off hours. For elite and cross bosses this
    // check lets players through in any state.
    bool isGone = row.type == BossType::WORLD && stateOfBoss(player.game, row).killed != WORLD_BOSS_STATE_ALIVE;
    if (isGone) return player.sayError(textNotThere);
    enterLair(player, row);
}

static void onCSWorldBossEnter(Player& player, const CS_WORLD_BOSS_ENTER& request) {
    if (const BossRow* row = conf::worldboss().find(request.bossTId)) enterUnlessGone(player, *row);
}

static void enterBossMap(Player& player, const SceneExit& exit) {
    if (const BossRow* row = conf::bossOfMap(exit.sid)) enterUnlessGone(player, *row);
}

// Command "boss ID"
static void reviveBoss(Player& player, const CommandArgs& words) {
    // With until at 0, the boss is alive again if its hours allow it, else away. tellBossChanges
    // then passes the news on.
    player.game.world<BossDeaths>().of(words.whole()).until = 0;
}

static const Feature worldBoss("worldBoss", [](Game& game) {
    game.onEnter(tellWorldBosses);
    game.onEnter(tellEliteBoxes);
    game.onNewDay(tellEliteBoxes);
    game.onClock(1, tellBossChanges);
    game.on(onCSWorldBossEnter);
    game.on(onCSCrossBossPanel);
    onExitInto(game, BattleDefine::MAP_TYPE_CROSS_BOSS, enterBossMap);
    onExitInto(game, BattleDefine::MAP_TYPE_BOSS, enterBossMap);
    game.addCommand("boss", reviveBoss);
    addLairs(game);
});

}
