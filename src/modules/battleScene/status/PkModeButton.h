#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/SceneEvents.h"

// Whom the player may strike. A tap offers the other modes, where the map allows a choice; some maps set the mode by
// themselves when he comes and goes. Where a battle has hidden the button, its place says why.
class PkModeButton : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void onMapChangeEnd(const Event::MapChangeEnd& change);

    Child<Button> pkmode{this, "topleft/char/pkmode"}, campmode{this, "topleft/char/campmode"};
};
