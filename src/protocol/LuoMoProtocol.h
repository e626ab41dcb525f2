#pragma once
// The inner arts. `step` is an art's number in the table "neigong". `taken` has a bit for each learnt art, from bit 0.

#include "protocol/MountProtocol.h"

struct CS_NEIGONG_INFO {
    RECORD()
};
struct SC_NEIGONG_INFO {
    int days = 0;                      // days on which the player has played; no other packet has them
    int step = 0;                      // how many arts the player has learnt
    std::int64_t taken = 0, seen = 0;  // `seen` is the same, and unused
    RECORD(days, step, taken, seen)
};

struct CS_NEIGONG_LINGWU {  // learns an available art
    static constexpr PacketKind packetKind = SPENDS;
    int step = 0;
    RECORD(step)
};
struct SC_NEIGONG_LINGWU {
    std::int64_t taken = 0;
    RECORD(taken)
};

struct CS_NEIGONG_SWITCH {  // uses this art; 0: none
    int step = 0;
    RECORD(step)
};
struct SC_NEIGONG_SWITCH {
    int step = 0;
    RECORD(step)
};

struct CS_NEIGONG_ATT {
    static constexpr PacketKind packetKind = ONCE;  // asked for at each refresh until the answer comes
    int step = 0;
    RECORD(step)
};
struct SC_NEIGONG_ATT {
    int step = 0;
    std::int64_t power = 0;
    LineAttributes property;
    std::int64_t extpower = 0;  // power added by practice
    LineAttributes extproperty;
    RECORD(step, power, property, extpower, extproperty)
};

struct PracticeCount {
    int step = 0, times = 0;  // an art, and how many levels of practice it has
    RECORD(step, times)
};
struct CS_NEIKUNG_PRACTICE_INFO {
    RECORD()
};
struct SC_NEIKUNG_PRACTICE_INFO {
    std::int64_t spirit = 0;
    std::vector<PracticeCount> list;
    RECORD(spirit, list)
};

// Raises an art's practice by one level. Before the answer, the server sends the new spirit and attributes.
struct CS_NEIKUNG_PRACTICE {
    static constexpr PacketKind packetKind = SPENDS;
    int step = 0;
    RECORD(step)
};
struct SC_NEIKUNG_PRACTICE {
    int step = 0, times = 0;
    RECORD(step, times)
};
struct SC_NEIKUNG_PRACTICE_VALUE {
    std::int64_t spirit = 0;
    RECORD(spirit)
};
struct SC_NEIKUNG_PRACTICE_ATT {
    int step = 0, times = 0;
    std::int64_t extpower = 0;
    LineAttributes extproperty;
    RECORD(step, times, extpower, extproperty)
};

struct SC_NEIGONG_AWARD {
    int step = 0;
    RECORD(step)
};
struct SC_NEIGONG_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int step = 0, code = 0;
    RECORD(step, code)
};
