#pragma once

#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/battleScene/BattleScene.h"

class BattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void initLayout() override;
    void refresh();

    Child<Control> hero{this, "hero"}, bottom{this, "bottom"};
    Child<DisplayObject> man{this, "hero/man"}, woman{this, "hero/woman"};
    Child<Label> nameTxt{this, "hero/nameTxt"}, fightTxt{this, "hero/fightTxt"}, lvTxt{this, "hero/lvTxt"},
        hpTxt{this, "hero/hpTxt"};
    Child<Progress> hp{this, "hero/hp"}, exp{this, "bottom/exp"};
};
