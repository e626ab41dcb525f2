#pragma once

#include "core/net/Packet.h"

struct CS_FEAST_ACTIVITY {
    RECORD()
};
struct RunningFeast {
    int feastType = 0;
    RECORD(feastType)
};
struct SC_FEAST_ACTIVITY {
    int remainTime = 0;  // seconds until the feasts end
    std::vector<RunningFeast> activityInfo;
    RECORD(remainTime, activityInfo)
};

enum FeastSlotStatus : int { FEAST_SLOT_CLOSED, FEAST_SLOT_BOOKED, FEAST_SLOT_FREE };
struct FeastSlot {
    std::string index;  // date and time of the feast, "202603051930"
    int year = 0, month = 0, day = 0, hour = 0, minute = 0;
    FeastSlotStatus status{};
    RECORD(index, year, month, day, hour, minute, status)
};
struct CS_FEAST_INFO {
    int feastType = 0;
    RECORD(feastType)
};
struct SC_FEAST_INFO {
    int feastType = 0;
    int costType = 0;  // 1: gold; else bound gold
    std::int64_t cost = 0;
    int tables = 0, guests = 0;
    std::vector<FeastSlot> today, tomorrow;
    int booked = 0;  // the player's bookings, for all kinds of feasts
    RECORD(feastType, costType, cost, tables, guests, today, tomorrow, booked)
};

struct CS_FEAST_BOOK {
    static constexpr PacketKind packetKind = SPENDS;
    int feastType = 0, subject = 0;
    int announces = 0, invites = 0;  // announces 1: tells all players; invites 1: more guests come
    std::string index;
    RECORD(feastType, subject, announces, invites, index)
};
enum FeastBookResult : int {
    FEAST_BOOKED,
    FEAST_NO_GOLD,
    FEAST_NOT_BOOKABLE,
    FEAST_TAKEN,
    FEAST_NO_BIND_GOLD,
    FEAST_TOO_MANY,
};
struct SC_FEAST_BOOK {
    FeastBookResult result{};
    RECORD(result)
};

struct CS_FEAST_MY_BOOK_INFO {
    RECORD()
};
struct FeastBooking {
    std::string index;
    int feastType = 0;
    RECORD(index, feastType)
};
struct SC_FEAST_MY_BOOK_INFO {
    std::vector<FeastBooking> list;
    RECORD(list)
};

// Asks who gives the feast with this kind of table, and when.
struct CS_FEAST_TABLE_INFO {
    static constexpr PacketKind packetKind = ONCE;  // asked for at each refresh until the answer comes
    int tableTid = 0;
    RECORD(tableTid)
};
struct SC_FEAST_TABLE_INFO {
    int tableTid = 0, year = 0, month = 0, day = 0, hour = 0, minute = 0;
    std::string title, playerName;      // the host's
    int guessNum = 0, guessMaxNum = 0;  // guests; the client doesn't show them
    int feastType = 0;
    RECORD(tableTid, year, month, day, hour, minute, title, playerName, guessNum, guessMaxNum, feastType)
};
