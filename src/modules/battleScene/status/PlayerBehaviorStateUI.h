#pragma once

#include "modules/battleScene/frame/HudPiece.h"
#include "modules/convoy/Convoy.h"
#include "qkgame/MainUIEvents.h"

struct Behaviour;

// Says over the chat strip what the player does by himself: he fights, guards an escort, follows a path or flies.
class PlayerBehaviorStateUI : public HudPiece {
public:
    void build() override;
    void refresh() override { onBehaviorChange(); }

private:
    void onBehaviorChange();
    void onConvoyEffectHandler(const Event::MainUIConvoyEffect& signal);
    void showEffect(const Behaviour& behaviour, bool show);
    void makeWay(bool on);

    Child<Control> overlay{this, "overlay"};
    WeakRef<Control> sign_;
    bool makesWay_ = false;  // to words of the story, which stand there too
};
