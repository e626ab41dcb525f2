#pragma once
// The player's way from the title into the world, tapped by a hand: for scripts and start-up checks.

class Hand;

void logIn(Hand& hand);
