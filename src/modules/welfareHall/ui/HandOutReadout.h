#pragma once

#include "core/ui/Label.h"
#include "core/utils/Clock.h"
#include "modules/battleScene/frame/HudPiece.h"

// The time left to fetch the hand-out of stamina, shown on the hand-out's icon.
class HandOutReadout : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void showTime();

    Child<Label> lblStaminaTime{this, "topright/activity2/getStamina/lblStaminaTime"};
    ServerTime end_;
};
