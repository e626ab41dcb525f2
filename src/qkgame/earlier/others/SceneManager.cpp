#include "qkgame/earlier/others/SceneManager.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/managers/TextureCache.h"
#include "core/scene/MainScene.h"
#include "core/ui/SayCode.h"
#include "modules/master/KeptOnReconnect.h"
#include "qkgame/FlightEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/ResManager.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier::SceneManager {

using SceneRecords::Place;

static void show() {
    if (battleScene()) battleScene()->changeMap();
    else mainScene().sceneLayer().addChild(create<BattleScene>());
    eventBus().dispatch(Event::MainPlayerInited{});
}

static void endChange(const Event::MapChange& change) {
    eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
    eventBus().dispatch(Event::MapChangeEnd{change.oldMapId, change.mapId});
    eventBus().dispatch(Event::ChangeMapDown{});
    if (!battleScene()->getPlayer()) return;
    battleScene()->getPlayer()->handleMoveOverData();
    PlayerManager::checkSpanMapMove();
    if (!change.isReturn) battleScene()->enterSceneEffect();  // after a reconnection the player knows the map already
}

// The player already sees the new map while he flies into it. The server sends the other actors after he has landed.
static void enter(Place to, bool isRelogin = false) {
    PlayerManager::clearCommand();
    Event::MapChange change = sceneModel().enterScene(to.mapId, to.at, isRelogin);
    PlayerManager::endRouteUnlessNext(to.mapId);
    show();
    bool flies = Flights::intoMapEffect([change] {
        SceneMessageSender::sendPerLoadSceneSucceed();
        endChange(change);
    });
    if (!flies) SceneMessageSender::sendPerLoadSceneSucceed();
    eventBus().dispatch(change);
    if (!flies) endChange(change);
}

static void onEnterGame(const Event::EnterGameEnd& entry) {
    Flights::cancel();
    PlayerManager::clearSpanMapMove();
    Place place = SceneRecords::placeAfterLogin();
    SceneRecords::leaveForLogin(place, entry.isRelogin);
    enter(place, entry.isRelogin);
}

// ---- from map to map

// Pictures of the map that the player left for a dungeon. They stay marked in the cache during a reconnect.
struct KeptPictures : KeptOnReconnect<KeptPictures> {
    std::vector<std::string> files;
};

static void keepPictures(Place to) {
    using BattleDefine::MAP_TYPE_DUPLICATE;
    std::vector<std::string>& files = kept<KeptPictures>().files;
    const Map& map = battleScene()->getMap();
    if (SceneModel::getMapTypeById(to.mapId) == MAP_TYPE_DUPLICATE && files.empty()) {
        files = map.getBlockFiles();
        for (const SceneNpc& npc : map.getRow().npc) {
            for (std::string& file : ResManager::getEffectRes(npc.typeeffid)) files.push_back(std::move(file));
        }
        ResManager::addResListMark(files);
    }
    if (map.getMapType() == MAP_TYPE_DUPLICATE) ResManager::delResListMark(std::exchange(files, {}));
    textureCache().clearScene();
    ResManager::FileList ground = ResManager::getNearMapBlockRes(to.mapId, to.at);
    textureCache().removeAllTempTexture({ground.begin(), ground.end()});
}

static bool isByFlight(BattleDefine::MapType from, BattleDefine::MapType to) {
    using namespace BattleDefine;
    auto needsFlight = [](MapType type) { return contains(NEED_CHANGE_MAP_EFFECT_SCENE, type); };
    return from == to ? to == MAP_TYPE_BUEL_HUASHAN : needsFlight(from) || needsFlight(to);
}

static void handleMapLeave(const SC_MAP_LEAVE& leave) {
    Place to{leave.mapId, {float(leave.x), float(leave.y)}};
    if (!SceneRecords::isKnownMap(to.mapId)) return;
    bool staysHere = leave.leaveType == BattleDefine::MAP_LEAVE_DO_EFFECT && to.mapId == master().getCurMapId();
    if (staysHere && Flights::flyAcross(to.at, SceneMessageSender::sendPerLoadSceneSucceed)) return;
    sceneModel().noteNextMap(to.mapId);
    master().attributes().x = leave.x;
    master().attributes().y = leave.y;
    if (!battleScene()) return;  // the world isn't open yet, and will open on that map
    BattleDefine::MapType type = SceneModel::getMapTypeById(to.mapId);
    eventBus().dispatch(Event::MapChangeBegin{to.mapId, type, sceneModel().getOldMapType()});
    SceneRecords::closeScreensOfMap();
    if (isByFlight(sceneModel().getOldMapType(), type))
        Flights::setChangeMapEffect(BattleDefine::MAP_CHANGE_EFFECT_TYPE_FLY_OUT_SHOSE);
    Flights::outMapEffect([to] {
        sceneModel().leaveScene();
        keepPictures(to);
        enter(to);
        worldNeeds().addUpdateSceneContent(to.mapId);
    });
}

static void handleMapFly(const SC_MAP_FLYMAP& answer) {
    bool isRefused = answer.x == 0 && answer.y == 0;
    if (!isRefused) return;
    Flights::resetChangeMapEffect();
    PlayerManager::clearSpanMapMove();  // otherwise the route would continue when the player next comes to that map
    sayCode(answer.result);
    eventBus().dispatch(Event::MiniMapChangeSceneFailed{answer.result, answer.mapId});
}

static void handleResetPlayerPos(const SC_MAP_RESETPLAYERPOS&) {
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (battleScene() && player) battleScene()->resetPlayerPos(player->getPosition());
}

// ---- stopping the main player

static void onDisconnect(const Event::Disconnect&) {
    if (!mainPlayer() || mainPlayer()->isDiedState()) return;
    mainPlayer()->stopAutoFindPath();
    mainPlayer()->setMoveOverHandleData({});
    mainPlayer()->resetToStand();
}

static void onPlayerStopAutoPath(const Event::PlayerStopAutoPath&) {
    if (!mainPlayer() || mainPlayer()->isDiedState() || mainPlayer()->getIsChangeMapIng() ||
        mainPlayer()->getIsFlyMap())
        return;
    PlayerManager::clearSpanMapMove();
    PlayerManager::playerRockerStand();
}

static bool isOnHisWay() {
    bool walks = mainPlayer() && mainPlayer()->getIsAutoFindPath() && !mainPlayer()->isIdleState();
    bool isInExit = PlayerManager::awaitsNextMap() && mainPlayer() && !mainPlayer()->isMoveState();
    return walks || isInExit || PlayerManager::hasOrder() || (mainPlayer() && mainPlayer()->getIsFlyMap());
}

static bool isHeldUp() {
    constexpr std::array states{BattleDefine::ROLE_STATE_JUMP, BattleDefine::ROLE_STATE_DIZZY};
    return mainPlayer() && contains(states, mainPlayer()->getState());
}
static bool isBetweenMaps() { return mainPlayer() && mainPlayer()->getIsChangeMapIng(); }
static bool isGathering() { return mainPlayer() && mainPlayer()->getIsCollecting(); }
static bool stands() { return mainPlayer() && mainPlayer()->isIdleState() && !isGathering(); }

static void walkTo(int mapId, Vec2 place, Call<void()> onArrive) {
    BattleInterface::playerMoveTo(mapId, place, {.callback = std::move(onArrive), .queueWhenBusy = true});
}

void init(Client& client) {
    pursuits().init(client, {isOnHisWay, PlayerManager::hasFurtherRoute, isHeldUp, isBetweenMaps, isGathering, stands,
                             walkTo, PlayerManager::clearSpanMapMove});
    client.hear(onEnterGame);
    client.hear(onDisconnect);
    client.hear(onPlayerStopAutoPath);
    ScenePacketRouter& router = scenePacketRouter();
    router.route(handleMapLeave);
    router.route(handleMapFly);
    router.route(handleResetPlayerPos);
    routeMoves();
    Fights::routePackets();
    client.network.ignore("SC_MAP_LEAVEERROR");
    OnHookController::init(client, Fights::autoFightStep);
}

}
