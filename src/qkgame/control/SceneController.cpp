/*
 * Connects the main player's control to the rest of the game at startup. init hands pursuits() a
 * set of functions with which it can ask about the hero's state, send him on and end his route,
 * then registers the listeners and the packet handlers and prepares map changes and auto-fight.
 * The listeners stop the hero when the connection is lost or automatic walking is called off.
 */
#include "qkgame/control/SceneController.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "modules/master/PlayerDataUpdate.h"
#include "qkgame/Pursuits.h"
#include "qkgame/control/MapChange.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

namespace SceneController {

static void onEnterGameEnd(const Event::EnterGameEnd& entry) { MapChange::enterAfterLogin(entry.isRelogin); }

static void onDisconnect(const Event::Disconnect&) {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return;
    player->doForceIdle();
    player->setIsAutoFindingState(false);
}

static void onPlayerStopAutoPath(const Event::PlayerStopAutoPath&) {
    playerRockerStand();
    if (MainPlayerSo* player = getMainPlayerSo()) player->setIsAutoFindingState(false);
}

// False without a player, so a missing hero doesn't count as one who is ready.
static bool stands() {
    const MainPlayerSo* player = getMainPlayerSo();
    return player && player->isIdleState() && !player->getRideIsChanging();
}

static bool isHeldUp() {
    return getMainPlayerSo() && (getMainPlayerSo()->isJumpState() || getMainPlayerSo()->isDizzyState());
}

static bool isGathering() { return getMainPlayerSo() && getMainPlayerSo()->isGatherState(); }
static bool hasFurtherRoute() { return sceneView() && sceneView()->mapMover().isMapMoving(); }

// The way back from pursuits() into mainPlayerMoveTo. With `autoFind` set, the walk is registered
// there again and can be resumed after the next interruption; `fly` is false, so he goes on foot.
static void walkTo(int mapId, Vec2 place, Call<void()> onArrive) {
    mainPlayerMoveTo(mapId, place, {.onArrive = std::move(onArrive), .autoFind = true, .fly = false});
}

void init(Client& client) {
    pursuits().init(client, {.isOnHisWay = MainPlayerStateUtil::getPlayerIsOnHisWay,
                             .hasFurtherRoute = hasFurtherRoute,
                             .isHeldUp = isHeldUp,
                             .isBetweenMaps = MainPlayerStateUtil::getPlayerIsChangingMap,
                             .isGathering = isGathering,
                             .stands = stands,
                             .walkTo = walkTo,
                             .endRoute = [] { sceneView()->mapMover().clearMove(); }});
    client.hear(onEnterGameEnd);
    client.hear(onDisconnect);
    client.hear(onPlayerStopAutoPath);
    client.hear(showOrHidePlayerFigure);
    routePackets();
    MapChange::init(client);
    OnHookController::init(client, OnHookController::step);
}

}
