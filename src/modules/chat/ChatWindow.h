#pragma once

#include "modules/chat/ChatInterface.h"

namespace ChatWindow {

void openChatView(const Event::OpenChatUI& request);  // ignored right after another call
void turnTo(const Event::OpenChatUI& request);        // like openChatView, but an open window always changes its page

}
