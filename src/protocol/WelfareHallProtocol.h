#pragma once
// The server sends the states of these awards without a request, also at midnight. At the login, only those for
// activities missed yesterday are requested (CS_WELFARE_RES_CONFIG).

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Award.h"

struct SC_GAME_NOTICE_INFO {
    int version = 0;
    std::string title, content;  // markup
    RECORD(version, title, content)
};

// ---- gift codes: the gift arrives as new items, a refusal as SC_ACTIVITY_ERROR
struct CS_GET_CDKEY {
    static constexpr PacketKind packetKind = ONCE;
    std::string code;
    RECORD(code)
};
struct SC_GET_CDKEY {
    Refused result{};
    RECORD(result)
};
struct SC_ACTIVITY_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int text = 0;  // an id in the text table
    RECORD(text)
};

// ---- signing in on each day of a month
struct SC_MONTH_AWARD_INFO {
    int rechargeState = 0;             // 1: the player has recharged today, so he may sign in a second time
    int totalDay = 0;                  // days with a sign-in this month
    int dailyBonusState = 0;           // 1: signed in today
    int rechargeBonusState = 0;        // 1: signed in a second time today
    std::int64_t addUpAwardState = 0;  // bit n-1: the chest for n days was claimed
    RECORD(rechargeState, totalDay, dailyBonusState, rechargeBonusState, addUpAwardState)
};
enum class SignInAward : int { day = 1, second, chest };
struct CS_GET_MONTH_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    SignInAward type{};
    int day = 0;  // for `chest`: its number of days
    RECORD(type, day)
};
struct SC_GET_MONTH_AWARD {
    SignInAward type{};
    int day = 0;  // for `chest`: its number of days; otherwise the sign-ins of this month
    RECORD(type, day)
};

// ---- awards for being online
struct SC_WELFARE_ONLINE {
    std::int64_t accOnlineTime = 0;  // seconds online before curOnlineTime
    std::int64_t curOnlineTime = 0;  // when the current count began
    std::vector<int> arrAwardId;     // claimed today
    RECORD(accOnlineTime, curOnlineTime, arrAwardId)
};
struct CS_GET_WELFARE_ONLINE {
    static constexpr PacketKind packetKind = ONCE;
    int id = 0;
    RECORD(id)
};
struct SC_GET_WELFARE_ONLINE {
    int id = 0;
    RECORD(id)
};

// ---- stamina, given at certain hours
struct PowerSlotState {
    int id = 0;     // a row of send_physical_config
    int state = 0;  // 1: claimed today
    RECORD(id, state)
};
struct SC_WELFARE_GET_POWER_DATA {
    std::vector<PowerSlotState> list;
    RECORD(list)
};
struct CS_WELFARE_GET_POWER {
    static constexpr PacketKind packetKind = ONCE;
    int id = 0;
    RECORD(id)
};
enum class PowerResult : int { given, notNow, takenAlready, closed };
struct SC_WELFARE_GET_POWER {
    PowerResult result{};
    int id = 0;
    RECORD(result, id)
};

// ---- the awards of activities missed yesterday
struct ResFindBackEntry {
    int resId = 0;  // its row in retrieve_cost_config, and its bit in resIds and joinedIds, from 1
    Awards resRewardInfo;
    static constexpr int wholeRatio = 10000;
    std::optional<int> freeRatio;  // the part that is free, of wholeRatio; none: all of it
    std::int64_t nNextGold = 0;    // the price of the complete award
    RECORD(resId, resRewardInfo, freeRatio, nNextGold)
};
struct CS_WELFARE_RES_CONFIG {
    RECORD()
};
struct SC_WELFARE_RES_CONFIG {
    std::vector<ResFindBackEntry> list;
    RECORD(list)
};
enum class FindType : int { free, gold };
struct CS_WELFARE_RES {
    static constexpr PacketKind packetKind = SPENDS;
    int resId = 0;  // 0: all activities
    FindType type{};
    RECORD(resId, type)
};
struct SC_WELFARE_RES {
    int resIds = 0, joinedIds = 0;  // bit masks: awards already retrieved, and activities in which the player took part
    RECORD(resIds, joinedIds)
};

// ---- exchanging four kinds of fragments for equipment
struct SC_EXCHANGE_TIMES {
    int times = 0;  // exchanges left
    RECORD(times)
};
struct CS_EXCHANGE_ITEM {
    static constexpr PacketKind packetKind = SPENDS;
    int exchangeId = 0;
    RECORD(exchangeId)
};
struct SC_EXCHANGE_ITEM {
    int exchangeId = 0;
    RECORD(exchangeId)
};
