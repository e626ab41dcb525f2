#pragma once

#include "core/frames/WindowUI.h"

// The hours at which boxes fall in the capital, and the way to them.
class HeavenBoxHallWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
