/*
 * Declares the part of the main screen that answers events with guides. Its handlers are private,
 * since build() connects them to the events and other code reaches them that way.
 */
#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"

// Starts the guides whose first arrow points at the main screen.
class MainUIGuides : public HudPiece {
public:
    void build() override;

private:
    void checkMainUIGuide(FUNCBTNDEFINE btnId, int guideId);
    void switchGuidedIcon(Control& icon);
    void guideIcon(Control& icon, int guideId);
    void guideFoldedIcon(const Event::FoldedIconsShown& shown);
    void guideMount();
    void guideNewHalo(const Event::RoleSkillUpdate& update);
    void onNewFuncOpen(const Event::NotifyNewFuncOpen& opened);
    void guideHook();
    void guideXinfaSkill();
    void guideJumpLoss(const Event::PlayerDataUpdate& update);

    Child<Control> hook{this, "bottomright/skill/hook"}, skillxinfa{this, "bottomright/skill/skillxinfa"};
    Child<Control> jump{this, "bottomright/skill/skilljump"};
    // The button that got the last arrow from switchGuidedIcon(). It is weak, as this class
    // doesn't own the button and must not keep it alive.
    WeakRef<Control> lastGuideIcon_;
};
