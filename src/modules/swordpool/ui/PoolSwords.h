#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/swordpool/SwordPoolInfo.h"

class EffectAnimation;

// The sword over the vessel. The player browses those that the pool has brought forth, and the next one to come, and
// may have one go with him.
class PoolSwords : public Bound {
public:
    void build(const Control& page);
    void begin();
    void showNewest(int levelBefore);
    void onWorn(int before, int now);

private:
    int modelAt(int index) const;  // 0: there is none
    void show(int index, bool slide);
    void slideBack();
    void place(int model, int side);
    void refreshButtons();
    void onTouch(const TouchRecord& touch);

    Child<Control> middle{this, "middle"}, sword{this, "middle/sword"};
    Child<Button> left{this, "middle/left"}, right{this, "middle/right"}, btnchange{this, "btnchange"};
    Child<Image> showname{this, "showname"};
    Child<Label> nextmodel{this, "nextmodel"};

    Ref<EffectAnimation> shown_;
    int index_ = 0, model_ = 0;  // the index counts from 1
    bool isBusy_ = false;
    bool offersToWear_ = false;  // what the button says, and so does
    struct Drag {
        float start;
        bool hasMoved = false;
    };
    std::optional<Drag> drag_;
};
