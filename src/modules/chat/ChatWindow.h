#pragma once

#include "modules/chat/ChatInterface.h"

namespace ChatWindow {

// Ignored for 0.7 s after each opening. If the window is open, requests for the world channel are ignored, too.
void openChatView(const Event::OpenChatUI& request);
void turnTo(const Event::OpenChatUI& request);  // switches an open window to any channel

}
