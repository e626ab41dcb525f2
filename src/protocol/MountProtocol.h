#pragma once
// `funType` is a MountType: a growth line.

#include "protocol/Answers.h"
#include "protocol/ItemProtocol.h"

struct StepData {
    int stepType = 0;  // the growth line
    int step = 0;
    int growNum = 0, aptitudeNum = 0;  // pills taken
    RECORD(stepType, step, growNum, aptitudeNum)
};
struct SC_STEP_DATA {  // once, after the login
    std::vector<StepData> list;
    RECORD(list)
};

struct LineAttribute {
    int type = 0;  // AttDefine
    std::int64_t value = 0;
    RECORD(type, value)
};
using LineAttributes = std::vector<LineAttribute>;

struct StepPreview {  // the attributes that a later step will have
    int stepNum = 0;
    std::int64_t power = 0;
    LineAttributes nextPro;
    RECORD(stepNum, power, nextPro)
};

struct CS_ADVANCED_INFO {  // answered with SC_ADVANCED_INFO and SC_ADVANCED_ATTR
    int funType = 0;
    RECORD(funType)
};
struct SC_ADVANCED_INFO {
    int funType = 0, step = 0;
    int lucky = 0;               // the blessing value at this step
    std::int64_t time = 0;       // when the blessing value is cleared; 0: never
    int resid = 0;               // the figure that is shown
    int times1 = 0, times2 = 0;  // growth pills and aptitude pills taken
    LineAttributes property;     // temporary attributes from the blessing value
    RECORD(funType, step, lucky, time, resid, times1, times2, property)
};
struct SC_ADVANCED_ATTR {
    int funType = 0;
    std::int64_t curPower = 0;
    LineAttributes curPro;
    std::vector<StepPreview> nextPro;
    LineAttributes drugPro;  // attributes from pills
    RECORD(funType, curPower, curPro, nextPro, drugPro)
};

// An attempt at the next step. A failure is answered with SC_ADVANCED_STEP, a success only with SC_ADVANCED_INFO, by
// which the client detects it. SC_ADVANCED_ATTR follows in both cases.
struct CS_ADVANCED_STEP {
    static constexpr PacketKind packetKind = SPENDS;
    int funType = 0;
    int isAuto = 0;  // 1: buys missing materials
    RECORD(funType, isAuto)
};
struct SC_ADVANCED_STEP {
    int funType = 0, step = 0, lucky = 0;
    std::int64_t overtime = 0;  // `time` of SC_ADVANCED_INFO
    LineAttributes tempPro;
    RECORD(funType, step, lucky, overtime, tempPro)
};
enum RetCode : int;  // see modules/public/PublicDefine.h
struct SC_ADVANCED_ERROR {
    static constexpr PacketKind packetKind = REFUSES;
    RetCode code{};  // ITEM_NOT_ENOUGH comes with the item and the missing count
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

// Pills are used like other items. These packets have the total that the growth line has taken.
struct SC_ADVANCED_USE_NEIDAN {
    int funType = 0, times = 0;
    RECORD(funType, times)
};
struct SC_ADVANCED_USE_APTI {
    int funType = 0, times = 0;
    RECORD(funType, times)
};

// ---- equipment

struct CS_GROWTH_EQUIP_STEP {  // replaces the worn piece with one from the bag
    static constexpr PacketKind packetKind = ONCE | KEPT;
    BagType bagType{};
    std::int64_t itemId = 0, targetItemId = 0;  // the worn piece, and the new one
    int mode = 2;
    RECORD(bagType, itemId, targetItemId, mode)
};
struct SC_GROWTH_EQUIP_STEP {
    int code = 0;                   // 0: success; else the text with the reason
    std::vector<EquipDetail> pair;  // the piece before and after the change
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
    int code = 0;    // 0: success; else the text with the reason
    BagUnit result;  // the changed piece
    RECORD(code, result)
};

struct CS_MOUNT_EQUIP_STEP {  // raises a worn piece of any growth line
    static constexpr PacketKind packetKind = SPENDS;
    BagType bagType{};
    std::int64_t itemId = 0, materialId = 0;
    RECORD(bagType, itemId, materialId)
};
struct SC_MOUNT_EQUIP_STEP {
    Granted result{};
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
    Granted result{};
    RECORD(result)
};

struct CS_CALC_ATTR {
    RECORD()
};
