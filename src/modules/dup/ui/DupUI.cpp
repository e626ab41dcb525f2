/*
 * Builds the tabs of the dungeon window and keeps their marks up to date. getTabList turns the
 * known kinds into tabs, and each tab carries callbacks that work out its red dot and double sign
 * when asked. Events then trigger those callbacks again, or rebuild the tabs when an entry opens
 * or closes. Each chosen page is remembered by name, which is how getCom finds it.
 */
#include "modules/dup/ui/DupUI.h"

#include "core/utils/Lang.h"
#include "core/utils/Time.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupPages.h"
#include "modules/guide/GuideInfo.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/settings/Settings.h"

static constexpr int textWindowTitle = 100184;

// Advance dungeons show the dot while attempts are left. The experience dungeon shows it while an
// award waits, or if the time stored in the settings isn't from the server's current day. Other
// kinds ask CheckNewDupList.
static bool tabHasRedDot(DupType kind) {
    const DupInfo& info = dupInfo();
    if (kind == DupType::ADVANCE) return info.advanceTimes != 0;
    if (kind != DupType::EXP) return DupDefine::CheckNewDupList(kind);
    ServerTime lastSeen{Settings::getSettings(SETTINGS_ID_DUP_EXP).whole()};
    return info.ExpDupAwardState || !Time::IsSameDate(lastSeen, gameClock().getServerTime());
}

std::vector<TabCnf> DupUI::getTabList() {
    std::vector<TabCnf> tabs;
    for (const DupDefine::DupComponent& tab : DupDefine::componentList()) {
        DupType kind = tab.type;
        const PageKind* page = dupPages().find(kind);
        if (!page || !Dup::isLobbyOpen(kind)) continue;
        // The result of lobbyOf is used without a null check, so a kind that passes both tests
        // above must have a lobby entry.
        tabs.push_back({.pageName = DupDefine::lobbyOf(kind)->pageName,
                        .tabName = lang(tab.name),
                        .norImg = tab.norImg,
                        .choImg = tab.choImg,
                        .page = *page,
                        .showRedDot = [kind] { return tabHasRedDot(kind); },
                        .showDoubleSign = [kind] { return DupDefine::isDoubleNow(kind); }});
    }
    return tabs;
}

std::string DupUI::getUITitle() { return lang(textWindowTitle); }

void DupUI::onShow(const std::string& pageName) {
    eventBus().dispatch(Event::AllDupInfoRefresh{});
    FrameSmallTabUI::onShow(pageName);
    // The window can already be dead after the base class's onShow, and then it must not start to
    // listen.
    if (dead()) return;
    listen<Event::DupRedDotUpdate, Event::DupAdvanceRefreshTime>(&FrameSmallTabUI::showRedDot);
    listen<Event::OperateActivityDoubleUpdate>(&FrameSmallTabUI::showDoubleSign);
    listen<Event::ClosedEntryUpdate>(&DupUI::setDupPageOpenState);
}

void DupUI::onTabChosen(const TabCnf& tab) {
    // The reference is weak: the map doesn't keep a page alive.
    shownPages_[tab.pageName] = page();
    showRedDot();
    showDoubleSign();
}

void DupUI::onHide() {
    FrameSmallTabUI::onHide();
    guideInfo().takePoolGuide();  // a page without a start button hasn't taken it
}

void DupUI::showDupByType(const std::string& pageName) {
    // Index 0 means that there is no such tab.
    if (int index = tabIndex(pageName)) choosePage(index);
}

Panel* DupUI::getCom(const std::string& pageName) const {
    return tabIndex(pageName) && shownPages_.contains(pageName) ? shownPages_.at(pageName).get() : nullptr;
}

void DupUI::setDupPageOpenState() {
    // The chosen tab becomes the default before the rebuild, so that the player stays on the same
    // page if it is still open.
    if (chosenTab()) setDefaultPage(chosenTab()->pageName);
    refreshView();
}
