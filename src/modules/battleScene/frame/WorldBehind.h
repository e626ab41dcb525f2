#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// Keeps the main screen and the world from covering each other. Names in the world don't show behind the screen's
// groups. Near a map's edge the player may be behind a group: then that group turns transparent. The function buttons
// never do.
class WorldBehind : public HudPiece {
public:
    void build() override;

private:
    void update();
    void addCovered(const engine::Node& node);

    std::vector<Control*> groups_;
    std::vector<bool> isTransparent_;
    std::vector<Rect> covered_;  // parts of the window that the groups cover
};
