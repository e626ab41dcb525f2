#pragma once
// Table rows for the figures of wings, mounts and so on, by the ids in a player's record:
// getWingFigureConfig(player.wingFigure). An unknown id gives null, and is logged once.

#include "config/FigureRow.h"

const FigureRow* getArmsFigureConfig(std::int64_t id);
const FigureRow* getWingFigureConfig(std::int64_t id);
const FigureRow* getRideFigureConfig(std::int64_t id);
const FigureRow* getExtkungFigureConfig(std::int64_t id);
const FigureRow* getPetFigureConfig(std::int64_t id);

// The picture of an inner art for the player's sex. Any other effect stays as it is.
int innerArtFigure(int effect);
