#pragma once

#include "modules/battleScene/frame/HudPiece.h"
#include "modules/funcOpen/FuncOpen.h"

// A new function's icon flies from the middle of the window to its button, where its guide then begins. The main screen
// takes no touches meanwhile.
class UnlockFlight : public HudPiece {
public:
    void build() override;

private:
    void onOpenFuncNotify(const Event::OpenFuncNotify& opened);
    void land(FUNCBTNDEFINE btnId, bool isMainBtn, int guideId);

    Child<Control> overlay{this, "overlay"};
};
