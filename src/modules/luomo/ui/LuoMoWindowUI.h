#pragma once

#include "core/frames/WindowUI.h"

// The window for the inner arts, with LuoMoUI as its only page.
class LuoMoWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
