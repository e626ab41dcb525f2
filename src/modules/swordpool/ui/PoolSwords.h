#pragma once

#include "core/base/Motion.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Drag.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/swordpool/SwordPoolInfo.h"

class EffectAnimation;

// The sword above the vessel. The player can browse his swords and the next one, and let one of them follow him.
class PoolSwords : public Bound {
public:
    void build(const Control& page);
    void begin();
    void showNewest(int levelBefore);
    void onWorn(int before, int now);

private:
    int modelAt(int index) const;  // 0: none
    void show(int index, Motion how);
    void slideBack();
    void place(int model, int side);
    void refreshButtons();
    void onTouch(const TouchRecord& touch);
    void follow(float pulled);

    Child<Control> middle{this, "middle"}, sword{this, "middle/sword"};
    Child<Button> left{this, "middle/left"}, right{this, "middle/right"}, btnchange{this, "btnchange"};
    Child<Image> showname{this, "showname"};
    Child<Label> nextmodel{this, "nextmodel"};

    Ref<EffectAnimation> shown_;
    int index_ = 0;  // the shown sword's number, from 1
    int model_ = 0;
    bool isBusy_ = false;
    bool offersToWear_ = false;  // the button's action; false: it takes the sword off
    Drag drag_;
    bool hasMoved_ = false;  // the finger, since it touched the sword
};
