#pragma once
// `type` is a MountType.

#include "protocol/Answers.h"
#include "protocol/MountProtocol.h"

struct IllusionEntry {
    int id = 0, starLevel = 0, maxStarLevel = 0;
    RECORD(id, starLevel, maxStarLevel)
};
struct IllusionsOfLine {
    int type = 0;
    std::vector<IllusionEntry> entries;
    RECORD(type, entries)
};

struct CS_ILLUSION_INFO {
    int type = 0;  // 0: requests the illusions of all growth lines
    RECORD(type)
};
struct SC_ILLUSION_INFO {
    int type = 0;
    std::vector<IllusionsOfLine> list;  // also has growth lines without an active illusion
    RECORD(type, list)
};

struct CS_ILLUSION_DETAIL {
    int type = 0, id = 0;
    RECORD(type, id)
};
struct SC_ILLUSION_DETAIL {
    int type = 0, id = 0, starLevel = 0, maxStarLevel = 0;
    std::int64_t fight = 0;
    LineAttributes attribute;
    std::int64_t addFight = 0;  // power gained with the next star
    LineAttributes addAttribute;
    RECORD(type, id, starLevel, maxStarLevel, fight, attribute, addFight, addAttribute)
};

// After a success, the bag's update comes first, and SC_ILLUSION_DETAIL last.
struct CS_ACTIVE_ILLUSION {
    static constexpr PacketKind packetKind = SPENDS;
    int type = 0, id = 0;
    RECORD(type, id)
};
struct SC_ACTIVE_ILLUSION {
    int type = 0, id = 0;
    Granted result{};
    RECORD(type, id, result)
};
struct CS_ILLUSION_UP_STAR {
    static constexpr PacketKind packetKind = SPENDS;
    int type = 0, id = 0;
    RECORD(type, id)
};
struct SC_ILLUSION_UP_STAR {
    int type = 0, id = 0;
    Granted result{};
    RECORD(type, id, result)
};
