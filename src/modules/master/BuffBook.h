#pragma once
// What works on the main player at present: master().buffs().list(), in the order in which it came.

#include "protocol/SkillProtocol.h"

namespace Event {
// The buff that has just come; 0: another change.
struct BuffRefresh {
    int added = 0;
};
}

constexpr int reliveWaitBuff = 31000;  // the client's own, which no server takes away

class BuffBook {
public:
    const std::vector<BuffData>& list() const { return buffs_; }
    const BuffData* getBuffInfoByBuffId(int buffId) const;  // the first of that kind, or null

    void initBuffList(std::vector<BuffData> list);
    void updateBuff(const BuffData& update);  // the latest from that attacker, if there is one
    void addBuff(const BuffData& buff);
    void removeBuff(int buffId, ActorId attackerId);

private:
    std::vector<BuffData> buffs_;
};
