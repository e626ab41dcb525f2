#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"

// One button answers calls to arms, one sends them. They show the number of open calls, and of free calls left.
class CallButtons : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void showCount(Button& button, int count);

    Child<Button> btn1{this, "bottomright/skill/btn1"}, btn2{this, "bottomright/skill/btn2"};
};
