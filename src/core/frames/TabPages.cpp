/*
 * Keeps the pages of one window sorted and derives from that list which are open, which are red,
 * and the tabs.
 */
#include "core/frames/TabPages.h"

#include "core/utils/Lang.h"
#include "platform/base/Errors.h"

static bool isRed(const TabPage& page) { return page.isOpen() && page.hasAward(); }

// The badge's function holds this object's address, so the object must stay where it is while the
// badge may ask.
TabPages::TabPages(std::string badge) : badge_(std::move(badge)) {
    badges().add(badge_, [this] { return isAnyRed(); });
}

void TabPages::remember(TabPage page) {
    require(!find(page.key), "two pages " + page.key);
    // Pages of equal order stay in the sequence in which they were added: upper_bound puts a new
    // one after them.
    pages_.insert(std::ranges::upper_bound(pages_, page.order, {}, &TabPage::order), std::move(page));
}

const TabPage* TabPages::find(std::string_view key) const { return findIn(pages_, key, &TabPage::key); }

bool TabPages::isOpen(std::string_view key) const {
    const TabPage* page = find(key);
    return page && page->isOpen();
}

bool TabPages::hasAward(std::string_view key) const {
    const TabPage* page = find(key);
    return page && isRed(*page);
}

bool TabPages::hasAnyTab() const {
    return std::ranges::any_of(pages_, [](const TabPage& page) { return page.hasTab && page.isOpen(); });
}

bool TabPages::isAnyRed() const { return std::ranges::any_of(pages_, isRed); }

std::vector<TabInfo> TabPages::tabs() const {
    std::vector<TabInfo> tabs;
    for (const TabPage& page : pages_) {
        // isRed asks again by key at each call, while hasTab is fixed when the list is made.
        tabs.push_back({.key = page.key, .name = lang(page.name), .page = page.page, .isRed = [this, key = page.key] {
            return hasAward(key);
        }, .hasTab = page.hasTab && page.isOpen()});
    }
    return tabs;
}
