#pragma once
// A lottery that the server runs as one of its activities: ten prizes on a ring.

#include "core/net/Packet.h"

constexpr int lotteryDrawsAtOnce = 10;
constexpr std::size_t lotteryLogsKept = 30;

struct LotteryLog {
    std::string name;  // may begin with a server's name and a dot
    int itemId = 0;
    std::int64_t num = 0;
    RECORD(name, itemId, num)
};
struct LotteryAward {
    int itemId = 0;
    std::int64_t num = 0;
    RECORD(itemId, num)
};
struct LotteryResult {
    int index = 0;  // the prize's position on the ring, from 1
    int itemId = 0;
    std::int64_t num = 0;
    int times = 1;  // the prize is multiplied by this
    RECORD(index, itemId, num, times)
};

struct CS_DAILY_LOTTERY_PANEL {
    int activityId = 0;
    RECORD(activityId)
};
struct SC_DAILY_LOTTERY_PANEL {
    int activityId = 0;
    int lotteryType = 0;
    std::int64_t changeGold = 0;  // gold that must still be recharged for the next draws
    std::vector<LotteryLog> log;  // the latest first
    RECORD(activityId, lotteryType, changeGold, log)
};
struct SC_DAILY_LOTTERY_TIMES_INFO {
    int activityId = 0;
    std::int64_t gold = 0;  // recharged towards the next draws
    int times = 0;          // draws left; ignored if the lottery has a maximum
    int lotteryTimes = 0;   // draws made
    RECORD(activityId, gold, times, lotteryTimes)
};
struct SC_DAILY_LOTTERY_AWARD_CFG {
    int activityId = 0;
    int maxLotteryTimes = 0;  // 0: no maximum
    std::vector<LotteryAward> awards;
    RECORD(activityId, maxLotteryTimes, awards)
};
struct CS_DAILY_LOTTERY {
    static constexpr PacketKind packetKind = ONCE;
    int activityId = 0;
    int count = 0;  // 1 or 10
    RECORD(activityId, count)
};
struct SC_DAILY_LOTTERY {
    int activityId = 0;
    std::vector<LotteryResult> results;  // empty: the draw was refused
    RECORD(activityId, results)
};
struct SC_DAILY_LOTTERY_NEW_LOG {
    std::vector<LotteryLog> log;
    RECORD(log)
};
struct CS_DAILY_LOTTERY_CLOSE {
    RECORD()
};
