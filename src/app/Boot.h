#pragma once
// Starts the game: the white screen, the logo and the main scene. Also handles the system's events, such as going into
// the background.

#include "core/SystemEvents.h"
#include "platform/base/Call.h"

#include <string_view>

namespace Event {
struct InitEnd {};  // all parts of the client exist
}

namespace Boot {

void main(Call<void()> started);  // shows the logo (not on iOS), then calls start() and `started`
void start();                     // opens the main scene at once

void updateAndShowTitle();
void restartGame();  // ends this client at the next frame, and starts a new one
bool isRestart();    // restartGame() has started this client

void enterForeground();  // resumes the paused sounds, the heartbeats and a lost connection
// `sleeps`: the system suspends the program, as phones do, so that it sends no heartbeats.
void enterBackground(bool sleeps = true);

void barOrientationLeft();  // the phone's notch is at the left now
void barOrientationRight();
void onOrientationChanged(std::string_view orientation);

}
