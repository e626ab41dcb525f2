#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// Two buttons among the skills while he is in the war of the factions: to answer a call to arms, and to send one. Their
// numbers are the calls that wait, and those that he has free.
class CallButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void showCount(Button& button, int count);

    Child<Button> btn1{this, "bottomright/skill/btn1"}, btn2{this, "bottomright/skill/btn2"};
};
