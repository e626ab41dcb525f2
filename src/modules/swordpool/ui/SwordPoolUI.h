/*
 * Declares the window around the pool's page; its close button and the closing event share
 * onClose(), which also updates the quest guide.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"

class SwordPoolPage;

class SwordPoolUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    SwordPoolPage* page() const;  // nullptr before the first opening

private:
    void build() override;
    WindowData getWindowData() override;
    void addEvents() override;
    void onHide() override;
    void onClose();

    Child<Button> close{this, "top/btnClose"};
};
