#pragma once
// The guild's mine: members dig ore, and carry it home for each other. Below, "a mine" is one load of ore: its owner
// and `produceTime` identify it.

#include "core/net/Packet.h"
#include "protocol/Ids.h"

#include <algorithm>

struct MineOffer {
    int mineTId = 0;
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    RECORD(mineTId, playerId, produceTime)
    friend std::int64_t idOf(const MineOffer& mine) { return mine.produceTime; }
};

enum class MineState : int { none, waiting, carried, arrived };

struct OwnMine {
    int mineTId = 0;
    std::int64_t produceTime = 0;
    MineState state{};
    std::int64_t fadeTime = 0, conveyTime = 0;  // when a waiting mine is lost, and when a carried one arrives
    std::string conveyPlayerName;
    RECORD(mineTId, produceTime, state, fadeTime, conveyTime, conveyPlayerName)
    friend std::int64_t idOf(const OwnMine& mine) { return mine.produceTime; }
};

struct MateMine {
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    int mineTId = 0;
    MineState state{};
    std::int64_t fadeTime = 0, conveyTime = 0;
    PlayerId conveyPlayerId{};
    std::string playerSenderName;  // the mine's owner
    int playerSenderAvatar = 0;
    RECORD(playerId, produceTime, mineTId, state, fadeTime, conveyTime, conveyPlayerId, playerSenderName,
           playerSenderAvatar)
    friend std::int64_t idOf(const MateMine& mine) { return mine.produceTime ^ (std::int64_t(mine.playerId) << 32); }
};

// ---- digging

struct CS_MINING_INFO {
    RECORD()
};
struct SC_MINING_INFO {
    int digTimes = 0;                 // today
    std::int64_t digRefreshTime = 0;  // when the next free dig is available
    int totalRefreshTime = 0;         // seconds between free digs
    std::int64_t refreshTime = 0;     // when new mines replace mineList
    int reqRefreshTimes = 0;          // free refreshes of mineList left
    std::vector<MineOffer> mineList;
    RECORD(digTimes, digRefreshTime, totalRefreshTime, refreshTime, reqRefreshTimes, mineList)
};
struct CS_MINING {
    static constexpr PacketKind packetKind = SPENDS;
    std::int64_t produceTime = 0;
    int pay = 0;  // 1: the player pays for the dig
    RECORD(produceTime, pay)
};
struct SC_MINING {
    enum Result : int {
        refused,
        dug,
        hasNoGuild,
        isTooNew,  // joined the guild less than a day ago
        hasNoneLeft,
        isGone,
        isNotFreeYet,
        hasTooLittle,
        tooManyWait,
        isNotOpen
    };
    Result result{};
    RECORD(result)
};
struct CS_REQ_REFRESH {
    static constexpr PacketKind packetKind = SPENDS;
    int pay = 0;
    RECORD(pay)
};
struct SC_REQ_REFRESH {
    enum Result : int { refused, changed, noneIsFree, hasTooLittle };
    Result result{};
    RECORD(result)
};

// ---- the player's own mines

struct CS_MY_MINING_INFO {
    RECORD()
};
struct SC_MY_MINING_INFO {
    std::vector<OwnMine> mineList;
    RECORD(mineList)
};
struct CS_GET_ASSIST {  // asks the guild for a member to carry a mine
    static constexpr PacketKind packetKind = ONCE;
    std::int64_t produceTime = 0;
    RECORD(produceTime)
};
struct SC_GET_ASSIST {
    enum Result : int { refused, called, needsNobody };
    Result result{};
    int mineTId = 0;
    std::int64_t produceTime = 0;
    RECORD(result, mineTId, produceTime)
};
struct CS_GET_MY_MINING {  // claims an arrived mine
    static constexpr PacketKind packetKind = ONCE;
    std::int64_t produceTime = 0;
    RECORD(produceTime)
};
struct SC_GET_MY_MINING {
    enum Result : int { refused, paid, isGone, isNotThere };
    Result result{};
    std::int64_t produceTime = 0;
    RECORD(result, produceTime)
};

// ---- other members' mines

struct CS_TRANS_MINING_INFO {
    RECORD()
};
struct SC_TRANS_MINING_INFO {
    int transTimes = 0;  // mines carried today
    std::vector<MateMine> transList;
    RECORD(transTimes, transList)
};
struct SC_TRANS_MINING_DEL {
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    RECORD(playerId, produceTime)
};
struct SC_TRANS_MINING_ADD {
    std::vector<MateMine> list;
    RECORD(list)
};
struct SC_TRANS_MINING_UPDATE {
    std::vector<MateMine> list;
    RECORD(list)
};
struct CS_MINING_TRANS {  // begins to carry a member's mine
    static constexpr PacketKind packetKind = ONCE;
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    RECORD(playerId, produceTime)
};
struct SC_MINING_TRANS {
    enum Result : int { refused, setOut, isGone, hasNoneLeft, isNotOpen, carriesAnother };
    Result result{};
    int transTimes = 0;
    RECORD(result, transTimes)
};
struct SC_DAILY_TRANS_TIME {
    int transTimes = 0;
    RECORD(transTimes)
};

// The price in gold for a carried mine to arrive at once.
constexpr std::int64_t mineFinishPrice(std::int64_t secondsLeft) {
    constexpr std::int64_t secondsPerGold = 360;
    return std::max<std::int64_t>(1, (secondsLeft + secondsPerGold - 1) / secondsPerGold);
}
struct CS_FINISH_NOW {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    PlayerId playerId{};
    std::int64_t produceTime = 0, cost = 0;  // cost: gold, as shown to the player
    RECORD(playerId, produceTime, cost)
};
struct SC_FINISH_NOW {
    enum Result : int { refused, arrived, isGone, isThere, hasTooLittle };
    Result result{};
    RECORD(result)
};
struct CS_GET_ASSIST_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    RECORD(playerId, produceTime)
};
struct SC_GET_ASSIST_AWARD {
    enum Result : int { refused, paid, isGone, isNotThere };
    Result result{};
    PlayerId playerId{};
    std::int64_t produceTime = 0;
    RECORD(result, playerId, produceTime)
};
