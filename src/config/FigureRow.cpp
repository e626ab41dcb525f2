/*
 * Gives access to figures and growth steps by table name, and filters step awards by sex.
 */
#include "config/FigureRow.h"

#include "core/utils/TableLoader.h"

TABLES(figure, FigureRow)
TABLES(steps, StepRow)

Awards awardsFor(std::int64_t playersSex, const std::vector<StepAward>& all) {
    Awards awards;
    for (const StepAward& award : all) {
        if (award.isFor(playersSex)) awards.push_back(award);
    }
    return awards;
}
