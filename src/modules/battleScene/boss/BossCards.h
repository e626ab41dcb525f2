#pragma once
// The picture of a boss and its awards, on cards and pages.

#include "core/base/Control.h"

// Shows the model on the holder's lower edge. Replaces an earlier model.
void showBossModel(Control& holder, int modelId, float scale, Vec2 offset = {});
// Shows the first items of a row of the table award in the cells "award1" to "award3". Hides the other cells.
void showBossAwards(Control& card, int awardId);
