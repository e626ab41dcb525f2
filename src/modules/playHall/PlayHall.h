#pragma once
// The activities that open and close by the clock: whether one may be shown and entered, and the way into it.
// Their states are in moduleInfo<PlayHallInfo>(), their numbers in PlayHallDefine.h.

#include "core/managers/UIManager.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/PlayHallProtocol.h"

enum OpenDisplay : int;  // config/FunctionOpenRow.h

namespace Event {
// The server has told of these; each feature looks for its own.
struct ActivityDataRefresh {
    const std::vector<ActivityStateRecord>& data;
};
// For the open notice: it takes this activity in, or lets it go.
struct ActivityNoticeRefresh {
    int id;
    ActivityState state;
};
}

// What an activity's own feature knows. It says so once, in its list of what it adds:
//     activities().add({ACTIVITY_ID::MAZE1, ACTIVITY_ID::MAZE2}, {.go = openMazeUI, .wantsNotice = isNotPassedYet});
// An activity that nobody has added is neither noticed nor advertised.
struct ActivityActions {
    Call<void()> go;
    Call<bool()> wantsNotice = {};   // false: its opening is of no use to this player now
    Call<bool()> mayAdvertise = {};  // on the main screen; for the maze also whether it runs at all
};

class Activities {
public:
    void add(std::initializer_list<int> ids, const ActivityActions& actions);

    bool isAdded(int activity) const { return actions_.contains(activity); }
    void go(int activity) const;
    bool wantsNotice(int activity) const;
    bool mayAdvertise(int activity) const;

private:
    std::map<int, ActivityActions> actions_;
};

Activities& activities();

namespace PlayHall {

// ---- may the player take part? Each way in shows it and says it: its button, its clock and its light go by the same
// answer as the words after a tap.
using Refusal = std::optional<std::string>;  // what he is told; none: he may
Refusal whyNotOpen(int activity);            // it hasn't been opened to him yet, whatever the hour
Refusal whyNot(int activity);                // the same; or he is too young, or it isn't its time

// ---- may it be shown?
inline bool checkActivityOpenShow(int activity) { return !whyNotOpen(activity); }
bool checkActivityOpen(int activity);  // the same, and it is announced or running
OpenDisplay getDisplay(int activity);
bool checkActivityIsShield(int activity);  // its function is to be shown grey, or not at all
bool checkActivityOpenDays(int activity);  // the server is old enough
bool checkActivityIsClosedEntry(int activity);
bool checkActivityReadying(int activity);  // by the table it is about to open

// ---- activities that take place twice a day, with a number for each time
bool isOneOpen(int first, int second);
std::string hoursOfSlots(int first, int second);  // "06:00-10:00": the first, or between the two the second

// ---- notices of an opening
bool checkIsInActivityTable(int activity);  // it has one
bool checkActivityHasNoticedToday(int activity);
void onActivityDataRefresh(const Event::ActivityDataRefresh& event);  // also for who has turned his down too early

std::string clockOf(double seconds);  // that are left: 59:58, and from an hour on 3:59:58

// ---- the way in
void jumpToFunc(int activity);
void OpenPlayHall(SYSFUNCDEFINE function = PLAY_HALL);  // on the page that has this function

// ---- a battlefield's description, which shows by itself once a day
bool getBattleFieldIsEnteredCurDayFromXML(int battlefield);
void setBattleFieldEnteredCurDayToXML(int battlefield);
void openBattleFieldDescUI(int battlefield, DisplayObject* anchor);

}

SCREEN(PlayHallUI, std::string pageName);  // "daily", "warPlay" or "timetable"
SCREEN(ActivityOpenUI, int activity, ActivityState);
SCREEN(BattleFieldDescUI, int battlefield, WeakRef<DisplayObject> anchor);
