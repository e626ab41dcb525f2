#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "qkgame/view/FigurePortrait.h"

// The player's figure beside the pages of the character window, with the costume and title that are selected there.
class CharShapePreviewUI : public Panel {
public:
    using Panel::Panel;
    void refreshFigure(std::optional<std::int64_t> dressId = {});  // none: the worn costume
    void makeRoomForDetails(bool on);                              // smaller, so that the wings don't cover them
    void refreshTitle(int titleId);                                // 0: none
    void refreshLevelEffect(int effectId);                         // around the player; 0: none

private:
    void build() override;

    Child<Control> mid{this, "mid"};
    Child<Image> title{this, "title"};

    Ref<FigurePortrait> figureShow_;
    std::array<std::int64_t, 3> drawn_{};  // the ids that the figure was last drawn with: costume, weapon and wings
};
