#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/MainUIEvents.h"

#include <bitset>

struct Behaviour;

// Shows above the chat what the player does automatically.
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
    enum { storyLine, bossFight, reasonCount };
    void hideFor(std::size_t reason, bool on);

    Child<Control> overlay{this, "overlay"};
    WeakRef<Control> sign_;
    std::bitset<reasonCount> hiddenFor_;
    int linesOfWords_ = 0;  // how many are shown now
};
