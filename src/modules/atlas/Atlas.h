#pragma once
// What other features may ask of the atlas of monster cards.

#include "platform/base/Geometry.h"

#include <optional>

namespace Atlas {

struct Home {
    int mapId = 0;
    Vec2 point;
};
// Where the card's monster lives: `point_list` of its row. Least answer: there is no atlas yet.
inline std::optional<Home> homeOfCard(int /*itemTId*/) { return {}; }

}
