/*
 * Runs the map window, which shows one view at a time: the current map, the world map or the map
 * of the faction war's cities. onShow fills the current map, chooses the view, and then follows
 * the player by polling and other changes by events. Taps on the map and choices in the side list
 * both end in sendTo, which starts a walk or a flight. The route's dots are drawn from the shared
 * MiniMapInfo and go when the player stops, cancels or flies off.
 */
#include "modules/miniMap/MiniMapUI.h"

#include "core/base/TapMeaning.h"
#include "core/ui/Button.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/miniMap/MiniMapInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/base/Change.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

#include <fmt/format.h>

static constexpr int textWorldMap = 100358, textCurrentMap = 100359, textUnionMap = 135141, textNotWhileJumping = 6225;
static constexpr double pollSeconds = 0.2;
// Three polls of 0.2 seconds, so about 0.6 seconds without movement.
static constexpr int ticksUntilHeStands = 3;

void MiniMapUI::build() {
    // Binding gives the parts their nodes in this window, so it comes before their build calls.
    for (Bound* part : std::initializer_list<Bound*>{&picture_, &list_, &world_}) part->bind(*this, getName());
    list_.build([this](const SideList::Entry& entry) { return onListEntry(entry); });
    world_.build([this] { closeUI(); });
    // The whole area takes the tap itself, so markers drawn on it don't catch it.
    mapsize->touchChildren = false;
    bindClickEvent(*mapsize, [this](const TouchRecord& touch) { onTouchCurrentMap(touch.p); });
    findButton->onClick = [this] { list_.toggle(); };
    cur->onClick = [this] {
        // From the current map the button leads to the other view, or stays if there is none; from
        // another view it leads back.
        changeMap(showType_ == MINI_MAP_TYPE::currentType ? otherView().value_or(showType_)
                                                          : MINI_MAP_TYPE::currentType);
    };
    setHarmless(*cur);
}

void MiniMapUI::onShow(MINI_MAP_TYPE showType) {
    // Goes first because it sets scene_, which the maze check and the tap handlers read.
    showCurrentMap();
    changeMap(showType);
    every(pollSeconds, [this] { refreshPosition(); });

    // Takes and ignores any arguments, so the same code serves the first fill and the event.
    auto showTeammates = [this](auto&&...) {
        picture_.showTeammates(MiniMapInterface::checkAndGetTeammatePosInMultiDup());
    };
    showTeammates();
    listen<Event::UpdateTeammatePosInMultiDup>(showTeammates);
    listen<Event::UpdateDynamicMonster>([this](auto& report) { picture_.showReported(report.extMonserList); });
    listen<Event::RoleCancelFindPath>([this](auto&) { picture_.showPath({}); });
    listen(&MiniMapUI::onChangeSceneFailed);
    listen<Event::MapChangeEnd>([this](const Event::MapChangeEnd& change) {
        if (change.isReturn()) return updatePathLine();  // after a reconnect the view stays
        showCurrentMap();
        // The view that was open may not exist on the new map, so the window returns to the one
        // that always does.
        changeMap(MINI_MAP_TYPE::currentType);
    });
    listen<Event::AttackCityInfoUpdate>([this](auto&) { world_.refresh(); });
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) world_.refresh();
    });
    // Comes last, so that the listener for UpdateDynamicMonster is already there when features
    // answer.
    eventBus().dispatch(Event::MiniMapOpenState{});
}

// The window is cached, but the city map isn't kept: loadUnionMap builds it again when it is next
// shown.
void MiniMapUI::onHide() { unionmap->removeAllChildren(); }

// ---- the views

void MiniMapUI::showCurrentMap() {
    const SceneRow& scene = conf::scene().at(master().getCurMapId());
    // The picture is loaded and faded in only for another map. Opening the window again on the
    // same map keeps it.
    if (scene_ != &scene) {
        scene_ = &scene;
        picture_.show(scene);
    }
    mapname->setString(scene.name);
    // The notice appears where a tap on the map makes the player walk, as onTouchCurrentMap flies
    // only if is_shoes is 1.
    FlymapNotice->setVisible(scene.is_shoes != 1);
    mazeHint->setVisible(isMaze());
    wayHint->setVisible(!isMaze());
    list_.show(scene);
    world_.refresh();
    // Has to follow picture_.show, which empties the layer with the dots.
    updatePathLine();
    refreshPosition();
}

// The view offered besides the current map. The faction war's map goes before the world map, but
// only if a maker has been set. Elsewhere, as in a maze, there is none, so changeMap falls back to
// the current map and hides the button.
std::optional<MINI_MAP_TYPE> MiniMapUI::otherView() const {
    if (MapTypeUtil::isInUnionBattleMap() && unionMapMaker().create) return MINI_MAP_TYPE::unionType;
    if (MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_NORMAL)) return MINI_MAP_TYPE::worldType;
    return {};
}

void MiniMapUI::changeMap(MINI_MAP_TYPE showType) {
    using enum MINI_MAP_TYPE;
    if (showType != currentType && otherView() != showType) showType = currentType;  // can't be opened from here
    if (showType == unionType) loadUnionMap();
    showType_ = showType;
    currMap->setVisible(showType == currentType);
    worldmap->setVisible(showType == worldType);
    unionmap->setVisible(showType == unionType);

    cur->setVisible(showType != currentType || otherView());
    cur->setString(lang(showType != currentType    ? textCurrentMap
                        : otherView() == unionType ? textUnionMap
                                                   : textWorldMap));
    findButton->setVisible(showType == currentType);
    // Keeps the distance between the buttons' home positions: with homes at 100 for cur and 60 for
    // findButton, a cur at 120 puts findButton at 80. If cur is hidden, findButton takes its
    // place.
    findButton->setPositionY(cur->isVisible() ? cur->getPositionY() + findButton->home().y - cur->home().y
                                              : cur->getPositionY());
}

void MiniMapUI::loadUnionMap() {
    // Built once per opening. changeMap gets here only after otherView has found that create is
    // set.
    if (unionmap->getChildrenCount() > 0) return;
    Ref<Control> cities = unionmap->add(unionMapMaker().create());
    Size room = unionmap->getContentSize(), size = cities->getContentSize();
    cities->setAnchorPoint(0.5f, 0.5f);
    // Shrinks but never enlarges: 1200 x 600 in a room of 600 x 400 gives a scale of 0.5.
    cities->setScale(std::min({1.0f, room.width / size.width, room.height / size.height}));
    cities->setPosition(unionmap->centerInner());
}

// ---- moving the player

static bool mayGoOrSay() {
    bool jumps = sceneProxy().getPlayerIsJump();
    if (jumps) refuse(textNotWhileJumping);
    return !jumps;
}

bool MiniMapUI::isMaze() const { return scene_->maptype == BattleDefine::MAP_TYPE_MAZE; }

// In the maze, the player must find the way himself, so taps do nothing. For a tap on a roof or a lake, he goes to the
// nearest point beside it.
void MiniMapUI::onTouchCurrentMap(Vec2 inWindow) {
    // tap_ is asked first, so a tap that it turns down doesn't bring up the message about jumping.
    if (!tap_.take() || !mayGoOrSay() || isMaze()) return;
    // The frame can be larger than the picture, and a tap beside the picture does nothing. If no
    // attainable point is found, the tapped one is used.
    if (std::optional<Vec2> to = picture_.mapPointAt(inWindow))
        sendTo(findNearestAttainable(*to).value_or(*to), scene_->is_shoes == 1);
}

bool MiniMapUI::onListEntry(const SideList::Entry& entry) {
    if (!mayGoOrSay()) return false;
    bool fly = PlayerChecks::checkCanFly() && !MapTypeUtil::isTargetInBoss(scene_->id);
    Call<void()> talk;  // none with monsters: the player fights there, if he has started auto-fight on the way
    // Copies the id, because the call runs on arrival, when entry may be gone.
    if (entry.npcId)
        talk = [npcId = entry.npcId] {
            uiManager().closeUI(Screen::MiniMapUI);  // NPCs don't talk while a window is open
            eventBus().dispatch(Event::NPCClicked{npcId});
        };
    sendTo(entry.at, fly, entry.radius, std::move(talk));
    return true;
}

// During a flight the window closes, during a walk it stays.
void MiniMapUI::sendTo(Vec2 to, bool fly, float radius, Call<void()> onArrive) {
    WalkOptions options{.radius = radius, .fly = fly, .onArrive = std::move(onArrive)};
    // fly is only a wish, so the player's state is asked after the move has started. The window
    // stays open if the move was refused or he walks.
    if (!sceneProxy().playerMoveTo(scene_->id, to, std::move(options)) || !sceneProxy().getPlayerIsFly()) return;
    kept<MiniMapInfo>().path.clear();
    closeUI();
}

void MiniMapUI::onChangeSceneFailed(const Event::MiniMapChangeSceneFailed& failed) {
    const SceneRow* scene = conf::scene().find(failed.mapID);
    // For a known map, the player is sent to its safe point by flight instead.
    if (!scene) return;
    sceneProxy().playerMoveTo(scene->id, {scene->safeposx, scene->safeposy}, {.fly = true});
}

// ---- following the player

void MiniMapUI::updatePathLine() {
    // A new route starts the count afresh, so its dots aren't removed before the player has set
    // off.
    stillTicks_ = 0;
    picture_.showPath(kept<MiniMapInfo>().path);
}

// The whole path is shown until the player stops.
void MiniMapUI::refreshPosition() {
    Vec2 at = sceneProxy().getPlayerPosition().value_or(Vec2{});
    // changeTo stores the new position and tells whether it differs from the last one.
    stillTicks_ = changeTo(lastPosition_, at) ? 0 : stillTicks_ + 1;
    // Equality, not "at least", so the route is cleared once per stop while the count goes on
    // rising.
    if (stillTicks_ == ticksUntilHeStands) {
        kept<MiniMapInfo>().path.clear();
        picture_.showPath({});
    }
    picture_.showPlayer(at);
    // Rounded up, so 12.2 and 30 are shown as 13,30.
    coordinationText->setString(fmt::format("{},{}", int(std::ceil(at.x)), int(std::ceil(at.y))));
}
