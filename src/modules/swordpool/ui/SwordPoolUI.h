#pragma once

#include "core/frames/WindowUI.h"

class SwordPoolPage;

// The window of the sword pool. Its one page is SwordPoolPage.
class SwordPoolUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    SwordPoolPage* page() const;  // nullptr before the first showing

private:
    WindowData getWindowData() override;
    void addEvents() override;
    void onHide() override;
};
