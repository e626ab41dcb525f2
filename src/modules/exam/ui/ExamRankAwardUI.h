/*
 * A panel that lists the ranking's awards and closes at a tap.
 */
#pragma once

#include "core/base/Panel.h"

class ExamRankAwardUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
};
