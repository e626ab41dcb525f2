#pragma once
// What the server has told of the scheduled activities, and which of them is to be pointed out now.

#include "config/ActivityRow.h"
#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "protocol/PlayHallProtocol.h"

#include <map>

// The activity that the main screen advertises.
struct RunningActivityRecord {
    int activityId = 0;
    std::string iconPath, title;
    float scale = 1;
};

// A card of the battlefield page.
struct WarPlay {
    const ActivityRow* row;
    bool isgray;  // locked
    bool ready;   // about to open
};

// What is open, and what has become of the card that tells of it. No connection changes whose card shows, or brings back
// one that he has closed or followed.
class Openings {
public:
    enum class Card { none, waits, seen };  // it waits for a quiet map

    bool note(const ActivityStateRecord&);  // whether it is an opening that he hasn't heard of
    void follow(int activity);              // he goes there, from wherever: no card invites him any more
    void set(int activity, Card card) { at(activity).card = card; }
    bool isSeen(int activity) { return at(activity).card == Card::seen; }
    std::size_t placeOf(int activity) const;  // the latest comes last

    void addActivityOpenData(int activity);        // its card waits
    std::vector<int> getActivityOpenData() const;  // whose cards wait, newest first

private:
    struct Opening {
        int activity;
        Card card = Card::none;
    };
    Opening& at(int activity);
    std::vector<Opening> list_;
};

class PlayHallInfo {
public:
    void initServerData(const std::vector<ActivityStateRecord>& records);

    // ---- one activity; nothing, and false, for one that the server hasn't told of
    const ActivityStateRecord* getActivityData(int activity) const;
    std::optional<ActivityState> checkActicitState(int activity) const;
    bool checkActicityOpen(int activity, bool openOnly = false) const;  // else announced will do
    std::optional<ServerTime> getTime(int activity) const;              // of its next change
    void setTime(int activity, std::int64_t seconds);
    static bool checkActicityFuncOpen(int activity);
    static std::string getActivityName(int activity);

    static void recordActivityOpenShow(int activity);  // the quiz has its notice once a day only

    // ---- among them all
    std::optional<int> getFirstActivityCanShow() const;  // whose next change comes first
    // With preferFirst it is that first one, or none.
    std::optional<RunningActivityRecord> getRunningActivity(bool preferFirst) const;
    static const TimeTableRow* getNearestUnOpenActivity();  // the next to start, today or tomorrow; nullptr: none
    static ServerTime covertStarttime(std::string_view time, bool nextDay);  // of the first window of a timetable row
    static std::vector<WarPlay> getWarDate();                                // the usable ones first
    static int weekdayOf(ServerTime moment);                                 // Monday 1 to Sunday 7

private:
    std::map<int, ActivityStateRecord> states_;
    std::map<int, ServerTime> time_;
};
