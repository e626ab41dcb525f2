#pragma once
// Red dots that a feature turns on and off itself. If its record can tell the state, use core/ui/Badges.h. A node shows
// the dot while any of its keys is on. Each new connection turns all keys off.

#include "core/base/Control.h"

enum class RED_DOT_CNF { CHARGE_FEEDBACK_7_AWARD = 1, CHARGE_FEEDBACK_LOOP_AWARD = 2 };

namespace Event {
struct RedDotUpdate {
    RED_DOT_CNF redDotId;
};
}

namespace RedDotManager {

void setRedDotStateByKey(RED_DOT_CNF key, bool state);
void addRedDotListener(Control& node, const std::vector<RED_DOT_CNF>& keys);  // in addition to the node's earlier keys
void removeRedDotListener(Control& node);

}
