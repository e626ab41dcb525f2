/*
 * Slides the upper right icons out and back, and keeps the related displays in step. The arrow,
 * the map's type and calls from other features all end in setCollapsed(), which moves the groups,
 * announces the new state and lets showIconTips() open or close the reminder. Collapse and radar
 * use separate placement offsets, so either can change without undoing the other.
 */
#include "modules/battleScene/entries/RightIconArea.h"

#include "modules/battleScene/entries/RightupClassifyActivityUI.h"
#include "modules/battleScene/frame/Groups.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"

static constexpr float collapseSeconds = 0.5f;

void RightIconArea::build() {
    makeHudButton(*showpreshow, [this] { setCollapsed(!isCollapsed_, collapseSeconds); });
    showpreshow->adjustTouchBox(6, 12);
    listen(&RightIconArea::onMapChange);
    listen<Event::HudGroupsChange>(&RightIconArea::showIconTips);
    listen(&RightIconArea::radarHideCallback);
}

void RightIconArea::onHide() {
    // Forgetting both flags makes the next refresh() apply the map's rule afresh and allows a new
    // reminder.
    showsIconTips_ = hasShown_ = false;
    RightupClassifyActivityUI::close();
}

void RightIconArea::setCollapsed(bool collapsed, float seconds) {
    // A repeated request neither restarts the slide nor announces anything.
    if (isCollapsed_ == collapsed) return;
    isCollapsed_ = collapsed;
    Slide slide{seconds, engine::Ease::exponentialOut};
    // As a factor, 0 brings each group back to no offset, and 1 moves it by its full distance.
    float out = collapsed ? 1 : 0;
    Placement::of(*activity).setOffset(Offset::collapse, Vec2{200, 200} * out, slide);
    Placement::of(*activity2).setOffset(Offset::collapse, Vec2{300, 300} * out, slide);
    Placement::of(*timetable).setOffset(Offset::collapse, Vec2{300, 300} * out, slide);
    imgarrowleft->setVisible(collapsed);
    imgarrowright->setVisible(!collapsed);

    // A guide's arrow would stay visible without its icon.
    activity->eachChild([&](DisplayObject& icon) {
        if (DisplayObject* arrow = static_cast<Control&>(icon).getChild("guideArrows")) arrow->setVisible(!collapsed);
    });
    eventBus().dispatch(Event::MultiDamageRankVisible{collapsed});
    showIconTips();
}

void RightIconArea::onMapChange(const Event::MapChange& change) {
    if (!change.isReturn) updateRightBtnsState();
}

void RightIconArea::refresh() {
    // Only the first refresh after a hide applies the map's rule. Later ones keep what the player
    // chose with the arrow, and just announce it again.
    if (std::exchange(hasShown_, true)) eventBus().dispatch(Event::MultiDamageRankVisible{isCollapsed_});
    else updateRightBtnsState();
}

void RightIconArea::updateRightBtnsState() {
    bool collapses = !contains(BattleDefine::NOT_HIDE_RIGHT_BTNS_MAP_LIST, currentMapType());
    // setCollapsed() would return without an event if nothing changed, so the state is announced
    // here.
    if (collapses != isCollapsed_) setCollapsed(collapses);
    else eventBus().dispatch(Event::MultiDamageRankVisible{collapses});
}

void RightIconArea::radarHideCallback(const Event::RadarMapShow& radar) {
    isRadarShown_ = radar.flag;
    // With the radar shown the offset is zero; with it hidden, the icons move right by the radar's
    // width.
    Vec2 by{radar.flag ? 0 : RadarPlace::width, 0};
    Placement::of(*activity).setOffset(Offset::radar, by, {RadarPlace::slideSeconds});
    Placement::of(*showpreshow).setOffset(Offset::radar, by, {RadarPlace::slideSeconds});
    // The open box moves by a relative distance, so the way back needs the opposite sign, not
    // zero.
    RightupClassifyActivityUI::moveAside(radar.flag ? -RadarPlace::width : RadarPlace::width, RadarPlace::slideSeconds);
}

void RightIconArea::showIconTips() {
    bool outOfSight = hudPiece<Groups>()->isShrink() || BattleUIInterface::isHidden(BattleUIInterface::Area::right);
    bool shows = isCollapsed_ && !outOfSight;
    if (outOfSight) RightupClassifyActivityUI::close();  // the menu closes with the icon that opened it
    if (showsIconTips_ == shows) return;  // showTipsMenu() would choose another icon, and close the open menu
    showsIconTips_ = shows;
    // This runs only when the wish for a reminder changes, so one collapse advances the turn by
    // one icon.
    if (shows) RightupClassifyActivityUI::showTipsMenu();
    else RightupClassifyActivityUI::close();
}

void BattleUIInterface::showRightBtns() {
    if (auto* area = hudPiece<RightIconArea>()) area->setCollapsed(false);
}

void BattleUIInterface::hideRightBtns() {
    if (auto* area = hudPiece<RightIconArea>()) area->setCollapsed(true);
}
