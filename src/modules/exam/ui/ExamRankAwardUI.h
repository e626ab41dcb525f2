#pragma once

#include "core/base/Panel.h"

// Shows what each band of ranks in the quiz brings.
class ExamRankAwardUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
};
