/*
 * Packets for the achievements: the player's points, level and attributes, the progress within one
 * type, and the claim of an award.
 */
#pragma once

#include "protocol/Answers.h"
#include "protocol/PlayerProtocol.h"

// The order matters for defaults: a zeroed state means claimable, not unfinished, so
// AchieveProgress sets ACHIEVE_STATE_UNFINISH explicitly while an untouched AchieveStatus reads as
// claimable.
enum AchieveState : int { ACHIEVE_STATE_CANREWARD, ACHIEVE_STATE_GOTREWARD, ACHIEVE_STATE_UNFINISH };

struct AchieveStatus {
    int achieveId = 0;
    AchieveState status{};
    RECORD(achieveId, status)
};
struct AchieveAttr {
    AttrKey attrId{};
    std::int64_t attr = 0;
    RECORD(attrId, attr)
};
struct CS_ACHIEVE_DATA {
    RECORD()
};
struct SC_ACHIEVE_DATA {
    std::int64_t curAttrExp = 0;            // achievement points
    std::vector<AchieveStatus> statusList;  // reached achievements: claimable ones first, then the latest
    std::vector<AchieveAttr> attrList;
    // Starts at 100 rather than 0, so that curAttrExp / totalAttrExp is 0 / 100 in a default
    // packet, not a division by zero.
    std::int64_t totalAttrExp = 100;  // needed for the next level
    int currentLv = 1;
    std::vector<AchieveAttr> nextAttrList;
    RECORD(curAttrExp, statusList, attrList, totalAttrExp, currentLv, nextAttrList)
};
struct SC_ACHIEVE_ADD {  // the player has just reached an achievement
    int achieveId = 0;
    std::int64_t value = 0;
    RECORD(achieveId, value)
};

struct AchieveProgress {
    int achieveId = 0;
    int progress = 0;  // percent
    AchieveState status = ACHIEVE_STATE_UNFINISH;
    RECORD(achieveId, progress, status)
};
// Answer also declares SC_ACHIEVE_TYPE_DATA at namespace scope, which lets it name the struct
// defined below.
struct CS_ACHIEVE_TYPE_DATA {
    using Answer = struct SC_ACHIEVE_TYPE_DATA;
    int typeId = 0;
    RECORD(typeId)
};
struct SC_ACHIEVE_TYPE_DATA {
    int typeId = 0;
    std::vector<AchieveProgress> list;
    RECORD(typeId, list)
};
struct CS_ACHIEVE_AWARD {
    static constexpr PacketKind packetKind = ONCE;
    int achieveId = 0;
    RECORD(achieveId)
};
struct SC_ACHIEVE_AWARD {
    int achieveId = 0;
    // Defaults to Granted::no; only 1 means success.
    Granted result{};
    RECORD(achieveId, result)
};
