/*
 * Defines two windows with tabs: the faction's own, and the hall of rankings that can lie above
 * it. Each lists its tabs with the page to create and what that page needs, and leaves the
 * switching to FrameSmallTabUI. While the hall is shown it hides the tab bar of the window below,
 * and gives it back on hiding.
 */
#include "modules/union/ui/UnionUI.h"

#include "core/ui/Badges.h"
#include "modules/union/UnionInfo.h"
#include "modules/union/ui/UnionBattleUI.h"
#include "modules/union/ui/UnionDutyUI.h"
#include "modules/union/ui/UnionMilitaryRankUI.h"
#include "modules/union/ui/UnionRankUI.h"
#include "modules/union/ui/UnionTalentUI.h"

std::string UnionUI::getUITitle() {
    constexpr int textFaction = 135145;
    return lang(textFaction);
}

std::vector<TabCnf> UnionUI::getTabList() {
    constexpr int textPosts = 135125, textBattlefield = 135137, textRanks = 133313, textTalents = 133314;
    return {{.pageName = "officer",
             .tabName = lang(textPosts),
             .page = pageKind<UnionDutyUI>("union/UnionDutyUISkin"),
             .bg = "map/10331/court.jpg"},
            {.pageName = "battle",
             .tabName = lang(textBattlefield),
             .page = pageKind<UnionBattleUI>("union/UnionBattleUISkin"),
             .bg = Union::pictureOfLand,
             .showRedDot = badges().test({"unionBattle"})},
            {.pageName = "military",
             .tabName = lang(textRanks),
             .page = pageKind<UnionMilitaryRankUI>("union/UnionMilitaryRankUISkin"),
             .showRedDot = badges().test({"military"})},
            {.pageName = "talent",
             .tabName = lang(textTalents),
             .page = pageKind<UnionTalentUI>("union/UnionTalentUISkin"),
             .showRedDot = badges().test({"talent"})}};
}

void UnionUI::onShow(const std::string& pageName) {
    FrameSmallTabUI::onShow(pageName);
    refreshCoinBar({"gold", "prestige"});
}

void UnionUI::addEvents() {
    FrameSmallTabUI::addEvents();
    // The dots are tested when the tabs are listed, so a change in the battle map has to ask for
    // them again.
    listen<Event::UnionBattleMapRefresh>([this](auto&) { showRedDot(); });
}

std::string UnionRankHallUI::getUITitle() {
    constexpr int textScores = 134056;
    return lang(textScores);
}

// The tabs of the factions' window would be visible below those of the rankings.
static void showTabsBelow(bool on) {
    // Without an open UnionUI there is nothing to hide, so the hall can also be shown alone.
    if (auto* below = uiManager().opened<UnionUI>()) below->need("left").setVisible(on);
}

void UnionRankHallUI::onShow(const std::string& pageName) {
    FrameSmallTabUI::onShow(pageName);
    showTabsBelow(false);
}

void UnionRankHallUI::onHide() {
    FrameSmallTabUI::onHide();
    // Has to match the call in onShow, or the lower window would stay without its tabs.
    showTabsBelow(true);
}

std::vector<TabCnf> UnionRankHallUI::getTabList() {
    // The three tabs share one page class; argument tells UnionRankUI::onShow which ranking to
    // load.
    auto tab = [](const char* name, int caption, GvgRanking type) {
        return TabCnf{.pageName = name,
                      .tabName = lang(caption),
                      .page = pageKind<UnionRankUI>("union/UnionRankUISkin"),
                      .argument = type};
    };
    // the old names mean this week, month and season
    return {tab("benzhou", 134057, GvgRanking::today), tab("benyue", 134058, GvgRanking::week),
            tab("bensaiji", 134059, GvgRanking::lastWeek)};
}
