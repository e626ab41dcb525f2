/*
 * Drives a window with four lists of players, one per tab. Selecting a tab, by touch or through
 * forceChangePage, ends in changeTabbar, which records the tab, shows its page and fills it.
 * Friend and blacklist events lead to refreshPage, which updates the counts for any tab but the
 * rows only for the tab on screen.
 */
#include "modules/friend/ui/FriendUI.h"

#include "core/Client.h"

using namespace FriendDefine;

static constexpr double secondsBetweenAnswers = 0.05;

void FriendUI::build() {
    pages_[FRIEND].build(FRIEND, *getChild("pagefriend"), "nofriendtip");
    pages_[APPLY].build(APPLY, *getChild("pageapply"), "noapplytip");
    pages_[RECENT].build(RECENT, *getChild("pagerecent"), "norecenttip");
    pages_[BLACK].build(BLACK, *getChild("pageblacklist"), "noblacktip");

    close->adjustTouchBox(11, 7);
    // Each tab's node is named after its TabBar number. std::stoi throws on a name that doesn't
    // start with a number.
    tabbar->onChange = [this](RadioButton& tab) { changeTabbar(std::stoi(tab.getName())); };
    allagree->onClick = [this] { agreeToAll(); };
    allremove->onClick = [this] { clearBlackList(); };
}

template <TabBar page, class... Events> void FriendUI::refreshOn() {
    (listen<Events>([this](const Events&) { refreshPage(page); }), ...);
}

void FriendUI::onShow(int tabIndex) {
    using namespace Event;
    // FriendListInit is heard for three tabs, yet at most one of these handlers fills rows,
    // because refreshPage compares its tab with the current one.
    refreshOn<FRIEND, FriendListInit, FriendAdd, FriendDataChange, FriendRemove>();
    refreshOn<APPLY, FriendListInit, FriendApplyAdd, FriendApplyRemove>();
    refreshOn<RECENT, FriendListInit, FriendRecentRemove>();
    refreshOn<BLACK, BlackListInit, BlackAdd, BlackDataChange, BlackRemove>();
    bool hasTab = tabbar->getChild(std::to_string(tabIndex)) != nullptr;
    forceChangePage(hasTab ? tabIndex : curTabIndex_);
}

// ---- pages

void FriendUI::forceChangePage(int tabIndex) {
    auto tab = tabbar->getChild<RadioButton>(std::to_string(tabIndex));
    if (!tab) return;
    // The tab may be selected already, when the window is shown again on its last tab. Clearing
    // the group and asking to be told in any case makes changeTabbar run then too, so the page is
    // refilled.
    tabbar->unSelectAll();
    tab->setSelected(true, RadioButton::Tell::always);
}

void FriendUI::changeTabbar(int tabIndex) {
    curTabIndex_ = TabBar(tabIndex);
    for (auto& [tab, page] : pages_) page.setVisible(tab == curTabIndex_);
    refreshPage(curTabIndex_);
    if (curTabIndex_ == APPLY) eventBus().dispatch(Event::FriendNewIcon{false});
}

// A hidden page is filled when it is shown.
void FriendUI::refreshPage(TabBar tab) {
    refreshCounts();
    if (tab == curTabIndex_) pages_[tab].refresh();
}

void FriendUI::refreshCounts() {
    std::string friends = fmt::format("{}/{}", friendInfo().getFriendNum(), MAX_FRIEND_NUM);
    friendNum->setString(friends);
    friendNumOnRequests->setString(friends);
    blackNum->setString(fmt::format("{}/{}", friendInfo().getBlackNum(), MAX_BLACK_NUM));
    applyredpt->setVisible(friendInfo().hasNewFriendApply());
}

// ---- actions

// Accepts the requests one by one, latest first, even after the window has closed.
void FriendUI::agreeToAll() {
    // The ids are copied because the list can change between two answers. The lambda holds nothing
    // of the window.
    std::vector<PlayerId> askers;
    for (const FriendVo& asker : friendInfo().getApplyList()) askers.push_back(asker.role_id);
    if (askers.empty()) return;
    auto agreeNext = [askers]() mutable {
        PlayerId asker = askers.back();
        askers.pop_back();
        // A request that has gone in the meantime uses up its turn without an answer.
        bool stillAsks = contains(friendInfo().getApplyList(), asker, &FriendVo::role_id);
        if (stillAsks) FriendListPage::answer(asker, FRIEND_ACCEPT);
    };
    int others = int(askers.size()) - 1;
    // This call comes before the lambda goes to the timer, whose copy then lacks the asker just
    // answered. With askers 1, 2, 3, number 3 is answered now and others is 2; number 2 follows
    // after 0.05 s and number 1 after 0.1 s.
    agreeNext();
    if (others > 0) timers().addTimer(agreeNext, secondsBetweenAnswers, others);
}

void FriendUI::clearBlackList() {
    for (const FriendVo& one : friendInfo().getBlackList()) {
        // The first request that can't be made ends the whole action, and the local list stays as
        // it is.
        if (!friendInfo().reqDelBlack(one.role_id)) return;
    }
    friendInfo().clearBlackList();
    refreshPage(BLACK);
}

const FriendVo* FriendUI::getCurOptVo() const { return pages_.at(curTabIndex_).chosen(); }

void FriendUI::doDelClick() {
    if (const FriendVo* chosen = getCurOptVo()) pages_[curTabIndex_].remove(chosen->role_id);
}
