#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/utils/Clock.h"
#include "modules/battleScene/frame/HudPiece.h"

// What two icons tell of stamina: the team dungeon's how much the player has and how near the next point is, the
// hand-out's how long it can still be fetched.
class StaminaReadouts : public HudPiece {
public:
    void build() override;
    void refresh() override;
    void setMatchVisible(bool matching);

private:
    void showMultiDupStaminaTime();
    void fillStep();
    void setStaminaOverflow(bool full);
    void showRunningStaminaActivity();
    void showHandOutTime();

    Child<Control> multiDup{this, "topright/activity/multiCopy/multiDup"};
    Child<Label> lblStamina{this, "topright/activity/multiCopy/multiDup/lblStamina"};
    Child<Label> lblStaminaTime{this, "topright/activity2/getStamina/lblStaminaTime"};
    std::array<Progress*, 3> steps_{};
    Progress* filling_ = nullptr;
    ServerTime handOutEnd_;
};
