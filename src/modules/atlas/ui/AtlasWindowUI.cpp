/*
 * Builds the window's tabs from one table, whose order also decides which tab is tried first on
 * opening. Each tab hands its id to the page as the argument.
 */
#include "modules/atlas/ui/AtlasWindowUI.h"

#include "core/utils/Lang.h"
#include "modules/atlas/AtlasInfo.h"
#include "modules/atlas/ui/AtlasUI.h"

struct AtlasTab {
    ATLAS_TAB id;
    const char* name;
    int caption;
};
static constexpr AtlasTab atlasTabs[] = {
    {YeWai, "YeWai", 100073}, {KuoFu, "KuoFu", 100074}, {Boss, "Boss", 46044}, {JYBoss, "JYBoss", 46045}};

void AtlasWindowUI::onShow() {
    auto canRaise = [](const AtlasTab& tab) { return atlasInfo().canLevelUpIn(tab.id); };
    // Gives nullptr when no tab has a card to raise, which is why first is tested before use.
    const AtlasTab* first = findIf(atlasTabs, canRaise);
    FrameSmallTabUI::onShow(first ? first->name : "");
}

std::vector<TabCnf> AtlasWindowUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const AtlasTab& tab : atlasTabs) {
        // showRedDot copies the id and asks atlasInfo() at each call, so the dot doesn't keep the
        // state from when the list was built.
        tabs.push_back({.pageName = tab.name,
                        .tabName = lang(tab.caption),
                        .page = pageKind<AtlasUI>("atlas/AtlasUISkin"),
                        .pageKey = "atlas",
                        .argument = tab.id,
                        .showRedDot = [id = tab.id] { return atlasInfo().canLevelUpIn(id); }});
    }
    return tabs;
}

std::string AtlasWindowUI::getUITitle() {
    constexpr int textAtlas = 100075;
    return lang(textAtlas);
}

void AtlasWindowUI::addEvents() { listen<Event::AtlasUpdateRedIcon>(&AtlasWindowUI::showRedDot); }
