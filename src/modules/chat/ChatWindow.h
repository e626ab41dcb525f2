#pragma once
// The ways into the chat window.

#include "modules/chat/ChatInterface.h"

namespace ChatWindow {

void openChatView(const Event::OpenChatUI& wish);  // a second wish right after the first is ignored
void turnTo(const Event::OpenChatUI& wish);        // the same, but a window that is open always obeys

}
