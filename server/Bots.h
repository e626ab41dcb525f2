#pragma once
// What bots do on a lively server while no player needs them: they sleep, and grow stronger.

#include "server/Game.h"

namespace server {

bool isAsleep(const Player&);                 // false for real players, and for bots who are busy
std::int64_t lastBedtime(const Player& bot);  // when it went to sleep last

// Bots rise by a level on most days. `give` adds what players of the new level usually have, and may be called again for
// each level: unlike functions of onStartAtLevel, it must replace what it gave before.
void onBotLevel(Game&, void (*give)(Player&, int level));

}
