#pragma once

#include "protocol/RedPacketProtocol.h"

namespace Event {
struct RefreshRedPacketPanel {};  // those that wait, or those that were grabbed, have changed
struct RefreshRedPacketView {     // the player has had his share
    const SC_REDBAG_GRAB& grab;
};
}

// The red packets that wait for the player, and those that he has grabbed: kept<RedPacketInfo>()
class RedPacketInfo {
public:
    const std::vector<RedBagVo>& getWaitGotRedBag() const { return redBagList_; }  // oldest first
    void addWaitGotRedBag(const RedBagVo& packet);
    void removeTopRedBag(std::int64_t id) { clearEmptyRedPacket({id}); }
    void clearEmptyRedPacket(const std::vector<std::int64_t>& ids);
    void clearAllRechargeRedPacket();
    void forgetWaiting() { redBagList_.clear(); }  // tells nobody

    std::vector<RedBagLog> redBagLogList;
    RedBagDetails redBagDetails;  // of the one that he has asked about last
    int gotPayRedPacketNum = 0;

private:
    void tellOfChange() const;

    std::vector<RedBagVo> redBagList_;
};
