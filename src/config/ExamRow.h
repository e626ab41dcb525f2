#pragma once

#include "core/utils/Conf.h"

// The award for a range of ranks in the quiz.
struct ExamRankRow {
    int id = 0;
    int ranking_max = 0, ranking_min = 0;  // the best and the worst rank; 0: no limit
    int fame = 0;
    int title = 0;  // an extra item; 0: none
    RECORD(id, ranking_max, ranking_min, fame, title)
};

// Only the stand-in reads the questions. The first answer is the right one.
struct ExamQuestionRow {
    int id = 0;
    std::string question;
    std::vector<std::string> answers;
    RECORD(id, question, answers)
};

namespace conf {
const Table<ExamRankRow>& exam_rank();
const Table<ExamQuestionRow>& exam_question();
}
