#pragma once
// A request's changes come as bag updates, before its answer.

#include "core/net/Packet.h"

enum class ForgeResult : int { ok = 1, tooFewMaterials, wrongMaterial };

// Answered with SC_ITEM_ERROR, also after a success.
struct CS_PLAYER_EQUIP_STRENGTH {
    static constexpr PacketKind packetKind = SPENDS;
    std::int64_t itemId = 0;
    int autoBuy = 0;  // 1: the server buys what is missing
    RECORD(itemId, autoBuy)
};

// ---- stones. SC_PUT_STONE and SC_STONE_UP are sent only after a success.

struct CS_PUT_STONE {  // puts the stone into the hole of its kind; the previous stone goes into the bag
    static constexpr PacketKind packetKind = SPENDS;
    std::int64_t itemId = 0;
    int pos = 0;
    RECORD(itemId, pos)
};
struct SC_PUT_STONE {
    std::int64_t itemId = 0;
    int stoneTId = 0;
    RECORD(itemId, stoneTId)
};
struct CS_STONE_UP {
    static constexpr PacketKind packetKind = SPENDS;
    int hole = 0, pos = 0;
    RECORD(hole, pos)
};
struct SC_STONE_UP {
    int stoneTId = 0;
    RECORD(stoneTId)
};

// ---- refining and upgrading

struct CS_EQUIP_REFINE {
    static constexpr PacketKind packetKind = SPENDS;
    int pos = 0, refineType = 0, count = 1;
    RECORD(pos, refineType, count)
};
struct CS_EQUIP_STEP {
    static constexpr PacketKind packetKind = SPENDS;
    int pos = 0;
    RECORD(pos)
};
struct SC_EQUIP_STEP {
    ForgeResult result{};
    int equipTid = 0;
    RECORD(result, equipTid)
};

// ---- composing

struct CS_GEM_SYN {
    static constexpr PacketKind packetKind = SPENDS;
    int sourceTId = 0;  // the stone one level below
    std::int64_t count = 0, consumeCnt = 0;
    RECORD(sourceTId, count, consumeCnt)
};
struct SC_GEM_SYN {  // sent only after a success
    int stoneTId = 0;
    std::int64_t notBindCnt = 0, bindCnt = 0;
    RECORD(stoneTId, notBindCnt, bindCnt)
};

struct CS_ITEM_NORMAL_COMPOSE {
    static constexpr PacketKind packetKind = SPENDS;
    int targetTId = 0, sourceTId = 0;
    std::int64_t consumeCnt = 0;
    RECORD(targetTId, sourceTId, consumeCnt)
};
struct SC_ITEM_NORMAL_COMPOSE {
    ForgeResult result{};
    RECORD(result)
};

struct FragmentUse {
    int consumeTId = 0;
    std::int64_t consumeCnt = 0;
    RECORD(consumeTId, consumeCnt)
};
struct CS_ITEM_COMPOSE {
    static constexpr PacketKind packetKind = SPENDS;
    int targetTId = 0;
    std::vector<FragmentUse> consume;  // an entry for each slot of the composing page
    RECORD(targetTId, consume)
};
struct SC_ITEM_COMPOSE {
    ForgeResult ok{};  // may also be a failure
    int compose = 0;   // the crafted fragment
    RECORD(ok, compose)
};

// ---- smelting

struct CS_MELTING_INFO {
    RECORD()
};
struct SC_MELTING_INFO {
    int step = 0;            // the furnace's level
    std::int64_t value = 0;  // its experience within that level
    std::int64_t power = 0;
    std::int64_t delta = 0;  // experience gained by the last smelting
    RECORD(step, value, power, delta)
};
struct CS_MELTING {
    static constexpr PacketKind packetKind = SPENDS;
    std::vector<std::int64_t> itemIds;
    RECORD(itemIds)
};
struct SC_MELTING {
    std::int64_t delta = 0;
    RECORD(delta)
};
