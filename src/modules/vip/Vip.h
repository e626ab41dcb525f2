#pragma once

#include "core/Kept.h"
#include "core/managers/UIManager.h"
#include "protocol/VipProtocol.h"

#include <optional>

struct VipRow;

namespace Event {
struct VipStateChange {};  // level, experience or awards
// The server has answered a claim.
struct VipOnceAwardGot {};
struct VipWeekAwardGot {};
}

class VipInfo : public NewAtLogin {
public:
    int getVipLv() const { return info_.vipLevel; }           // 0: none
    std::int64_t getVipExp() const { return info_.vipExp; }   // the total
    int getWeekAwardLv() const { return info_.weekAwardLv; }  // the highest level claimed this week

    bool checkOnceAwardGet(int level) const;     // this level's one-time gift was taken
    bool checkVipLvAwardState(int level) const;  // this level has something to take
    bool checkHasReward() const;

    void synVipDetailInfo(const SC_VIP_INFO& info);
    void synVipBaseInfo(std::int64_t vipExp, int vipLevel);
    // Set what has been taken so far, after a claim.
    void getOnceAward(std::int64_t onceStatus) { info_.onceStatus = onceStatus; }
    void getWeekAward(int weekAwardLv) { info_.weekAwardLv = weekAwardLv; }

private:
    void setVipLv(int level);  // also sets the level's buff

    SC_VIP_INFO info_;
};
inline VipInfo& vipInfo() { return kept<VipInfo>(); }

namespace Vip {
void openVipUI(int level = 0);  // 0: the player's level, or one with a gift to claim

// The first VIP level, starting at `fromLevel`, that allows more than `than` of something, such as &VipRow::treasure.
std::optional<int> levelAllowingMore(int VipRow::* what, std::int64_t fromLevel, int than);
// The next level that allows more than the player's own. None: there is no better one.
std::optional<int> nextLevelAllowingMore(int VipRow::* what);
}

SCREEN(VipUI, int level);
