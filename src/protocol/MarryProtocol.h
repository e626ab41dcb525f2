#pragma once

#include "core/net/Packet.h"
#include "core/utils/Clock.h"
#include "protocol/Answers.h"
#include "protocol/Ids.h"

// ---- looking at a possible partner

struct CS_MARRY_ENGAGE {  // is this player married?
    PlayerId roleId{};
    RECORD(roleId)
};
struct SC_MARRY_ENGAGE {
    PlayerId roleId{};
    std::string name;
    int sex = 0, headIcon = 0, luxuryMarry = 0;
    int marryStatus = 0;  // 1: married
    int ringLv = 0;       // above 0: the player owns a ring
    int ringExp = 0;
    std::int64_t ringNextFight = 0;
    int loveRingId = 0, marryRingId = 0;
    PlayerId partnerId{};
    RECORD(roleId, name, sex, headIcon, luxuryMarry, marryStatus, ringLv, ringExp, ringNextFight, loveRingId,
           marryRingId, partnerId)
};

struct CS_BUY_RING {  // a gift for that player
    static constexpr PacketKind packetKind = SPENDS;
    PlayerId roleId{};
    int count = 1;
    RECORD(roleId, count)
};
struct SC_BUY_RING {
    RECORD()
};

// ---- the proposal

enum class ProposalReply : int {
    ok,
    offline,
    levelTooLow,
    alreadyMarried,
    targetMarried,
    sameSex,
    notCloseEnough,
    noRing,
    cannotPay,
    targetBusy,
    expired,
    // Only in SC_REPLY_TARGET:
    withdrawn,  // to the player who was asked: the client closes the proposal's dialog
    showResult,
    refused,
};

struct CS_PROPOSE_MARRY {
    static constexpr PacketKind packetKind = ONCE | KEPT;
    PlayerId roleId{};
    int weddingType = 0;
    RECORD(roleId, weddingType)
};
struct SC_PROPOSE_SELF {  // the proposal was sent, or why not
    ProposalReply code{};
    RECORD(code)
};
constexpr int secondsForProposal = 60;
struct SC_PROPOSE_TARGET {
    int unread = 0;  // ignored
    PlayerId roleId{};
    std::int64_t intimate = 0;
    std::string name;
    int weddingType = 0;
    RECORD(unread, roleId, intimate, name, weddingType)
};

constexpr int PROPOSAL_AGREE = 0, PROPOSAL_REFUSE = 1;
struct CS_PROPOSE_REPLY {
    static constexpr PacketKind packetKind = SPENDS;
    int answer = PROPOSAL_REFUSE;
    ServerTime time;
    PlayerId roleId{};                                        // the proposing player
    bool isFree() const { return answer != PROPOSAL_AGREE; }  // refusing costs nothing
    RECORD(answer, time, roleId)
};
struct SC_REPLY_SELF {  // for the player who has answered
    ProposalReply code{};
    RECORD(code)
};
struct SC_REPLY_TARGET {  // for the player who has proposed, except `withdrawn`
    ProposalReply code{};
    RECORD(code)
};

struct SC_MATE_INFO {
    PlayerId roleId{};  // None: not married
    int avatar = 0;
    RECORD(roleId, avatar)
};
struct CS_DIVORCE_APPLY {
    static constexpr PacketKind packetKind = SPENDS | KEPT;
    RECORD()
};

// ---- the ring

struct RingData {
    int _ring_tid = 0;
    int _lv = 0;  // 0: not bought yet
    std::int64_t fight = 0, nextFight = 0;
    std::int64_t cost = 0;  // of the next level, in bound gold; 0: highest level
    RECORD(_ring_tid, _lv, fight, nextFight, cost)
};
struct SC_RING_INFO {
    RingData ring;
    RECORD(ring)
};
struct SC_RING_ACTIVE_SUC {
    int itemTId = 0;
    RECORD(itemTId)
};
struct CS_RING_LVUP {
    static constexpr PacketKind packetKind = SPENDS;
    RECORD()
};
struct SC_RING_LVUP {
    Granted result{};
    RingData ring;
    RECORD(result, ring)
};

// ---- the bond

struct KnotData {
    int level = 0;
    std::int64_t fight = 0, nextFight = 0;
    std::int64_t neededIntimacy = 0;  // for the next level; 0: highest level
    RECORD(level, fight, nextFight, neededIntimacy)
};
struct SC_YINYUAN_INFO {
    KnotData knot;
    RECORD(knot)
};
struct CS_YINYUAN_UPGRADE {
    static constexpr PacketKind packetKind = ONCE;
    RECORD()
};
struct SC_YINYUAN_UPGRADE {
    Granted result{};
    KnotData knot;
    RECORD(result, knot)
};

// ---- packets that no screen shows

struct SC_RING_OTHER_INFO {
    std::int64_t unread1 = 0, unread2 = 0, unread3 = 0, unread4 = 0, unread5 = 0;
    RECORD(unread1, unread2, unread3, unread4, unread5)
};
struct SC_MARRY_NOTICE {
    std::int64_t unread1 = 0, unread2 = 0, unread3 = 0, unread4 = 0, unread5 = 0;
    std::int64_t unread6 = 0, unread7 = 0, unread8 = 0, unread9 = 0, unread10 = 0;
    RECORD(unread1, unread2, unread3, unread4, unread5, unread6, unread7, unread8, unread9, unread10)
};
struct SC_MARRY_RING_OTHER_INFO {
    std::int64_t unread = 0;
    RECORD(unread)
};
struct SC_MARRY_RING_ACTIVE {
    std::int64_t unread = 0;
    RECORD(unread)
};
struct SC_LOVETREE_INFO {
    std::int64_t unread1 = 0, unread2 = 0, unread3 = 0, unread4 = 0, unread5 = 0, unread6 = 0, unread7 = 0;
    RECORD(unread1, unread2, unread3, unread4, unread5, unread6, unread7)
};
struct SC_LOVETREE_UP {
    std::int64_t unread1 = 0, unread2 = 0;
    RECORD(unread1, unread2)
};
