/*
 * Declares a window whose content comes entirely from getWindowData().
 */
#pragma once

#include "core/frames/WindowUI.h"

class LuoMoWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
