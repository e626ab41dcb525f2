#pragma once
// A player's figure as windows show it: large, in his costume, with weapon and wings.
//     auto figure = panel->add(createFigurePortrait());
//     figure->updateFigure(player.dressId, player.armsFigure, player.wingFigure);
//     figure->moveToCenter();
// His feet are in the middle of the control's lower edge. Each part is a drawing, ui/figure/<number>: the number is the
// show_id of a costume or of wings, and the held_id of a weapon.

#include "core/base/Control.h"

class FigurePortrait : public Control {
public:
    void updateFigure(std::int64_t dressId, std::int64_t armsFigure = 0, std::int64_t wingFigure = 0);  // 0: none

protected:
    void init() override;

private:
    void wear(const char* name, int drawing);

    std::array<std::int64_t, 3> worn_{};
};

Ref<FigurePortrait> createFigurePortrait();

struct DuelistLooks {
    std::int64_t dressId = 0, armsFigure = 0, wingFigure = 0;
};
// Shows both fighters beside a duel's result. They face each other, and the loser is darkened.
void showDuelists(Control& own, const DuelistLooks& ownLooks, Control& rival, const DuelistLooks& rivalLooks,
                  bool isWon);
