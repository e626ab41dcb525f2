#pragma once
// The awards for some steps of the ten growth lines

#include "core/Kept.h"
#include "modules/mount/MountDefine.h"
#include "protocol/AdvanceRewardProtocol.h"

namespace Event {
struct AdvanceAwardUpdate {};
}

struct AdvanceRewardInfo {
    std::vector<AdvanceLine> lines;  // in each line, awards that aren't taken come first

    void setAdvanceAwardData(std::vector<AdvanceLine> list);
    void updateAdvanceAwardState(int kind, int awardId, int state);
    const AdvanceLine* getAdvanceAwardDataByType(int kind) const;
    bool getHasAdvanceAward(int kind) const;
};

namespace AdvanceReward {
const MountKind* growthLineOf(int kind);
inline bool canTake(const AdvanceAward& award) { return award.state == 0 && award.step <= award.count; }
}
