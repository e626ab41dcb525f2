#pragma once

#include "core/base/Control.h"

// The model stands on the holder's lower edge.
void showBossModel(Control& holder, int modelId, float scale, Vec2 offset = {});
// Up to three awards, in the cells "award1" to "award3"
void showBossAwards(Control& card, int awardId);
