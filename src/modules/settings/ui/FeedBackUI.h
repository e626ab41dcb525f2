#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/utils/Clock.h"

// Feedback to the developers. The server's answer closes the screen. Unsent text is kept.
class FeedBackUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void onCommit();
    void onCD();  // updates the button's countdown
    RadioButton& kindButton(int type) const;

    Child<RadioButtonGroup> types{this, "types"};
    Child<Control> input{this, "input"};
    Child<Label> hint{this, "input/hint"}, content{this, "input/content"};
    Child<Button> commit{this, "commit"};
    Ref<EditBox> editBox_;
    int type_ = 1;
    std::optional<ServerTime> commitTime_;
};
