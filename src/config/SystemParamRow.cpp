/*
 * Looks up single numbers by id; callers can't tell a missing row from a stored 0.
 */
#include "config/SystemParamRow.h"

#include "core/utils/TableLoader.h"

TABLE(system_param, SystemParamRow)

int conf::systemParam(int id) {
    const SystemParamRow* row = system_param().find(id);
    if (!row) warnOnce("no system_param " + std::to_string(id));
    return row ? int(row->parameter) : 0;
}
