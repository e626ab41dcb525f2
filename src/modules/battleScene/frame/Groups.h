#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "modules/battleScene/frame/Placement.h"

// Moves and hides the groups of the main screen: for a change of map or a flight, a phone's notch, dungeons and
// dialogs. Some screens slide with them.
class Groups : public HudPiece {
public:
    void build() override;
    void refresh() override;

    void shrinkLayer(bool immediate);  // slides the groups away
    void resetShrinkLayer();
    bool isShrink() const { return isShrink_; }  // slid away
    Placement& place(BattleUIInterface::Area area);

private:
    Placement& place(const char* group) { return Placement::of(*screen().find(group)); }
    void onMapChangeEnd();
    void onUIClose(const Event::UIClose& closed);
    void onMainSceneHideLeftView(const Event::MainSceneHideLeftView& view);
    void onDupApply();
    void dupExit();
    void avoidNotch();

    bool isShrink_ = false;
};

namespace Event {
struct HudGroupsChange {};  // the groups start to slide, or a feature has hidden or shown one
}
