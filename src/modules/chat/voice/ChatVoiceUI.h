#pragma once

#include "core/base/Panel.h"

// Shown while the player records a voice message. If he lifts his finger away from the button, the recording is
// cancelled.
class ChatVoiceUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;
    void onTouch(const TouchRecord& touch);
    void setViewType(bool isOut);
    void showLevel(int bars);

    Child<Control> pressed{this, "pressed"}, out{this, "out"}, voiceaction{this, "pressed/voiceaction"};
};
