/*
 * Keeps a column of tabs in step with the list that a subclass returns, and shows the page of the
 * selected one. onShow() and refreshView() go through updateTabList(), which fetches the tabs,
 * fills the rows and lets showPage() swap pages; a tap reaches showPage() through onTabTouch().
 * Rows and tabs_ share one order, and selected_ holds a key rather than an index, so the choice
 * survives a changed list. Hiding or showing a page can run code that comes back here or closes
 * the window, hence the copies and dead() checks.
 */
#include "core/frames/FrameOfOpenActivity.h"

#include "core/frames/KeepScrolled.h"
#include "core/ui/Badges.h"
#include "core/ui/CommonUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/utils/SharedTexts.h"

namespace {
// State of one list row. Rows are reused, so the handler reads key when touched, and listens keeps
// a row from getting a second handler.
struct ActivityTab : Bound {
    Child<PictureBase> background{this, "itembg"}, mark{this, "icon"};
    Child<Label> caption{this, "tabtxt"};
    std::string key;
    bool listens = false;

    void press(bool down) { background->setImageState(down ? "down" : "normal", {.fallback = true}); }
};
}

void FrameOfOpenActivity::build() {
    list_->setBounceEnabled(false);
    list_->setTopInterval(0, Refresh::later);
    list_->setItemInterval(0);
    close_->adjustTouchBox(11, 7);
    title_->setHAlign();
}

void FrameOfOpenActivity::onClear() {
    pages_.clear();
    Panel::onClear();
}

const TabInfo* FrameOfOpenActivity::getTabInfo(const std::string& key) const {
    return findIn(tabs_, key, &TabInfo::key);
}

void FrameOfOpenActivity::onShow(const std::string& key) {
    selected_ = key;
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    listen<Event::BadgeRefresh>(&FrameOfOpenActivity::updateTabsRed);
    refreshView();
    auto chosen = std::ranges::find(tabs_, selected_, &TabInfo::key);
    if (chosen != tabs_.end() && chosen->hasTab) list_->jumpToItem(int(chosen - tabs_.begin()) + 1);
    if (!tabs_.empty() && !dead()) addEvents();
}

void FrameOfOpenActivity::onHide() {
    commonUI().removeCoinBarUI(*this);
    pages_.hide();
    selected_.clear();
}

void FrameOfOpenActivity::updateTabList(bool reselect) {
    // Asked before tabs_ is replaced, as the notice is only for a page that was there until now.
    bool wasThere = getTabInfo(selected_);
    tabs_ = getTabInfos();
    if (wasThere && !getTabInfo(selected_)) say(texts::activityOver);
    if (tabs_.empty()) return closeUI();
    // Puts the tabs with a row first without changing their order, so that row i + 1 stands for
    // tabs_[i]; the rest have no row.
    std::ranges::stable_partition(tabs_, &TabInfo::hasTab);
    int listed = int(std::ranges::count(tabs_, true, &TabInfo::hasTab));
    if (list_->getItemNum() != listed) list_->setItemNum(listed);
    for (int i = 0; i < listed; ++i) {
        DisplayObject* item = list_->getItem(i + 1);
        ActivityTab& tab = rowOf<ActivityTab>(*item);
        tab.key = tabs_[std::size_t(i)].key;
        tab.caption->setHAlign();
        tab.caption->setString(tabs_[std::size_t(i)].name);
        if (tab.listens) continue;
        tab.listens = true;
        item->on<Event::TouchEvent>([this, item](const auto& event) { onTabTouch(*item, event.touch.etype); });
    }
    updateTabsRed();
    if (!reselect) return showChoice();
    // Shows the page again even if the selection is the same, so that its onShow runs again.
    keepScrolled(*this, [this] { showPage(getTabInfo(selected_) ? std::string(selected_) : firstChoice()); });
}

// Needs a filled tabs_: updateTabList() returns before this when there are no tabs.
std::string FrameOfOpenActivity::firstChoice() const {
    auto* red = findIf(tabs_, [](const TabInfo& tab) { return tab.hasTab && tab.isRed(); });
    return red ? red->key : tabs_.front().key;
}

void FrameOfOpenActivity::onTabTouch(DisplayObject& item, TouchPhase phase) {
    ActivityTab& tab = rowOf<ActivityTab>(item);
    if (phase == TouchPhase::began) {
        touched_ = tab.key;
        // The row may have been given another tab between press and release; then the keys differ
        // and the release does nothing.
        tab.press(true);
    } else if (phase == TouchPhase::out) tab.press(tab.key == selected_);
    else if (phase == TouchPhase::ended && touched_ == tab.key) selectChildUI(std::exchange(touched_, {}));
}

void FrameOfOpenActivity::selectChildUI(const std::string& key) {
    if (key != selected_) showPage(key);
}

void FrameOfOpenActivity::showPage(const std::string& key) {
    const TabInfo* found = getTabInfo(key);
    if (!found) return;
    const TabInfo tab = *found;  // a copy, as hiding the old page may cause events that change tabs_
    selected_ = tab.key;
    pages_.hide();
    showChoice();
    pages_.show(tab.key, tab.page, tab.argument);
    if (!dead()) selectUIEndCallBack();
}

void FrameOfOpenActivity::showChoice() {
    for (const auto& item : list_->getItems()) {
        ActivityTab& tab = rowOf<ActivityTab>(*item);
        tab.press(tab.key == selected_);
        tab.caption->setFontColor(ink::ofTab(tab.key == selected_));
    }
}

// When no page is left, the window closes with its old list. A page that hides then may cause this call.
void FrameOfOpenActivity::updateTabsRed() {
    for (int i = 1; i <= std::min(list_->getItemNum(), int(tabs_.size())); ++i) {
        rowOf<ActivityTab>(*list_->getItem(i)).mark->setVisible(tabs_[std::size_t(i - 1)].isRed());
    }
}
