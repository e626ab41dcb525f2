#pragma once

#include "modules/chat/ChatInterface.h"

namespace ChatWindow {

void openChatView(const Event::OpenChatUI& request);  // ignored for 0.7 s after each opening
void turnTo(const Event::OpenChatUI& request);        // also switches an open window to the world channel

}
