#pragma once

#include "core/base/Panel.h"

// The open maps on one sheet, with the roads between them. The layout names each entry after its map: "map101".
class WorldMap : public Bound {
public:
    void build(Call<void()> onLeave);  // told when the player has set out for another map
    void refresh();                    // what is locked, where he is, who holds the capital

private:
    struct Entry;
    void buildEntry(Entry& entry);
    void drawRoads();
    void onEntry(int mapId);
    Control* entryOf(int mapId) const;

    Call<void()> onLeave_;
    Child<Control> mapList{this, "worldmap/mapList"}, roads{this, "worldmap/roads"}, self{this, "worldmap/selfPos"};
};
