#pragma once
// Which servers there are, and where the accounts of this device have played.

#include "modules/master/LoginState.h"
#include "platform/base/Call.h"

namespace Servers {

void requestServerList(Call<void()> done);  // it chooses one, unless the chosen one is still there
const ServerEntry* chosen();                // nullptr: none
std::string getServerName();
void saveHistoryServer();  // the chosen one is this account's latest

struct Played {
    std::string account;
    int serverId = 0;
};
Played lastPlayed();  // on this device; on a new one, nobody

std::string loadHistoryAccount();  // the last name that was typed; "" for none
void saveHistoryAccount();

}
