#pragma once
// Four games of chance. Each sends its prizes and prices, then the player's progress.

#include "core/net/Packet.h"
#include "protocol/Award.h"

enum class GoldType : int { gold, either, bindGold };  // the currency that a game takes
enum class GameAnswer : int { done, wrongRequest, cantPay };
constexpr int eggsInAll = 4;

struct GamePrize {
    int awardId = 0;  // the prize's id in draws
    int itemId = 0;
    std::int64_t cnt = 1;  // number of items; for a share of the wheel's pool, its percent
    int awardType = 0;     // 0: an item; others: a share of the pool
    int canUp = 0;         // for the pyramid: the level after this prize; 0: unchanged
    int isBest = 0;
    RECORD(awardId, itemId, cnt, awardType, canUp, isBest)
};
struct DrawnPrize {
    int rewardId = 0;  // a GamePrize's awardId
    RECORD(rewardId)
};
struct BoxItem {
    int itemId = 0;
    std::int64_t cnt = 1;
    RECORD(itemId, cnt)
};
struct GameBox {  // a box that opens after boxTime draws
    int boxTime = 0;
    std::vector<BoxItem> rewardList;
    RECORD(boxTime, rewardList)
};
struct GotBox {
    int boxTime = 0;
    RECORD(boxTime)
};
struct Winner {  // a player's prizes
    std::string name;
    std::int64_t time = 0;
    std::vector<BoxItem> rewardList;
    RECORD(name, time, rewardList)
};

// ---- The pyramid: 25 prizes, numbered from its top
struct SC_PYRAMID_DATA {
    int activityId = 0;
    std::int64_t restTime = 0;    // here and below: when the game ends
    int freeTime = 0, level = 0;  // freeTime, here and below: free draws left
    std::int64_t oneGold = 0, tenGold = 0;
    // gold to recharge, and gold to spend, for one more free draw; 0: not possible
    std::int64_t chargeForFree = 0, consumeForFree = 0;
    std::vector<GamePrize> rewardList;
    std::int64_t pay = 0, cost = 0;  // gold recharged, and spent, so far
    GoldType goldType{};
    RECORD(activityId, restTime, freeTime, level, oneGold, tenGold, chargeForFree, consumeForFree, rewardList, pay,
           cost, goldType)
};
struct CS_LOTTERY {
    static constexpr PacketKind packetKind = SPENDS;
    int count = 0;  // 1 or 10
    RECORD(count)
};
struct SC_LOTTERY_RESULT {
    GameAnswer result{};
    int freeTime = 0, level = 0;
    std::vector<GamePrize> rewardList;
    RECORD(result, freeTime, level, rewardList)
};
struct SC_PYRAMID_PAYDATA {
    std::int64_t pay = 0, cost = 0;
    int freeTime = 0;
    RECORD(pay, cost, freeTime)
};
struct CS_PYRAMID_RECORD {
    RECORD()
};
struct SC_PYRAMID_RECORD {
    std::vector<Winner> recordList;
    RECORD(recordList)
};

// ---- The wheel: ten prizes, some of them a share of the pool that all players fill
struct SC_LUCKY_CONFIG {
    int activityId = 0;
    std::int64_t restTime = 0;
    GoldType goldType{};
    std::int64_t oneGold = 0, tenGold = 0;
    GoldType poolGoldType{};
    std::int64_t poolInitGold = 0;
    int poolRate = 0;
    int initFreeTime = 0;
    std::vector<GamePrize> rewardList;
    std::vector<GameBox> boxList;  // in all boxLists, the box for the most draws comes first
    RECORD(activityId, restTime, goldType, oneGold, tenGold, poolGoldType, poolInitGold, poolRate, initFreeTime,
           rewardList, boxList)
};
struct CS_LUCKY_PANEL {  // also pays out the last draw, if that hasn't happened yet
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_LUCKY_PANEL {
    int lotteryTime = 0, freeTime = 0;  // draws made, and free ones left
    std::int64_t poolGold = 0;
    std::vector<GotBox> gotBoxList;
    RECORD(lotteryTime, freeTime, poolGold, gotBoxList)
};
struct CS_LUCKY_RANDOM {
    static constexpr PacketKind packetKind = SPENDS;
    int count = 0;
    RECORD(count)
};
struct SC_LUCKY_RANDOM {
    std::int64_t rewardGold = 0;  // won from the pool
    std::vector<DrawnPrize> rewardList;
    RECORD(rewardGold, rewardList)
};
struct CS_LUCKY_AWARD {  // the wheel has stopped: pays out the prize
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_LUCKY_AWARD_TIMES {
    static constexpr PacketKind packetKind = ONCE;
    int boxTime = 0;
    RECORD(boxTime)
};
struct CS_LUCKY_LOGS {
    RECORD()
};
struct SC_LUCKY_LOGS {
    std::vector<Winner> recordList;
    RECORD(recordList)
};

// ---- The eggs: four, of which one may be the best
struct EggState {
    int awardId = 0;  // the egg's id
    int isBest = 0, isOpened = 0;
    RECORD(awardId, isBest, isOpened)
};
struct SC_KICKEGG_DATA {
    int activityId = 0;
    std::int64_t restTime = 0;
    GoldType goldType{};
    std::int64_t resetGold = 0, oneGold = 0;
    std::vector<GameBox> boxList;
    std::vector<GamePrize> rewardList;
    int initFreeTime = 0;
    RECORD(activityId, restTime, goldType, resetGold, oneGold, boxList, rewardList, initFreeTime)
};
struct CS_KICKEGG_PANEL_DATA {
    RECORD()
};
struct SC_KICKEGG_PANEL_DATA {
    int lotteryTime = 0, freeTime = 0;
    std::vector<EggState> rewardState;
    std::vector<GotBox> gotBoxList;
    RECORD(lotteryTime, freeTime, rewardState, gotBoxList)
};
struct CS_KICKEGG_OPENONE {
    static constexpr PacketKind packetKind = SPENDS;
    int awardId = 0;
    RECORD(awardId)
};
struct CS_KICKEGG_OPENALL {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_KICKEGG_OPENONE {
    GameAnswer result{};
    std::vector<GamePrize> rewardList;
    RECORD(result, rewardList)
};
struct CS_KICKEGG_RESET {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_KICKEGG_RESET {
    GameAnswer result{};
    RECORD(result)
};
struct CS_KICKEGG_RECORD {
    RECORD()
};
struct SC_KICKEGG_RECORD {
    std::vector<Winner> recordList;
    RECORD(recordList)
};
struct CS_KICKEGG_GET_BOXAWARD {
    static constexpr PacketKind packetKind = ONCE;
    int boxTime = 0;
    RECORD(boxTime)
};
struct SC_KICKEGG_GET_BOXAWARD {
    GameAnswer result{};
    RECORD(result)
};

// ---- Digging: sixteen prizes in a ring
struct SC_SEARCHGOLD_DATA {
    int activityId = 0;
    std::int64_t restTime = 0;
    std::int64_t oneGold = 0, tenGold = 0;
    GoldType goldType{};
    int freeTime = 0;
    std::int64_t consumeForFree = 0, chargeForFree = 0;
    std::vector<GamePrize> rewardList;
    std::vector<GameBox> boxList;
    RECORD(activityId, restTime, oneGold, tenGold, goldType, freeTime, consumeForFree, chargeForFree, rewardList,
           boxList)
};
struct CS_SEARCHGOLD_PANEL {  // like CS_LUCKY_PANEL
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_SEARCHGOLD_PANEL {
    int lotteryTime = 0, freeTime = 0;
    std::vector<GotBox> gotBoxList;
    int dayFreeTime = 0;  // free draws that each day brings
    RECORD(lotteryTime, freeTime, gotBoxList, dayFreeTime)
};
struct CS_SEARCHGOLD_RANDOM {
    static constexpr PacketKind packetKind = SPENDS;
    int count = 0;
    RECORD(count)
};
struct SC_SEARCHGOLD_RANDOM {
    std::vector<DrawnPrize> rewardList;
    RECORD(rewardList)
};
struct CS_SEARCHGOLD_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct CS_SEARCHGOLD_AWARD_TIMES {
    static constexpr PacketKind packetKind = ONCE;
    int boxTime = 0;
    RECORD(boxTime)
};
struct CS_SEARCHGOLD_LOGS {
    RECORD()
};
struct SC_SEARCHGOLD_LOGS {
    std::vector<Winner> recordList;
    RECORD(recordList)
};
