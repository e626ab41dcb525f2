#pragma once
// Shared by the chat's server files.

#include "protocol/ChatProtocol.h"
#include "server/Game.h"

namespace server {

constexpr double secondsUntilClientListens = 1;  // after the login

bool mayTalk(const Player&, ServerChannel);
bool isReceiver(const Player& listener, const Player& speaker, ServerChannel);
void letBotsAnswer(Player& speaker, ServerChannel, const std::string& said);

}
