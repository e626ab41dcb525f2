#pragma once

#include "protocol/BagProtocol.h"

namespace Bag {

// Without the costumes of gifts, each of which is offered for use instead.
std::vector<BagUnit> siftGiftFashionItem(std::vector<BagUnit> units);

}
