#pragma once

#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/frame/HudPiece.h"
#include "qkgame/MainUIEvents.h"

#include <bitset>

struct Behaviour;

// Says over the chat strip what the player does by himself: he fights, guards an escort, follows a path or flies.
class PlayerBehaviorStateUI : public HudPiece {
public:
    void build() override;
    void refresh() override { onBehaviorChange(); }

private:
    void onBehaviorChange();
    void onConvoyEffectHandler(const Event::MainUIConvoyEffect& signal);
    void onStoryWords(const Event::StoryWords& words);
    void showEffect(const Behaviour& behaviour, bool show);
    enum { toWords, toBossFight, waysToMake };  // words of the story stand there too
    void makeWay(std::size_t to, bool on);

    Child<Control> overlay{this, "overlay"};
    WeakRef<Control> sign_;
    std::bitset<waysToMake> makesWay_;
    int linesOfWords_ = 0;  // begun and not yet over
};
