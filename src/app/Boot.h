#pragma once
// From the first white picture to the main scene, and what the system tells the client on the way.

#include "platform/base/Call.h"

namespace Event {
struct InitEnd {};                                      // everything of the client is there
struct EnterForeground {};
struct EnterBackground {};
}

namespace Boot {

void main(Call<void()> started);                        // white, the logo, a second later start()
void start();                                           // the main scene at once

void restartGame();                                     // the next frame ends this client; another one begins
bool isRestart();                                       // this client began so

void enterForeground();
void enterBackground();

}
