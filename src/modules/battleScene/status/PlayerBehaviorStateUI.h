#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/MainUIEvents.h"

#include <bitset>

struct Behaviour;

// Shows above the chat what the player does automatically: fights, guards an escort, follows a path or flies.
class PlayerBehaviorStateUI : public HudPiece {
public:
    void build() override;
    void refresh() override { onBehaviorChange(); }

private:
    void onBehaviorChange();
    void onConvoyEffectHandler(const Event::MainUIConvoyEffect& signal);
    void onStoryWords(const Event::StoryWords& words);
    void showEffect(const Behaviour& behaviour, bool show);
    // why the sign is hidden: a line of the story shows in its place, or the player fights a boss
    enum { toWords, toBossFight, waysToMake };
    void makeWay(std::size_t to, bool on);

    Child<Control> overlay{this, "overlay"};
    WeakRef<Control> sign_;
    std::bitset<waysToMake> makesWay_;
    int linesOfWords_ = 0;  // lines of the story that are shown now
};
