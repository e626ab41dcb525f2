/*
 * Slides the groups of the main screen out and back, and hides or shows single areas for features,
 * dialogs and dungeons. Map changes and flights dispatch the shrink and reset events, and the
 * listeners for these do the sliding, guarded by isShrink_. Each cause uses its own Offset or
 * Hidden value on a group's Placement, so one cause can end while another still holds.
 * HudGroupsChange tells other pieces, such as LeftPanels, when a slide starts or a feature changes
 * an area.
 */
#include "modules/battleScene/frame/Groups.h"

#include "core/frames/TracePanel.h"
#include "core/ui/Notch.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/LeftPanels.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

using BattleUIInterface::Area;

static constexpr float shrinkSeconds = BattleDefine::ROLE_MAP_FLY_SHRINK_LAYER_TIME;

struct WayOut {
    const char* name;
    Vec2 by;
};
// How far each group moves to leave the window: "topleft" goes 300 to the left and 100 up. Each
// name must be a node of the layout, because place() dereferences what find() returns.
static constexpr WayOut groupsWaysOut[] = {
    {"topleft", {-300, 100}},  {"topmid", {0, 200}},      {"topright", {480, 200}},        {"lefttask", {-245, 0}},
    {"leftnotice", {-300, 0}}, {"layLeftMid", {-245, 0}}, {"virtualRocker", {-190, -190}}, {"bottomleft", {-190, -190}},
    {"bottommid", {0, -190}},  {"bottomexp", {0, -190}},  {"bottomright", {380, -410}},
};

void Groups::build() {
    listen<Event::ShrinkAllLayerEvent>([this](auto& shrink) { shrinkLayer(shrink.isNotNeedMoveAct); });
    listen<Event::ResetShrinkAllLayerEvent>(&Groups::resetShrinkLayer);
    listen<Event::MapChangeBegin>([](auto&) { eventBus().dispatch(Event::ShrinkAllLayerEvent{}); });
    listen<Event::MapFlyStart>([](auto&) { eventBus().dispatch(Event::ShrinkAllLayerEvent{}); });
    listen<Event::MapFlyComplete>([](auto&) { eventBus().dispatch(Event::ResetShrinkAllLayerEvent{}); });
    listen<Event::MapChangeEnd>(&Groups::onMapChangeEnd);
    listen(&Groups::onUIClose);
    listen(&Groups::onMainSceneHideLeftView);
    listen<Event::DupApply>(&Groups::onDupApply);
    listen<Event::DupExit>(&Groups::dupExit);
    listen<Event::IosOrientationChangedEvent>(&Groups::avoidNotch);
}

static bool isFlyingIntoMap() { return sceneProxy().getPlayerState() == StateConsts::States::FlyIntoMap; }

void Groups::refresh() {
    avoidNotch();
    // If the screen is shown in the middle of a flight into the map, the groups go out at once
    // without a slide; MapFlyComplete brings them back.
    if (isFlyingIntoMap()) shrinkLayer(true);
    else resetShrinkLayer();
}

// ---- sliding out and back

void Groups::shrinkLayer(bool immediate) {
    // Requests are not counted. A map change followed by a flight slides the groups out once, and
    // the first reset brings them back.
    if (isShrink_) return;
    isShrink_ = true;
    float seconds = immediate ? 0 : shrinkSeconds;
    for (auto [group, by] : groupsWaysOut) place(group).slideAway(Offset::shrink, Hidden::shrunk, by, seconds);
    for (const auto& [name, by] : hud().slidingScreens) {
        // Only screens that are open now can slide; for the others the lookup gives null.
        if (Panel* sliding = uiManager().getOpenedUI(name)) {
            Placement::of(*sliding).slideAway(Offset::shrink, Hidden::shrunk, by, seconds);
        }
    }
    eventBus().dispatch(Event::HudGroupsChange{});
}

void Groups::resetShrinkLayer() {
    if (!isShrink_) return;
    isShrink_ = false;
    for (auto [group, by] : groupsWaysOut) place(group).slideBack(Offset::shrink, Hidden::shrunk, shrinkSeconds);
    for (const auto& [name, by] : hud().slidingScreens) {
        if (Panel* sliding = uiManager().getOpenedUI(name)) {
            Placement::of(*sliding).slideBack(Offset::shrink, Hidden::shrunk, shrinkSeconds);
        }
    }
    eventBus().dispatch(Event::HudGroupsChange{});
}

void Groups::onMapChangeEnd() {
    // If the player still flies into the new map, the groups stay out until MapFlyComplete.
    if (!isFlyingIntoMap()) eventBus().dispatch(Event::ResetShrinkAllLayerEvent{});
}

// A screen that closes while it slides out must open at its normal place next time.
void Groups::onUIClose(const Event::UIClose& closed) {
    // Looks in the cache, not among the open screens, because this one is closing. Without the
    // reset it would keep the offset of the interrupted slide.
    Panel* sliding = uiManager().getCachedUI(closed.name);
    if (!sliding || !hud().slidingScreens.contains(closed.name)) return;
    Placement::of(*sliding).setOffset(Offset::shrink, {});
}

void BattleUIInterface::showCrossServerArean() {
    for (Area area : {Area::task, Area::right, Area::playerHead, Area::enemyHp}) setHidden(area, true);
}

void BattleUIInterface::hideCrossServerArean() {
    for (Area area : {Area::right, Area::playerHead, Area::enemyHp}) setHidden(area, false);
}

// ---- hiding

Placement& Groups::place(Area area) {
    // Some areas lie inside others: activity and timetable belong to "topright", pkMode to
    // "topleft", so they also disappear with right or playerHead. pkMode leaves the switch for the
    // last return, which gives the function a result on every path.
    switch (area) {
    case Area::task: return place("lefttask");
    case Area::layMid: return place("layLeftMid");
    case Area::activity: return place("topright/activity");
    case Area::timetable: return place("topright/timetable");
    case Area::playerHead: return place("topleft");
    case Area::right: return place("topright");
    case Area::enemyHp: return place("topmid");
    case Area::pkMode: break;
    }
    return place("topleft/char/pkmode");
}

void BattleUIInterface::setHidden(Area area, bool hidden) {
    auto* groups = hudPiece<Groups>();
    if (!groups) return;
    // Changes only the byFeature reason. isHidden() asks for the same one, so it stays false for
    // an area that has merely slid out or is hidden by a dialog.
    groups->place(area).hide(Hidden::byFeature, hidden);
    eventBus().dispatch(Event::HudGroupsChange{});
    if (area == Area::task) eventBus().dispatch(Event::FuncnoticeRefresh{});
}

bool BattleUIInterface::isHidden(Area area) {
    auto* groups = hudPiece<Groups>();
    return groups && groups->place(area).isHidden(Hidden::byFeature);
}

void Groups::onMainSceneHideLeftView(const Event::MainSceneHideLeftView& view) {
    // Of the bottom group only the chat is hidden; the rest of "bottommid" stays.
    for (const char* group : {"lefttask", "layLeftMid", "leftnotice", "bottommid/chat"}) {
        place(group).hide(Hidden::byDialog, !view.isVisible);
    }
}

void Groups::onDupApply() {
    BattleUIInterface::hideTask();
    BattleUIInterface::hideLayMid();
    // The buttons on the right go only in this type of dungeon; the quests and the left middle go
    // in each.
    if (currentMapType() == BattleDefine::MAP_TYPE_CROSS_MUL_DUPLICATE) BattleUIInterface::hideRightBtns();
}

void Groups::dupExit() {
    // On this map the areas stay as they are, so the exit shows nothing yet.
    if (master().getCurMapId() == MapTypeUtil::CROSS_BOSS_TEMP_MAP_ID) return;
    // The quests stay hidden while a panel has their place for itself.
    if (!hudPiece<LeftPanels>()->replacesTask()) BattleUIInterface::showTask();
    BattleUIInterface::showLayMid();
}

// The upper groups also avoid the phone's round corners.
void Groups::avoidNotch() {
    // Runs at each refresh and again when the phone is turned, since the notch may then be on the
    // other side.
    for (const char* group : {"lefttask", "leftnotice", "layLeftMid"}) {
        place(group).setOffset(Offset::notch, notchShift(Notch::Left));
    }
    place("topleft").setOffset(Offset::notch, notchShift(Notch::Left, {.x1 = 10, .x2 = 10, .y1 = -10, .y2 = -10}));
    place("topright").setOffset(Offset::notch, notchShift(Notch::Right, {.x1 = -20, .x2 = -20, .y1 = -10, .y2 = -10}));
    place("bottomright").setOffset(Offset::notch, notchShift(Notch::Right));
}
