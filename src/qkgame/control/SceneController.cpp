#include "qkgame/control/SceneController.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "modules/master/PlayerDataUpdate.h"
#include "qkgame/control/MapChange.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

namespace SceneController {

static void onEnterGameEnd(const Event::EnterGameEnd& entry) {
    bool isReturn = MapChange::enterAfterLogin(entry.isRelogin);
    OnHookController::goOnAfterLogin(isReturn);
}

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

void init(Client& client) {
    client.hear(onEnterGameEnd);
    client.hear(onDisconnect);
    client.hear(onPlayerStopAutoPath);
    client.hear(showOrHidePlayerFigure);
    routePackets();
    MapChange::init(client);
    OnHookController::init(client, OnHookController::step);
}

}
