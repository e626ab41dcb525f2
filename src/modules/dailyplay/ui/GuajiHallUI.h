#pragma once

#include "core/frames/WindowUI.h"

// Shows the hours of multiple experience, and sends the player to monsters of his level.
class GuajiHallWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
