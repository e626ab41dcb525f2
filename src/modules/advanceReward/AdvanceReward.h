#pragma once
// Awards for the steps that the ten growth lines reach: moduleInfo<AdvanceRewardInfo>().lines

#include "core/Kept.h"
#include "modules/mount/MountDefine.h"
#include "protocol/AdvanceRewardProtocol.h"

namespace Event {
struct AdvanceAwardUpdate {};
}

struct AdvanceRewardInfo {           // made anew with each connection
    std::vector<AdvanceLine> lines;  // of each, the ones not taken yet stand first

    void setAdvanceAwardData(std::vector<AdvanceLine> list);
    void updateAdvanceAwardState(int kind, int awardId, int state);
    const AdvanceLine* getAdvanceAwardDataByType(int kind) const;
    bool getHasAdvanceAward(int kind) const;
};

namespace AdvanceReward {
const MountKind* lineOf(int kind);  // nullptr: there is no such kind
inline bool canTake(const AdvanceAward& award) { return award.state == 0 && award.step <= award.count; }
}
