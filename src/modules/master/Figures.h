#pragma once
// Table rows for the figures of wings, mounts, pets and so on, by the ids in a player's record:
// getWingFigureConfig(player.wingFigure). Ids come from the server. For an unknown one the result is null, and a
// warning is logged once.

#include "config/FigureRow.h"

const FigureRow* getArmsFigureConfig(std::int64_t id);
const FigureRow* getWingFigureConfig(std::int64_t id);
const FigureRow* getRideFigureConfig(std::int64_t id);
const FigureRow* getExtkungFigureConfig(std::int64_t id);
const FigureRow* getPetFigureConfig(std::int64_t id);
