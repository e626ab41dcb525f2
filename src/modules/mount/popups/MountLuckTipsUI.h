#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "modules/mount/MountReminders.h"

// Warns that a growth line's blessing will expire. Opens shortly before that, and when the player closes the growth
// window with such a blessing.
class MountLuckTipsUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const LuckWarning& warning);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void showTimeLeft();
    void showBlessing(int lucky, int full);
    void leave();

    Child<Label> title{this, "title"}, exptxt{this, "timeGroup/exptxt"};
    Child<RichText> luckNotice{this, "timeGroup/luckNotice"};
    Child<Progress> progressbar{this, "timeGroup/progressnode/progressbar"};
    Child<Control> marker{this, "timeGroup/progressnode/expRightTop"};
    Child<Button> yes{this, "yes"}, no{this, "no"}, close{this, "close"};

    std::int64_t expiresAt_ = 0;  // as in LineState
    Call<void()> onLeave_;        // closes the window that the player wanted to close
};
