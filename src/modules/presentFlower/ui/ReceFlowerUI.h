#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/presentFlower/PresentFlowerInterface.h"

// Tells the player who has given him flowers, and lets him answer with words or with flowers. It closes by itself some
// seconds after the last gift.
class ReceFlowerUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_FLOWER_ACCEPT& gift);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void chatWithGiver();
    void giveBack();

    Child<RichText> textName{this, "info/textName"}, textInfo{this, "info/textInfo"};
    Child<Label> countDown{this, "info/countDown"};
    Child<Button> chat{this, "info/btngroup/chat"}, presentback{this, "info/btngroup/presentback"};
    Child<Button> close{this, "info/close"};

    SC_FLOWER_ACCEPT gift_;
};
