#pragma once

#include "config/SceneRow.h"
#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "modules/miniMap/MiniMapInterface.h"

// A whole map, fitted into its frame, with all its markers. Points are map positions unless the name says otherwise.
class MapPicture : public Bound {
public:
    void show(const SceneRow& scene);
    std::optional<Vec2> mapPointAt(Vec2 inWindow) const;  // nothing: outside the picture

    void showPlayer(Vec2 at);
    void showTeammates(const std::vector<Vec2>& places);
    void showPath(const std::vector<Vec2>& path);
    void showReported(const std::vector<DynamicMonster>& monsters);

private:
    Vec2 onPicture(Vec2 point) const { return point * factor_; }
    Control& addMarker(Control& layer, const Control& model, Vec2 point);
    void addExit(const SceneExit& exit);
    void addMonster(Control& layer, const DynamicMonster& marked, std::vector<Rect>& taken);

    float factor_ = 1;
    std::vector<Rect> fixedLabels_;  // labels that stay while this map is shown

    Child<Control> frame{this, "currMap/mapsize"}, picture{this, "currMap/mapsize/playerMapsp"};
    Child<Control> ground{this, "currMap/mapsize/ground"};
    Child<Control> image{this, "currMap/mapsize/playerMapsp/image"}, fixed{this, "currMap/mapsize/playerMapsp/fixed"};
    Child<Control> reported{this, "currMap/mapsize/playerMapsp/reported"},
        dots{this, "currMap/mapsize/playerMapsp/dots"};
    Child<Control> teammates{this, "currMap/mapsize/playerMapsp/teammates"},
        self{this, "currMap/mapsize/playerMapsp/selfPos"};
    Child<Control> npc{this, "commonIcon/npc"}, monster{this, "commonIcon/monster"}, gate{this, "commonIcon/gate"};
    Child<Label> monsterinfo{this, "commonIcon/monsterinfo"}, jumpname{this, "commonIcon/jumpname"};
    Child<Control> line{this, "commonIcon/line"}, mate{this, "commonIcon/otherposflag"};
};

bool showsNoMarkers(const SceneRow& scene);  // the map shows no markers and no lists

// The dots of a line through these points. dotSide is their size. Wide gaps are filled. Points whose dots would
// overlap are left out, except the last.
std::vector<Vec2> dotsAlong(const std::vector<Vec2>& points, float dotSide);
