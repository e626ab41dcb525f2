#pragma once

#include "core/Kept.h"
#include "protocol/MarryProtocol.h"

// The player's ring, the bond with his mate, and their dungeon, as the server has told them.
struct YinyuanInfo {
    std::optional<RingData> ring;  // once he may have one
    KnotData knot;
    int dupLeftTimes = 0, dupVipBuyTimes = 0;
    int inviteDupId = 0;  // into which his mate has asked him; 0: none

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

inline YinyuanInfo& yinyuanInfo() { return moduleInfo<YinyuanInfo>(); }
