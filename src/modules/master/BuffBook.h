#pragma once
// The current buffs of the main player, in the order of their arrival: master().buffs().list().

#include "core/Kept.h"
#include "protocol/SkillProtocol.h"

namespace Event {
struct BuffRefresh {
    int added = 0;  // the new buff's id; 0: another change
};
}

constexpr int reliveWaitBuff = 31000;  // a countdown that the client removes itself; nothing sets it now

class BuffBook : public NewAtLogin {
public:
    const std::vector<BuffData>& list() const { return buffs_; }
    const BuffData* getBuffInfoByBuffId(int buffId) const;  // the first of that kind, or null

    void initBuffList(std::vector<BuffData> list);
    void updateBuff(const BuffData& update);  // updates the attacker's latest buff of that kind
    void addBuff(const BuffData& buff);
    void removeBuff(int buffId, ActorId attackerId);

private:
    std::vector<BuffData> buffs_;
};
