#pragma once
// The functions that the server has opened to a player. New players get them one by one; all other characters have them
// all.

#include "config/FuncOpenDefine.h"
#include "server/Player.h"

namespace server {

bool isOpen(Player&, SYSFUNCDEFINE function);
void openFunction(Player&, SYSFUNCDEFINE function);   // does nothing if it is open; else also a Did::open
void closeFunction(Player&, SYSFUNCDEFINE function);  // forever, as its offer is over
void sendOpenList(Player&);                           // all open functions, as at each login
void openFunctionsOfTask(Player&, int taskId);        // those that open when this main quest begins

}
