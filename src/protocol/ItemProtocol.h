#pragma once

#include "protocol/Answers.h"
#include "protocol/BagProtocol.h"

struct EquipAttribute {
    int key = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(key, value)
};
using EquipAttributes = std::vector<EquipAttribute>;

struct RefineDetail {
    int refineType = 0, refineCnt = 0;
    EquipAttributes refineAttr;
    RECORD(refineType, refineCnt, refineAttr)
};

// The values of equipment, which only the server can calculate. Only the hero's equipment has stones and refineAttr,
// only that of growth lines has refinement_lv and refinement_attr.
struct EquipDetail {
    std::int64_t itemId = 0;
    BagType bagType{};
    int itemTId = 0, step = 0, strength = 0;
    int lv = 0;  // the wearer's level
    std::int64_t power = 0;
    std::vector<int> stone;
    EquipAttributes baseAttr, strengthAttr;
    std::vector<RefineDetail> refineAttr;
    std::int64_t refinePower = 0;
    int refinement_lv = 0;
    std::int64_t refinementFight = 0;
    EquipAttributes refinement_attr;
    RECORD(itemId, bagType, itemTId, step, strength, lv, power, stone, baseAttr, strengthAttr, refineAttr, refinePower,
           refinement_lv, refinementFight, refinement_attr)
};

struct CS_EQUIP_DETAIL_TID {
    std::int64_t itemId = 0;
    BagType bagType{};
    int itemTId = 0, step = 0, strength = 0, lv = 0;
    std::vector<int> stone;
    std::vector<RefineLevel> refine;
    int refinement_lv = 0;
    RECORD(itemId, bagType, itemTId, step, strength, lv, stone, refine, refinement_lv)
};
struct SC_EQUIP_DETAIL {
    EquipDetail detail;
    RECORD(detail)
};

struct SC_USE_GIFT {
    int itemTId = 0;
    std::vector<BagUnit> units;
    RECORD(itemTId, units)
};
struct SC_USE_ITEM_SUCCESS {
    Granted result{};
    int itemTId = 0;
    std::int64_t count = 0;
    RECORD(result, itemTId, count)
};
struct SC_ITEM_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;                       // when using or wearing an item: a text; when strengthening: a RetCode
    std::vector<std::int64_t> context;  // its last element is the packet id of the request
    RECORD(code, context)
};
struct SC_EQUIP_REFINE {
    int pos = 0, refineType = 0;
    Granted result{};
    RECORD(pos, refineType, result)
};

// Servers send these, but the client doesn't need them.
struct SC_DRUG_BAG_INFO {
    std::int64_t left = 0, most = 0;
    RECORD(left, most)
};
struct SC_ITEM_LOG {
    int itemTId = 0;
    std::int64_t count = 0;
    int source = 0;
    RECORD(itemTId, count, source)
};
struct SC_TAKE_STONE {
    int pos = 0, hole = 0;
    RECORD(pos, hole)
};
struct SC_FLY_TO_BAG {
    std::vector<BagUnit> units;
    RECORD(units)
};
struct SC_FALLING_TO_BAG {
    std::vector<BagUnit> units;
    int x = 0, y = 0;
    RECORD(units, x, y)
};
