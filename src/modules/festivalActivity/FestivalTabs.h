#pragma once
// The festival's window has a tab for each running activity.
// A feature with such an activity describes its page,
//     festivalTabs().add<Event::KickEggPanelData>({.key = "KICKEGG", .order = 3, .name = 105000,
//         .page = pageKind<KickEggUI>("festivalActivity/KickEggUISkin"), .bg = pictureFile,
//         .function = KICKEGG, .button = FUNCBTNDEFINE::KICKEGG, .hasAward = hasEggAward});
// and starts it when the server announces it:
//     festivals().start("KICKEGG", activityId, endTime);
// This adds the tab, the function with its button and the red dot, until the server ends the activity.

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"
#include "core/ui/Badges.h"
#include "modules/funcOpen/FuncButtons.h"

namespace Event {
// An activity has ended: its page drops what it knew of it.
struct FestivalActivityClosed {
    const std::string& key;
};
struct RefreshFestivalUI {};  // the open window's tabs have changed
}

struct FestivalTab {
    std::string key;
    int order = 0;        // of the tab, the first at the top
    int name = 0;         // its caption, in the text table
    int newYearName = 0;  // in the days of the new year; 0: the same
    PageKind page;
    std::string bg = {};                           // a picture file behind the page; "": the frame's own
    SYSFUNCDEFINE function{};                      // its own, open while the activity runs; none: the festival's
    FUNCBTNDEFINE button{};                        // on the main screen: opens this page directly
    Call<bool()> hasAward = [] { return false; };  // asked only while the activity runs
};

class FestivalTabs {
public:
    static constexpr const char* badge = "festival";  // on while any page has its red dot
    FestivalTabs();

    // The events after which the tab's red dot may change.
    template <class... Events> void add(FestivalTab tab) {
        std::string own = remember(std::move(tab));
        (badges().refreshOn<Events>(badge), ...);
        if (!own.empty()) (badges().refreshOn<Events>(own), ...);
    }
    const FestivalTab* find(std::string_view key) const;
    bool isOpen(const FestivalTab& tab) const;
    bool hasAward(const FestivalTab& tab) const;
    std::vector<const FestivalTab*> open() const;  // those with a tab now, in order

private:
    std::string remember(FestivalTab tab);  // returns the badge of its own button, if it has one
    std::vector<FestivalTab> tabs_;
};
FestivalTabs& festivalTabs();

// The running activities. They stay after a lost connection, until the server ends them.
class FestivalInfo {
public:
    void start(const std::string& key, int activityId, std::int64_t endTime = 0);
    void closeFestivalActivity(const std::string& key);
    void closeById(int activityId);  // one with a function of its own; others are ended by their feature

    bool isRunning(const std::string& key) const;
    bool checkHaveRunningActivity() const;
    int activityId(const std::string& key) const;        // 0: it doesn't run
    std::int64_t endTime(const std::string& key) const;  // in the server's seconds

    // A game has a red dot until its page is shown once.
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

void openFestivalUI(const std::string& key = {});  // on that page if it runs; says so if nothing runs
void openFestivalPage(const std::string& key);     // only on that page; says why if it can't
bool isNewYear();                                  // from 14 to 27 February

}

SCREEN(FestivalUI, std::string key);
