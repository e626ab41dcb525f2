#pragma once

#include "core/frames/WindowUI.h"

// The window with all of the player's quests
class TaskWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
    void build() override;
    void shrinkIntoTrace();
};

// The window with the daily kinds side by side.
class DailyTaskWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
