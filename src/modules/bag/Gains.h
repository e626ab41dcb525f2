#pragma once

#include "modules/master/Bag.h"

namespace Bag {

// What uses itself does so as he enters: it came while the connection was lost, or the server hasn't heard of its use.
void useWhatIsLeft();

// What has come while the connection was lost: for who had asked for something whose answer was lost with it.
// His enemies' drops are no news by now.
void tellOfMissed(const Event::BagRefresh& missed);

// Without the costumes of gifts, each of which is offered for use instead.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
