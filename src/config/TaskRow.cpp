#include "config/TaskRow.h"

#include "core/utils/TableLoader.h"

TABLE(task, TaskRow)
TABLE(chapter, ChapterRow)
