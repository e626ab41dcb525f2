/*
 * Defines the accessor for the conditions that open each function.
 */
#include "config/FunctionOpenRow.h"

#include "core/utils/TableLoader.h"

TABLE(function_open, FunctionOpenRow)
