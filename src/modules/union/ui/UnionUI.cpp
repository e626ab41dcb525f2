#include "modules/union/ui/UnionUI.h"

#include "core/ui/Badges.h"
#include "modules/union/UnionInfo.h"
#include "modules/union/ui/UnionBattleUI.h"
#include "modules/union/ui/UnionDutyUI.h"
#include "modules/union/ui/UnionMilitaryRankUI.h"
#include "modules/union/ui/UnionRankUI.h"
#include "modules/union/ui/UnionTalentUI.h"

std::string UnionUI::getUITitle() { return lang(135145); }

std::vector<TabCnf> UnionUI::getTabList() {
    return {{.pageName = "officer",
             .tabName = lang(135125),
             .page = pageKind<UnionDutyUI>("union/UnionDutyUISkin"),
             .bg = "map/10331/court.jpg"},
            {.pageName = "battle",
             .tabName = lang(135137),
             .page = pageKind<UnionBattleUI>("union/UnionBattleUISkin"),
             .bg = Union::pictureOfLand,
             .showRedDot = badges().test({"unionBattle"})},
            {.pageName = "military",
             .tabName = lang(133313),
             .page = pageKind<UnionMilitaryRankUI>("union/UnionMilitaryRankUISkin"),
             .showRedDot = badges().test({"military"})},
            {.pageName = "talent",
             .tabName = lang(133314),
             .page = pageKind<UnionTalentUI>("union/UnionTalentUISkin"),
             .showRedDot = badges().test({"talent"})}};
}

void UnionUI::onShow(const std::string& pageName) {
    FrameSmallTabUI::onShow(pageName);
    refreshCoinBar({"gold", "prestige"});
}

void UnionUI::addEvents() {
    FrameSmallTabUI::addEvents();
    listen<Event::UnionBattleMapRefresh>([this](auto&) { showRedDot(); });
}

std::string UnionRankHallUI::getUITitle() { return lang(134056); }

// The tabs of the factions' window would be visible below those of the rankings.
static void showTabsBelow(bool on) {
    if (auto* below = uiManager().opened<UnionUI>()) below->need("left").setVisible(on);
}

void UnionRankHallUI::onShow(const std::string& pageName) {
    FrameSmallTabUI::onShow(pageName);
    showTabsBelow(false);
}

void UnionRankHallUI::onHide() {
    FrameSmallTabUI::onHide();
    showTabsBelow(true);
}

std::vector<TabCnf> UnionRankHallUI::getTabList() {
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
