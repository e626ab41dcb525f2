#pragma once
// The atlas of monster cards, as other features see it. That a card can be raised is the badge "photo".

#include "core/managers/UIManager.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace Atlas {

struct Home {
    int mapId = 0;
    Vec2 point;
};
std::optional<Home> homeOfCard(int itemTId);  // where its monster lives; none: in a dungeon, or it is no card

}

SCREEN(AtlasWindowUI);
// A page of the atlas as a strip of large cards.
SCREEN(AtlasListView, int tabId, int page);
