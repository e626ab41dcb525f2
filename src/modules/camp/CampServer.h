/*
 * Declares the function through which the faction feature adds its battlefield to a game.
 */
#pragma once

namespace server {
class Game;
void addCampBattle(Game&);
}
