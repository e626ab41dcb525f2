/*
 * Defines the accessors for the quiz's rank awards and its questions.
 */
#include "config/ExamRow.h"

#include "core/utils/TableLoader.h"

TABLE(exam_rank, ExamRankRow)
TABLE(exam_question, ExamQuestionRow)
