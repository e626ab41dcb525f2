#pragma once
// The fight power and other large numbers, in a painted font with fire. They replace a label of the layout:
//     FightEffect power = createFightEffect(*lblPower);
//     power.setString(master().attributes().fight);    // counts up from the previous value

#include "core/ui/Label.h"

class EffectAnimation;

struct FightEffect {
    Ref<LabelBMFont> label;
    Ref<EffectAnimation> fire;  // null if there is only text
    void setString(std::int64_t value);
    std::int64_t getCurValue() const;
    void setVisible(bool on);
};

struct FightLook {
    float scale = 1;
    bool center = false;  // centred in the label's box
    bool fire = true;
    bool scrolls = true;  // counts up to a higher value
};
FightEffect createFightEffect(Label& label, FightLook look = {});
inline FightEffect createFightEffectWithAdjustCenter(Label& label, float scale = 1) {
    return createFightEffect(label, {.scale = scale, .center = true});
}
inline FightEffect createFightEffectOnlyTxtWithAdjustCenter(Label& label, float scale = 1) {
    return createFightEffect(label, {.scale = scale, .center = true, .fire = false});
}
inline FightEffect createNoScrollFightNum(Label& label, float scale = 1) {
    return createFightEffect(label, {.scale = scale, .fire = false, .scrolls = false});
}
