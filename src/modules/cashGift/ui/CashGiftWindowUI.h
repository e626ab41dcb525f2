/*
 * Gives the cash gift page a window with title and background.
 */
#pragma once

#include "core/frames/WindowUI.h"

class CashGiftWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
