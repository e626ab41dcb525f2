/*
 * Declares the frames of two quest windows, of which the first has its own way of closing.
 */
#pragma once

#include "core/frames/WindowUI.h"

class TaskWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
    void build() override;
    void shrinkIntoTrace();
};

class DailyTaskWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
