#pragma once

#include "core/ui/ListView.h"
#include "protocol/DupProtocol.h"

// The goals of a run as a row of monsters' heads, each with how many are left, or a stamp. It lies on a sideways list
// made of the layout's macro `goals`:
//     GoalList& goals = killList->ext<GoalList>();
//     goals.show(*killList, trace.goals, isWon);
class GoalList {
public:
    bool isForCouple = false;  // the first goals are side by side, and each is for one sex only

    void show(ListView& list, const std::vector<DupGoal>& goals, bool isEnd);  // isEnd: every boss counts as killed
    void markTarget(ListView& list);  // the head of the monster that the player strikes pulses
    void removeMarks(ListView& list);

private:
    void layOut(ListView& list, int count);

    int scrolledTo_ = 0;
};
