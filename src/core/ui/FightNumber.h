#pragma once
// Power and other great numbers, painted and on fire. They take the place of a layout's label:
//     FightEffect power = createFightEffect(*lblPower);
//     power.setString(master().fight);                 // counts up from the one before

#include "core/ui/Label.h"

class EffectAnimation;

struct FightEffect {
    Ref<LabelBMFont> label;
    Ref<EffectAnimation> fire;  // behind it; none where there is only text
    void setString(std::int64_t value);
    std::int64_t getCurValue() const;
    void setVisible(bool on);
};

struct FightLook {
    float scale = 1;
    bool center = false;  // stays in the middle of the label's box
    bool fire = true;
    bool scrolls = true;  // a new number is counted up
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
