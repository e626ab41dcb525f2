#pragma once

#include "modules/battleScene/frame/HudPiece.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/PlayerDataUpdate.h"

// Starts those guides whose first arrow points at the main screen itself: at a new function's button, at auto-fight, at
// the anger skill, at the jump's charges and at the sword pool.
class MainUIGuides : public HudPiece {
public:
    void build() override;
    void refresh() override { onPoolActivityChange(); }

    void checkMainUIGuide(FUNCBTNDEFINE btnId, int guideId);

private:
    void guideIcon(Control& icon, int guideId);
    void onNewFuncOpen(const Event::NotifyNewFuncOpen& opened);
    void guideHook();
    void guideXinfaSkill();
    void guideJumpLoss(const Event::PlayerDataUpdate& update);
    void onPoolActivityChange();

    Child<Control> hook{this, "bottomright/skill/hook"}, skillxinfa{this, "bottomright/skill/skillxinfa"};
    Child<Control> jumpCharges{this, "bottomright/skill/skilljump/step"}, pool{this, "topleft/activity/pool"};
    WeakRef<Control> lastGuideIcon_;
};
