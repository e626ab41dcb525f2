#include "config/FigureRow.h"

#include "core/utils/TableLoader.h"

TABLES(figure, FigureRow)
TABLES(steps, StepRow)
