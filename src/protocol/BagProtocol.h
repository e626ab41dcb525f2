#pragma once
// The player's items, by container: all of them after the login, then changes.

#include "core/net/Packet.h"
#include "protocol/Answers.h"

enum class BagType : int {
    BAG = 1,
    EQUIP,
    EXTKUNG_EQUIP,
    PET_ARMOUR_EQUIP,
    PET_ARMS_EQUIP,
    RIDE_EQUIP,
    ARMS_EQUIP,
    WING_EQUIP,
    TIANGANG_EQUIP,
    LINGQI_EQUIP,
    PET_WING_EQUIP,
    PET_CAT_EQUIP,
};

enum class BagSource : int {
    NONE = 0,
    USE_ITEM,
    DROP,
    PASS_DUP,
    WORLD_BOSS,
    SIEGE_WAR,
    SOURCE_JG_DROP,
    GIFT,
    CDKEY_GIFT,
    CAMP_JOIN_AWARD,
    SOURCE_FASHION_ERRO,
    MAIL,
    GM,
    COLLECT,
    CONVOY,
    SHOP_BUY,
    FIRST_PAY,
    MONTH_CARD_WELFARE,
    BF_TRI,
    ROLL,
    VIP,
    PVPPT,
    DIG_TREASURE,
    FEAST,
    CHEST,
    SUBMIT_TASK,
    OTHER,        // the gain isn't shown
    SHOWN_APART,  // another packet shows the gain
};

constexpr int ITEM_BING_KEY = 0, ITEM_NO_BING_KEY = 2;  // isBind: bound to the player, or tradable

constexpr int STONE_HOLE_LOCKED = 0, STONE_HOLE_EMPTY = 1;

struct RefineLevel {
    int refineType = 0, refineCnt = 0;
    RECORD(refineType, refineCnt)
};
struct RuneAttribute {
    int key = 0;
    std::int64_t value = 0, maxvalue = 0;
    int good = 0;            // 1: the attribute has a lit star
    std::vector<int> skill;  // the skills that it raises
    RECORD(key, value, maxvalue, good, skill)
};
struct BagUnit {
    std::int64_t itemId = 0;  // id of this pile; 0: the item is only described, and in no bag
    int itemTId = 0;
    int pos = 0;  // position in the bag, from 1; 0: in no bag
    std::int64_t cnt = 0;
    int isBind = ITEM_BING_KEY;
    std::int64_t expTime = 0;  // when it expires; 0: never
    int strength = 0, step = 0;
    // for the player's own equipment: its three holes, each STONE_HOLE_... or a stone's template id
    std::vector<int> stone;
    std::int64_t power = 0;
    std::vector<RefineLevel> refine;
    std::int64_t refinePower = 0, exp = 0;
    int refinement_lv = 0;
    std::int64_t refinement_exp = 0;
    std::vector<RuneAttribute> rune;
    RECORD(itemId, itemTId, pos, cnt, isBind, expTime, strength, step, stone, power, refine, refinePower, exp,
           refinement_lv, refinement_exp, rune)
};

struct SC_BAG_INIT {
    BagType bagType{};
    int capacity = 0;
    std::vector<BagUnit> units;
    RECORD(bagType, capacity, units)
};
struct SC_BAG_UPDATE {
    BagType bagType{};
    std::vector<BagUnit> units;
    std::vector<std::int64_t> removed;  // item ids
    BagSource source{};
    std::vector<std::int64_t> paramList;
    RECORD(bagType, units, removed, source, paramList)
};

// Puts on a piece of growth-line equipment from the main bag.
struct CS_BAG_DRAG {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    BagType fromBag{};
    int fromPos = 0;
    BagType toBag{};
    int toPos = 0;
    RECORD(fromBag, fromPos, toBag, toPos)
};
struct SC_BAG_DRAG_SUCCESS {
    Granted result{};
    BagType bagType{};
    int pos = 0;
    RECORD(result, bagType, pos)
};

struct CS_BAG_DELETE {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    BagType bagType{};
    std::int64_t itemId = 0;
    RECORD(bagType, itemId)
};
struct SC_BAG_DEL_SUCCESS {
    Granted result{};
    std::int64_t itemId = 0;
    RECORD(result, itemId)
};

// Both requests are answered with SC_BAG_UPDATE and SC_USE_ITEM_SUCCESS, or with SC_ITEM_ERROR.
struct CS_USE_BY_ID {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    std::int64_t itemId = 0, count = 1;
    int flag = 0;
    bool isFree() const;  // true if nothing is used up: a piece is put on, or a box gives its content
    RECORD(itemId, count, flag)
};
struct CS_USE_BY_TID {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    int itemTId = 0;
    std::int64_t count = 1;
    int flag = 0;  // 1: the item has just dropped, and is used automatically
    bool isFree() const;
    RECORD(itemTId, count, flag)
};
