#pragma once

#include "core/ui/Button.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

// The attack mode: which players can be attacked. A tap opens the list of modes, if the map allows a choice. Some maps
// set the mode themselves. If a battle hides the button, `campmode` replaces it and says that the mode is fixed.
class PkModeButton : public HudPiece {
public:
    void build() override;
    void refresh() override;

private:
    void onMapChangeEnd(const Event::MapChangeEnd& change);
    void onHit(const Event::MainPlayerIsHit& hit);

    Child<Button> pkmode{this, "topleft/char/pkmode"}, campmode{this, "topleft/char/campmode"};
};
