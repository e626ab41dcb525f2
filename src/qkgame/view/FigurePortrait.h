#pragma once
// A player's figure as windows show it: large, in his costume, with weapon and wings.
//     auto figure = panel->add(createFigurePortrait());
//     figure->updateFigure(player.dressId, player.armsFigure, player.wingFigure);
//     figure->moveToCenter();
// His feet are in the middle of its lower edge.

#include "core/base/Control.h"
#include "core/managers/ResourceLoader.h"

class FigurePortrait : public Control {
public:
    explicit FigurePortrait(int priority) : priority_(priority) {}

    void updateFigure(std::int64_t dressId, std::int64_t armsFigure = 0, std::int64_t wingFigure = 0);  // 0: none

protected:
    void init() override;

private:
    void wear(const char* name, int id);  // of a drawing in ui/figure, or of an effect
    void play();

    const int priority_;
    std::array<std::int64_t, 3> worn_{};
};

Ref<FigurePortrait> createFigurePortrait(int priority = ResourceLoader::PRIORITY_ROLE_FRONT);

// The two who have fought, at the left and the right of what a duel has brought. They face each other, and the beaten one
// is faint.
struct DuelistLooks {
    std::int64_t dressId = 0, armsFigure = 0, wingFigure = 0;
};
void showDuelists(Control& own, const DuelistLooks& ownLooks, Control& rival, const DuelistLooks& rivalLooks, bool isWon);
