#pragma once

#include "core/frames/WindowUI.h"
#include "modules/arena/Arena.h"

// Stays open behind a duel.
class ArenaWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    void build() override;
    WindowData getWindowData() override;
};
