/*
 * Defines conf::promote(), which gives access to the rows of the table promote.
 */
#include "config/PromoteRow.h"

#include "core/utils/TableLoader.h"

TABLE(promote, PromoteRow)
