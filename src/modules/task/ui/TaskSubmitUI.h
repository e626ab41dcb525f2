#pragma once

#include "config/TaskDefine.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

class ItemGrid;

// A conversation with an NPC about a quest: the player accepts it, pursues it or hands it in. If the NPC has several,
// they are listed first, unless the player has come for a branch quest. After six seconds, or if the player closes the
// dialog, it does the same as a tap on its button.
class TaskSubmitUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::vector<int> taskIds);
    void onBackKey() override { onGet(); }

    void checkClose();  // closes if the player is dead or no longer near
    void flyAward();

private:
    void build() override;
    void onPanelOpen() override;
    void onHide() override;

    void showOptions(const std::vector<int>& taskIds);
    void choose(int taskId);
    void refreshTargetTaskInfo();
    void startCountdown();
    void updateContent(const TaskRow& row);
    void pointAtButton();
    void submitTask();
    void closeAutomatically();
    void onGet();  // does what the button says

    Child<Control> panel{this, "panel"}, npc{this, "panel/npc"};
    Child<Label> namelabel{this, "panel/namelabel"}, contentlebel{this, "panel/task/contentlebel"};
    Child<Control> task{this, "panel/task"}, awards{this, "panel/task/awards"}, options{this, "panel/options"};
    Child<Label> rewardTxt{this, "panel/task/rewardTxt"}, rtDelayTime{this, "panel/task/rtDelayTime"};
    Child<Button> submit{this, "panel/task/submit"}, closeBtn{this, "panel/closeBtn"};

    int taskId_ = 0;
    std::vector<ItemGrid*> awardCells_;
};
