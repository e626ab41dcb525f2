#pragma once
// Which functions the server has opened to a player. Newcomers come to them one by one; all others have them all.

#include "config/FuncOpenDefine.h"
#include "server/Player.h"

namespace server {

bool isOpen(Player&, SYSFUNCDEFINE function);
void openFunction(Player&, SYSFUNCDEFINE function);   // nothing happens when it is open; else it is a Did::open
void closeFunction(Player&, SYSFUNCDEFINE function);  // for good: what it offered is over
void sendOpenList(Player&);                           // all of them, as at entry
void openFunctionsOfTask(Player&, int taskId);        // those that this main quest brings when it arrives

}
