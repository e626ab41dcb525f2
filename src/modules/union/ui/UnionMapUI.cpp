/*
 * This panel draws the cities of the factions' war from unionInfo() and acts on taps. It works in
 * two ways: in the map window a tap sends the player to the city, elsewhere it opens the card with
 * the city's award. addMap() chooses the first and must come before onShow(), which reads the
 * flag. The config table ties a scene to its place in the layout, and the map event redraws the
 * owners and awards.
 */
#include "modules/union/ui/UnionMapUI.h"

#include "config/SceneRow.h"
#include "config/UnionRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionDefine.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textArea = 134089, textTapToGo = 134105;
static constexpr float boxRise = 5;

void UnionMapUI::build() {
    // Cities stay hidden until showCity() finds them in the war data. Each row of the table needs
    // its node in the layout.
    for (const GvgMapRow& map : conf::gvg_cfg().rows()) cityNode(map.id)->setVisible(false);
    selfPos->setVisible(false);
    aside->setVisible(false);
    lblTips->setString(lang(textTapToGo));
    mapBg->setVisible(false);
}

void UnionMapUI::addMap() {
    isInMapWindow_ = true;
    mapBg->add(Image::createWithFile("picture", Union::pictureOfLand))->setContentSize(mapBg->getContentSize());
}

void UnionMapUI::onShow() {
    for (DisplayObject* part : std::initializer_list<DisplayObject*>{mapBg.get(), aside.get()})
        part->setVisible(isInMapWindow_);
    // Listens before asking, then draws what is already known without waiting for the answer.
    listen<Event::UnionBattleMapRefresh>(&UnionMapUI::refreshMap);
    network().sendMsg(CS_GVG_SEIZE_INFO{});
    refreshMap();
    // Null outside the map window, or when the player's scene is no city of the war. The marker is
    // then hidden.
    Control* here = isInMapWindow_ ? cityNode(master().getCurMapId()) : nullptr;
    selfPos->setVisible(here);
    if (!here) return;
    // The marker stands with its foot on the city's upper edge: for a city 60 high with its middle
    // at 100, that is 130.
    selfPos->setAnchorPoint(0.5f, 0);
    selfPos->setPosition(here->getPosition() + Vec2{0, here->getContentSize().height / 2});
}

// Nodes are named after `pos_id`, not the scene id: a row with `pos_id` 3 gives "city3". Returns
// null for a scene without a row.
Control* UnionMapUI::cityNode(int sceneId) {
    const GvgMapRow* map = conf::gvg_cfg().find(sceneId);
    return map ? unionMap->find<Control>("city" + std::to_string(map->pos_id)) : nullptr;
}

void UnionMapUI::refreshMap() {
    flat->setVisible(unionInfo().battleArea > 0);
    lblArea->setString(lang(textArea, unionInfo().battleArea));
    for (const GvgCity& city : unionInfo().unionBattleInfo) showCity(city);
}

void UnionMapUI::showCity(const GvgCity& city) {
    using namespace Union;
    Control* place = cityNode(city.sceneId);
    if (!place) return;
    place->setVisible(true);
    place->find<Label>("lblName")->setString(cityName(city.sceneId));
    auto& emblem = *place->find<Image>("imgUnion");
    emblem.setVisible(city.unionId != UNION_NONE);
    emblem.setSpriteFrameByName(MiniMapInterface::flagOf(city.unionId));
    place->find("select/red")->setVisible(city.unionId == UNION_JUSTIC);
    place->find("select/blue")->setVisible(city.unionId == UNION_EVIL);
    place->find("select/yellow")->setVisible(city.unionId == UNION_NONE);
    onTap(*place, [this, sceneId = city.sceneId] { onCity(sceneId); });
    // No chest in the map window, where a tap travels and doesn't open the card for claiming.
    showAward(*place, !isInMapWindow_ && city.awardState == CityAward::get);
}

// The chest moves up and down while the award can be claimed.
void UnionMapUI::showAward(Control& city, bool isDue) {
    DisplayObject& chest = *city.find("award");
    // The map is redrawn often. Without this check, each redraw would start the chest's motion
    // again on top of the one running.
    if (chest.isVisible() == isDue) return;
    chest.setVisible(isDue);
    if (isDue) showUpAndDownAct(*city.find("award/box"), boxRise);
}

void UnionMapUI::onCity(int sceneId) {
    // Not null, since only cities whose node was found get the tap handler.
    Control& place = *cityNode(sceneId);
    if (!isInMapWindow_) {
        // The card belongs to another panel, so it gets the middles of the city's left and right
        // edges in world coordinates.
        Vec2 left = place.convertToWorldSpace({0, place.getContentSize().height / 2});
        Vec2 right = place.convertToWorldSpace({place.getContentSize().width, place.getContentSize().height / 2});
        return void(uiManager().openUI(Screen::UnionCityAwardTipUI, {sceneId, left.x, right.x, left.y}));
    }
    constexpr int textEnemysHome = 50160027;
    // The other faction's home can't be entered. It is known by its place on the map, not by its
    // present owner.
    int enemysHome =
        master().attributes().unionId == Union::UNION_JUSTIC ? Union::UNION_POS_EVIL : Union::UNION_POS_JUSTIC;
    if (conf::gvg_cfg().at(sceneId).pos_id == enemysHome) return refuse(textEnemysHome);
    const SceneRow& scene = conf::scene().at(sceneId);
    sceneProxy().playerMoveTo(sceneId, {scene.safeposx, scene.safeposy}, {.fly = false, .onArrive = [] {
        onHook().startHookByCondition();
    }, .queueWhenBusy = true});
    // Comes last, as it closes the window this map is in. The handler for the arrival captures
    // nothing for the same reason.
    uiManager().closeUI(Screen::MiniMapUI);
}
