#pragma once

#include "protocol/RedPacketProtocol.h"

namespace Event {
struct RefreshRedPacketPanel {};  // the packets to take or the log have changed
struct RefreshRedPacketView {     // the player has got his share
    const SC_REDBAG_GRAB& grab;
};
}

// Red packets that the player can take, and the log of those that he took: kept<RedPacketInfo>()
class RedPacketInfo {
public:
    const std::vector<RedBagVo>& getWaitGotRedBag() const { return redBagList_; }  // oldest first
    void addWaitGotRedBag(const RedBagVo& packet);
    void removeTopRedBag(std::int64_t id) { clearEmptyRedPacket({id}); }  // wherever it is in the list
    void clearEmptyRedPacket(const std::vector<std::int64_t>& ids);
    void clearAllRechargeRedPacket();
    void clearGuildRedPackets();

    std::vector<RedBagLog> redBagLogList;
    RedBagDetails redBagDetails;  // of the red packet that the player has looked at last
    int gotPayRedPacketNum = 0;   // today

private:
    void tellOfChange() const;

    std::vector<RedBagVo> redBagList_;
};
