/*
 * Moves the scene model to another map and tells the server and the listeners about it. Both
 * enterAfterLogin() and changeTo() end in enter(). changeTo() arrives at once, or stores the place
 * in Flight and leaves it to the flight's events to call arrive(). A stored place is the one sign
 * of a flight under way: arrive() clears it, so an end that is reported twice leads to one
 * arrival.
 */
#include "qkgame/control/MapChange.h"

#include "core/Client.h"
#include "core/SystemEvents.h"
#include "modules/master/Master.h"
#include "qkgame/ResManager.h"
#include "qkgame/WorldScreens.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

namespace MapChange {

using SceneRecords::Place;

struct Flight {
    std::optional<Place> pending;
    // While this is true, the end of the rise brings no arrival; the end of the clouds does.
    bool isCloudy = false;
};

static Flight& flight() { return kept<Flight>(); }

// The model changes first, so that listeners to both events already find the new scene in it.
static void enter(Place to, bool isRelogin = false) {
    Event::MapChange change = sceneModel().enterScene(to.mapId, to.at, isRelogin);
    SceneMessageSender::sendPerLoadSceneSucceed();
    eventBus().dispatch(change);
    eventBus().dispatch(Event::MapChangeEnd{change.oldMapId, change.mapId});
}

void enterAfterLogin(bool isRelogin) {
    flight() = {};
    SceneView::create();
    Place place = SceneRecords::placeAfterLogin();
    SceneRecords::leaveForLogin(place, isRelogin);
    sceneModel().resetNeedChangeMapFly();
    enter(place, isRelogin);
}

// The place is taken by value because callers pass the pending one, which the first line destroys.
static void arrive(Place to) {
    flight().pending.reset();
    sceneModel().leaveScene();
    auto ground = ResManager::getNearMapBlockRes(to.mapId, to.at);
    textureCache().removeAllTempTexture({ground.begin(), ground.end()});
    enter(to);
    worldNeeds().addUpdateSceneContent(to.mapId);
}

// One reason is enough: the flag in the model, the kind of the old map or that of the new one.
static bool isByFlight(int mapId) {
    using BattleConsts::NEED_CHANGE_MAP_EFFECT_SCENE;
    return sceneModel().getNeedChangeMapFly() || contains(NEED_CHANGE_MAP_EFFECT_SCENE, sceneModel().getOldMapType()) ||
           contains(NEED_CHANGE_MAP_EFFECT_SCENE, SceneModel::getMapTypeById(mapId));
}

static void loadTilesAround(Place to) {
    ResourceLoader::enableFastMode(true);
    for (const std::string& tile : ResManager::getNearMapBlockRes(to.mapId, to.at)) {
        textureCache().addGTextureAsync(tile, {}, ResourceLoader::PRIORITY_MAP);
    }
}

static void flyUp(MainPlayerSo& player, Place to) {
    using StateConsts::ChangeMapFlyType;
    int oldMapId = sceneModel().getOldSceneId();
    bool inGourd = worldNeeds().isGuideInDup(to.mapId, oldMapId);
    // Stored before the rise begins, so that its end finds a place. This also forgets clouds of an
    // earlier flight, and a second change during a flight replaces the first.
    flight() = {.pending = to};
    player.doChangeMapFlyUp(to.mapId, inGourd ? ChangeMapFlyType::CucurbitSuck : ChangeMapFlyType::FlyUpAndDown);
    if (to.mapId == oldMapId) loadTilesAround(to);
}

void changeTo(int mapId, Vec2 at) {
    if (!SceneRecords::isKnownMap(mapId)) return;
    sceneModel().noteNextMap(mapId);
    MainPlayerSo* player = SceneController::getMainPlayerSo();
    if (!player) {  // the world isn't open yet, and will open on that map
        master().attributes().x = std::int64_t(at.x);
        master().attributes().y = std::int64_t(at.y);
        return;
    }
    uiManager().closeUI(Screen::DupUI);
    // Must be read before the reset below clears the flag that isByFlight asks for. A dead hero
    // can't rise, so he changes at once.
    bool flies = isByFlight(mapId) && !player->isDiedState();
    sceneModel().resetNeedChangeMapFly();
    if (flies) return flyUp(*player, {mapId, at});
    eventBus().dispatch(Event::MapChangeBegin{mapId, SceneModel::getMapTypeById(mapId), sceneModel().getOldMapType()});
    arrive({mapId, at});
}

static void onFlyMapUpComp(const Event::FlyMapUpComp&) {
    if (flight().pending && !flight().isCloudy) arrive(*flight().pending);
}

static void onChangeMapCloudBegin(const Event::ChangeMapCloudBegin&) { flight().isCloudy = true; }

// Harmless without a flight: with no pending place, the call below does nothing.
static void onChangeMapCloudFinish(const Event::ChangeMapCloudFinish&) {
    flight().isCloudy = false;
    onFlyMapUpComp({});
}

// If the player dies, the flight ends early, but the server has already moved him.
static void watchFlight(const Event::Frame&) {
    MainPlayerSo* player = SceneController::getMainPlayerSo();
    // A place is still pending, but the hero no longer flies. If the clouds are still there, the
    // call below does nothing, and the next frame tries again.
    if (!flight().pending || !player || player->isChangeMapFlyState()) return;
    MainPlayerSo::forgetChangeMapFly();
    onFlyMapUpComp({});
}

// The next login says where the player is.
static void onDisconnect(const Event::Disconnect&) { flight() = {}; }
static void onBackLogin(const Event::BackLogin&) { flight() = {}; }

void init(Client& client) {
    client.hear(onFlyMapUpComp);
    client.hear(onChangeMapCloudBegin);
    client.hear(onChangeMapCloudFinish);
    client.hear(watchFlight);
    client.hear(onDisconnect);
    client.hear(onBackLogin);
}

}
