#pragma once
// Earlier world only: the server refuses a flight to another map. If the mini map is open, it
// tries again with the map's safe point.

namespace Event {
struct MiniMapChangeSceneFailed {
    int errorCode, mapID;
};
}
