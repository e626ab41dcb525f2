#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/presentFlower/PresentFlowerInterface.h"

// Shows who has sent the player flowers. The player can write to the last giver or send some back. Closes some seconds
// after the last gift. If the player was away, it opens again when he returns.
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
    void leave();  // when the countdown ends
    void chatWithGiver();
    void giveBack();

    Child<RichText> textName{this, "info/textName"}, textInfo{this, "info/textInfo"};
    Child<Image> bouquet{this, "info/bgsize/bg"};
    Child<RichText> others{this, "info/others"};
    Child<Label> countDown{this, "info/countDown"};
    Child<Button> chat{this, "info/btngroup/chat"}, presentback{this, "info/btngroup/presentback"};
    Child<Button> close{this, "info/close"};

    std::vector<SC_FLOWER_ACCEPT> gifts_;  // the newest last
    std::int64_t lastGiftAt_ = 0;          // milliseconds
};
