#pragma once

#include "core/net/Packet.h"
#include "protocol/Ids.h"

enum class RedPacketType : int {
    boss = 0,  // shares a boss's award pool
    world,
    guildPot,
    guild,
    pay,  // for a player's recharge
    festival,
};

struct CS_REDBAG_SEND {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RedPacketType type{};
    int id_server = 0;  // the id_server of its row in player_redbag
    int num = 0;        // shares
    RECORD(type, id_server, num)
};
struct RedBagVo {  // a red packet that can be grabbed
    std::int64_t id = 0;
    RedPacketType itype{};
    PlayerId sendplayerid{};
    std::string playername;
    int playeravatar = 0;
    std::int64_t money = 0;
    int num = 0;
    RECORD(id, itype, sendplayerid, playername, playeravatar, money, num)
};
struct SC_REDBAG_SEND {
    RedBagVo packet;
    RECORD(packet)
};

struct RedBagShare {
    std::string name;
    std::int64_t money = 0;
    RECORD(name, money)
};
enum class GrabState : int { got = 1, empty = 3, gotAlready, enoughForToday, notForHim, gone, notOpen };
struct CS_REDBAG_GRAB {
    static constexpr PacketKind packetKind = ONCE;
    std::int64_t id = 0;
    RECORD(id)
};
struct SC_REDBAG_GRAB {
    GrabState state{};
    std::int64_t money = 0, id = 0;
    int remain = 0;  // shares left
    std::string playername = {};
    std::vector<RedBagShare> playerArr = {};
    std::vector<std::int64_t> emptyList = {};  // red packets without shares left
    RECORD(state, money, id, remain, playername, playerArr, emptyList)
};

struct CS_REDBAG_PANEL {
    RECORD()
};
struct RedBagLog {  // a red packet that the player has grabbed
    std::int64_t redid = 0;
    std::string name;
    RedPacketType redtype{};
    std::int64_t allmoney = 0, money = 0;
    RECORD(redid, name, redtype, allmoney, money)
};
struct SC_REDBAG_PANEL {
    int gotNum = 0;  // packets of type `pay` grabbed today
    std::vector<RedBagLog> list;
    RECORD(gotNum, list)
};

struct CS_REDBAG_LOGS {  // who has got how much of a red packet
    std::int64_t redid = 0;
    RECORD(redid)
};
struct RedBagDetails {
    std::string playername;
    int playeravatar = 0;
    std::vector<RedBagShare> playerArr;
    RedPacketType type{};
    RECORD(playername, playeravatar, playerArr, type)
};
struct SC_REDBAG_LOGS {
    GrabState state{};
    RedBagDetails details = {};
    RECORD(state, details)
};

struct CS_REDBAG_GUILD {
    RECORD()
};
struct SC_REDBAG_GUILD {  // the red packet that the guild's tasks fill
    int isGot = 0;
    std::int64_t money = 0;
    int isSend = 0;
    int task1 = 0, task2 = 0, task3 = 0;
    RECORD(isGot, money, isSend, task1, task2, task3)
};
