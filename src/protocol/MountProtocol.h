#pragma once
// The growth lines: mounts, pets, wings and their like, and the equipment that they wear. `funType` is a MountType.

#include "protocol/ItemProtocol.h"

struct StepData {
    int stepType = 0;  // the line
    int step = 0;
    int growNum = 0, aptitudeNum = 0;  // pills that it has taken
    RECORD(stepType, step, growNum, aptitudeNum)
};
struct SC_STEP_DATA {  // once, when the game is entered
    std::vector<StepData> list;
    RECORD(list)
};

struct LineAttribute {
    int type = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(type, value)
};
using LineAttributes = std::vector<LineAttribute>;

struct StepPreview {  // what a line will give at a coming step
    int stepNum = 0;
    std::int64_t power = 0;
    LineAttributes nextPro;
    RECORD(stepNum, power, nextPro)
};

struct CS_ADVANCED_INFO {  // answered by the next two
    int funType = 0;
    RECORD(funType)
};
struct SC_ADVANCED_INFO {
    int funType = 0, step = 0;
    int lucky = 0;               // the blessing gathered at this step
    std::int64_t time = 0;       // when the server clears it; 0: never
    int resid = 0;               // the figure that the line shows
    int times1 = 0, times2 = 0;  // pills of growth and of aptitude that it has taken
    LineAttributes property;     // what the blessing gives while it lasts
    RECORD(funType, step, lucky, time, resid, times1, times2, property)
};
struct SC_ADVANCED_ATTR {
    int funType = 0;
    std::int64_t curPower = 0;
    LineAttributes curPro;
    std::vector<StepPreview> nextPro;
    LineAttributes drugPro;  // the pills' share
    RECORD(funType, curPower, curPro, nextPro, drugPro)
};

// One try at the next step. A miss is answered by SC_ADVANCED_STEP, a won star by SC_ADVANCED_INFO alone: the client
// sees a rise only where that packet brings it. SC_ADVANCED_ATTR follows either.
struct CS_ADVANCED_STEP {
    static constexpr PacketKind packetKind = SPENDS;
    int funType = 0;
    int isAuto = 0;  // 1: missing material is bought
    RECORD(funType, isAuto)
};
struct SC_ADVANCED_STEP {
    int funType = 0, step = 0, lucky = 0;
    std::int64_t overtime = 0;
    LineAttributes tempPro;
    RECORD(funType, step, lucky, overtime, tempPro)
};
struct SC_ADVANCED_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    int code = 0;  // a RetCode; ITEM_NOT_ENOUGH comes with the item and its count
    std::vector<std::int64_t> args;
    RECORD(code, args)
};

struct CS_ADVANCED_FIGURE {
    int funType = 0, figure = 0;
    RECORD(funType, figure)
};
struct SC_ADVANCED_FIGURE {
    int funType = 0, figure = 0;
    RECORD(funType, figure)
};

// Pills are used as any other item. These tell how many the line has taken in all.
struct SC_ADVANCED_USE_NEIDAN {
    int funType = 0, times = 0;
    RECORD(funType, times)
};
struct SC_ADVANCED_USE_APTI {
    int funType = 0, times = 0;
    RECORD(funType, times)
};

// ---- equipment

struct CS_GROWTH_EQUIP_STEP {  // a piece of the bag takes the worn one's place
    static constexpr PacketKind packetKind = ONCE | KEPT;
    BagType bagType{};
    std::int64_t itemId = 0, targetItemId = 0;  // the worn one, the new one
    int mode = 2;
    RECORD(bagType, itemId, targetItemId, mode)
};
struct SC_GROWTH_EQUIP_STEP {
    int code = 0;                   // else the text of a refusal
    std::vector<EquipDetail> pair;  // before and after
    RECORD(code, pair)
};

struct CS_GROWTH_EQUIP_REFINE {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    BagType bagType{};
    std::int64_t itemId = 0;
    std::vector<std::int64_t> materials;
    RECORD(bagType, itemId, materials)
};
struct SC_GROWTH_EQUIP_REFINE {
    int code = 0;    // else the text of a refusal
    BagUnit result;  // the piece as it is now
    RECORD(code, result)
};

struct CS_MOUNT_EQUIP_STEP {
    static constexpr PacketKind packetKind = SPENDS;
    BagType bagType{};
    std::int64_t itemId = 0, materialId = 0;
    RECORD(bagType, itemId, materialId)
};
struct SC_MOUNT_EQUIP_STEP {
    int result = 0;  // 1: done
    RECORD(result)
};

struct CS_MOUNT_EQUIP_STRENGTH {
    static constexpr PacketKind packetKind = SPENDS;
    BagType bagType{};
    std::int64_t itemId = 0;
    std::vector<std::int64_t> materials;
    RECORD(bagType, itemId, materials)
};
struct SC_MOUNT_EQUIP_STRENGTH {
    int result = 0;  // 1: done
    RECORD(result)
};

struct CS_CALC_ATTR {  // asks the server to add up the player's attributes anew
    RECORD()
};
