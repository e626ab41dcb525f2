/*
 * Draws the radar in layers that change at different times. A map change rebuilds the fixed layer
 * with the picture, the monster places and the exits, and sets the scale. Reported monsters and
 * teammates are replaced as a whole by their events, and a timer moves the player's flag twice a
 * second. Markers and flag are placed with onRadar, so changeMap has to set factor_ and offset_
 * before it adds or moves one of them.
 */
#include "modules/miniMap/RadarMap.h"

#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/Placement.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/BattleDefine.h"

#include <fmt/format.h>

static constexpr const char *exitMarker = "battle.exit", *monsterMarker = "battle.monster", *mateMarker = "battle.mate";
static constexpr float exitSide = 16, monsterSide = 9, flagSide = 16, exitMargin = 12;

void RadarMap::build() {
    mapcontent->touchChildren = false;
    onTap(*mapcontent, [] { MiniMapInterface::openMinimapUI(); });
    setHarmless(*mapcontent);
    onTap(*mapnamebg, [this] { setShow(!isShow_); });
    makeHudButton(*hideradar, [this] { setShow(false); });
    makeHudButton(*showradar, [this] { setShow(true); });
    for (Button* button : {hideradar.get(), showradar.get()}) button->adjustTouchBox(14, 0, 10, 0);
    mapcont->clipToBounds();

    listen<Event::MapChange>(&RadarMap::changeMap);
    listen<Event::UpdateTeammatePosInMultiDup>(&RadarMap::showTeammates);
    // The event type is taken from the handler's parameter. The two handlers above have no
    // parameter, so their events must be named.
    listen(&RadarMap::showReportedMonsters);
    every(0.5, [this] { refreshPosition(); });
}

void RadarMap::changeMap() {
    const SceneRow* scene = conf::scene().find(master().getCurMapId());
    // Both layers are emptied before the check for a missing scene, so an unknown map id leaves no
    // markers of the previous map behind.
    fixed->removeAllChildren();
    reported->removeAllChildren();
    mapnamelabel->setString(scene ? scene->name : "");
    if (!scene) return;
    const MapRecord& map = ResManager::getMapConfigData(scene->resid);
    // The width alone sets the scale, and offset_ moves the picture to the top. In a place of 200
    // by 150, a map of 4000 by 2000 gets the factor 0.05, the height 100 and the offset {0, 50}. A
    // map too high for the place gets a negative offset, and mapcont clips what sticks out.
    factor_ = RadarPlace::width / float(map.width);
    float height = factor_ * float(map.height);
    offset_ = {0, RadarPlace::height - height};
    fitPlate(height);
    Ref<Image> picture = fixed->add(Image::createWithFile("picture", MiniMapInterface::pictureOf(*scene)));
    picture->setContentSize({RadarPlace::width, factor_ * float(map.height)});
    picture->setPosition(offset_);
    for (const ScenePoint& point : scene->monsterpoint)
        addMarker(*fixed, monsterMarker, monsterSide, onRadar({point.posx, point.posy}));
    for (const SceneExit& exit : scene->exits) {
        Vec2 at = onRadar({exit.posx, exit.posy});
        // Markers are centred on their point, so an exit at the side of the map would be cut in
        // half by the clipping. With a margin of 12, a marker 16 wide stays 4 away from the side.
        addMarker(*fixed, exitMarker, exitSide, {std::clamp(at.x, exitMargin, RadarPlace::width - exitMargin), at.y});
    }
    // Both calls need the new scale. Without them the flag would stand at its old place until the
    // next tick, and the teammates until their next event.
    refreshPosition();
    showTeammates();
}

// The plate is just high enough for the map and the coordinates below it.
void RadarMap::fitPlate(float mapHeight) {
    // With a place 150 high, a map of 100 and coordinates of 20, 30 is spare: the plate gets 30
    // lower and its origin moves up by 30. Starting from the skin and home() keeps the shifts of
    // several map changes from adding up.
    float spare = std::max(RadarPlace::height - mapHeight - position->getSkin()->height, 0.0f);
    plate->setContentSize({plate->getSkin()->width, plate->getSkin()->height - spare});
    plate->setPositionY(plate->home().y + spare);
    position->setPositionY(position->home().y + spare);
}

void RadarMap::addMarker(Control& layer, const std::string& picture, float side, Vec2 at) {
    Ref<Image> marker = layer.add(Image::createWithFrame("marker" + std::to_string(layer.getChildrenCount()), picture));
    marker->setContentSize({side, side});
    marker->setAnchorPoint(0.5f, 0.5f);
    marker->setPosition(at);
}

void RadarMap::showReportedMonsters(const Event::UpdateDynamicMonster& report) {
    reported->removeAllChildren();
    for (const DynamicMonster& monster : report.extMonserList) {
        const MonsterRow* row = conf::monster().find(monster.rawid);
        Vec2 at = onRadar({monster.posx, monster.posy});
        // A monster without a row in the configuration still gets the plain marker.
        if (row && row->type == BattleDefine::MONSTER_TYPE_CITY_FLAG)
            addMarker(*reported, MiniMapInterface::flagOf(monster.unionId), flagSide, at);
        else addMarker(*reported, monsterMarker, monsterSide, at);
    }
}

void RadarMap::showTeammates() {
    teammates->removeAllChildren();
    for (Vec2 at : MiniMapInterface::checkAndGetTeammatePosInMultiDup()) {
        if (teammates->getChildrenCount() < TEAMMATE_NUM_IN_MULTI_DUP)
            addMarker(*teammates, mateMarker, flagSide, onRadar(at));
    }
}

void RadarMap::refreshPosition() {
    std::optional<Vec2> player = sceneProxy().getPlayerPosition();
    // The flag stays hidden until a position is known for the first time. After that, a moment
    // without a position leaves it at its last place.
    myposflag->setVisible(myposflag->isVisible() || player);
    if (!player) return;
    position->setString(fmt::format("({},{})", int(player->x), int(player->y)));
    myposflag->setPosition(onRadar(*player));
}

void RadarMap::setShow(bool show) {
    // A tap during a slide is dropped, not queued. isShow_ changes when the slide starts, so it
    // can't tell whether the slide is over.
    if (isSliding_ || show == isShow_) return;
    isShow_ = show;
    isSliding_ = true;
    hideradar->setVisible(show);
    showradar->setVisible(!show);
    if (show) Placement::of(*mapcontent).slideBack(Offset::radar, Hidden::switchedAway, RadarPlace::slideSeconds);
    else
        Placement::of(*mapcontent)
            .slideAway(Offset::radar, Hidden::switchedAway, {RadarPlace::slidesBy, 0}, RadarPlace::slideSeconds);
    after(RadarPlace::slideSeconds, [this] { isSliding_ = false; });
    eventBus().dispatch(Event::RadarMapShow{show});
}
