#pragma once
// A die still rolls, a light still turns: as long as the show is on, nothing tells what the player has gained, neither a
// line nor coins that fly nor a currency bar, or it would tell how the show ends. What he pays is counted at once. Nor is
// a new piece or function presented, which would hide a question whose time runs.
//     keepGainsBack(*this, [this] { return isRolling(); });

#include "platform/base/Call.h"

class Panel;

void keepGainsBack(Panel& screen, Call<bool()> isShowOn);  // until the screen hides
bool areGainsKeptBack();
