#pragma once
// The festival's window has a tab for each running activity.
// A feature with such an activity describes its page,
//     festivalTabs().add<Event::KickEggPanelData>({.key = "KICKEGG", .order = 3, .name = 105000,
//         .page = pageKind<KickEggUI>("festivalActivity/FestivalEggSkin"), .bg = pictureFile,
//         .function = KICKEGG, .button = FUNCBTNDEFINE::KICKEGG, .hasAward = hasEggAward});
// and starts it when the server announces it:
//     festivals().start("KICKEGG", activityId, endTime);
// This adds the tab, the function with its button and the red dot, until the server ends the activity.

#include "core/frames/PageHost.h"
#include "core/managers/UIManager.h"
#include "core/ui/Badges.h"
#include "modules/funcOpen/FuncButtons.h"

namespace Event {
// An activity has ended: its feature clears its data.
struct FestivalActivityClosed {
    const std::string& key;
};
struct RefreshFestivalUI {};  // an activity without a function of its own has started or ended
}

struct FestivalTab {
    std::string key;
    int order = 0;        // the lowest is at the top
    int name = 0;         // the tab's caption, in the text table
    int newYearName = 0;  // the caption around the new year; 0: the usual one
    PageKind page;
    std::string bg = {};       // picture file behind the page; "": the frame's own picture
    SYSFUNCDEFINE function{};  // open while the activity runs; none: the page belongs to the festival's function
    FUNCBTNDEFINE button{};    // the button on the main screen that opens this page directly
    Call<bool()> hasAward = [] { return false; };  // asked only while the activity runs
};

class FestivalTabs {
public:
    static constexpr const char* badge = "festival";  // lit while any page has a red dot
    FestivalTabs();

    // `Events`: the red dot is checked again after each of them.
    template <class... Events> void add(FestivalTab tab) {
        std::string buttonBadge = registerTab(std::move(tab));
        (badges().refreshOn<Events>(badge), ...);
        if (!buttonBadge.empty()) (badges().refreshOn<Events>(buttonBadge), ...);
    }
    const FestivalTab* find(std::string_view key) const;
    bool isOpen(const FestivalTab& tab) const;
    bool hasAward(const FestivalTab& tab) const;
    std::vector<const FestivalTab*> openTabs() const;  // of running activities, in order

private:
    std::string registerTab(FestivalTab tab);  // returns the badge of the tab's own button; "": no button
    std::vector<FestivalTab> tabs_;
};
FestivalTabs& festivalTabs();

// The running activities. They stay after a lost connection, until the server ends them.
class FestivalInfo {
public:
    void start(const std::string& key, int activityId, std::int64_t endTime = 0);
    void closeFestivalActivity(const std::string& key);
    // only for an activity with a function of its own; others are ended by their feature
    void closeById(int activityId);

    bool isRunning(const std::string& key) const;
    bool checkHaveRunningActivity() const;
    int activityId(const std::string& key) const;        // 0: the activity doesn't run
    std::int64_t endTime(const std::string& key) const;  // seconds, on the server's clock

    bool isNew(const std::string& key) const;  // its page hasn't been shown yet
    void setFirstShowDone(const std::string& key);

private:
    struct Running {
        int activityId = 0;
        std::int64_t endTime = 0;
        bool firstShow = true;
    };
    std::map<std::string, Running> running_;
};
FestivalInfo& festivals();

namespace FestivalActivity {

// opens this page, or the first if it isn't there; tells the player if no activity runs
void openFestivalUI(const std::string& key = {});
void openFestivalPage(const std::string& key);  // opens nothing but this page; tells the player why if it can't
bool isNewYearSeason();                         // 14 to 27 February, every year

}

SCREEN(FestivalUI, std::string key);
