#pragma once

namespace Task {

// A quest's award has come into the bag: the quest leaves the accepted ones, and Event::TaskUpdate tells of it with the
// source TASK_UPDATE_SOURCE_Bag. Least answer: there are no quests.
inline void onAwardInBag(int /*taskId*/) {}

}
