#pragma once
// The activities with opening times. Their states are in playHallInfo(), their ids in PlayHallDefine.h.

#include "core/managers/UIManager.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/PlayHallProtocol.h"

enum OpenDisplay : int;  // config/FunctionOpenRow.h

namespace Event {
// The server has sent these states.
struct ActivityDataRefresh {
    const std::vector<ActivityStateRecord>& data;
};
// Adds an activity to the notice ActivityOpenUI, or removes it.
struct ActivityNoticeRefresh {
    int id;
    ActivityState state;
};
}

// A feature adds its activity's actions once:
//     activities().add({ACTIVITY_ID::MAZE1, ACTIVITY_ID::MAZE2}, {.go = openMazeUI, .wantsNotice = isNotPassedYet});
// If no feature has added an activity, it is neither announced nor advertised.
struct ActivityActions {
    Call<void()> go;
    Call<bool()> wantsNotice = {};   // false: the player has no use for the activity's notice now
    Call<bool()> mayAdvertise = {};  // whether the main screen may show the activity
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

// ---- may the player take part? Use the same one of these two for an activity's button, countdown and messages.
using Refusal = std::optional<std::string>;  // the message; none: the player may take part
Refusal whyNotUnlocked(int activity);        // checks the activity's function and the server's day
Refusal whyNot(int activity);                // also checks the player's level and the hours

// ---- may it be shown?
inline bool checkActivityOpenShow(int activity) { return !whyNotUnlocked(activity); }
bool checkActivityOpen(int activity);  // as checkActivityOpenShow, and it is open or about to open
OpenDisplay getDisplay(int activity);
bool checkActivityIsShield(int activity);  // its function is shown grey, or hidden
bool checkActivityOpenDays(int activity);  // the server has been running for enough days
bool checkActivityIsClosedEntry(int activity);
bool checkActivityReadying(int activity);  // by the table, it is about to open

// ---- activities with two slots a day, which have an id for each slot
bool isOneOpen(int first, int second);
// The hours of the first slot, like "06:00-10:00". Between the two slots, the hours of the second.
std::string hoursOfSlots(int first, int second);

// ---- notices of an opening
bool checkIsInActivityTable(int activity);        // whether the activity has a notice
bool checkActivityHasNoticedToday(int activity);  // false for all but the quiz
// A feature calls this to show a notice that it suppressed before.
void onActivityDataRefresh(const Event::ActivityDataRefresh& event);

std::string remainingTimeText(double seconds);  // 59:58, or 3:59:58 from an hour on

// ---- going there
void jumpToFunc(int activity);
void OpenPlayHall(SYSFUNCDEFINE function = PLAY_HALL);

// ---- a battlefield's rules, which open automatically once a day
bool getBattleFieldIsEnteredCurDayFromXML(int battlefield);  // were they shown today?
void setBattleFieldEnteredCurDayToXML(int battlefield);
void openBattleFieldDescUI(int battlefield, DisplayObject* anchor);

}

SCREEN(PlayHallUI, std::string pageName);  // "daily", "warPlay" or "timetable"
SCREEN(ActivityOpenUI, int activity, ActivityState);
SCREEN(BattleFieldDescUI, int battlefield, WeakRef<DisplayObject> anchor);
SCREEN(BattleFieldRulesUI, int battlefield);  // only the rules, below the target's bar
