#include "qkgame/control/SceneController.h"

#include "core/Client.h"
#include "modules/login/Login.h"
#include "modules/master/PlayerDataUpdate.h"
#include "qkgame/control/MapChange.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

namespace SceneController {

static constexpr int swordInTheStone = 30101;  // what the first quest has the player gather

static void onEnterGameEnd(const Event::EnterGameEnd& entry) {
    MapChange::enterAfterLogin(entry.isRelogin);
    OnHookController::enterScene();
}

static void onBackLogin(const Event::BackLogin&) { sceneModel().reset(); }
static void onFrame(const Event::Frame&) { sceneModel().update(); }
static void onPlayerData(const Event::PlayerData& whole) { sceneModel().setMainPlayerData(whole.data); }

static void onPlayerDataUpdate(const Event::PlayerDataUpdate& update) {
    Ref<MainPlayerVo> player = getMainPlayerVo();
    if (!player) return;
    for (const auto& [key, value] : update.data) {
        std::visit([&](const auto& plain) { player->apply(key, plain); }, value);
    }
    if (update.changed(&PlayerData::pkMode)) eventBus().dispatch(Event::PK_MODEL_CHANGE{});
}

static void onDisconnect(const Event::Disconnect&) {
    MainPlayerSo* player = getMainPlayerSo();
    if (!player) return;
    player->doForceIdle();
    player->setIsAutoFindingState(false);
}

static void onHideBSJCollectDrop(const Event::HideBSJCollectDrop&) {
    if (MonsterVo* sword = sceneModel().getMonsterByConfigId(swordInTheStone))
        sceneModel().removeMonster(sword->getMonID());
}

static void onPlayerStopAutoPath(const Event::PlayerStopAutoPath&) {
    playerRockerStand();
    if (MainPlayerSo* player = getMainPlayerSo()) player->setIsAutoFindingState(false);
}

void init(Client& client) {
    client.hear(onEnterGameEnd);
    client.hear(onBackLogin);
    client.hear(onFrame);
    client.hear(onPlayerData);
    client.hear(onPlayerDataUpdate);
    client.hear(onDisconnect);
    client.hear(onHideBSJCollectDrop);
    client.hear(onPlayerStopAutoPath);
    client.hear(showOrHidePlayerFigure);
    routePackets();
    MapChange::init(client);
    OnHookController::init(client);
}

}
