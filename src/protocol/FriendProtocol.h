/*
 * Carries friendships, a black list and gifts of flowers between client and server. CS_ structs
 * are the client's requests, SC_ structs what the server sends. Both lists work alike: one packet
 * holds a list of entries, an update packet has the same shape, and a removal names just the
 * player's id. FriendEntry is the row they share, so a change to it alters the friend, black list
 * and player info packets together.
 */
#pragma once

#include "core/net/Packet.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

struct FriendEntry {
    PlayerId roleId{};
    std::string name;
    int career = 0, sex = 0, lv = 0, headIcon = 0, vip = 0;
    std::int64_t time = 0;  // when this player went offline
    GuildId guildid{};
    std::string guildname;
    std::int64_t fight = 0;
    int platVipLv = 0;
    std::int64_t intimate = 0;
    int onLine = 0;
    RECORD(roleId, name, career, sex, lv, headIcon, vip, time, guildid, guildname, fight, platVipLv, intimate, onLine)
};

// ---- friends

struct CS_FRIEND_LIST {
    RECORD()
};
struct SC_FRIEND_LIST {
    std::vector<FriendEntry> list;
    RECORD(list)
};
struct SC_FRIEND_UPDATE {  // new friends, or changes of old ones
    std::vector<FriendEntry> list;
    RECORD(list)
};

struct CS_FRIEND_ADD_REQUEST {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_FRIEND_ADD_REQUEST {
    PlayerId id{};
    std::string name;
    int lv = 0, headIcon = 0;
    std::string guildName;
    RECORD(id, name, lv, headIcon, guildName)
};
constexpr int FRIEND_ACCEPT = 1, FRIEND_REFUSE = 0;
struct CS_FRIEND_ADD_REPLY {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    PlayerId id{};
    // Starts as a refusal, so a reply whose answer was never set can't accept anyone.
    int answer = FRIEND_REFUSE;
    RECORD(id, answer)
};

struct CS_FRIEND_DEL {
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_FRIEND_DEL {
    PlayerId id{};
    RECORD(id)
};

struct SC_FRIEND_ON_OFF {
    PlayerId id{};
    // The default 0 thus reads as offline.
    int type = 0;  // 1: online; else offline
    RECORD(id, type)
};
// Changes one friend's `intimate` without sending the whole FriendEntry again.
struct SC_FRIEND_QINMI_UPDATE {
    PlayerId id{};
    std::int64_t intimate = 0;
    RECORD(id, intimate)
};
struct SC_FRIEND_RESPONESE {
    int textId = 0;
    std::string argument;
    RECORD(textId, argument)
};

struct CS_QUERY_PLAYER_INFO {
    PlayerId id{};
    RECORD(id)
};
struct SC_QUERY_PLAYER_INFO {
    FriendEntry data;
    RECORD(data)
};

// ---- the black list

struct CS_BLACK_LIST {
    RECORD()
};
struct SC_BLACK_LIST {
    std::vector<FriendEntry> list;
    RECORD(list)
};
struct CS_BLACK_ADD {
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_BLACK_UPDATE {
    std::vector<FriendEntry> list;
    RECORD(list)
};
struct CS_BLACK_DEL {
    static constexpr PacketKind packetKind = KEPT;
    PlayerId id{};
    RECORD(id)
};
struct SC_BLACK_DEL {
    PlayerId id{};
    RECORD(id)
};

// ---- flowers

struct CS_FLOWER_WOO {
    static constexpr PacketKind packetKind = SPENDS;
    int flower = 0;  // 1 to 3
    int count = 0;
    // Still listed in RECORD, between count and receiverName; dropping it would change the
    // packet's layout.
    int unread = 0;  // ignored
    // The receiver is given by name here, whereas the friend and black list requests take a
    // PlayerId.
    std::string receiverName;
    RECORD(flower, count, unread, receiverName)
};
struct SC_FLOWER_WOO {
    Granted result{};
    RECORD(result)
};
struct SC_FLOWER_ACCEPT {  // sent to the receiver and to the giver
    // In seconds: 7 * 24 * 3600 = 604800, one week. A static constant outside RECORD, so not one
    // of the packet's fields.
    static constexpr int newsLasts = 7 * 24 * 3600;
    PlayerId SendplayerId{};
    std::string playerName;
    int itemId = 0, itemNum = 0;
    RECORD(SendplayerId, playerName, itemId, itemNum)
};
