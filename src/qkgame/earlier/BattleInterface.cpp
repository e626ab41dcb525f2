/*
 * Checks orders to the main player and passes them on to the code that carries them out. A talk
 * picks a goal and a range, travels through playerMoveTo() and measures the distance again on
 * arrival. playerMoveTo() reduces the journey's flags to what the place and the player's state
 * allow before PlayerManager gets it. The riding orders work out the wanted state from the present
 * one and the ground below, then send it to the server.
 */
#include "qkgame/earlier/BattleInterface.h"

#include "core/base/EventDispatcher.h"
#include "core/base/UserAction.h"
#include "core/game/MapUtil.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace earlier::BattleInterface {

static constexpr int textMapNotOpen = 70157, textNoMountInSiege = 6114;
static constexpr int textStandsInSky = 70600, textStandsInHighSky = 100087;

bool playerMoveTo(std::optional<int> mapId, Vec2 to, Journey journey) {
    if (!mainPlayer() || mainPlayer()->getIsFlyMap()) return false;
    int here = master().getCurMapId(), map = mapId.value_or(here);
    // Must come before getMapConfig(), which is asked about this map next.
    if (!SceneRecords::isKnownMap(map)) return false;
    if (master().attributes().level < SceneModel::getMapConfig(map).lowlevel) {
        refuse(textMapNotOpen);
        return false;
    }
    // On the same map there is no other map to fly to, and a flight to an unattainable point
    // becomes a walk.
    if (map == here) {
        journey.crossFly = false;
        if (!MapUtil::isPixelAttainable(map, to)) journey.needToFly = false;
    }
    // A convoy rules out both kinds of flight, whatever the caller asked for.
    if (mainPlayer()->getVo().getConvoyLevel() > 0) journey.needToFly = journey.crossFly = false;
    Fights::stopAutoAttTarget();  // otherwise the player would return to his target
    if (!journey.unAutoPath) {
        // The lambda copies the journey before the assignment, so it keeps the caller's own
        // callback. A resumed walk therefore wraps that callback afresh instead of nesting one
        // wrapper in another. The copy also has the flags as reduced above.
        journey.callback = pursuits().walk(map, journey.callback, [=] { playerMoveTo(map, to, journey); });
    } else if (!journey.byAutoFight && UserAction::isCurrent()) {
        pursuits().onManualControl();
    }
    // Filled in before the journey is moved away. The event goes out after the order to move, and
    // also when that order returned false.
    Event::PlayerMoveToStart start{journey.byAutoFight, !journey.unAutoPath};
    bool isOnHisWay = PlayerManager::spanMapMove(map, to, std::move(journey));
    eventBus().dispatch(start);
    return isOnHisWay;
}

bool isInNpcTalk(int mapId, int npcId) {
    const SceneRow* map = conf::scene().find(mapId);
    const SceneNpc* npc = map ? findIn(map->npc, npcId, &SceneNpc::id) : nullptr;
    // The distance means something on the current map only, so an NPC of another map is out of
    // reach even if the coordinates match.
    if (!npc || !mainPlayer() || mapId != master().getCurMapId()) return false;
    return Math::distance({npc->posx, npc->posy}, mainPlayer()->getPosition()) <=
           float(BattleDefine::GRID_LENGTH * npc->radius);
}

static void talkTo(int mapId, int npcId) {
    constexpr float secondsToSpeech = 0.1f;
    Npc* npc = battleScene() ? battleScene()->getMap().getNpc(npcId) : nullptr;
    // This runs at the end of a journey, so the NPC and the distance are looked up anew; if either
    // no longer fits, the talk is dropped silently.
    if (!npc || !isInNpcTalk(mapId, npcId)) return;
    mainPlayer()->updateDirection(npc->getPosition());
    performWithDelay(*npc, [npc] {
        npc->say();
        npc->playNpcAudioEffect();
    }, secondsToSpeech);
    // Both events go out at once, a tenth of a second before the NPC speaks.
    eventBus().dispatch(Event::NPCClicked{npcId});
    eventBus().dispatch(Event::SwitchToSkillLayer{});
}

// How near the player must come to `goal` (the NPC or its point for talks) to be near enough to the NPC itself. A walk
// may end up to one cell further away than its range.
static float walkUpRange(const SceneNpc& npc, Vec2 goal) {
    // One cell and one pixel are taken off for the inexact stop, and the distance from goal to NPC
    // because isInNpcTalk() measures from the NPC. If a cell had 60 pixels, radius 4 and a talk
    // point 100 pixels away would give 180 - 1 - 100 = 79.
    float withinRadius =
        BattleDefine::GRID_LENGTH * float(npc.radius - 1) - 1 - Math::distance(goal, {npc.posx, npc.posy});
    // A negative result becomes 0, so the player walks right up to the goal. vradius caps the
    // range and must not be negative, since std::clamp needs ordered bounds.
    return std::clamp(withinRadius, 0.f, float(BattleDefine::GRID_LENGTH * npc.vradius));
}

void talkNpc(std::optional<int> mapId, int npcId, bool fly) {
    if (!mainPlayer()) return;
    int map = mapId.value_or(master().getCurMapId());
    if (map != master().getCurMapId() && !MapTypeUtil::isInOpenWorld()) return refuse(texts::cannotGoFromHere);
    const SceneNpc& npc = SceneModel::getNpcConfig(map, npcId);
    mainPlayer()->setTargetObj(nullptr);
    // A talk point of (0, 0) means that there is none; one coordinate other than 0 is enough to
    // make it count.
    bool hasTalkPoint = npc.talkx != 0 || npc.talky != 0;
    Vec2 goal = hasTalkPoint ? Vec2{npc.talkx, npc.talky} : Vec2{npc.posx, npc.posy};
    auto talk = [=] { talkTo(map, npcId); };
    playerMoveTo(map, goal,
                 {.range = walkUpRange(npc, goal),
                  .needToFly = fly,
                  .callback = talk,
                  .queueWhenBusy = true,
                  .desNpcId = fly ? npcId : 0,
                  .crossFly = fly});
}

// ---- riding: only the server's answer changes the mount

static bool isCanChangeHorseState() {
    // Reads the player and the scene unchecked, so callers test mainPlayer() first.
    constexpr std::array noMounts{BattleDefine::MAP_TYPE_CITY_BATTLE, BattleDefine::MAP_TYPE_MAZE};
    const MainPlayerVo& record = mainPlayer()->getVo();
    return record.getRide() > 0 && record.getFigrueId() == 0 && !record.isDead() && !mainPlayer()->figure().hop &&
           !contains(noMounts, battleScene()->getMap().getMapType()) &&
           (mainPlayer()->isIdleState() || mainPlayer()->isMoveState());
}

void playerUpRide() {
    using namespace BattleDefine;
    if (!mainPlayer()) return;
    const Map& map = battleScene()->getMap();
    if (!isCanChangeHorseState()) {
        if (map.getMapType() == MAP_TYPE_CITY_BATTLE) refuse(textNoMountInSiege);
        return;
    }
    Vec2 at = mainPlayer()->getPosition();
    RideState now = mainPlayer()->getVo().getIsRide(), to = ROLE_RIDE_STATE_UP;
    // High sky is asked about first, so that its own text is shown where both checks would hold.
    if (now == ROLE_RIDE_STATE_STAND && map.isHighSkyGrid(at)) return refuse(textStandsInHighSky);
    if (now == ROLE_RIDE_STATE_STAND && map.isSkyGrid(at)) return refuse(textStandsInSky);
    // Over water, or when mounting in the sky, sitting is not offered: a player on foot goes
    // straight to standing. On plain ground the order leads from foot to seat, from seat to
    // standing and back to the seat.
    bool mustStand = map.isSwimGrid(at) || (now == ROLE_RIDE_STATE_DOWN && map.isSkyGrid(at));
    if (now == ROLE_RIDE_STATE_UP || mustStand) to = ROLE_RIDE_STATE_STAND;
    SceneMessageSender::sendPlayerUpAndDownHorse(to);
}

void playerDownRide() {
    using namespace BattleDefine;
    if (!mainPlayer() || !isCanChangeHorseState()) return;
    RideState now = mainPlayer()->getVo().getIsRide();
    if (now == ROLE_RIDE_STATE_DOWN) return;
    // Only high sky keeps a standing rider on the mount; sitting down is also refused over the
    // ordinary sky, but dismounting there is not.
    if (now == ROLE_RIDE_STATE_STAND && battleScene()->getMap().isHighSkyGrid(mainPlayer()->getPosition()))
        return refuse(textStandsInHighSky);
    SceneMessageSender::sendPlayerUpAndDownHorse(ROLE_RIDE_STATE_DOWN);
}

}
