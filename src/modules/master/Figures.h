#pragma once
// The rows of what a player wears, rides and keeps, by the ids in his record: getWingFigureConfig(player.wingFigure).
// Ids come from the server: where there is no row the answer is null, and the log tells it once.

#include "config/FigureRow.h"

const FigureRow* getArmsFigureConfig(std::int64_t id);
const FigureRow* getWingFigureConfig(std::int64_t id);
const FigureRow* getRideFigureConfig(std::int64_t id);
const FigureRow* getExtkungFigureConfig(std::int64_t id);
const FigureRow* getPetFigureConfig(std::int64_t id);
