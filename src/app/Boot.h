#pragma once
// From the first white picture to the main scene, and what the system tells the client on the way. Before it, the
// Client has emptied the log, made its parts, added the features and checked them.

#include "core/SystemEvents.h"
#include "platform/base/Call.h"

#include <string_view>

namespace Event {
struct InitEnd {};  // everything of the client is there
}

namespace Boot {

void main(Call<void()> started);  // white, the logo, a second later start(); iOS has its own logo
void start();                     // the main scene at once

void updateAndShowTitle();
void restartGame();  // the next frame ends this client; another one begins
bool isRestart();    // this client began so

void enterForeground();  // sounds go on that had been on
// A phone's program sleeps there, and sends no heartbeat. A desktop's goes on without being drawn.
void enterBackground(bool sleeps = true);

void barOrientationLeft();  // the notch, where there is one, has come to that side
void barOrientationRight();
void onOrientationChanged(std::string_view orientation);

}
