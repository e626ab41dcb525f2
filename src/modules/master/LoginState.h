#pragma once
// Who is logged in, and where.

#include "core/utils/Clock.h"
#include "modules/master/LoginDefine.h"
#include "platform/base/Secret.h"
#include "protocol/Ids.h"

#include <map>
#include <string>
#include <vector>

struct LoginState {
    LoginStatus loginStatus = LOGIN_STATUS_OFFLINE;
    std::string account;  // of the web login, or typed
    Secret<std::string> token, access_token;
    std::int64_t loginTime = 0;  // goes with the token
    int fcm = 2;                 // anti-addiction state; 0 asks again before a reconnect
    AccountId accountId{};
    Secret<std::string> session;  // what a reconnect shows
    int serverId = 0;             // chosen; 0: none
    std::string ip;               // its address, taken over when the player starts
    int port = 0;

    bool connected = false;
    bool isCreatePlayer = false;  // the character was just created, and hasn't stood in the world yet
    AccountId creatingFor{};      // whose character the server was asked to create, until it answers
    std::int64_t playerCreateTime = 0;
    ServerTime openTime, mergeTime;   // of the game server; never merged: 0
    std::int64_t disconnectTime = 0;  // of the first drop since the player was last in the game; 0: none
    std::int64_t reloginTime = 0;     // when the player last asked to reconnect; 0: never
    std::int64_t nextHeartTime = 0;   // by when the heartbeat's next answer is due; 0: there never was a connection
    std::int64_t stopTime = 0;        // when the program last went to the background
    int netDelay = 0;                 // milliseconds

    // The connection is lost, and the same player comes back: what he has read, typed and chosen stays his.
    bool isReconnecting() const { return loginStatus == LOGIN_STATUS_DISCONNECT; }
};

struct ServerEntry {
    std::string name;
    int group = 0;
    std::string ip;
    int port = 0;
    ServerState state = STATUS_SMOOTH;
    bool recommend = false;
    bool update = false;  // has its own update address
    std::string updateurl;
    std::string openTime;  // as the web service wrote it
    bool isOpen = true;    // that time had come when the list did
    int logServerId = 0;
};

struct ServerDirectory {
    std::map<int, ServerEntry> serverList;
    std::map<int, std::string> serverGroupList;  // names
    std::vector<int> historyServerList;          // where this account has played, latest first
    std::int64_t lastRequestServerListTime = 0;
};
