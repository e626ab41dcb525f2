/*
 * Keeps the data of the world up to date from packets and events, before the view hears of the
 * packets. Most handlers pass what they get to the scene model; others feed the hero's buffs and
 * skills, the list of attackers and the model of auto-fight. Beside these it remembers which
 * screens were open when a journey began, and uses that to decide which stay open at a change of
 * map. init registers the event listeners first and the packet handlers last.
 */
#include "qkgame/control/SceneRecords.h"

#include "config/BuffRow.h"
#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/ui/Helpers.h"
#include "modules/master/BuffBook.h"
#include "modules/master/KeptOnReconnect.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/settings/Settings.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/OnHookModel.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

// One shared router, so that the handlers registered here and in ScenePackets.cpp form a single
// ordered list.
ScenePacketRouter& scenePacketRouter() { return kept<ScenePacketRouter>(); }

namespace SceneRecords {

static constexpr int swordInTheStone = 30101;  // the thing that the player gathers in the first quest
static constexpr int textBuffPickedUp = 89309;

static Vec2 pointOf(int x, int y) { return {float(x), float(y)}; }

// ---- maps

bool isKnownMap(int mapId) {
    if (!conf::scene().find(mapId)) warnOnce("no map " + std::to_string(mapId));
    return conf::scene().find(mapId);
}

// If the recorded map isn't in the config, the hero is placed at the safe point of the main city,
// so that he can enter the game anyway.
Place placeAfterLogin() {
    const PlayerData& player = master().attributes();
    if (isKnownMap(int(player.mapId))) return {int(player.mapId), {float(player.x), float(player.y)}};
    const SceneRow& city = SceneModel::getMapConfig(MapConsts::MainCityID);
    return {city.id, {city.safeposx, city.safeposy}};
}

void leaveForLogin(Place next, bool isRelogin) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    // At a first login there is no map to leave.
    if (!map) return;
    bool isAlive = master().attributes().hp > 0;  // a dead player still has to choose how to revive
    // Screens close only on a reconnect that puts a living hero on another map; back on the same
    // map they stay. This must come before leaveScene, since closeScreensOfMap reads the map that
    // is being left.
    if (isRelogin && isAlive && map->getSceneId() != next.mapId) closeScreensOfMap();
    sceneModel().leaveScene(isRelogin);
}

struct Journey : KeptOnReconnect<Journey> {
    // The screens that were open when the journey began; none: the player isn't on a journey.
    std::optional<std::vector<std::string>> openAtStart;
};

// After an interruption the same journey continues.
static void onPlayerMoveToStart(const Event::PlayerMoveToStart& start) {
    // A reference, so that emplace below changes the kept journey and not a copy.
    std::optional<std::vector<std::string>>& before = kept<Journey>().openAtStart;
    // A move by auto-fight never starts a journey. A move by a feature starts one only if none is
    // running, while an action of the user always starts a new one with a fresh list of screens.
    if (start.byAutoFight || (before && !UserAction::isCurrent())) return;
    std::vector<std::string>& names = before.emplace();
    for (Panel* screen : uiManager().frontToBack()) names.push_back(screen->getName());
}

// hasSetOut is true from the start of a move until the hero attacks or his target changes;
// noteAttention clears it for both events.
static void noteSetOut(const Event::PlayerMoveToStart&) {
    if (MainPlayerVo* player = sceneModel().getMainPlayer()) player->hasSetOut = true;
}

template <class Attention> static void noteAttention(const Attention&) {
    if (MainPlayerVo* player = sceneModel().getMainPlayer()) player->hasSetOut = false;
}

static void noteChoice(const Event::MainPlayerTargetChange& change) {
    MainPlayerVo* player = sceneModel().getMainPlayer();
    // Without a change the old choice stands, even if it wasn't the user who set the target again.
    if (!player || change.targetId == player->chosenTarget) return;
    // Holds only a target that the user picked himself. He picks A, so A is stored; auto-fight
    // switches to B, and it becomes None; when auto-fight returns to A, it stays None.
    player->chosenTarget = UserAction::isCurrent() ? change.targetId : ActorId::None;
}

// Arrival ends the journey, so the next move by a feature records the open screens anew.
static void onRoleMovePathComplete(const Event::RoleMovePathComplete&) { kept<Journey>() = {}; }

// In the tower battle all windows stay open, because the hero often changes floors.
static bool staysOpenOnTheWay(Panel& screen) {
    using namespace BattleDefine;
    if (uiManager().foregroundBy(screen) != Foreground::window) return false;
    // Both the map in the model and the one in the player's record must have this type, so a
    // change from one type to another doesn't count as staying.
    auto staysIn = [](MapType type) {
        return sceneModel().getCurMapType() == type && MapTypeUtil::typeByRecord() == type;
    };
    const auto& before = kept<Journey>().openAtStart;
    // On normal maps, windows opened during the journey stay and those from before it close. If
    // "bag" was open at the start and "shop" was opened on the way, only "shop" stays. Without a
    // journey none is spared.
    return staysIn(MAP_TYPE_BUEL_HUASHAN) ||
           (staysIn(MAP_TYPE_NORMAL) && before && !contains(*before, screen.getName()));
}

// Entering a battle closes all windows, or they would cover it. An arena duel keeps them: the player returns to the
// arena's window.
void closeScreensOfMap() {
    BattleDefine::MapType next = MapTypeUtil::typeByRecord();
    // The type must also differ from the current one, so going from one map of a battle to another
    // of the same type doesn't close the windows again.
    bool isToFight =
        !isOpenWorld(next) && next != sceneModel().getCurMapType() && next != BattleDefine::MAP_TYPE_ASYN_1V1;
    if (isToFight) uiManager().closeWindows();
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    using FullScreens = UIManager::FullScreens;
    // Without a current map, full screens stay.
    bool closesFullScreens = map && map->getSceneConfig().isclosefullscreen == 1;
    uiManager().closeUnanchoredUI(closesFullScreens ? FullScreens::close : FullScreens::stay, staysOpenOnTheWay);
}

// ---- events of the game

static void onBackLogin(const Event::BackLogin&) { sceneModel().reset(); }
static void onFrame(const Event::Frame&) { sceneModel().update(); }
static void onPlayerData(const Event::PlayerData& whole) { sceneModel().setMainPlayerData(whole.data); }

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    Ref<MainPlayerVo> player = sceneModel().getMainPlayer();
    if (!player) return;
    for (const auto& [key, value] : update.data) {
        // A value can be of several types; visit picks the matching `apply`.
        std::visit([&](const auto& plain) { player->apply(key, plain); }, value);
    }
    // Sent after the loop, so that listeners find all the new values in the record.
    if (update.changed(&PlayerData::pkMode)) eventBus().dispatch(Event::PK_MODEL_CHANGE{});
}

// Revives the player at home, if he has chosen that in the settings.
static void reviveAtHome() {
    constexpr double secondsAfterDeath = 0.5;
    struct Rising : NewAtLogin {
        Scope wait;
    };
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    // The setting is read at each call, so a change takes effect at the next death or change of
    // map.
    if (!player || !player->isDead() || !Settings::isOn(SETTINGS_ID_HOOK_HOME)) return;
    Scope& wait = kept<Rising>().wait;
    // Ends a wait that is still running, so that two calls close together send one request. A
    // death at 0.0 and a change of map at 0.3 seconds lead to a single request at 0.8.
    wait.end();
    timers().after(wait, secondsAfterDeath, [] { network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME}); });
}

static void onMainPlayerDeadNotice(const Event::MainPlayerDeadNotice&) { reviveAtHome(); }

static void onHideBSJCollectDrop(const Event::HideBSJCollectDrop&) {
    auto* sword = dynamic_cast<CollectDropVo*>(sceneModel().getMonsterByConfigId(swordInTheStone));
    // The cast gives null if there is no such thing on the map or it is of another kind; then
    // nothing is removed.
    bool isGathered = sword && sword->getHasCollectDone();  // it may have been something else
    if (isGathered) sceneModel().removeMonster(sword->getMonID());
}

// ---- who comes and goes

static void onSCMapSeeplayer(const SC_MAP_SEEPLAYER& seen) { sceneModel().addPlayer(seen.player); }
// Player ids are turned into actor ids before the lookup, while monsters already arrive with
// theirs.
static void onSCMapRemoveplayer(const SC_MAP_REMOVEPLAYER& gone) { sceneModel().removePlayer(actorId(gone.playerId)); }
static void onSCMapSeemonster(const SC_MAP_SEEMONSTER& seen) { sceneModel().addMonster(seen.monster); }
static void onSCMapRemovemonster(const SC_MAP_REMOVEMONSTER& gone) { sceneModel().removeMonster(gone.monId); }

static void onSCMapSeeplayerlist(const SC_MAP_SEEPLAYERLIST& seen) {
    for (const SeenPlayer& player : seen.list) sceneModel().addPlayer(player);
}

static void onSCMapRemoveplayerlist(const SC_MAP_REMOVEPLAYERLIST& gone) {
    for (PlayerId id : gone.list) sceneModel().removePlayer(actorId(id));
}

static void onSCMapSeemonsterlist(const SC_MAP_SEEMONSTERLIST& seen) {
    for (const SeenMonster& monster : seen.list) sceneModel().addMonster(monster);
}

static void onSCMapRemovemonsterlist(const SC_MAP_REMOVEMONSTERLIST& gone) {
    for (ActorId id : gone.list) sceneModel().removeMonster(id);
}

static void onSCMapSeestatue(const SC_MAP_SEESTATUE& seen) {
    for (const SeenStatue& statue : seen.list) sceneModel().addStatue(statue);
}

// ---- changes to those in view

static void onSCMapResetplayerpos(const SC_MAP_RESETPLAYERPOS& place) {
    // Changes only the record. The handler in ScenePackets.cpp runs next and moves the figure
    // there.
    if (MainPlayerVo* player = sceneModel().getMainPlayer())
        player->setPosition(sceneModel().getStandingPlace(pointOf(place.x, place.y)));
}

// One body for two packets, which differ in the type of their values. Changes to an actor who has
// already gone are ignored.
template <class Update> static void updateActorPropertyList(const Update& update) {
    Ref<ActorVo> actor = sceneModel().getActor(update.actorId);
    if (!actor) return;
    for (const auto& [key, value] : update.list) actor->apply(key, value);
}

static void onSCMapUpdateattrTitle(const SC_MAP_UPDATEATTR_TITLE& titles) {
    if (PlayerVo* player = sceneModel().getPlayer(actorId(titles.playerId))) player->setTitleList(titles.titleList);
}

static void onSCMapUpdateguild(const SC_MAP_UPDATEGUILD& guild) { sceneModel().updatePlayerGuildInfo(guild); }
static void onSCMapAddbuf(const SC_MAP_ADDBUF& added) { sceneModel().addBuff(added.victimId, added.buff); }
static void onSCMapUpdatebuff(const SC_MAP_UPDATEBUFF& update) {
    sceneModel().updateBuff(update.victimId, update.buff);
}
static void onSCMapRemovebuff(const SC_MAP_REMOVEBUFF& gone) { sceneModel().removeBuff(gone.victimId, gone.buffId); }

static void onSCMapMonstechangemodel(const SC_MAP_MONSTECHANGEMODEL& change) {
    // The monster keeps its id, so targets and later packets still find it.
    if (MonsterVo* monster = sceneModel().getMonster(change.monId)) monster->setConfigID(change.monTid);
}

// The packet carries the hit points that are left, not the damage, so they are set and not
// subtracted. ScenePackets.cpp calls this after showing the hit; the handlers below only note who
// attacked.
void applyHitPoints(const std::vector<SkillResult>& results) {
    for (const SkillResult& result : results) {
        ActorVo* target = sceneModel().getActor(result.targetId);
        if (target && !target->isDead()) target->setHp(result.hp);  // a late hit revives nobody
    }
}

// Runs before the hit points change, so the victims' records still show the state before the hit.
static void onSCBattleSeeskill(const SC_BATTLE_SEESKILL& hit) { Attackers::noteHits(hit.attackerId, hit.results); }
static void onSCBattleSeepetskill(const SC_BATTLE_SEEPETSKILL& hit) {
    Attackers::noteHits(hit.skill.ownerId, hit.skill.results);
}
static void onSCBattleSeefbskill(const SC_BATTLE_SEEFBSKILL& hit) {
    Attackers::noteHits(hit.skill.ownerId, hit.skill.results);
}
static void onSCBattleNeikung(const SC_BATTLE_NEIKUNG& art) { master().skills().setSkillCd(art.skillId); }

// ---- buffs of the main player

static void onSCPlayerBuffData(const SC_PLAYER_BUFF_DATA& packet) {
    // The hero's buffs are kept twice, in his own book and on his actor in the scene. All four
    // handlers must change both, or the two would drift apart.
    master().buffs().initBuffList(packet.list);
    sceneModel().initMainPlayerBuff(packet.list);
}

static void onSCPlayerUpdateBuff(const SC_PLAYER_UPDATE_BUFF& packet) {
    master().buffs().updateBuff(packet.buff);
    sceneModel().updateMainPlayerBuff(packet.buff);
}

static void onSCPlayerAddBuff(const SC_PLAYER_ADD_BUFF& packet) {
    master().buffs().addBuff(packet.buff);
    sceneModel().addMainPlayerBuff(packet.buff);
}

static void onSCPlayerRemoveBuff(const SC_PLAYER_REMOVE_BUFF& packet) {
    // The book tells buffs apart by attacker as well, the scene by id alone.
    master().buffs().removeBuff(packet.buffId, packet.attackerId);
    sceneModel().removeMainPlayerBuff(packet.buffId);
}

// ---- where auto-fight looks for monsters

static void onSCMapAddMonsterpoint(const SC_MAP_ADD_MONSTERPOINT& points) {
    for (const SeenMonsterPoint& point : points.list) {
        // `hangId` is the key by which SC_MAP_RM_MONSTERPOINT later removes the point.
        onHookModel().pushMonsterPoint(point.hangId, {point.monTid, pointOf(point.posX, point.posY)});
    }
}

static void onSCMapRmMonsterpoint(const SC_MAP_RM_MONSTERPOINT& point) {
    onHookModel().removeMonsterPoint(point.hangId);
}

static void onEnterGameEnd(const Event::EnterGameEnd&) {
    // Nothing from the last session may remain, such as monster points or a danger zone. The new
    // model knows no skills yet, so the list is filled right after.
    onHookModel() = {};
    onHookModel().updateSkillList();
}

static void onMapChange(const Event::MapChange&) {
    onHookModel().initMonsterPoint();
    reviveAtHome();  // after a lost connection the player may still be dead
}
static void onSettingChange(const Event::OnHookSettingChange&) { onHookModel().settingUpdate(); }
static void onRoleSkillInit(const Event::RoleSkillInit&) { onHookModel().updateSkillList(); }
static void onRoleSkillUpdate(const Event::RoleSkillUpdate&) { onHookModel().updateSkillList(); }

// The area that a boss is about to hit: auto-fight doesn't lead the hero back into it.
static void onSCBattleTrapSkill(const SC_BATTLE_TRAP_SKILL& trap) {
    const SkillRow* row = conf::skill().find(trap.skillId);
    // An unknown skill leaves the last zone in place.
    if (!row) return;
    // There is one zone at a time, so a new one replaces the last. The current time is stored with
    // it.
    onHookModel().dangerZone = DangerZone::of(*row, pointOf(trap.x, trap.y), timers().now());
}

// ---- buffs on the ground

static void onSCBattleBuffList(const SC_BATTLE_BUFF_LIST& buffs) {
    for (const SeenCollectBuff& buff : buffs.list) sceneModel().addCollectBuff(buff);
}

static void onSCActivityBattleBuff(const SC_ACTIVITY_BATTLE_BUFF& picked) {
    if (picked.result != Refused::no) return;
    // Removed by id and place, since the same buff may lie at several points. This happens even if
    // the config has no row for it; then only the message is missing.
    sceneModel().removeCollectBuff(picked.buffId, pointOf(picked.x, picked.y));
    // The row has the time in milliseconds and the text wants seconds: 15000 becomes 15.
    if (const BuffRow* buff = conf::buff_data().find(picked.buffId))
        say(textBuffPickedUp, buff->des, buff->time / 1000);
}

// Must run before SceneController::routePackets, because the router calls handlers in the order of
// registration and the view relies on records that are already updated.
static void routePackets() {
    ScenePacketRouter& router = scenePacketRouter();
    router.route(onSCMapSeeplayer);
    router.route(onSCMapSeeplayerlist);
    router.route(onSCMapRemoveplayer);
    router.route(onSCMapRemoveplayerlist);
    router.route(onSCMapSeemonster);
    router.route(onSCMapSeemonsterlist);
    router.route(onSCMapRemovemonster);
    router.route(onSCMapRemovemonsterlist);
    router.route(onSCMapSeestatue);

    router.route(onSCMapResetplayerpos);
    router.route(updateActorPropertyList<SC_MAP_UPDATEATTR>);
    router.route(updateActorPropertyList<SC_MAP_UPDATEATTR_STRING>);
    router.route(onSCMapUpdateattrTitle);
    router.route(onSCMapUpdateguild);
    router.route(onSCMapAddbuf);
    router.route(onSCMapUpdatebuff);
    router.route(onSCMapRemovebuff);
    router.route(onSCMapMonstechangemodel);
    router.route(onSCBattleSeeskill);
    router.route(onSCBattleSeepetskill);
    router.route(onSCBattleSeefbskill);
    router.route(onSCBattleNeikung);

    router.route(onSCMapAddMonsterpoint);
    router.route(onSCMapRmMonsterpoint);
    router.route(onSCBattleTrapSkill);
    router.route(onSCBattleBuffList);
    router.route(onSCActivityBattleBuff);
}

void init(Client& client) {
    client.hear(onBackLogin);
    client.hear(onFrame);
    client.hear(onPlayerData);
    client.hear(onPlayerDataUpdate);
    client.hear(onMainPlayerDeadNotice);
    client.hear(onHideBSJCollectDrop);
    client.hear(onEnterGameEnd);
    client.hear(onPlayerMoveToStart);
    // Hears the same event as onPlayerMoveToStart; the two write to different places, so their
    // order doesn't matter.
    client.hear(noteSetOut);
    client.hear(noteAttention<Event::MainPlayerAttack>);
    client.hear(noteAttention<Event::MainPlayerTargetChange>);
    // The second listener for a change of target: noteAttention clears hasSetOut, and this one
    // stores the choice.
    client.hear(noteChoice);
    client.hear(onRoleMovePathComplete);
    client.hear(onMapChange);
    client.hear(onSettingChange);
    client.hear(onRoleSkillInit);
    client.hear(onRoleSkillUpdate);
    // The hero's own buff packets go straight to the client and not through the router, as they
    // have no second handler in ScenePackets.cpp.
    client.on(onSCPlayerBuffData);
    client.on(onSCPlayerUpdateBuff);
    client.on(onSCPlayerAddBuff);
    client.on(onSCPlayerRemoveBuff);
    routePackets();
}

}
