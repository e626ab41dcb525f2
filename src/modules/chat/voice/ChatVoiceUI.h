#pragma once

#include "core/base/Panel.h"

// Shows while the player records, and follows his finger:
// lifted near where it came down it sends, further off it cancels.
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
