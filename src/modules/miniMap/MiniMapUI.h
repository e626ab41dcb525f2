/*
 * Puts the large map window together from a picture of the current map, a list at its side and the
 * world map, with a container for a union map beside them. A view is picked by MINI_MAP_TYPE, and
 * showType_ starts with the current map. SideList and WorldMap report back through callbacks, so
 * setting the player in motion stays out of the list.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "modules/miniMap/MapPicture.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/miniMap/SideList.h"
#include "modules/miniMap/WorldMap.h"

// A tap on a map sends the player there.
class MiniMapUI : public Panel {
public:
    using Panel::Panel;
    void onShow(MINI_MAP_TYPE showType);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
    void updatePathLine();

private:
    void build() override;
    void onHide() override;
    void showCurrentMap();
    void changeMap(MINI_MAP_TYPE showType);
    std::optional<MINI_MAP_TYPE> otherView() const;  // the other map that can be opened from here
    void loadUnionMap();

    bool isMaze() const;
    void onTouchCurrentMap(Vec2 inWindow);
    // Has the shape of the callback that SideList::build takes. On false the list leaves its
    // highlight as it was.
    bool onListEntry(const SideList::Entry& entry);
    void onChangeSceneFailed(const Event::MiniMapChangeSceneFailed& failed);
    void sendTo(Vec2 to, bool fly, float radius = 0, Call<void()> onArrive = {});
    void refreshPosition();

    MapPicture picture_;
    SideList list_;
    WorldMap world_;
    // Not owned, and null until a scene is set.
    const SceneRow* scene_ = nullptr;
    MINI_MAP_TYPE showType_ = MINI_MAP_TYPE::currentType;
    Cooldown tap_{1};
    Vec2 lastPosition_;
    int stillTicks_ = 0;

    Child<Control> currMap{this, "currMap"}, worldmap{this, "worldmap"}, unionmap{this, "unionmap"};
    Child<Control> mapsize{this, "currMap/mapsize"};
    Child<Button> cur{this, "cur"}, findButton{this, "find"};  // cur: to the other map
    Child<Label> mapname{this, "currMap/coordination/mapname"},
        coordinationText{this, "currMap/coordination/coordinationText"};
    Child<DisplayObject> FlymapNotice{this, "currMap/FlymapNotice"}, wayHint{this, "currMap/wayHint"},
        mazeHint{this, "currMap/mazeHint"};
};
