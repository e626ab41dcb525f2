#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// btn1 answers calls to arms, and counts the open ones. btn2 sends them, and counts the free ones left.
class CallButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void showCount(Button& button, int count);

    Child<Button> btn1{this, "bottomright/skill/btn1"}, btn2{this, "bottomright/skill/btn2"};
};
