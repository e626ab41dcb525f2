#pragma once

#include "config/FirstChargeRow.h"

class Control;

// One of a gift's best things as an effect in the middle of its holder, where it appears and stays. A second call
// changes nothing.
void showChargeModel(Control& holder, const ChargeAward& award);
