#pragma once

#include "core/frames/WindowUI.h"
#include "modules/arena/Arena.h"

// Stays open during a duel, though the map changes.
class ArenaWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    void build() override;
    WindowData getWindowData() override;
};
