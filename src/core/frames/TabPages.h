#pragma once
// The pages of a window with tabs to which several features bring one each. The window's header has the list,
//     TabPages& welfarePages();
// each feature puts its own page into it, beside its screens, with the events after which its red dot may change,
//     welfarePages().add<Event::MonthAwardRefresh>({.key = "signIn", .order = 3, .name = 13100,
//         .page = pageKind<WelfareSignInUI>("welfareHall/WelfareSignInUISkin"), .hasAward = hasSignInAward});
// and the window is a FrameOfOpenActivity whose getTabInfos() returns welfarePages().tabs().

#include "core/frames/FrameOfOpenActivity.h"
#include "core/ui/Badges.h"

struct TabPage {
    std::string key;
    int order = 0;  // of its tab, the first at the top
    int name = 0;   // the tab's caption, in the text table
    PageKind page;
    Call<bool()> isOpen = [] { return true; };     // closed ones have no tab and no red dot
    Call<bool()> hasAward = [] { return false; };  // its tab carries a red dot
    bool hasTab = true;                            // off: shown by its key alone
};

class TabPages {
public:
    // `badge` is on while any page has its red dot. Named as a button of the main screen, it is that button's.
    explicit TabPages(std::string badge);

    template <class... Events> void add(TabPage page) {
        remember(std::move(page));
        (badges().refreshOn<Events>(badge_), ...);
    }
    const TabPage* find(std::string_view key) const;
    bool isOpen(std::string_view key) const;
    bool hasAward(std::string_view key) const;
    bool isAnyOpen() const;
    bool isAnyRed() const;
    std::vector<TabInfo> tabs() const;  // all pages in their order; closed ones without a tab

private:
    void remember(TabPage page);
    std::string badge_;
    std::vector<TabPage> pages_;
};
