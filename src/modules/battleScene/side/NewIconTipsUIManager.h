#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/HudPiece.h"

// Small icons above the chat, one for each kind of waiting message. Their features show them and handle the taps.
class NewIconTipsUIManager : public HudPiece {
public:
    void build() override;
    void onHide() override;

private:
    void onChange(const Event::MessageIconChange& change);
    void show(MessageIcon icon);
    void adjustPos();
    Button& node(MessageIcon icon) const;

    Child<Control> chat{this, "bottommid/chat"};
    double quietUntil_ = 0;
    bool isBossFight_ = false;  // the icons are hidden until the fight is over
};
