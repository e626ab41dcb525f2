#pragma once
// The operators' notice before the game. A new one opens by itself, once on each device, unless the player has already
// pressed start.

#include "core/managers/UIManager.h"

namespace Event {
struct LoginNotice {};  // requests the notice
}

SCREEN(LoginNoticeUI, std::string content);  // `content`: as encoded by the web service

namespace LoginNotice {

void openLoginNoticeUI();      // opens the latest notice, or requests it again if there is none
void setIsEnterGame(bool on);  // on from the tap on the start button until the title opens again

}
