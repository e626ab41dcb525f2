#pragma once
// The functions that the server has opened to a player, one by one. The default player of tests has them all.

#include "config/FuncOpenDefine.h"
#include "server/Player.h"

namespace server {

bool isOpen(Player&, SYSFUNCDEFINE function);
// counts Did::open; does nothing if it is open already
void openFunction(Player&, SYSFUNCDEFINE function);
void closeFunction(Player&, SYSFUNCDEFINE function);  // forever, because its offer is over
void sendOpenList(Player&);                           // all open functions, as at each login
void openFunctionsOfTask(Player&, int taskId);        // those that open when this main quest begins

}
