#pragma once
// The pages of a window with tabs, if several features add one each. The window's header declares the list,
//     TabPages& welfarePages();
// each feature adds its page next to its screens, with the events that may change its red dot,
//     welfarePages().add<Event::MonthAwardRefresh>({.key = "signIn", .order = 3, .name = 13100,
//         .page = pageKind<WelfareSignInUI>("welfareHall/WelfareSignInUISkin"), .hasAward = hasSignInAward});
// and the window is a FrameOfOpenActivity whose getTabInfos() returns welfarePages().tabs().

#include "core/frames/FrameOfOpenActivity.h"
#include "core/ui/Badges.h"

struct TabPage {
    std::string key;
    int order = 0;  // from the top
    int name = 0;   // the caption, in the text table
    PageKind page;
    Call<bool()> isOpen = [] { return true; };     // false: the page has no tab and no red dot
    Call<bool()> hasAward = [] { return false; };  // true: the tab has a red dot
    bool hasTab = true;                            // false: the page is opened only by its key
};

class TabPages {
public:
    // `badge` is on while any page has a red dot. The main screen's button of that name then has one, too.
    explicit TabPages(std::string badge);

    template <class... Events> void add(TabPage page) {
        remember(std::move(page));
        (badges().refreshOn<Events>(badge_), ...);
    }
    const TabPage* find(std::string_view key) const;
    bool isOpen(std::string_view key) const;
    bool hasAward(std::string_view key) const;
    bool hasAnyTab() const;
    bool isAnyRed() const;
    std::vector<TabInfo> tabs() const;  // one for each page, in order; hasTab is false if it isn't open

private:
    void remember(TabPage page);
    std::string badge_;
    std::vector<TabPage> pages_;
};
