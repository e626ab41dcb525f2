#pragma once

#include "config/SceneRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"

// The panel over the map, with lists of its monsters and its NPCs.
class SideList : public Bound {
public:
    struct Entry {
        std::string text;
        Vec2 at;
        float radius = 0;
        int npcId = 0;  // 0: a place with monsters
    };

    // `go` leads the player to the entry; it returns false if he can't leave now
    void build(Call<bool(const Entry&)> go);
    void show(const SceneRow& scene);
    void toggle();

private:
    enum class Kind { none, monsters, npcs };
    struct Item;
    void onTab(Kind kind);
    void showList(Kind kind);
    std::vector<Entry> entriesOf(Kind kind) const;
    void arrangeTabs(int count);

    Call<bool(const Entry&)> go_;
    const SceneRow* scene_ = nullptr;
    Kind kind_ = Kind::none;
    bool isSliding_ = false;

    Child<Control> clip{this, "currMap/side"}, panel{this, "currMap/side/leftpanel"};
    Child<Control> selectMonster{this, "currMap/side/leftpanel/selectMonster"},
        selectNpc{this, "currMap/side/leftpanel/selectNpc"};
    Child<ListView> npclist{this, "currMap/side/leftpanel/npclist"};
    Child<Button> retract{this, "currMap/side/leftpanel/retract"};
};
