#pragma once

#include "core/frames/WindowUI.h"

// Shows when boxes fall in the capital, and sends the player to them.
class HeavenBoxHallWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
