#pragma once
// Starts the game: the white screen, the logo and the main scene. Also handles what the system reports, such as the
// background. By then the Client has emptied the log, created its parts, and added and checked the features.

#include "core/SystemEvents.h"
#include "platform/base/Call.h"

#include <string_view>

namespace Event {
struct InitEnd {};  // all parts of the client exist
}

namespace Boot {

void main(Call<void()> started);  // white screen, logo, start() after a second; iOS shows its own logo
void start();                     // opens the main scene at once

void updateAndShowTitle();
void restartGame();  // ends this client at the next frame, and starts a new one
bool isRestart();    // whether restartGame() has started this client

void enterForeground();  // resumes the sounds that enterBackground has paused
// sleeps: a phone suspends the program, which then sends no heartbeats. A desktop's program goes on without being
// drawn.
void enterBackground(bool sleeps = true);

void barOrientationLeft();  // the phone was turned: its notch, if it has one, is at the left now
void barOrientationRight();
void onOrientationChanged(std::string_view orientation);

}
