/*
 * Defines the accessors for previews of unopened functions and their benefits.
 */
#include "config/FunctionNoticeRow.h"

#include "core/utils/TableLoader.h"

TABLE(function_notice, FunctionNoticeRow)
TABLE(function_notice_tip, FunctionNoticeTipRow)
