/*
 * Forms the base of the result screens. A derived onShow prepares the parameters and passes them
 * to celebrate, which fills the screen and starts the countdown. The button, the back key and the
 * countdown all end in the virtual onButton, so one override changes all three.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/mount/MountResults.h"

// Common parts of the result screens. They close automatically, as if by their button.
class CelebrationUI : public Panel {
public:
    using Panel::Panel;
    static constexpr int secondsUntilClosed = 10;
    unsigned uiEffect() override { return kTransparent; }
    void onBackKey() override { onButton(); }

protected:
    // An override in a derived screen has to call this one, which connects the button and hides
    // the unfilled parts.
    void build() override;
    void celebrate(const ResultShowParams& params);
    virtual void onButton();  // closes it and continues the mount's guide

    // Derived screens may reach these five directly; the private ones below are filled through
    // celebrate.
    Child<Image> titlename{this, "result/bgcon/titlename"}, showname{this, "result/showcon/showname"};
    Child<DisplayObject> namebg{this, "result/showcon/namebg"};
    Child<Control> showbody{this, "result/showcon/showbody"};

private:
    void addDarkness();
    void addSparkles();
    void showPower(std::int64_t power, std::int64_t gain);

    Child<Control> bgcon{this, "result/bgcon"}, powercon{this, "result/powercon2"};
    Child<DisplayObject> light{this, "result/bgcon/qk.img.advancedbg03"};
    Child<Label> powertxt{this, "result/powercon2/powertxt2"}, poweradd{this, "result/powercon2/poweradd2"};
    Child<DisplayObject> powerArrow{this, "result/powercon2/poweraddicon2"};
    Child<Control> powerGround{this, "result/powercon2/powerbgcon"};
    Child<Button> getreward{this, "result/getreward"};
    Child<Label> closesIn{this, "result/closesIn"};
};
