#pragma once
// The server list, and the servers on which this device's accounts have played.

#include "modules/master/LoginState.h"
#include "platform/base/Call.h"

namespace Servers {

void requestServerList(Call<void()> done);  // selects a server, unless the selected one still exists
const ServerEntry* chosen();                // nullptr: none
std::string getServerName();
void saveHistoryServer();  // saves the selected server as this account's latest

struct Played {
    std::string account;
    int serverId = 0;
};
Played lastPlayed();  // where this device played last; empty on a new device

std::string loadHistoryAccount();  // the account name that was entered last; "": none
void saveHistoryAccount();

}
