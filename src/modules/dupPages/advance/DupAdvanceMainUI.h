/*
 * Binds the panel's fixed controls by their path in the layout, so each string here must match a
 * node's name there. The tiles are held apart in a vector and not bound by name, and the attempts
 * line is drawn by handing its label to Advance.
 */
#pragma once

#include "core/ui/RichText.h"
#include "modules/dupPages/advance/Advance.h"

// The dungeon window's page of the advance dungeons: a tile for each kind, which opens its difficulties.
class DupAdvanceMainUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;

    void refreshView();
    void calculateRecommend();
    void refreshBottom() { Advance::showAttempts(*lblTime); }
    void refreshScrollView();
    Control& tileAt(std::size_t index);
    void onItem(const DupRow& row);

    void checkNewGuide();
    void startPoolGuide();

    Child<Control> bg{this, "bg"}, svConnent{this, "svConnent"}, item{this, "item"};
    Child<RichText> recommendation{this, "recommend/rtTips"};
    Child<Label> rtResetTip{this, "rtResetTip"}, lblDes{this, "times/lblDes"}, lblTime{this, "times/lblTime"};
    Child<Button> btnHelp{this, "btnHelp"}, btnAdd{this, "times/btnAdd"};
    std::vector<Ref<Control>> tiles_;
};
