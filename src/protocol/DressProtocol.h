#pragma once

#include "core/net/Packet.h"

constexpr int plainManDress = 21010001, plainWomanDress = 21010010;  // what new players wear

struct OwnedDress {
    int dressId = 0;
    std::int64_t endTime = 0;     // when it expires; 0: never
    int level = 0, maxlevel = 0;  // stars
    RECORD(dressId, endTime, level, maxlevel)
};
struct DressProperty {
    int key = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(key, value)
};
using DressProperties = std::vector<DressProperty>;

struct CS_DRESS_INFO {
    RECORD()
};
struct SC_DRESS_INFO {
    int dressId = 0;  // the worn costume
    std::vector<OwnedDress> list;
    int level = 0;  // level of the collection
    std::int64_t exp = 0;
    int newDressId = 0;  // 0: none
    RECORD(dressId, list, level, exp, newDressId)
};

struct CS_PUT_DRESS {
    int dressId = 0;
    RECORD(dressId)
};
struct SC_PUT_DRESS {
    int dressId = 0;
    RECORD(dressId)
};

struct CS_DRESS_DETAIL {
    static constexpr PacketKind packetKind = ONCE;  // asked for at each refresh until the answer comes
    int dressId = 0;
    RECORD(dressId)
};
struct SC_DRESS_DETAIL {
    int dressId = 0;
    std::int64_t power = 0;
    DressProperties property;
    std::int64_t upfight = 0;
    DressProperties nextproperty;  // attributes with the next star, in the same order
    int color = 0, starnum = 0;
    RECORD(dressId, power, property, upfight, nextproperty, color, starnum)
};

struct CS_DRESS_UP_STAR {
    static constexpr PacketKind packetKind = SPENDS;
    int dressId = 0;
    RECORD(dressId)
};
struct SC_DRESS_UP_STAR {  // SC_DRESS_DETAIL brings the new star
    int dressId = 0;
    bool result = false;
    RECORD(dressId, result)
};

struct CS_DRESS_OVERVIEW_INFO {
    int level = 0;
    RECORD(level)
};
struct SC_DRESS_OVERVIEW_INFO {
    bool ismax = false;
    int level = 0, percent = 0, nextpercent = 0, nextlevel = 0;
    std::int64_t nextexp = 0, power = 0;
    DressProperties property;
    RECORD(ismax, level, percent, nextpercent, nextlevel, nextexp, power, property)
};
struct SC_DRESS_OVERVIEW_UPGRADE {
    int level = 0;
    std::int64_t exp = 0;
    RECORD(level, exp)
};

// The client has no dyes, and ignores SC_DRESS_COLOR and SC_SELECT_DRESS_COLOR.
struct SC_DRESS_COLOR {
    int dressId = 0, color = 0, result = 0;
    RECORD(dressId, color, result)
};
struct SC_SELECT_DRESS_COLOR {
    int dressId = 0, color = 0;
    RECORD(dressId, color)
};
