#pragma once
// The festival's window has a tab for each of its activities that is on.
// Whoever has such an activity says in his list of what he adds how it looks,
//     festivalTabs().add<Event::KickEggPanelData>({.key = "KICKEGG", .order = 3, .name = 105000,
//         .page = pageKind<KickEggUI>("festivalActivity/KickEggUISkin"), .bg = pictureFile,
//         .function = KICKEGG, .button = FUNCBTNDEFINE::KICKEGG, .hasAward = hasEggAward});
// and, when the server tells of it, that it runs:
//     festivals().start("KICKEGG", activityId, endTime);
// The rest comes by itself: the tab, the function with its button and red dot, and the end when the server says so.

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"
#include "core/ui/Badges.h"
#include "modules/funcOpen/FuncButtons.h"

namespace Event {
// An activity has ended. What its page knew of it is worth nothing any more.
struct FestivalActivityClosed {
    const std::string& key;
};
struct RefreshFestivalUI {};  // the open window has other tabs now
}

struct FestivalTab {
    std::string key;
    int order = 0;        // of the tab, the first at the top
    int name = 0;         // its caption, in the text table
    int newYearName = 0;  // in the days of the new year; 0: the same
    PageKind page;
    std::string bg = {};                           // a picture file behind the page; "": the frame's own
    SYSFUNCDEFINE function{};                      // of its own, open while the activity runs; none: the festival's
    FUNCBTNDEFINE button{};                        // on the main screen, which leads straight to this page
    Call<bool()> hasAward = [] { return false; };  // asked only while the activity runs
};

class FestivalTabs {
public:
    static constexpr const char* badge = "festival";  // on while any page has its red dot
    FestivalTabs();

    // The events are those after which its red dot may be otherwise.
    template <class... Events> void add(FestivalTab tab) {
        std::string own = remember(std::move(tab));
        (badges().refreshOn<Events>(badge), ...);
        if (!own.empty()) (badges().refreshOn<Events>(own), ...);
    }
    const FestivalTab* find(std::string_view key) const;
    bool isOpen(const FestivalTab& tab) const;
    bool hasAward(const FestivalTab& tab) const;
    std::vector<const FestivalTab*> open() const;  // those with a tab now, in their order

private:
    std::string remember(FestivalTab tab);  // the badge of its own button, if it has one
    std::vector<FestivalTab> tabs_;
};
FestivalTabs& festivalTabs();

// Which activities run. All of it outlives a lost connection: an activity runs until the server ends it.
class FestivalInfo {
public:
    void start(const std::string& key, int activityId, std::int64_t endTime = 0);
    void closeFestivalActivity(const std::string& key);
    void closeById(int activityId);  // one with a function of its own; others are ended by whoever started them

    bool isRunning(const std::string& key) const;
    bool checkHaveRunningActivity() const;
    int activityId(const std::string& key) const;        // 0: it doesn't run
    std::int64_t endTime(const std::string& key) const;  // in the server's seconds

    // Until its page has been shown once, a game carries a red dot.
    bool isNew(const std::string& key) const;
    void setFirstShowDone(const std::string& key);

private:
    struct Running {
        int activityId = 0;
        std::int64_t endTime = 0;
        bool firstShow = true;  // its page hasn't been shown yet
    };
    std::map<std::string, Running> running_;
};
FestivalInfo& festivals();

namespace FestivalActivity {

void openFestivalUI(const std::string& key = {});  // on that page if it runs; or says that nothing does
void openFestivalPage(const std::string& key);     // only on that page; or says why not
bool isNewYear();                                  // from 14 to 27 February

}

SCREEN(FestivalUI, std::string key);
