#pragma once
// What the operators have to say before the game: kept as soon as it has come. A new one opens by itself, once on each
// device, unless the player has already pressed start.

#include "core/managers/UIManager.h"

namespace Event {
struct LoginNotice {};  // ask for it anew
}

SCREEN(LoginNoticeUI, std::string content);  // as the web service writes it

namespace LoginNotice {

void openLoginNoticeUI();      // the latest; where none has come yet, it is asked for once more
void setIsEnterGame(bool on);  // from the start button until the title is there again

}
