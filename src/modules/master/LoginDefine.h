#pragma once

#include <cstdint>

enum LoginStatus { LOGIN_STATUS_OFFLINE, LOGIN_STATUS_ONLINE, LOGIN_STATUS_DISCONNECT };

enum ServerState { STATUS_SMOOTH = 1, STATUS_HOT, STATUS_FULL, STATUS_MAINTAIN, STATUS_CLOSE };

enum NetWorkType { NETWORK_CLASS_WIFI = 1, NETWORK_CLASS_2G, NETWORK_CLASS_3G, NETWORK_CLASS_4G };

// The steps of a login, for the web log.
enum LoginStep {
    LOGIN_STEP_OPEN = 1,
    LOGIN_STEP_UPDATE_URL,
    LOGIN_STEP_UPDATE_VERSION,
    LOGIN_STEP_UPDATE_DOWNLOAD,
    LOGIN_STEP_UPDATE,
    LOGIN_STEP_ENTER_LOGIN,
    LOGIN_STEP_SDK_LOGIN,
    LOGIN_STEP_WEB_LOGIN,
    LOGIN_STEP_SERVER,
    LOGIN_STEP_CONNECT_START,
    LOGIN_STEP_CONNECT,
    LOGIN_STEP_ENTER_CREATE,
    LOGIN_STEP_CREATE,
    LOGIN_STEP_ENTER_GAME_FIRST,
    LOGIN_STEP_ENTER_GAME,
};

// Seconds.
constexpr double LOGIN_TIMEOUT = 30;        // from the start button into the game; creating a character restarts it
constexpr double LOGIN_WAIT_SHIW_TIME = 1;  // before the waiting indicator shows
constexpr double WAITING_LOAD = 60;
constexpr std::int64_t LOGIN_SERVER_TIME = 300;  // how long a server list is valid
constexpr std::int64_t LOGIN_UPDATE_TIME = 600;  // how long a version check is valid
constexpr std::int64_t RELOIN_AUTO_TIME = 30;    // the client first reconnects for this long without asking
constexpr std::int64_t RELOIN_TIME = 60;         // the same, after the player has agreed to go on
constexpr double RELOIN_TIMEOUT = 10;            // for one attempt
constexpr std::int64_t RELOIN_TIPS_TIME = 3;     // until a heartbeat's answer counts as late
constexpr double RELOGIN_DELAY = 2;

constexpr int MAX_HISTORY_SERVER_NUM = 6, MAX_SAVE_ACCOUNT_NUM = 5;

constexpr const char* GOLD_GOODS_ID = "gold";
constexpr const char* PAY_GOLD_NAME = "元宝";  // as the payment service shows it

// Codes that follow an error message in brackets. The player can tell them to the support.
namespace ERROR_CODE {
constexpr const char* CONNECT = "C1";
constexpr const char* ENTER_GAME = "C2";
constexpr const char* LOGIN_TIMEOUT = "C3";
constexpr const char* KICK_LOGIN = "C4";
constexpr const char* LOGIN_UPDATE = "C5";
// Codes of web requests. A number follows: 1 no reply, 2 an invalid reply, 3 a field is missing, 4 the version is no
// number.
constexpr const char* WEB_UPDATE = "WU";
constexpr const char* WEB_LOGIN = "WL";
constexpr const char* WEB_SERVER = "WS";
constexpr const char* WEB_GOODS = "WG";
constexpr const char* WEB_GOLD = "WD";
constexpr const char* WEB_PAY_BACK = "WP";
}
