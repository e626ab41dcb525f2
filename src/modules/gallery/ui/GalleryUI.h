/*
 * Declares a panel of samples whose widgets are members bound by name to nodes of its layout. The
 * hooks build(), onReady() and onHide() are private overrides, so they are reached through Panel
 * and not called on a GalleryUI from outside.
 */
#pragma once
// Everything that the engine can do, on one page. The controls at its foot change the samples above them.

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/gallery/Gallery.h"

class GalleryUI : public Panel {
public:
    using Panel::Panel;
    void onShow() {}
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onReady() override;
    void onHide() override;
    void fillBars();
    void strengthen();
    void addNameField(Ref<Label> shownIn);

    // The string, not the member's name, finds the node: actionSamples is bound to "actors". A
    // slash leads into a parent, so "dial/ready" is the node ready within dial.
    Child<Control> pictures{this, "pictures"}, letters{this, "letters"}, fight{this, "fight"}, copies{this, "copies"};
    Child<Control> bones{this, "bones"}, shaders{this, "shaders"}, curves{this, "curves"}, clips{this, "clips"};
    Child<Control> tints{this, "tints"}, actionSamples{this, "actors"}, name{this, "name"};
    Child<Label> power{this, "power"};
    Child<Progress> hp{this, "hp"}, mp{this, "mp"}, anger{this, "anger"}, ready{this, "dial/ready"};
    Child<DisplayObject> spent{this, "dial/spent"};
    Child<Button> btnGold{this, "btnGold"}, btnPlain{this, "btnPlain"};
    Child<RadioButtonGroup> tabs{this, "tabs"};
    Child<RadioButton> stand{this, "tabs/stand"};
    Child<CheckBox> skin{this, "skin"}, slow{this, "slow"};

    int power_ = 128560;
};
