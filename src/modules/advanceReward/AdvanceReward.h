#pragma once
// The awards for some steps of the ten growth lines

#include "core/Kept.h"
#include "modules/mount/MountDefine.h"
#include "protocol/AdvanceRewardProtocol.h"

namespace Event {
struct AdvanceAwardUpdate {};
}

struct AdvanceRewardInfo : NewAtLogin {
    std::vector<AdvanceLine> lines;  // in each line, awards that aren't taken come first

    void setAdvanceAwardData(std::vector<AdvanceLine> list);
    void updateAdvanceAwardState(int kind, int awardId, int state);
    const AdvanceLine* getAdvanceAwardDataByType(int kind) const;
    bool getHasAdvanceAward(int kind) const;
};

namespace AdvanceReward {
// In the packets and tables, a line's `kind` is its place here, from 1.
constexpr MountType growthLines[] = {TYPE_ZQ, TYPE_XY, TYPE_SB, TYPE_FQ, TYPE_LC,
                                     TYPE_LW, TYPE_LQ, TYPE_LY, TYPE_LM, TYPE_TG};
const MountKind* growthLineOf(int kind);  // nullptr: there is no such line
inline bool canTake(const AdvanceAward& award) { return award.state == 0 && award.step <= award.count; }
}
