#pragma once

#include "modules/battleScene/frame/HudPiece.h"
#include "modules/funcOpen/FuncOpen.h"

// The icon of a new function flies from the middle of the window to its button. Touches are ignored meanwhile.
class UnlockFlight : public HudPiece {
public:
    void build() override;

private:
    void onOpenFuncNotify(const Event::OpenFuncNotify& opened);
    void land(FUNCBTNDEFINE btnId, bool isMainBtn, int guideId);

    Child<Control> overlay{this, "overlay"};
};
