#pragma once

#include "core/net/Packet.h"

// SC_CONNECT and SC_DISCONNECT are created by the connection: the result of an attempt to connect (0: connected), and
// an unwanted disconnect.
struct SC_CONNECT {
    static constexpr PacketKind packetKind = LOCAL;
    int result = 0;
    RECORD(result)
};
struct SC_DISCONNECT {
    static constexpr PacketKind packetKind = LOCAL;
    int reason = 0;
    RECORD(reason)
};

// The heartbeat is sent automatically; its round trip gives the delay in milliseconds.
struct CS_SYS_PING {
    static constexpr PacketKind packetKind = BEFORE_ENTER | FREQUENT;
    RECORD()
};
struct SC_SYS_PING {
    static constexpr PacketKind packetKind = FREQUENT;
    std::int64_t serverTime = 0;
    RECORD(serverTime)
};
struct SC_DELAY {
    static constexpr PacketKind packetKind = FREQUENT;
    int delay = 0;
    RECORD(delay)
};

struct SC_SYS_DATE {
    std::int64_t serverTime = 0;
    std::int64_t openTime = 0;
    std::int64_t mergeTime = 0;
    RECORD(serverTime, openTime, mergeTime)
};
// A new day has begun. The packets with the day's changes were sent before.
struct SC_PLAYER_RESET_MSG {
    RECORD()
};
struct SC_SYS_KICK {
    int kind = 0;  // 1: the account was used elsewhere
    RECORD(kind)
};
struct SC_SYS_ERROR {  // a refusal: a text, and the values for its placeholders
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;
    std::vector<std::string> args;
    RECORD(code, args)
};
struct SC_SYS_NEWS {  // like SC_SYS_ERROR, but for news
    int code = 0;
    std::vector<std::string> args;
    RECORD(code, args)
};
// Carries a packet that must arrive exactly once: it is repeated until the client confirms it.
struct SC_SYS_DELIVERY {
    std::int64_t number = 0;
    std::string packet;
    RECORD(number, packet)
};
struct CS_SYS_RECEIPT {
    std::int64_t number = 0;
    RECORD(number)
};
struct SC_CLOSED_ENTRY {  // {"block_id": [numbers of ClosedEntry]}
    std::string closedEntry;
    RECORD(closedEntry)
};
struct SC_TCP_NODELAY_NORMAL {
    static constexpr PacketKind packetKind = FREQUENT;
    RECORD()
};
