/*
 * Supplies the leaderboard window's title and its tabs, one for each opened kind. The tabs name
 * the same page and differ in the view they pass to it.
 */
#include "modules/rank/ui/RankMainUI.h"

#include "core/utils/Lang.h"
#include "modules/rank/ui/RankUI.h"

std::string RankMainUI::getUITitle() {
    constexpr int textLeaderboards = 100494;
    return lang(textLeaderboards);
}

std::vector<TabCnf> RankMainUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const RankKind* kind : RankDefine::getOpenedTabList()) {
        std::string picture = kind->tabPicture;
        // The view's number as text: "2" opens the level tab, for example.
        tabs.push_back({.pageName = std::to_string(int(kind->view)),
                        .tabName = lang(kind->name),
                        .norImg = picture + "_nl",
                        .choImg = picture + "_dn",
                        .page = pageKind<RankUI>("rank/RankUISkin"),
                        .pageKey = "rank",
                        .argument = kind->view});
    }
    return tabs;
}
