/*
 * Runs one map at a time from the scene model's events. Entering builds the map view and starts
 * the watcher; the main player's record then makes his object, and he drops in or goes on with his
 * route. Each frame moves the map view, the objects and the camera, in that order, and leaving
 * takes it all down. Two scopes hold the listeners and timers: scope_ lasts as long as the view,
 * untilMapIsLeft_ only for one map, so work tied to a map belongs in the second.
 */
#include "qkgame/view/scene/SceneView.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/managers/TextureCache.h"
#include "core/scene/MainScene.h"
#include "core/ui/EffectAnimation.h"
#include "core/ui/Effects.h"
#include "modules/settings/Settings.h"
#include "platform/base/Log.h"
#include "qkgame/control/SceneRecords.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/AoiManager.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/model/vo/SceneInfoVo.h"
#include "qkgame/view/flyText/FlyTextUtil.h"
#include "qkgame/view/map/MapView.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/scene/MapTouch.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerMapMover.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/scene/util/NodePool.h"
#include "qkgame/view/scene/util/SceneUtil.h"
#include "qkgame/view/skill/SkillEffectFilterUtil.h"
#include "qkgame/view/skill/SkillView.h"

// Above the magic weapons in the same layer: their z-order goes up to MAP_ZORDER_MAX
static constexpr int flyTextZ = 200000;
static constexpr double fastLoadingSeconds = 2;

// Weak, so asking for the view never keeps it alive, and sceneView() gives null again once the
// main scene has let it go.
static WeakRef<SceneView>& viewInstance() { return kept<WeakRef<SceneView>>(); }

SceneView* sceneView() { return viewInstance().get(); }

// The view belongs to the main scene, so it is destroyed while the model and the rest of the client still exist.
SceneView& SceneView::create() {
    if (!sceneView()) {
        auto view = make<SceneView>();
        // The layer's lifetime holds the view. The local reference ends with this block, and the
        // weak one below could not keep it.
        mainScene().newSceneLayer().lifetime().add(view);
        viewInstance() = view;
    }
    return *sceneView();
}

SceneView::SceneView()
    : skillView_(std::make_unique<SkillView>()), mapMover_(std::make_unique<MainPlayerMapMover>(*this)),
      touch_(std::make_unique<MapTouch>(*this)) {
    // Needs skillView_, which the initializer list has already made: makeLayers hands it the two
    // effect layers.
    makeLayers();
    listenToRecords();

    using namespace SceneConsts::Events;
    SceneModel& model = sceneModel();
    model.listen<EnterScene>(scope_, [this](const EnterScene& event) { onEnterScene(event.mapId); });
    model.listen<InitMainPlayer>(scope_, [this](const InitMainPlayer& event) { onInitMainPlayer(event.vo); });
    model.listen<LeaveScene>(scope_, [this](const LeaveScene& event) { onLeaveScene(event.keep); });
    model.listen<ResetScene>(scope_, this, &SceneView::onResetScene);
    eventBus().listen<Event::Frame>(scope_, [this](const Event::Frame& frame) { update(frame.delay); });
}

SceneView::~SceneView() = default;

// The scopes close first, so no event, frame or timer reaches a view that is half taken down. The
// loop over the drops ends only if removeSceneDrop takes its entry out of dropSceneObjects_.
// Afterwards skillView_ is empty, and skillView() must not be called any more.
void SceneView::onClear() {
    scope_.close();
    untilMapIsLeft_.close();
    touch_.reset();
    stopWatching();
    destroyAllObjects();
    while (!dropSceneObjects_.empty()) removeSceneDrop(dropSceneObjects_.begin()->first);
    mapMover_->clearMove();
    skillView_.reset();
    changeMapEffect_.clear();
    sceneClickEffect_ = nullptr;
    mapView_ = nullptr;
}

void SceneView::makeLayers() {
    auto addLayer = [](engine::Node& parent, const char* name, int z) {
        Ref<engine::Node> layer = NodePool::allocNode();
        layer->setName(name);
        parent.addNode(layer, z);
        return layer;
    };
    using namespace RenderObjectConsts::SceneZOrders;
    rootLayer_ = &mainScene().newSceneLayer();
    backEffectLayer_ = addLayer(*rootLayer_, "backEffectLayer", BackEffect);
    sceneObjectLayer_ = addLayer(*rootLayer_, "sceneObjectLayer", SceneRenderObjects);
    frontEffectLayer_ = addLayer(*rootLayer_, "frontEffectLayer", FrontEffect);
    textFlyLayer_ = addLayer(*frontEffectLayer_, "textFlyLayer", flyTextZ);
    namePlates_ = make<NamePlates>(SceneRenderObject::chosenFigure);
    namePlates_->setName("namePlates");
    // One step below the flying text in the same parent, 199999 against 200000, so numbers that
    // fly up cover the names.
    frontEffectLayer_->addNode(namePlates_, flyTextZ - 1);
    skillView_->setNode(backEffectLayer_.get(), frontEffectLayer_.get());
}

Layer& SceneView::rootLayer() const { return *rootLayer_; }
engine::Node& SceneView::rootNode() const { return *rootLayer_; }
NamePlates& SceneView::namePlates() const { return *namePlates_; }

// ---- entering a map

// Petals and leaves drift over the map, unless the player hides effects.
static void showFlowers(int sceneId, Scope& untilMapIsLeft) {
    auto follow = [sceneId] {
        if (Settings::isOn(SETTINGS_ID_MASK_EFFECT)) stopFlowerEffect(sceneId);
        else playFlowerEffect(sceneId);
    };
    // The listener below hears only later changes, so the present setting is applied here once.
    // Both use the same copy of follow, with the map's id in it.
    follow();
    eventBus().listen<Event::SettingsUpdate>(untilMapIsLeft, [follow](const Event::SettingsUpdate& update) {
        if (update.settingsId == SETTINGS_ID_MASK_EFFECT) follow();
    });
}

// The model must have its scene info before it sends EnterScene, as the start position is read
// from it without a check. The listener and the timer made here go into untilMapIsLeft_, so they
// don't outlast the map.
void SceneView::onEnterScene(int sceneId) {
    startWatching();
    mapView_ = make<MapView>(sceneId, sceneModel().getSceneInfo()->getEnterPos());
    mapView_->setParent(rootLayer_.get());
    SkillEffectFilterUtil::reset();
    CommandQueueUtill::enterMap(sceneId);
    audioEngineManager().playMapMusic(sceneId);
    showFlowers(sceneId, untilMapIsLeft_);

    Log::detail("enable fast mode for loading ...");
    ResourceLoader::enableFastMode(true);
    timers().after(untilMapIsLeft_, fastLoadingSeconds, [] {
        Log::detail("disable fast mode for loading ...");
        ResourceLoader::enableFastMode(false);
    });
}

// The main player joins the list that is updated in every frame, and is drawn at once instead of
// waiting for the watcher to report him. mainPlayerSo_ is a weak reference, so code that runs
// later has to check it.
void SceneView::onInitMainPlayer(MainPlayerVo& record) {
    auto player = createSo<MainPlayerSo>(&record);
    mainPlayerSo_ = player;
    addObject(player, &update1FrameObject_);
    createRenderObjectInScene(*player);
    player->setDirState(sceneModel().getInitDirection());
    player->setIsAutoFindingState(false, true);

    // After a flight from the last map he first drops in, and his route goes on only when he has
    // landed. Otherwise it goes on at once.
    if (MainPlayerSo::getHasChangeMapFly()) {
        player->doForcePlayerRideStand({}, Motion::none);
        player->doChangeMapFlyDown([this] { continueRoute(); });
    } else {
        continueRoute();
    }
    // Forced, because updateScenePos otherwise skips a player who is in a map flight, or who
    // stands at the very point stored on the last map. The camera would then stay where it was.
    updateScenePos(true);
}

void SceneView::continueRoute() {
    if (mapMover_->moveToNextPos() && mainPlayerSo_) mainPlayerSo_->setIsAutoFindingState(true);
}

// ---- leaving a map

void SceneView::onLeaveScene(bool keep) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    finishSceneDrops();
    stopWatching();
    destroyAllObjects();
    mapView_ = nullptr;
    // Stops the settings listener before the flowers are stopped below. The scope is used again by
    // the next onEnterScene.
    untilMapIsLeft_.end();
    FlyTextUtil::clear();
    skillView_->clearPool();
    if (map) stopFlowerEffect(map->getSceneId());

    // With keep, the walk and the pending drop from the sky are forgotten, while the caches stay
    // filled. Without it, the mover's route is left alone, so that onInitMainPlayer can continue
    // it on the next map.
    if (keep) {
        mapMover_->clearMove();
        MainPlayerSo::forgetChangeMapFly();
        return;
    }
    // Comes after the objects and the map view are released, since data still in use would not be
    // removed.
    animations().removeUnusedAnimationDatas();
    textureCache().clearScene();
    SceneRecords::closeScreensOfMap();
}

// Back at the title screen: this player's walk and commands must not continue for the next player.
void SceneView::onResetScene() {
    mapMover_->clearMove();
    CommandQueueUtill::clearCommand();
    // Otherwise onInitMainPlayer would let the next player drop from the sky.
    MainPlayerSo::forgetChangeMapFly();
}

// ---- a frame

static void updateEach(LiveList<BaseSo>& objects, double dt) {
    objects.each([dt](BaseSo& object) { guarded("scene object", [&] { object.update(dt); }); });
}

void SceneView::update(double dt) {
    // The counter starts at 1, so the first frame is odd. Odd frames show the delayed objects and
    // even ones update the slower lists, which spreads the work over both.
    bool isOddFrame = currentFrame_++ % 2 == 1;
    if (mapView_) mapView_->update(float(dt));
    if (isOddFrame) showDelayedEnters();
    updateEach(update1FrameObject_, dt);
    updateScenePos();  // after the hero's step, or he trembles on the screen whenever frames differ in length
    if (!isOddFrame) {
        // Twice the frame's length makes up for the skipped frame: with frames of 16 ms, these
        // objects take one step of 32 ms in every second frame.
        updateEach(update2FrameObject_, 2 * dt);
        updateEach(update2FrameDrops_, 2 * dt);
    }
    FlyTextUtil::update(float(dt));
}

// The camera follows the main player, but not his jump out of the map.
void SceneView::updateScenePos(bool force) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map || !mainPlayerSo_) return;
    Vec2 player = mainPlayerSo_->getPosition();
    // A camera that needn't move also leaves the map view and the watcher as they are. Force
    // passes both tests, but not the missing map or player above.
    if (!force && (player == oldRolePos_ || mainPlayerSo_->isChangeMapFlyState())) return;
    oldRolePos_ = player;

    Vec2 layerPos = SceneUtil::changeRolePositionToMapPostiton(*map, player);
    rootLayer_->setPosition(layerPos);
    // The offset is fitted after the position is known, because how far a shake may go depends on
    // where the layer lies.
    rootLayer_->setOffset(SceneUtil::keepShakeOnMap(layerPos, rootLayer_->getOffset()));
    if (mapView_) mapView_->setMapPos(layerPos, player);
    // The watcher follows the screen's middle. Near the map's edge, the player isn't there.
    Vec2 screenMiddle = Vec2{stage().width(), stage().height()} / 2 - layerPos;
    // The layer's position is taken off to turn a screen point into a map point. On a stage of
    // 1000 by 600 with the layer at (-300, -200), the middle (500, 300) becomes (800, 500) on the
    // map. Id 0 means that there is no watcher.
    if (watcherId_) aoiManager().updateWatcher(watcherId_, screenMiddle);
}
