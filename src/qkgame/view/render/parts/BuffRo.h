#pragma once
// Shows an actor's buffs: one effect when a buff begins, and one at the feet, on the body or over the head while it
// lasts. Some buffs stun the actor, and some show a flying name.

#include "qkgame/view/render/EffectAnimationRo.h"

#include <map>

struct BuffRow;

class BuffRo : public BaseRo {
public:
    BuffRo();

    bool addBuffEffect(int buffId);  // false: there is no such buff
    void removeBuffEffect(int buffId);
    void rePosAllEffect();  // call it after the actor has mounted or dismounted

    enum Align { atFeet, onBody, overHead };
    Vec2 getPosWithAlign(int align) const;
    static int mappingBuffId(int buffId);  // similar buffs share one painted name: returns the buff that has it

    using BaseRo::setParent;
    void setParent(engine::Node* parent) override;
    void setVisible(bool visible) override;

protected:
    void place() override;
    void onClear() override;

private:
    struct Shown {
        Ref<EffectAnimationRo> effect;
        int align = onBody;
    };
    EffectAnimationRo& show(int buffId, int effectId, int align);
    void startLoop(const BuffRow& buff);
    void addBuffSpecialEffect(const BuffRow& buff);

    Ref<BaseRo> back_;            // for effects at the feet: these stay on the ground
    std::map<int, Shown> shown_;  // the opening effect of each buff, and then its loop
};
