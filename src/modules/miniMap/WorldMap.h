#pragma once

#include "core/base/Panel.h"

// The world's maps and the roads between them. In the layout each entry has the name of its map, for example "map101".
class WorldMap : public Bound {
public:
    void build(Call<void()> onLeave);  // onLeave: the player sets out for a map
    void refresh();                    // updates locks, the player's place and the capital's owner

private:
    struct Entry;
    void buildEntry(Entry& entry);
    void drawRoads();
    void onEntry(int mapId);
    Control* entryOf(int mapId) const;

    Call<void()> onLeave_;
    Child<Control> mapList{this, "worldmap/mapList"}, roads{this, "worldmap/roads"},
        playerMark{this, "worldmap/selfPos"};
};
