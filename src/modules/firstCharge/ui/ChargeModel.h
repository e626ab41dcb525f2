#pragma once

#include "config/FirstChargeRow.h"

class Control;

// Shows one of a gift's best items as an effect in the middle of `holder`. A second call changes nothing.
void showChargeModel(Control& holder, const ChargeAward& award);
