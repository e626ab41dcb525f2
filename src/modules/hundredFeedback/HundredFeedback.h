#pragma once

namespace HundredFeedback {

// State of the rebate's pack: -1 before the server has told, 2 once its award was taken.
inline int getBuyStatic() { return -1; }  // no server sells it yet

}
