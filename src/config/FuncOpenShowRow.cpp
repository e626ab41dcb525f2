/*
 * Defines the accessor for the presentations of new functions and equipment.
 */
#include "config/FuncOpenShowRow.h"

#include "core/utils/TableLoader.h"

TABLE(funcopen_show, FuncOpenShowRow)
