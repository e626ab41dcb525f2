#pragma once

#include "core/frames/WindowUI.h"

// The window of the inner arts. Its one page is LuoMoUI.
class LuoMoWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
