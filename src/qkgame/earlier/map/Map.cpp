/*
 * Draws the current map and moves it under the camera. The constructor loads the map's data,
 * init() builds the layers once, and changeMap() loads other data into the same layers. Each
 * camera update moves the scene layer first and then brings what is near it up to date: the tiles
 * every time, and NPCs, exits and effects in turns. The role layer has its own rule for taps,
 * which lets them pass through bystanders. load() has to run before whatever reads the row, the
 * ground or the map's size.
 */
#include "qkgame/earlier/map/Map.h"

#include "core/Client.h"
#include "core/ResourceLoader.h"
#include "core/game/MapUtil.h"
#include "core/managers/ExtPacks.h"
#include "core/ui/EffectManager.h"
#include "platform/engine/Action.h"
#include "platform/formats/Paths.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/MapDefine.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/earlier/map/Portal.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/map/MapBlockRo.h"
#include "qkgame/view/render/NamePlates.h"

namespace earlier {

static constexpr int backgroundZ = 0, sceneZ = 1, torchZ = 10000;
static constexpr float showMargin = 100, belowScreen = 200, torchFadeIn = 0.25f;
static constexpr int fullLight = 255;

namespace {

// Only figures that can be tapped block a tap on the ground.
struct RoleLayer : Layer {
    using Layer::Layer;
    DisplayObject* getTouchedChild(Vec2 point, TouchRecord* touch, bool) override {
        // The guard lasts for this call only. Its destructor makes the bystanders touchable again
        // once the result is known.
        WithoutBystanders withoutBystanders(*this, point);
        return Layer::getTouchedChild(point, touch);
    }
    bool touch(TouchRecord& touch) override {
        WithoutBystanders withoutBystanders(*this, touch.p);
        return Layer::touch(touch);
    }

private:
    // While this exists, taps go through bystanders. If nothing is behind them, they are tapped, except in the maze.
    class WithoutBystanders {
    public:
        WithoutBystanders(RoleLayer& layer, Vec2 point) {
            // Calls the base version directly. The override would create another guard, and so on
            // without end.
            DisplayObject* front = layer.Layer::getTouchedChild(point);
            // Each bystander that is found becomes untouchable, so the next search finds the
            // figure behind it. With two bystanders in front of a monster, the third search
            // returns the monster and the loop ends. It also ends at null, which isn't a
            // bystander.
            for (; isBystander(front); front = layer.Layer::getTouchedChild(point)) {
                front->touchEnabled = false;
                untouchable_.push_back(front);
            }
            if (!front && !MapTypeUtil::isInMaze()) restore();
        }
        ~WithoutBystanders() { restore(); }

    private:
        static bool isBystander(DisplayObject* figure) {
            auto* hero = dynamic_cast<Hero*>(figure);
            return hero && AttackRules::isBystander(hero->getVo());
        }
        void restore() {
            // The list is emptied before the loop, so the destructor does nothing after an early
            // restore().
            for (const Ref<DisplayObject>& hero : std::exchange(untouchable_, {})) hero->touchEnabled = true;
        }
        // Holds references, as a hero could leave the map while the tap is handled.
        std::vector<Ref<DisplayObject>> untouchable_;
    };
};

}

// Loads before init() runs, which needs the row for the torch and the ground for the size of the
// layers.
Map::Map(int mapId) { load(mapId); }

void Map::init() {
    Control::init();
    touchEnabled = true;
    sceneLayer_ = make<Layer>("MapSceneLayer");
    sceneLayer_->touchEnabled = true;
    addChild(sceneLayer_, sceneZ);
    mapLayer_ = addLayer("MapLayer");
    backEffectLayer_ = addLayer("MapBackEffectLayer");
    roleLayer_ = make<RoleLayer>("MapRoleLayer");
    sceneLayer_->addChild(roleLayer_);
    roleLayer_->touchEnabled = roleLayer_->isClickThrough = true;
    roleLayer_->touchParent = false;  // a tap on a figure isn't also a tap on the ground
    frontEffectLayer_ = addLayer("MapFrontEffectLayer");
    names_ =
        make<NamePlates>([]() -> const engine::Node* { return battleScene() ? battleScene()->getChosen() : nullptr; });
    frontEffectLayer_->addNode(names_, numbersZ - 1);
    fitLayers();

    torch_ = make<TorchRo>(row_->torch_light_alpha.value_or(fullLight));
    // The torch lies in the map layer, the rearmost one, so it is drawn over the tiles but behind
    // the actors.
    torch_->setParent(mapLayer_.get(), torchZ);
    lightTorch();
    addBackground();
    drawDebug();
    eventBus().listen<Event::ExtReady>(lifetime(), [this](const Event::ExtReady& ready) {
        // row_ is read when the event comes, so after a change of map this compares with the new
        // map's pack.
        if (ready.ext == row_->ext) extDownloadCallback();
    });
}

Ref<Layer> Map::addLayer(const char* name) {
    auto layer = make<Layer>(name);
    sceneLayer_->addChild(layer);
    return layer;
}

NamePlates& Map::getNames() const { return *names_; }

void Map::onClear() {
    clearMapElement();
    if (torch_) torch_->destroy();
    Control::onClear();
}

// ---- changes

void Map::load(int mapId) {
    const SceneRow& row = conf::scene().at(mapId);
    row_ = &row;
    ground_ = &mapGround(row.resid);
    // A map may use the tiles of another one: mapBlockId counts if it is above 0, otherwise resid.
    tilesId_ = row.mapBlockId > 0 ? row.mapBlockId : row.resid;
    blockSide_ = BattleDefine::MAP_BLOCK_WIDTH * ground().map().tileScale;
    // Makes the first camera update after loading a full one.
    passes_ = 0;
    jumpAreas_.clear();
    for (const SceneJump& jump : row.jump) {
        // placeOf() subtracts the grid offset of ground_, so the new ground must be set by now.
        // The row gives the radius in cells, and it is kept in pixels.
        jumpAreas_.push_back({.at = placeOf(jump.posx, jump.posy),
                              .radius = float(jump.radius * BattleDefine::GRID_LENGTH),
                              .to = Vec2{jump.tx, jump.ty},
                              .effectId = jump.is_see ? jump.cid : 0});
    }
    snapshot_ = ResourceLoader::loadImageSync(paths::mapPicture(tilesId_));
}

// Nodes only get touches inside their parent's area.
void Map::fitLayers() {
    setContentSize(getMapSize());
    sceneLayer_->setContentSize(getMapSize());
    roleLayer_->setContentSize(getMapSize());
}

void Map::clearEffects() {
    for (const Ref<Layer>& layer : {backEffectLayer_, frontEffectLayer_}) {
        // Loops over a copy, so that clearing a node can't disturb the list being read.
        for (const Ref<engine::Node>& node : std::vector(layer->nodes())) {
            // The names and the tap mark are created once and used on every map, so they stay.
            if (node != names_ && node != sceneClickEffect_) node->clear();
        }
    }
}

void Map::changeMap(int mapId) {
    clearMapElement();
    clearEffects();
    load(mapId);
    // Must follow load(), as the size comes from the new ground.
    fitLayers();
    addBackground();
    sceneLayer_->setPosition(0, 0);
    showSceneBg({});
    torch_->setBrightness(row_->torch_light_alpha.value_or(fullLight));
    drawDebug();
}

// The light stays hidden until its four parts are loaded, or they would appear one by one.
void Map::lightTorch() {
    torch_->getNode()->setOpacity(0);
    addTimer([this](TimerRecord& waiting) {
        if (!torch_->isReady()) return;
        // The timer ends itself first. Otherwise each further tick would start another fade.
        waiting.clear();
        torch_->getNode()->runAction(engine::fadeTo(torchFadeIn, fullLight));
    }, 0.05);
}

void Map::setTorchLight(Vec2 point) { torch_->setPosition(point); }

// ---- the camera

void Map::showByPlayerPositon(Vec2 player, bool full) {
    if (full) passes_ = 0;
    updateMap(MapUtil::changeRolePositionToMapPostiton(getMapId(), player));
}

void Map::updateMap(Vec2 mapPos) {
    // Must come before the updates below, as isInShowArea() reads this position.
    sceneLayer_->setPosition(mapPos);
    showSceneBg(mapPos);
    bool all = passes_ == 0;
    // After a full update, the next calls update NPCs (turn 1), effects (turn 2) and exits (turn
    // 0), and then NPCs again. This spreads the work over three calls.
    int turn = passes_++ % 3;
    showMapBlock();
    if (all || turn == 1) showNpc();
    if (all || turn == 0) showPortal();
    if (all || turn == 2) showSceneEffect();
}

bool Map::isInShowArea(Vec2 point) const {
    // The map's position turns a map point into a window point. With the map at x = -500, a point
    // at 1500 is at 1000 in the window, which a window 960 wide still accepts, as its limit is
    // 1060.
    Vec2 at = point + getMapPosition();
    return at.x >= -showMargin && at.x <= stage().width() + showMargin && at.y >= -showMargin &&
           at.y <= stage().height() + showMargin;
}

// The head of an actor below the screen may still be visible.
bool Map::isInScreen(Vec2 point, float marginX, float marginY) const {
    // y points upwards, so the extra room is on the negative side. With a margin of 10, points
    // down to y = -210 still count.
    Vec2 at = point + getMapPosition();
    return at.x >= -marginX && at.x <= stage().width() + marginX && at.y >= -marginY - belowScreen &&
           at.y <= stage().height() + marginY;
}

// ---- the far background

void Map::addBackground() {
    // The old picture goes before the checks, so a map without a background doesn't keep the last
    // one.
    if (background_) std::exchange(background_, nullptr)->clear();
    if (row_->mapbg <= 0 || ResManager::checkIsUseReplaceRes(row_->ext)) return;
    background_ = make<PictureNode>();
    background_->picture.show(ResourceLoader::loadImageSync(paths::mapBackground(tilesId_)));
    background_->setContentSize(background_->picture.size());
    background_->setAnchorPoint(0, 0);
    // The larger of the two ratios, so that a picture that fills the design size also fills the
    // window in both directions.
    background_->setScale(
        std::max(stage().width() / Stage::designSize.width, stage().height() / Stage::designSize.height));
    addNode(background_, backgroundZ);
}

// The background moves with the camera, but never beyond its far edge.
void Map::showSceneBg(Vec2 mapPos) {
    if (!background_) return;
    Size own = background_->getContentSize(), map = getMapSize();
    float width = own.width * background_->getScale(), height = own.height * background_->getScale();
    // The background moves by the same share of its own size as the map does. With a map 4000 wide
    // at x = -1000, a background 1200 wide would go to -300. In a window 960 wide the limit is 960
    // - 1200 = -240, so it stops there and leaves no gap at the right.
    background_->setPosition(std::max(-std::abs(mapPos.x / map.width) * width, stage().width() - width),
                             std::max(-std::abs(mapPos.y / map.height) * height, stage().height() - height));
}

// ---- its layers

int Map::zOrderAt(float y) { return BattleDefine::MAP_ZORDER_MAX - int(std::floor(y * 10)); }

int Map::countVisible(std::string_view kind) const {
    int count = 0;
    roleLayer_->eachChild([&](DisplayObject& child) { count += child.isVisible() && child.uiType() == kind; });
    return count;
}

void Map::showTouchPoint(Vec2 point) {
    constexpr Vec2 offset{2, 10};
    // No mark appears where nobody can walk.
    if (!isPixelAttainable(point)) return;
    if (!sceneClickEffect_) {
        // Created at the first tap and then reused: later taps move it and play it again.
        sceneClickEffect_ = EffectManager::createEffectById("sceneClickEffect", BattleDefine::MAP_CLICK_EFFECT_ID);
        frontEffectLayer_->addChild(sceneClickEffect_);
    }
    sceneClickEffect_->setVisible(true);
    sceneClickEffect_->setPosition(point + offset);
    sceneClickEffect_->playAnimation(Loop::no, [this] { sceneClickEffect_->setVisible(false); });
}

}
