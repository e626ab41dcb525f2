// Handles packets of maps and battles, after SceneRecords.h has updated the actors' records.

#include "core/ui/SayCode.h"
#include "modules/master/Master.h"
#include "qkgame/control/MapChange.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/monsters/MonsterSo.h"

namespace SceneController {

using SceneRecords::applyHitPoints;

static constexpr int textCannotLeave = 100063;

static Vec2 pointOf(int x, int y) { return {float(x), float(y)}; }

// ---- from map to map

static void onSCMapLeave(const SC_MAP_LEAVE& leave) { MapChange::changeTo(leave.mapId, pointOf(leave.x, leave.y)); }
static void onSCMapLeaveerror(const SC_MAP_LEAVEERROR& error) { refuse(textCannotLeave, error.code); }

static void onSCMapFlymap(const SC_MAP_FLYMAP& answer) {
    // These two results need no action here. With any other, the flight is off: the pending map
    // change is reset and the route cleared, or the hero would still be treated as leaving.
    if (answer.result == 0 || answer.result == 1) return;
    sceneModel().resetNeedChangeMapFly();
    if (sceneView()) sceneView()->mapMover().clearMove();
    sayCode(answer.result);
}

// ---- moves and speech

// A handler for packets that only the view needs.
template <class Packet, void (SceneView::*show)(const Packet&)> static void toView(const Packet& packet) {
    // Without a view the packet is dropped; handlers in SceneRecords.cpp still get theirs.
    if (sceneView()) (sceneView()->*show)(packet);
}

// The player's record has the new position already. His movement must stop, or it would pull him back. Then the client
// sends the new position, because older ones may still reach the server.
static void onSCMapResetplayerpos(const SC_MAP_RESETPLAYERPOS&) {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return;
    player->updatePos();
    // In these states he isn't walking, so moving the figure is enough. Forcing him to idle would
    // break off a flight to another map, or make a dead or dizzy hero stand as if nothing were
    // wrong.
    bool staysAsHeIs =
        player->isIdleState() || player->isDizzyState() || player->isDiedState() || player->isChangeMapFlyState();
    if (staysAsHeIs) return;
    player->doForceIdle();
    player->forceSyncMove();
}

static void onSCMapFlytarget(const SC_MAP_FLYTARGET& flight) {
    if (sceneView()) sceneView()->playerFly(actorId(flight.playerId), pointOf(flight.x, flight.y));
}

static void onSCMapMonstersay(const SC_MAP_MONSTERSAY& speech) {
    if (!conf::language().find(speech.textId))
        return warnOnce("no text " + std::to_string(speech.textId) + " for a monster");
    // The id may belong to a player or to something to gather, or to nobody in view. The cast
    // gives null in all these cases, and nothing is said.
    if (auto* monster = dynamic_cast<MonsterSo*>(getActorSo(speech.monId))) monster->say(speech.textId);
}

static void onSCMapPlayerRelive(const SC_MAP_PLAYER_RELIVE& relive) {
    playerRelive(actorId(relive.playerId), pointOf(relive.x, relive.y), relive.hp);
}

// ---- hits: first they are shown, then the damage counts, which may kill the target

static void onSCBattleSeeskill(const SC_BATTLE_SEESKILL& skill) {
    // Without a view this also skips the hit points. The attackers are noted all the same, by a
    // separate handler in SceneRecords.cpp.
    if (!sceneView()) return;
    sceneView()->onServerBattleSeeskill(skill);
    FlyTextUtil::createPlayerFlyText(skill.attackerId, pointOf(skill.x, skill.y), skill.results);
    applyHitPoints(skill.results);
    // Other players' skills come in the same packet, so the attacker is compared with the hero's
    // own id.
    if (skill.attackerId == actorId(master().attributes().playerId)) onMainPlayerSkillSeen(skill.skillId);
}

static void onSCBattleSeefbskill(const SC_BATTLE_SEEFBSKILL& packet) {
    if (!sceneView()) return;
    // The results lie one level deeper than in SC_BATTLE_SEESKILL, and the id is that of the
    // companion's owner.
    const CompanionSkill& skill = packet.skill;
    sceneView()->onServerBattleSeeExtKungSkill(packet);
    FlyTextUtil::createFabaoFlyText(skill.ownerId, pointOf(skill.x, skill.y), skill.results);
    applyHitPoints(skill.results);
}

static void onSCBattleSeepetskill(const SC_BATTLE_SEEPETSKILL& packet) {
    if (!sceneView()) return;
    const CompanionSkill& skill = packet.skill;
    sceneView()->onServerBattleSeePetSkill(packet);
    FlyTextUtil::createPetFlyText(skill.ownerId, pointOf(skill.x, skill.y), skill.results);
    applyHitPoints(skill.results);
}

// Shows the numbers only. Hit points aren't changed here, unlike in the skill handlers above.
static void onSCBattleSeehurt(const SC_BATTLE_SEEHURT& hurt) {
    if (sceneView()) FlyTextUtil::createNotSkillFlyText(hurt.victimId, hurt.hurtList);
}

// SceneRecords::init must have registered its handlers before this runs. Both route
// SC_MAP_RESETPLAYERPOS, for example: the record takes the new position first, and then updatePos
// moves the figure to it. In the other order the figure would be placed by the old record.
void routePackets() {
    ScenePacketRouter& router = scenePacketRouter();
    router.route(onSCMapLeave);
    router.route(onSCMapLeaveerror);
    router.route(onSCMapFlymap);

    // These packets need no step of their own, so toView makes a handler for each from the packet
    // type and the view's method.
    router.route(toView<SC_MAP_PLAYERMOVE, &SceneView::onServerPlayermove>);
    router.route(toView<SC_MAP_MONSTERMOVE, &SceneView::onServerMonstermove>);
    router.route(toView<SC_MAP_MONSTERMOVELIST, &SceneView::onServerMonstermovelist>);
    router.route(onSCMapResetplayerpos);
    router.route(onSCMapFlytarget);
    router.route(onSCMapMonstersay);
    router.route(onSCMapPlayerRelive);

    router.route(onSCBattleSeeskill);
    router.route(onSCBattleSeefbskill);
    router.route(onSCBattleSeepetskill);
    router.route(onSCBattleSeehurt);
    router.route(toView<SC_BATTLE_SING, &SceneView::onServerBattleSing>);
    router.route(toView<SC_BATTLE_SKILLRESULT, &SceneView::onServerBattleSkillresult>);
    router.route(toView<SC_BATTLE_TRAP_SKILL, &SceneView::onServerBattleTrapSkill>);
}

}
