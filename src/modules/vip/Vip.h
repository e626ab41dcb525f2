#pragma once
// The player's VIP standing, as the server tells it: moduleInfo<VipInfo>().getVipLv().

#include "core/managers/UIManager.h"
#include "protocol/VipProtocol.h"

#include <optional>

struct VipRow;

namespace Event {
struct VipStateChange {};   // level, experience or awards
struct VipOnceAwardGot {};  // a claim was answered
struct VipWeekAwardGot {};
}

class VipInfo {
public:
    int getVipLv() const { return standing_.vipLevel; }          // 0: none
    std::int64_t getVipExp() const { return standing_.vipExp; }  // all that was ever earned
    int getWeekAwardLv() const { return standing_.weekAwardLv; }

    bool checkOnceAwardGet(int level) const;     // the award that this level gives once was taken
    bool checkVipLvAwardState(int level) const;  // there is something to take for it
    bool checkHasReward() const;                 // or for any level

    void synVipDetailInfo(const SC_VIP_INFO& standing);
    void synVipBaseInfo(std::int64_t vipExp, int vipLevel);
    void getOnceAward(std::int64_t onceStatus) { standing_.onceStatus = onceStatus; }
    void getWeekAward(int weekAwardLv) { standing_.weekAwardLv = weekAwardLv; }

private:
    void setVipLv(int level);  // it carries the level's buff

    SC_VIP_INFO standing_;
};

namespace Vip {
void openVipUI(int level = 0);  // what each level takes and gives; 0: the one that matters to him now

// The first VIP level from that one on which allows more of something, such as &VipRow::treasure, than so much.
std::optional<int> levelAllowingMore(int VipRow::* what, std::int64_t fromLevel, int than);
// The next level above his own that allows more than his own does. None: it gets no better.
std::optional<int> nextLevelAllowingMore(int VipRow::* what);
}

SCREEN(VipUI, int level);
