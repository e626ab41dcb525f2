#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/task/ui/TaskList.h"

// Also closes the activity hall, because the player is leaving for a quest.
void closeQuestWindows();

// One of the day's awards, and how much of it the player has earned
struct AwardProgress : Bound {
    Child<Image> picture{this, "picture"};
    Child<Progress> bar{this, "bar"};
    Child<Label> value{this, "value"};

    // fills the holder's children "award1" and "award2"
    static void showAll(Control& holder, const DailyTaskState& daily);
};

// The right side of the quest window: the selected quest
struct TaskDetails : Bound {
    Child<Label> lblName{this, "lblName"};
    Child<RichText> taskDes{this, "taskDes/rtTxt"}, goal{this, "targetDes/rtTxt"};
    Child<Label> lblTaskFinishTips{this, "targetDes/lblTaskFinishTips"};
    Child<Control> curAward{this, "targetDes/curAward"};
    Child<Control> template1{this, "awardDes/template1"}, template2{this, "awardDes/template2"};
    Child<Control> maxLoop{this, "awardDes/template1/maxLoop"}, extAward{this, "awardDes/template1/extAward"};
    Child<Label> extTitle{this, "awardDes/template1/extAward/lblTitle"};
    Child<Label> lblStaminaTips{this, "awardDes/template1/lblStaminaTips"};
    Child<Button> btnLeft{this, "bottom/btnLeft"}, btnRight{this, "bottom/btnRight"};
    Child<Label> lblTaskOpenTips{this, "bottom/lblTaskOpenTips"};

    void refreshTaskUIInfo(const TaskListRow& row);

private:
    void showAwards(const TaskListRow& row);
    void refreshTaskState(const TaskListRow& row);
    void refreshButtons(const TaskListRow& row);
};
