#pragma once
// The record of a player, a monster or a companion.

#include "protocol/MapProtocol.h"
#include "qkgame/model/vo/ObjectVo.h"

#include <map>

struct BuffVo : BuffData {
    ActorId victimId{};  // the actor who has the buff
};

class ActorVo : public MoveableVo {
public:
    // An attribute that the server has changed. Keys that this kind of record doesn't have are ignored.
    virtual void apply(AttrKey key, std::int64_t value);
    virtual void apply(AttrKey, const std::string&) {}

    virtual std::string getName() const { return {}; }
    virtual int getLevel() const { return 0; }
    float getVolume() const override { return ObjectConsts::PlayerVolume; }

    virtual float getHurtOffsetY() const { return 0; }  // hits are shown this far above the actor's middle

    std::int64_t getHp() const { return hp_; }
    void setHp(std::int64_t hp);
    std::int64_t getMaxHp() const { return maxHp_; }
    void setMaxHp(std::int64_t maxHp) { change<ObjectConsts::Events::HpChange>(maxHp_, maxHp); }
    bool isDead() const { return hp_ <= 0; }

    // An actor has at most one buff of each id. addBuff(), updateBuff() and removeBuff() always send an event, even for
    // a buff that the actor doesn't have.
    const std::map<int, BuffVo>& getBuffList() const { return buffList_; }
    void initBuffList(const std::vector<BuffData>& list);
    void addBuff(const BuffData& buff);
    void updateBuff(const BuffData& buff);
    void removeBuff(int buffId);
    bool isStunned() const;

    int getCamp() const { return camp_; }
    void setCamp(int camp);
    int getUnion() const { return union_; }
    void setUnion(int unionId);

    const std::vector<int>& getTitleList() const { return titleList_; }  // only the last one is shown
    void setTitleList(std::vector<int> titles);                          // always sends an event

protected:
    void initByData(const SeenActor& data);  // sends no events

private:
    std::int64_t hp_ = 0, maxHp_ = 0;
    std::map<int, BuffVo> buffList_;
    int camp_ = 0, union_ = 0;
    std::vector<int> titleList_;
};
