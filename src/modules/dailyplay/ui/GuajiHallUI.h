#pragma once

#include "core/frames/WindowUI.h"

// Tells when monsters give multiple experience, and sends the player to those of his level.
class GuajiHallWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
