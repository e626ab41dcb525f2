/*
 * Fills one list with either the monster places or the NPCs of a scene and hands a tapped entry to
 * the callback from build. build must run first, then show, because the tabs and the list read
 * scene_ without a null check. kind_ holds the chosen tab and decides both the content and the
 * layout. The whole panel slides in and out on its own, without touching the list.
 */
#include "modules/miniMap/SideList.h"

#include "config/MonsterRow.h"
#include "core/game/MapConsts.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "modules/miniMap/MapPicture.h"

static constexpr int textNoMonsters = 70161, textNoNpcs = 70162;
static constexpr float slideSeconds = 0.2f, rowHeight = 56;
static constexpr Color chosenTab{255, 255, 255}, otherTab{217, 198, 178};

struct SideList::Item : Bound {
    Child<Control> item{this, "."};
    Child<Label> text{this, "text"};
    Child<DisplayObject> hightLight{this, "hightLight"};
};

void SideList::build(Call<bool(const Entry&)> go) {
    go_ = std::move(go);
    npclist->setItemInterval(0);
    npclist->setTopInterval(0);
    npclist->setBottomInterval(0);
    clip->clipToBounds();
    clip->isClickThrough = panel->isClickThrough = true;
    retract->onClick = [this] { toggle(); };
    onTap(*selectMonster, [this] { onTab(Kind::monsters); });
    onTap(*selectNpc, [this] { onTab(Kind::npcs); });
}

void SideList::show(const SceneRow& scene) {
    // Only the address is kept, so the row must stay alive as long as the list is in use.
    scene_ = &scene;
    // Asks for the finished entries, so monsters without a configuration row don't count. Monsters
    // come first, then NPCs.
    if (!entriesOf(Kind::monsters).empty()) showList(Kind::monsters);
    else showList(entriesOf(Kind::npcs).empty() ? Kind::none : Kind::npcs);
}

void SideList::toggle() {
    using namespace engine;
    if (isSliding_) return;
    isSliding_ = true;
    // Must be read before setVisible(true) below, which is there so that the panel can be seen
    // while it slides in.
    bool comes = !panel->isVisible();
    Vec2 away{-panel->getContentSize().width, 0};
    panel->setVisible(true);
    panel->setPosition(comes ? away : Vec2{});
    panel->setOpacity(comes ? 0 : 255);
    panel->runAction(fadeTo(slideSeconds, comes ? 255 : 0));
    panel->runAction(sequence(moveTo(slideSeconds, comes ? Vec2{} : away), call([this, comes] {
        panel->setVisible(comes);
        isSliding_ = false;
    })));
}

std::vector<SideList::Entry> SideList::entriesOf(Kind kind) const {
    constexpr int textNameAndLevel = 50144001;
    std::vector<Entry> entries;
    if (showsNoMarkers(*scene_)) return entries;
    if (kind == Kind::npcs) {
        // vradius counts grid cells; the product with GRID_LENGTH is in map units, like the
        // position.
        for (const SceneNpc& npc : scene_->npc)
            entries.push_back(
                {npc.npctitle, {npc.posx, npc.posy}, float(npc.vradius * BattleDefine::GRID_LENGTH), npc.id});
    } else if (kind == Kind::monsters) {
        for (const ScenePoint& point : scene_->monsterpoint) {
            if (const MonsterRow* row = conf::monster().find(point.monster))
                entries.push_back({lang(textNameAndLevel, row->name, row->lv), {point.posx, point.posy}});
        }
    }
    return entries;
}

void SideList::onTab(Kind kind) {
    if (kind == kind_) return;
    if (kind == Kind::monsters && scene_->monsterpoint.empty()) return refuse(textNoMonsters);
    if (kind == Kind::npcs && scene_->npc.empty()) return refuse(textNoNpcs);
    showList(kind);
}

void SideList::showList(Kind kind) {
    // Must be set before arrangeTabs, which reads it.
    kind_ = kind;
    for (auto [tab, chosen] :
         {std::pair(selectMonster.get(), kind == Kind::monsters), std::pair(selectNpc.get(), kind == Kind::npcs)}) {
        tab->getChild("selecedimg")->setVisible(chosen);
        tab->getChild("normal")->setVisible(!chosen);
        tab->getChild<Label>("btnText")->setFontColor(chosen ? chosenTab : otherTab);
    }
    std::vector<Entry> entries = entriesOf(kind);
    arrangeTabs(int(entries.size()));
    fill(*npclist, std::move(entries), [this](Item& row, const Entry& entry, int) {
        row.text->setString(entry.text);
        row.hightLight->setVisible(false);
        // The entry is captured by value because the vector is gone when the tap comes.
        onTap(*row.item, [this, &row, entry] {
            if (!go_(entry)) return;
            for (const Ref<DisplayObject>& other : npclist->getItems())
                rowOf<Item>(*other).hightLight->setVisible(false);
            row.hightLight->setVisible(true);
        });
    });
}

// Monsters are listed between the two tabs, NPCs below both. The second tab moves up to the last monster.
void SideList::arrangeTabs(int count) {
    float top = selectMonster->getPositionY(), tab = selectNpc->getContentSize().height;
    float list = npclist->getContentSize().height;
    // With the first tab at 500, a list height of 400 and a tab height of 50, three monsters take
    // 168: the second tab goes to 282 and the list to 100. For NPCs the tab goes to 450 and the
    // list to 50. A long monster list stops pushing the tab down at the list's own height.
    float between = kind_ == Kind::monsters ? std::min(list, float(count) * rowHeight) : 0;
    selectNpc->setPositionY(top - between - tab);
    npclist->setPositionY(top - list - (kind_ == Kind::monsters ? 0 : tab));
}
