#pragma once

#include "modules/battleScene/frame/HudPiece.h"

// Keeps the main screen and the world out of each other's way. Names of the world don't show through what stands before
// them; and where a map's edge brings the main player behind a group of the screen, that group turns pale, so that he
// is always seen. Only the function buttons stay as they are once they are unfolded: they are there to be read.
class WorldBehind : public HudPiece {
public:
    void build() override;

private:
    void look();
    void addPlaces(const engine::Node& node);

    std::vector<Control*> groups_;
    std::vector<bool> pale_;
    std::vector<Rect> covered_;  // in the window
};
