#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// What has come while the connection was lost: what uses itself does so now, and he is told of it if he had asked for
// something whose answer was lost. His foes' drops are no news by now.
void takeUpMissed(const Event::BagRefresh& missed);

// The same as he enters the game: his last one may have ended before the server heard of it.
void useWhatIsLeft();

// Without the costumes of gifts, each of which is offered for use instead.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
