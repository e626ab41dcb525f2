#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/frame/HudPiece.h"

// On the team dungeons' icon: the player's stamina, and the time until its next point.
class StaminaReadouts : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void setMatchVisible(bool matching);

private:
    void showMultiDupStaminaTime();
    void fillStep();
    void setStaminaOverflow(bool full);

    Child<Control> multiDup{this, "topright/activity/multiCopy/multiDup"};
    Child<Label> lblStamina{this, "topright/activity/multiCopy/multiDup/lblStamina"};
    std::array<Progress*, 3> steps_{};
    Progress* filling_ = nullptr;
};
