// What each packet of the maps and of the battles does to the world.

#include "config/BuffRow.h"
#include "core/Client.h"
#include "core/ui/SayCode.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "qkgame/control/MapChange.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"

ScenePacketRouter& scenePacketRouter() {
    return kept().get<ScenePacketRouter>(typeNumber<ScenePacketRouter>(), [] { return ScenePacketRouter(); });
}

namespace SceneController {

static constexpr int textCannotLeave = 100063, textBuffPickedUp = 89309;

static Vec2 pointOf(int x, int y) { return {float(x), float(y)}; }

// ---- from map to map

static void onSCMapLeave(const SC_MAP_LEAVE& leave) { MapChange::changeTo(leave.mapId, pointOf(leave.x, leave.y)); }
static void onSCMapLeaveerror(const SC_MAP_LEAVEERROR& error) { say(textCannotLeave, error.code); }

static void onSCMapFlymap(const SC_MAP_FLYMAP& answer) {
    if (answer.result == 0 || answer.result == 1) return;
    sceneModel().resetNeedChangeMapFly();
    if (sceneView()) sceneView()->mapMover().clearMove();
    sayCode(answer.result);
}

// ---- who comes and goes

static void onSCMapSeeplayer(const SC_MAP_SEEPLAYER& seen) { sceneModel().addPlayer(seen.player); }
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

// ---- moves

// A packet that only the view has a use for.
template <class Packet, void (SceneView::*show)(const Packet&)> static void toView(const Packet& packet) {
    if (sceneView()) (sceneView()->*show)(packet);
}

static void onSCMapResetplayerpos(const SC_MAP_RESETPLAYERPOS& place) {
    if (getMainPlayerVo()) getMainPlayerVo()->setPosition(sceneModel().getStandingPlace(pointOf(place.x, place.y)));
    if (getMainPlayerSo()) getMainPlayerSo()->updatePos();
}

static void onSCMapFlytarget(const SC_MAP_FLYTARGET& flight) {
    if (sceneView()) sceneView()->playerFly(actorId(flight.playerId), pointOf(flight.x, flight.y));
}

// ---- changes to those in view

template <class Update> static void updateActorPropertyList(const Update& update) {
    Ref<ActorVo> actor = getActorVo(update.actorId);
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
    if (MonsterVo* monster = sceneModel().getMonster(change.monId)) monster->setConfigID(change.monTid);
}

static void onSCMapMonstersay(const SC_MAP_MONSTERSAY& speech) {
    if (!conf::language().find(speech.textId))
        return warnOnce("no text " + std::to_string(speech.textId) + " for a monster");
    if (auto* monster = dynamic_cast<MonsterSo*>(getActorSo(speech.monId))) monster->say(speech.textId);
}

static void onSCMapPlayerRelive(const SC_MAP_PLAYER_RELIVE& relive) {
    playerRelive(actorId(relive.playerId), pointOf(relive.x, relive.y), relive.hp);
}

static void onSCMapAddMonsterpoint(const SC_MAP_ADD_MONSTERPOINT& points) {
    for (const SeenMonsterPoint& point : points.list) {
        OnHookController::settings().pushMonsterPoint(point.hangId, {point.monTid, pointOf(point.posX, point.posY)});
    }
}

static void onSCMapRmMonsterpoint(const SC_MAP_RM_MONSTERPOINT& point) {
    OnHookController::settings().removeMonsterPoint(point.hangId);
}

// ---- blows: first they are shown, then they count, which may be a target's end

static void takeHitPoints(const std::vector<SkillResult>& results) {
    for (const SkillResult& result : results) {
        if (ActorVo* target = getActorVo(result.targetId)) target->setHp(result.hp);
    }
}

static void onSCBattleSeeskill(const SC_BATTLE_SEESKILL& skill) {
    if (!sceneView()) return;
    sceneView()->onServerBattleSeeskill(skill);
    FlyTextUtil::createPlayerFlyText(skill.attackerId, pointOf(skill.x, skill.y), skill.results);
    takeHitPoints(skill.results);
    if (skill.attackerId == actorId(master().attributes().playerId)) setMainPlayerSkillCd(skill.skillId);
}

static void onSCBattleSeefbskill(const SC_BATTLE_SEEFBSKILL& packet) {
    if (!sceneView()) return;
    const CompanionSkill& skill = packet.skill;
    sceneView()->onServerBattleSeeExtKungSkill(packet);
    FlyTextUtil::createFabaoFlyText(skill.ownerId, pointOf(skill.x, skill.y), skill.results);
    takeHitPoints(skill.results);
}

static void onSCBattleSeepetskill(const SC_BATTLE_SEEPETSKILL& packet) {
    if (!sceneView()) return;
    const CompanionSkill& skill = packet.skill;
    sceneView()->onServerBattleSeePetSkill(packet);
    FlyTextUtil::createPetFlyText(skill.ownerId, pointOf(skill.x, skill.y), skill.results);
    takeHitPoints(skill.results);
}

static void onSCBattleSeehurt(const SC_BATTLE_SEEHURT& hurt) {
    if (sceneView()) FlyTextUtil::createNotSkillFlyText(hurt.victimId, hurt.hurtList);
}

static void onSCBattleNeikung(const SC_BATTLE_NEIKUNG& art) { master().skills().setSkillCd(art.skillId); }

// ---- buffs on the ground

static void onSCBattleBuffList(const SC_BATTLE_BUFF_LIST& buffs) {
    for (const SeenCollectBuff& buff : buffs.list) sceneModel().addCollectBuff(buff);
}

static void onSCActivityBattleBuff(const SC_ACTIVITY_BATTLE_BUFF& picked) {
    if (picked.result != 0) return;
    sceneModel().removeCollectBuff(picked.buffId, pointOf(picked.x, picked.y));
    if (const BuffRow* buff = conf::buff_data().find(picked.buffId))
        say(textBuffPickedUp, buff->des, buff->time / 1000);
}

void routePackets() {
    ScenePacketRouter& router = scenePacketRouter();
    router.route(onSCMapLeave);
    router.route(onSCMapLeaveerror);
    router.route(onSCMapFlymap);

    router.route(onSCMapSeeplayer);
    router.route(onSCMapSeeplayerlist);
    router.route(onSCMapRemoveplayer);
    router.route(onSCMapRemoveplayerlist);
    router.route(onSCMapSeemonster);
    router.route(onSCMapSeemonsterlist);
    router.route(onSCMapRemovemonster);
    router.route(onSCMapRemovemonsterlist);
    router.route(onSCMapSeestatue);

    router.route(toView<SC_MAP_PLAYERMOVE, &SceneView::onServerPlayermove>);
    router.route(toView<SC_MAP_MONSTERMOVE, &SceneView::onServerMonstermove>);
    router.route(toView<SC_MAP_MONSTERMOVELIST, &SceneView::onServerMonstermovelist>);
    router.route(onSCMapResetplayerpos);
    router.route(onSCMapFlytarget);

    router.route(updateActorPropertyList<SC_MAP_UPDATEATTR>);
    router.route(updateActorPropertyList<SC_MAP_UPDATEATTR_STRING>);
    router.route(onSCMapUpdateattrTitle);
    router.route(onSCMapUpdateguild);
    router.route(onSCMapAddbuf);
    router.route(onSCMapUpdatebuff);
    router.route(onSCMapRemovebuff);
    router.route(onSCMapMonstechangemodel);
    router.route(onSCMapMonstersay);
    router.route(onSCMapPlayerRelive);
    router.route(onSCMapAddMonsterpoint);
    router.route(onSCMapRmMonsterpoint);

    router.route(onSCBattleSeeskill);
    router.route(onSCBattleSeefbskill);
    router.route(onSCBattleSeepetskill);
    router.route(onSCBattleSeehurt);
    router.route(onSCBattleNeikung);
    router.route(toView<SC_BATTLE_SING, &SceneView::onServerBattleSing>);
    router.route(toView<SC_BATTLE_SKILLRESULT, &SceneView::onServerBattleSkillresult>);
    router.route(toView<SC_BATTLE_TRAP_SKILL, &SceneView::onServerBattleTrapSkill>);
    router.route(onSCBattleBuffList);
    router.route(onSCActivityBattleBuff);
}

}
