#pragma once

#include "core/frames/WindowUI.h"

// Tells when boxes fall upon the capital, and sends the player to them.
class HeavenBoxHallWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
