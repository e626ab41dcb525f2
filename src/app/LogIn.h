#pragma once
// Logs in from the title into the world by tapping, for scripts and start-up checks.

class Hand;

void logIn(Hand& hand);
