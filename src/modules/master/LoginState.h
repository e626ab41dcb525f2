#pragma once
// Who is logged in, and where.

#include "modules/master/MasterDefine.h"
#include "platform/base/Secret.h"
#include "protocol/Ids.h"

#include <map>
#include <string>

struct LoginState {
    LoginStatus loginStatus = LOGIN_STATUS_OFFLINE;
    std::string account;                // of the web login, or typed
    Secret<std::string> token, access_token;
    std::int64_t loginTime = 0;         // goes with the token
    int fcm = 2;                        // anti-addiction state; 0 asks again before a reconnect
    AccountId accountId{};
    Secret<std::string> session;        // what a reconnect shows
    int serverId = 0;
};

struct ServerEntry {
    std::string name;
    int group = 0;
    std::string ip;
    int port = 0;
    ServerState state = STATUS_SMOOTH;
    bool recommend = false;
    bool update = false;                // has its own update address
    std::string updateurl;
    std::string openTime;               // as the web service wrote it
    bool isOpen = true;                 // that time had come when the list did
    int logServerId = 0;
};

struct ServerDirectory {
    std::map<int, ServerEntry> serverList;
    std::map<int, std::string> serverGroupList;         // names
};
