#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"

// The result of a player who has reached the goal. After ten seconds he leaves the maze, unless he closes the screen.
class MazeAccountUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int passTime);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void leave();

    Child<Button> qurey{this, "qurey"};  // leaves the maze
    Child<ListView> svAward{this, "svAward"};
    Child<Label> txtCountDown{this, "txtCountDown"}, txtTime{this, "txtTime"};
};
