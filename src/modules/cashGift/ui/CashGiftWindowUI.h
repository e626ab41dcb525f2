#pragma once

#include "core/frames/WindowUI.h"

// The window of the day's three packs.
class CashGiftWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
