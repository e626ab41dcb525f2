/*
 * Frames the shop: it turns TAB_LIST into tabs that share one kind of page, and tells that page
 * through a ShopChoice which tab to show.
 */
#include "modules/shop/ui/ShopUI.h"

#include "core/utils/Lang.h"
#include "modules/shop/ShopDefine.h"
#include "modules/shop/ui/ShopContentUI.h"

static constexpr float closeMargin = 20;

void ShopUI::build() {
    FrameSmallTabUI::build();
    need("top/closeBtn").adjustTouchBox(closeMargin);
}

void ShopUI::onShow(const std::string& pageName, std::optional<int> itemTId) {
    auto* page = findIn(TAB_LIST, pageName, &ShopPage::pageName);
    // An unknown page name opens the first tab.
    ShopTab tab = page ? page->id : TAB_LIST[0].id;
    FrameSmallTabUI::onShow(shopPage(tab)->pageName, ShopChoice{tab, itemTId.value_or(0)});
}

std::vector<TabCnf> ShopUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const ShopPage& page : TAB_LIST) {
        // The argument names just the tab. Its itemTId stays 0, so a page opened with it starts at
        // its first item.
        tabs.push_back({.pageName = page.pageName,
                        .tabName = lang(page.tabName),
                        .norImg = page.norImg,
                        .choImg = page.choImg,
                        .page = pageKind<ShopContentUI>("shop/ShopUISkin"),
                        .pageKey = "shop",
                        .argument = ShopChoice{page.id}});
    }
    return tabs;
}

void ShopUI::onTabChosen(const TabCnf& tab) {
    // The cast throws unless the argument is a ShopChoice, the type that getTabList() stores.
    refreshCoinBar(shopPage(std::any_cast<ShopChoice>(tab.argument).tab)->coins());
}
