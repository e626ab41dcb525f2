/*
 * Defines the accessor to the weekly timetable of events.
 */
#include "config/CrontabRow.h"

#include "core/utils/TableLoader.h"

TABLE(CrontabConfig, CrontabRow)
