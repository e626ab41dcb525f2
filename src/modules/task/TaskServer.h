#pragma once

#include "config/TaskRow.h"
#include "protocol/TaskProtocol.h"
#include "server/Deeds.h"

namespace server {

void sendTaskList(Player&);                                // all accepted and offered quests
bool isGoalOf(const TaskContent& goal, const Deed& deed);  // the deed is a kill or a gathering that this goal counts

// ---- daily quests
void listDailyTasks(Player&, SC_TASK_INFO& list);
void countForDailyTasks(Player&, const Deed&);
bool acceptDailyTask(Player&, const TaskRow& row);  // false: the quest can't be accepted now
void payDailyTask(Player&, const TaskRow& row);     // pays the finished cycles
bool hasAcceptedDailyQuestYesterday(Player&);       // 每日历练, which is paid even if he did nothing more

}
