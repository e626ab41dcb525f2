#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "qkgame/earlier/actors/Actors.h"

// Two figures fight, without a map. Most buttons control the left one, which attacks the other.
class GalleryFightPage : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    Ref<earlier::Hero> putFighter(int sex, Vec2 place);
    void addActions();
    void changeDress();
    void hurt(BattleDefine::BattleHurtType type);
    void ride(BattleDefine::RideState state);

    Child<Control> stage{this, "stage"}, actions{this, "actions"}, skills{this, "skills"};
    Ref<Control> backLayer_, fighters_, frontLayer_;
    Ref<earlier::Hero> hero_, enemy_;
    int dress_ = 0;
};
