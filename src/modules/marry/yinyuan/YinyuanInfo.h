#pragma once

#include "core/Kept.h"
#include "protocol/MarryProtocol.h"

// The client's data of the player's ring, the bond with his mate, and their dungeon.
struct YinyuanInfo : NewAtLogin {
    std::optional<RingData> ring;  // none until the player has one
    KnotData knot;
    int dupLeftTimes = 0, dupVipBuyTimes = 0;
    int inviteDupId = 0;  // the dungeon that the player's mate invites him to; 0: none

    bool getRingIsOpen() const { return ring.has_value(); }
    RingData getRingData() const { return ring.value_or(RingData{}); }
    int getRingLv() const { return getRingData()._lv; }

    void parseRingServerData(const RingData& data) { ring = data; }
    void parseRingFunctionOpen(int itemTId) { ring = ring.value_or(RingData{itemTId}); }
    void parseKnotServerData(const KnotData& data) { knot = data; }

    void setMarryDupInfo(int leftTimes, int vipBuyTimes) {
        dupLeftTimes = leftTimes;
        dupVipBuyTimes = vipBuyTimes;
    }
    void setInviteDupId(int dupId) { inviteDupId = dupId; }
};

inline YinyuanInfo& yinyuanInfo() { return kept<YinyuanInfo>(); }
