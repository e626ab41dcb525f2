#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/presentFlower/PresentFlowerInterface.h"

// Tells the player who has given him flowers, and lets him answer the last giver with words or with flowers. Under him
// it names the friends whose gifts came before, while he was busy or had it open. It closes by itself some seconds after
// the last gift, and comes again for who was away meanwhile, once he is back.
class ReceFlowerUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_FLOWER_ACCEPT& gift);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override { gifts_.clear(); }
    void add(SC_FLOWER_ACCEPT gift);
    void showOthers();
    std::string otherKinds() const;
    std::string otherGivers() const;
    void leave();
    void chatWithGiver();
    void giveBack();

    Child<RichText> textName{this, "info/textName"}, textInfo{this, "info/textInfo"};
    Child<Image> bouquet{this, "info/bgsize/bg"};
    Child<RichText> others{this, "info/others"};
    Child<Label> countDown{this, "info/countDown"};
    Child<Button> chat{this, "info/btngroup/chat"}, presentback{this, "info/btngroup/presentback"};
    Child<Button> close{this, "info/close"};

    std::vector<SC_FLOWER_ACCEPT> gifts_;  // the last one behind
    std::int64_t cameAt_ = 0;              // milliseconds
};
