#pragma once
// The player's login and server, and the state of the connection.

#include "core/utils/Clock.h"
#include "modules/master/LoginDefine.h"
#include "platform/base/Secret.h"
#include "protocol/Ids.h"

#include <map>
#include <string>
#include <vector>

struct LoginState {
    LoginStatus loginStatus = LOGIN_STATUS_OFFLINE;
    std::string account;  // from the web login, or typed
    Secret<std::string> token, access_token;
    std::int64_t loginTime = 0;  // used to compute the token
    int fcm = 2;                 // anti-addiction state; 2: adult; 0: the web service is asked before a reconnect
    AccountId accountId{};
    Secret<std::string> session;  // the proof for a reconnect
    int serverId = 0;             // 0: none
    std::string ip;               // of the server, set when the player presses start
    int port = 0;

    bool connected = false;
    bool isCreatePlayer = false;  // the character was just created and hasn't entered the world yet
    AccountId creatingFor{};      // the account whose character the server is creating, until it answers
    std::int64_t playerCreateTime = 0;
    ServerTime openTime, mergeTime;   // of the game server; 0: never merged
    std::int64_t disconnectTime = 0;  // when the connection was lost; failed reconnects don't count; 0: not lost
    std::int64_t reloginTime = 0;     // when the player last asked to reconnect; 0: not since the last login
    std::int64_t nextHeartTime = 0;   // when the heartbeat's next answer is due; 0: there was no connection yet
    std::int64_t stopTime = 0;        // when the program last went to the background
    int netDelay = 0;                 // milliseconds

    // The connection is lost, and the same player will come back: what he has read, typed and selected must stay.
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
    std::string openTime;  // as text from the web service
    bool isOpen = true;    // as it was when the list arrived
    int logServerId = 0;
};

struct ServerDirectory {
    std::map<int, ServerEntry> serverList;
    std::map<int, std::string> serverGroupList;  // names
    std::vector<int> historyServerList;          // where this account has played, latest first
    std::int64_t lastRequestServerListTime = 0;
};
