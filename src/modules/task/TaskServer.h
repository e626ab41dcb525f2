#pragma once
// What the files of the stand-in's quests share.

#include "config/TaskRow.h"
#include "protocol/TaskProtocol.h"
#include "server/Deeds.h"

namespace server {

void sendTaskList(Player&);                                // all that he has, and can have
bool isGoalOf(const TaskContent& goal, const Deed& deed);  // one of the monsters or things that it counts

// ---- the daily kinds
void listDailyTasks(Player&, SC_TASK_INFO& list);
void countForDailyTasks(Player&, const Deed&);
bool acceptDailyTask(Player&, const TaskRow& row);  // false: he can't have it now
void payDailyTask(Player&, const TaskRow& row);     // for the cycles that are finished

}
