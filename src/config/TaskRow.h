#pragma once

#include "core/utils/Conf.h"

enum class TaskType : int { TYPE_MAIN, TYPE_BRANCH, TYPE_DAILY, TYPE_GUILD, TYPE_BOUNTIY = 5, TYPE_POWER };

struct TaskAward {
    int award_item = 0, num = 1, step = 0, streng_lv = 0;
    RECORD(award_item, num, step, streng_lv)
};

// A quest.
struct TaskRow {
    int id = 0;
    std::string name;
    TaskType type{};
    std::string des;  // what is to be done
    std::vector<TaskAward> award;
    RECORD(id, name, type, des, award)
};

// A main quest of the first chapters, during which the main screen shows a card in the list's place.
struct ChapterRow {
    int id = 0;          // the quest
    int percent = 0;     // of its chapter that is done, in hundredths
    int chapterdes = 0;  // the text that tells of the chapter
    RECORD(id, percent, chapterdes)
};

namespace conf {
const Table<TaskRow>& task();
const Table<ChapterRow>& chapter();
}
