/*
 * Brings the main player to a point on this map or another, by flight or on foot. spanMapMove
 * either flies to the target map at once or splits the way into legs, one for each exit and a last
 * one to the goal. checkSpanMapMove takes the front leg off the queue and starts it, but only when
 * the player is on that leg's map. The other legs stay queued until it is called again after a
 * change of map.
 */
#include "core/Client.h"
#include "core/game/MapUtil.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "qkgame/Pursuits.h"
#include "qkgame/WorldScreens.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier::PlayerManager {

namespace {

// A part of the route on one map: to an exit, or on the last map to the goal.
struct Leg {
    int mapId = 0;
    Vec2 at;
    std::optional<Journey> journey;  // only in the last leg
    bool isOnlyLeg = false;          // the route is on this map only: a refused flight is explained
};

struct Route : NewAtLogin {
    std::deque<Leg> legs;
    bool awaitsNextMap = false;
};

}

static std::deque<Leg>& route() { return kept<Route>().legs; }
bool hasFurtherRoute() { return !route().empty(); }
bool awaitsNextMap() { return kept<Route>().awaitsNextMap; }
void clearSpanMapMove() { kept<Route>() = {}; }

// A route survives only if its next leg begins on mapId. With an empty queue nothing is cleared,
// so awaitsNextMap keeps its value.
void endRouteUnlessNext(int mapId) {
    if (!route().empty() && route().front().mapId != mapId) clearSpanMapMove();
}

// A flight ends near the goal, as a walk does: on the player's side of it, or below it if he comes from another map.
static Vec2 landingPointNear(int mapId, Vec2 at, float range) {
    constexpr float within = 0.9f, near = 20;
    // Two distances are tried, the larger share of the range first. A range of 100 gives points 90
    // and then 20 from the goal; a range of 10 gives 9 and then 10. If neither can be reached on
    // foot, the goal itself is the landing point.
    Vec2 way = mapId == master().getCurMapId() ? mainPlayer()->getPosition() - at : Vec2{0, -1};
    for (float distance : {range * within, std::min(range, near)}) {
        // The lower limit of 1 prevents a division by zero when the player stands exactly on the
        // goal.
        Vec2 before = at + way * (distance / std::max(way.length(), 1.0f));
        if (MapUtil::isPixelAttainable(mapId, before)) return before;
    }
    return at;
}

static void shoseFlyMap(int mapId, Vec2 to) {
    using namespace BattleDefine;
    // The order captures its arguments by value, as it runs after this call has returned.
    if (mainPlayer()->getState() == ROLE_STATE_DIZZY) return setWaitingOrder([=] { shoseFlyMap(mapId, to); });
    uiManager().closeUI(Screen::MiniMapUI);
    if (mapId != master().getCurMapId()) {
        Flights::setChangeMapEffect(MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE);
        return SceneMessageSender::sendFlyScene(FLY_MAP_TYPE_SHOSE, mapId, to, BUY_TYPE_NO);
    }
    if (Math::distance(mainPlayer()->getPosition(), to) >= ROLE_CHECK_STEP_LENGTH) Flights::flyAcross(to);
}

bool spanMapMove(int mapId, Vec2 to, Journey journey) {
    int here = master().getCurMapId();
    // The list is empty both for a goal on this map and when no way leads to the other map;
    // comparing mapId with here tells the two apart below.
    std::vector<RouteStop> exits = sceneModel().getSceneGraph().spanMapMove(here, mapId, mainPlayer()->getPosition());
    // With exits to walk through and no flight left, the player goes on foot, and no refusal is
    // shown for it.
    bool mustWalk = !exits.empty() && !PlayerChecks::hasFlightLeft();
    // The server decides whether the player may enter a boss's map, and tells him why not.
    bool mayFly = journey.crossFly && MapTypeUtil::isTargetInBoss(mapId);
    if (journey.crossFly && !mayFly && !mustWalk)
        mayFly = pursuits().isAllowedOrSay(whyNotFlyTo(to, mapId, journey.desNpcId));
    if (mayFly) {
        const SceneRow& target = SceneModel::getMapConfig(mapId);
        Vec2 entrance{target.safeposx, target.safeposy};
        Vec2 landing = journey.desNpcId ? landingPointNear(mapId, to, journey.range) : entrance;
        clearSpanMapMove();
        mainPlayer()->setMoveOverHandleData({});
        route().push_back({mapId, to, std::move(journey)});  // the route continues there after the landing
        kept<Route>().awaitsNextMap = true;
        shoseFlyMap(mapId, landing);
        return true;
    }

    if (exits.empty() && mapId != here) {
        constexpr int textNoLandingThere = 70820;
        mainPlayer()->stopAutoFindPath();
        // With crossFly set, the reason has already gone through isAllowedOrSay, since mustWalk is
        // false when there are no exits. A second message would repeat the refusal.
        if (!journey.crossFly) refuse(textNoLandingThere);
        return false;
    }
    clearSpanMapMove();
    for (const RouteStop& exit : exits) route().push_back({exit.mapId, exit.point, {}});
    // Read now, because the journey is moved into the last leg on the next line.
    bool queueWhenBusy = journey.queueWhenBusy;
    route().push_back({mapId, to, std::move(journey), mapId == here});
    checkSpanMapMove(queueWhenBusy);
    return true;
}

void checkSpanMapMove(bool queueWhenBusy) {
    bool isBetweenMaps = mainPlayer()->getIsChangeMapIng();  // the route continues after the landing
    bool isOnOtherMap = !route().empty() && route().front().mapId != master().getCurMapId();
    if (isBetweenMaps || route().empty() || isOnOtherMap) return;
    Leg leg = std::move(route().front());
    route().pop_front();
    kept<Route>().awaitsNextMap = false;
    // A leg to an exit has no journey, so it gets a plain walk whose callback notes that the route
    // now waits for the next map.
    Journey journey = leg.journey.value_or(Journey{.callback = [] { kept<Route>().awaitsNextMap = true; }});
    std::optional<int> whyNot = journey.needToFly ? whyNotFlyTo(leg.at, {}, journey.desNpcId) : std::nullopt;
    // In a route of several legs, a refused flight silently becomes a walk.
    if (journey.needToFly && (leg.isOnlyLeg ? pursuits().isAllowedOrSay(whyNot) : !whyNot)) {
        Vec2 landing = landingPointNear(leg.mapId, leg.at, journey.range);
        mainPlayer()->stopAutoFindPath();
        // The landing point is stored, not the goal, because the callback runs only if the player
        // ends close to the stored point.
        mainPlayer()->setMoveOverHandleData(
            {.mapId = leg.mapId, .at = landing, .callback = std::move(journey.callback)});
        return shoseFlyMap(leg.mapId, landing);
    }
    bool autoFind = !journey.unAutoPath;
    std::vector<Vec2> way = playerMove(leg.at, {.range = journey.range,
                                                .callback = std::move(journey.callback),
                                                .queueWhenBusy = queueWhenBusy,
                                                .autoFind = autoFind});
    if (!way.empty() && autoFind) mainPlayer()->startAutoFindPath();
    eventBus().dispatch(Event::RoleFindPath{way});
}

}
