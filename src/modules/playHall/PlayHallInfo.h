#pragma once
// The scheduled activities: their states from the server, and which one is advertised.

#include "config/ActivityRow.h"
#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "protocol/PlayHallProtocol.h"

#include <map>

// The activity on the main screen's banner.
struct RunningActivityRecord {
    int activityId = 0;
    std::string iconPath, title;
    float scale = 1;
};

// A card of the battlefield page.
struct WarPlay {
    const ActivityRow* row;
    bool isgray;  // the player can't go there yet: the card is grey and has a lock
    bool ready;   // about to open
};

// The open activities, and the state of their notices. It is kept when the connection is lost, so that a
// notice that the player has seen doesn't return.
class Openings {
public:
    enum class Notice { none, waits, seen };  // waits: for example until a boss fight or an escort is over

    bool note(const ActivityStateRecord&);  // true: an opening that is new to the player
    void markNoticeSeen(int activity);      // when the player goes there
    void set(int activity, Notice notice) { at(activity).notice = notice; }
    bool isSeen(int activity) const;
    std::size_t placeOf(int activity) const;  // its place in the order of opening

    void addActivityOpenData(int activity);        // its notice waits
    std::vector<int> getActivityOpenData() const;  // activities whose notice waits, newest first

private:
    struct Opening {
        int activity;
        Notice notice = Notice::none;
    };
    Opening& at(int activity);  // added if it is missing
    std::vector<Opening> list_;
};

class PlayHallInfo : public NewAtLogin {
public:
    void initServerData(const std::vector<ActivityStateRecord>& records);

    // ---- one activity; none and false if the server hasn't sent its state
    const ActivityStateRecord* getActivityData(int activity) const;
    std::optional<ActivityState> checkActicitState(int activity) const;
    bool hasBegun(int activity) const;
    bool checkActicityOpen(int activity) const;             // also if it is about to begin
    std::optional<ServerTime> getTime(int activity) const;  // when its state changes next
    void setTime(int activity, std::int64_t secondsLeft);   // getTime() is that long from now
    static bool checkActicityFuncOpen(int activity);
    static std::string getActivityName(int activity);

    static void recordActivityOpenShow(int activity);  // only for the quiz: it was announced today

    // ---- all activities
    std::optional<int> getFirstActivityCanShow() const;  // of those open or about to open, the next to change
    // For the banner. `preferFirst`: only getFirstActivityCanShow(), if there is one.
    std::optional<RunningActivityRecord> getRunningActivity(bool preferFirst) const;
    static const TimeTableRow* getNearestUnOpenActivity();  // the next one to start, today or tomorrow; nullptr: none
    static ServerTime startOfToday(int activity);           // by the timetable; 0: it isn't there
    static ServerTime covertStarttime(std::string_view time,
                                      int daysFromNow = 0);  // when a timetable row's first slot begins
    static std::vector<WarPlay> getWarDate();                // the battlefield page's cards, the usable ones first
    static int weekdayOf(ServerTime moment);                 // Monday 1 to Sunday 7

private:
    std::map<int, ActivityStateRecord> states_;
    std::map<int, ServerTime> time_;
};
inline PlayHallInfo& playHallInfo() { return kept<PlayHallInfo>(); }
