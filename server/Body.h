#pragma once
// What the world notes on an actor. Features have no business here.

#include "server/Actor.h"

namespace server {

struct Body {
    Place* place = nullptr;
};

}
