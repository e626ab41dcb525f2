#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/frame/HudPiece.h"

// Small icons over the chat strip, one for each kind of thing that waits for the player: mail, an invitation, a call
// for help. Their features show them and say where a tap leads.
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
    bool isBossFight_ = false;  // what waits can wait until it is over
};
