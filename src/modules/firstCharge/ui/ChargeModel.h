#pragma once

#include "config/FirstChargeRow.h"

class Control;

// Shows `award`, one of a gift's best items, as an effect in `holder`, unless it is there already.
void showChargeModel(Control& holder, const ChargeAward& award);
