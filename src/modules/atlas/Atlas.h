#pragma once
// The atlas of monster cards. The badge "photo" is on while a card can be upgraded.

#include "core/managers/UIManager.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace Atlas {

struct Home {
    int mapId = 0;
    Vec2 point;
};
// Where the card's monster lives; none: in a dungeon, or the item is no card.
std::optional<Home> homeOfCard(int itemTId);

}

SCREEN(AtlasWindowUI);
SCREEN(AtlasListView, int tabId, int page);
