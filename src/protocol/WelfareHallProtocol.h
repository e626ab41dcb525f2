#pragma once
// What is given away. The server tells each state by itself, also at midnight; what can be retrieved is asked for.

#include "core/net/Packet.h"
#include "protocol/Award.h"

struct SC_GAME_NOTICE_INFO {
    int version = 0;
    std::string title, content;  // markup
    RECORD(version, title, content)
};

// ---- gift codes: the gift arrives as an item gain, a refusal as SC_ACTIVITY_ERROR
struct CS_GET_CDKEY {
    static constexpr PacketKind packetKind = ONCE;
    std::string code;
    RECORD(code)
};
struct SC_GET_CDKEY {
    int result = 0;
    RECORD(result)
};
struct SC_ACTIVITY_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int text = 0;  // of the text table
    RECORD(text)
};

// ---- signing in each day of a month
struct SC_MONTH_AWARD_INFO {
    int rechargeState = 0;             // 1: he has recharged today, and may sign a second time
    int totalDay = 0;                  // days signed this month
    int dailyBonusState = 0;           // 1: today is one of them
    int rechargeBonusState = 0;        // 1: he has signed the second time
    std::int64_t addUpAwardState = 0;  // bit n-1: the chest for n days was taken
    RECORD(rechargeState, totalDay, dailyBonusState, rechargeBonusState, addUpAwardState)
};
enum class SignInAward : int { day = 1, second, chest };
struct CS_GET_MONTH_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    SignInAward type{};
    int day = 0;  // of a chest
    RECORD(type, day)
};
struct SC_GET_MONTH_AWARD {
    SignInAward type{};
    int day = 0;  // also of the others: the day that was signed
    RECORD(type, day)
};

// ---- awards for being online
struct SC_WELFARE_ONLINE {
    std::int64_t accOnlineTime = 0;  // seconds before the count that runs
    std::int64_t curOnlineTime = 0;  // when that began
    std::vector<int> arrAwardId;     // taken today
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

// ---- stamina, handed out at certain hours
struct PowerSlotState {
    int id = 0;     // of its row in send_physical_config
    int state = 0;  // 1: taken today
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

// ---- what yesterday's missed plays would have given
struct ResFindBackEntry {
    int resId = 0;  // of its row in retrieve_cost_config, and its bit in both masks, from 1
    Awards resRewardInfo;
    std::optional<int> freeRatio;  // of 10000: what is given for nothing; none: all
    std::int64_t nNextGold = 0;    // the price of all of it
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
    int resId = 0;  // 0: all
    FindType type{};
    RECORD(resId, type)
};
struct SC_WELFARE_RES {
    int resIds = 0, joinedIds = 0;  // bits: retrieved already; he took part
    RECORD(resIds, joinedIds)
};

// ---- pieces of equipment for four kinds of fragments
struct SC_EXCHANGE_TIMES {
    int times = 0;  // how often he still may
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
