/*
 * Shows the settings window with its tabs and one page at a time. A tab counts as open if it has a
 * page and the server hasn't closed its entry; both the choice in selectUI and the layout in
 * updateEntry rest on this test.
 */
#include "modules/settings/ui/SettingsUI.h"

#include "core/ui/Inks.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/settings/ui/HookSettingsUI.h"
#include "modules/settings/ui/SystemSettingsUI.h"

static constexpr float closeMargin = 40, tabGap = 8;

struct SettingsTab {
    std::string name;
    int caption;
    PageKind page = {};
    std::optional<ClosedEntry> entry = {};

    bool isOpenEntry() const { return page && !(entry && master().isClosedEntry(*entry)); }
};

// The last two have no page, so their tabs stay hidden and can't be chosen.
static const SettingsTab NameList[] = {
    {"settings", 130729, pageKind<SystemSettingsUI>("settings/SystemSettingsUISkin"), ENTRY_SETTING},
    {"hook", 130730, pageKind<HookSettingsUI>("settings/HookSettingsUISkin"), ENTRY_SETTING_HOOK},
    {"push", 130731},
    {"feedback", 100215},
};

RadioButton& SettingsUI::button(std::string_view tab) const { return *tabbar->getChild<RadioButton>(tab); }

void SettingsUI::build() {
    for (const SettingsTab& tab : NameList) button(tab.name).setString(lang(tab.caption));
    tabbar->onChange = [this](RadioButton& chosen) { selectUI(chosen.getName()); };
    close->adjustTouchBox(closeMargin);
}

void SettingsUI::onShow(const std::string& tab) {
    listen<Event::ClosedEntryUpdate>(&SettingsUI::updateEntry);
    // current_ must be emptied first, or selectUI would take the old tab for shown already and
    // leave its page hidden.
    std::string before = std::exchange(current_, {});
    selectUI(tab);
    // If the wanted tab is unknown or closed, the one from the last visit is tried, or the first.
    if (current_.empty()) selectUI(before.empty() ? "settings" : before);
    updateEntry();
}

void SettingsUI::selectUI(const std::string& name) {
    auto* tab = findIn(NameList, name, &SettingsTab::name);
    if (name != current_ && tab && tab->isOpenEntry()) {
        current_ = name;
        pages_.show(name, tab->page);
    }
    // Runs after a refused choice too, so the mark returns to the tab whose page is shown.
    for (const SettingsTab& each : NameList) {
        bool chosen = each.name == current_;
        button(each.name).setSelected(chosen);
        button(each.name).label()->setColor(ink::ofTab(chosen));
    }
}

// Puts the visible tabs side by side, from the left.
void SettingsUI::updateEntry() {
    float x = 0;
    for (const SettingsTab& tab : NameList) {
        RadioButton& shown = button(tab.name);
        shown.setVisible(tab.isOpenEntry());
        shown.setPositionX(x);
        // A hidden tab takes no room: with widths of 100, the first two open tabs stand at 0 and
        // 108.
        if (tab.isOpenEntry()) x += shown.getContentSize().width + tabGap;
    }
}
