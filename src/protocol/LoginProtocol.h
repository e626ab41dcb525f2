/*
 * Carries a player from login into the game. The client logs in as a guest or with an account,
 * then lists its players and selects or creates one; a relogin instead presents a session and
 * names the player directly. SC_ENTER_GAME gives out the session for such a relogin. Requests up
 * to this point are marked BEFORE_ENTER, while CS_PLAYER_ENTER_SCENE_SUCCESS is not.
 */
#pragma once
// After a login, the server sends the player's data, then SC_PLAYER_END_DATA.

#include "core/net/Packet.h"
#include "platform/base/Secret.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

// The two enums number women differently: 0 here, but 2 in Profession. Only men have the same
// value, 1, in both, so convert by name and never by cast.
enum Sex : int { SEX_WOMAN = 0, SEX_MAN = 1 };
enum Profession : int { PROFESSION_MAN = 1, PROFESSION_WOMAN = 2 };

struct CS_ACCOUNT_GUEST_LOGIN {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    RECORD()
};
struct CS_ACCOUNT_LOGIN {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    std::int64_t loginTime = 0;
    int serverId = 0;
    std::string account;
    int pfid = 0;
    Secret<std::string> token;
    std::string channelId;
    int logServerId = 0;
    int fcm = 0;  // anti-addiction state
    RECORD(loginTime, serverId, account, pfid, token, channelId, logServerId, fcm)
};
// Values 1 and 3 have no name here, so test for ACCOUNT_OK rather than for the known refusals.
enum AccountLoginResult : int { ACCOUNT_OK, ACCOUNT_UNVERIFIED = 2, ACCOUNT_BANNED = 4, ACCOUNT_EXPIRED = 5 };
struct SC_ACCOUNT_LOGIN {
    AccountLoginResult result{};  // other values are refusals, even if they aren't in AccountLoginResult
    AccountId accountId{};
    RECORD(result, accountId)
};

struct CS_ACCOUNT_RELOGIN {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    AccountId accountId{};
    PlayerId playerId{};
    // The session from SC_ENTER_GAME takes the place of the token that CS_ACCOUNT_LOGIN needs.
    Secret<std::string> session;
    std::string account;
    int fcm = 0;
    RECORD(accountId, playerId, session, account, fcm)
};

struct CS_ACCOUNT_PLAYER_LIST {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    RECORD()
};
struct AccountPlayer {
    PlayerId id{};
    std::string name;
    int profession = 0;
    int sex = 0;
    int level = 0;
    RECORD(id, name, profession, sex, level)
};
struct SC_ACCOUNT_PLAYER_LIST {
    std::vector<AccountPlayer> list;
    RECORD(list)
};

struct CS_ACCOUNT_SELECT_PLAYER {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    PlayerId playerId{};
    RECORD(playerId)
};

enum CreateResult : int {
    CREATE_OK = 0,
    CREATE_NAME_TAKEN = 1,
    CREATE_NAME_LENGTH = 2,
    CREATE_FULL = 3,
    CREATE_NAME_FORBIDDEN = 4,
    CREATE_REFUSED = 5
};
struct CS_CREATE_PLAYER {
    static constexpr PacketKind packetKind = BEFORE_ENTER;
    std::string name;
    // The request has no profession, although AccountPlayer reports one.
    int sex = 0;
    RECORD(name, sex)
};
struct SC_CREATE_PLAYER {  // after a success, SC_ENTER_GAME follows
    // Value-initialized to CREATE_OK, so a packet that was never filled in looks like a success.
    CreateResult result{};
    PlayerId playerId{};
    std::int64_t createTime = 0;
    RECORD(result, playerId, createTime)
};

struct SC_ENTER_GAME {
    Refused result{};
    Secret<std::string> session;  // for a later reconnect
    RECORD(result, session)
};
// follows SC_ENTER_GAME: how many KEPT packets the server has received from this player, over all his connections
struct SC_KEPT_HEARD {
    int count = 0;
    RECORD(count)
};
struct SC_PLAYER_END_DATA {
    RECORD()
};

struct CS_PLAYER_ENTER_SCENE_SUCCESS {
    RECORD()
};

struct SC_ANTI_ADDICTION_TIME {
    static constexpr PacketKind packetKind = FREQUENT;
    int time = 0;
    RECORD(time)
};
struct SC_FCM_INFO {
    int state = 0;
    int seconds = 0;  // online today
    RECORD(state, seconds)
};
