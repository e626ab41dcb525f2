#pragma once

#include "core/ui/ListView.h"
#include "protocol/DupProtocol.h"

// The goals of a run as a row of monsters' heads, each with the number left or a "done" stamp. Shown in a horizontal
// list with the layout's macro `goals`:
//     GoalList& goals = killList->ext<GoalList>();
//     goals.show(*killList, trace.goals, isWon);
class GoalList {
public:
    bool isForCouple = false;  // all but the last goal are fought at the same time, each by one sex

    void show(ListView& list, const std::vector<DupGoal>& goals, bool isEnd);  // isEnd: goals without a number are done
    void markTarget(ListView& list);                                           // the head of the player's target pulses
    void removeMarks(ListView& list);

private:
    void layOut(ListView& list, int count);

    int scrolledTo_ = 0;
};
