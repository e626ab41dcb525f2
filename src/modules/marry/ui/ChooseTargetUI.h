/*
 * Declares the page that holds the chosen partner and whether that partner has a ring. Both values
 * are set from outside through updateTargetInfo() and udpateTargetRing(), while the private
 * methods serve clicks, events and the timer.
 */
#pragma once

#include "modules/marry/ui/MarryPage.h"

// The first step to a wedding: choosing a partner. Both need a ring.
class ChooseTargetUI : public MarryPage {
public:
    using MarryPage::MarryPage;
    void build() override;
    void onShow() override;

    const MarryPartner& getTarget() const { return target_; }
    void updateTargetInfo(const MarryPartner& target, bool hasRing);
    void udpateTargetRing(bool hasRing);

private:
    void updateSelfRing();
    void refreshRingButton();
    void askToGiveRing();
    void giveRingToTarget() const;
    void askForTarget() const;
    void goOn();

    Child<Image> ownHead{this, "own/head"}, targetHead{this, "other/head"};
    Child<Label> ownName{this, "own/name"}, targetName{this, "other/name"}, condition{this, "condition"};
    Child<ItemGrid> ownRing{this, "own/ring"}, targetRing{this, "other/ring"};
    Child<Button> buyOwn{this, "own/buy"}, buyForTarget{this, "other/buy"};
    Child<Button> add{this, "other/add"}, next{this, "next"};
    Child<DisplayObject> plus{this, "other/add/plus"};

    // Survives a change of page, since onShow() doesn't reset it. MarryResultUI reads it through
    // getTarget() while the player has no mate.
    MarryPartner target_;
    bool targetHasRing_ = false;
};
