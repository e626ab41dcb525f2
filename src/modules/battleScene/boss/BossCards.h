#pragma once
// A boss on a card or a page: in the boss hall, in its guild, on the road of an escort.

#include "core/base/Control.h"

// The model stands on the holder's lower edge, in the place of an earlier one.
void showBossModel(Control& holder, int modelId, float scale, Vec2 offset = {});
// The first items of a row of the table award, in the cells "award1" to "award3"; cells that are left over hide.
void showBossAwards(Control& card, int awardId);
