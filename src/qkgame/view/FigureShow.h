#pragma once
// A player's small figure for windows: standing in his costume, with weapon and wings.
//     auto figure = createFigureShow();
//     figure->updateFigure(player.dressId, player.armsFigure, player.wingFigure);
//     panel->addChild(figure);
//     figure->moveToCenter();
// His feet are in the middle of the control's lower edge.

#include "core/ResourceLoader.h"
#include "core/base/Control.h"
#include "platform/base/Loop.h"

namespace zr {
class FrameAnimationSprite;
}

class FigureShow : public Control {
public:
    explicit FigureShow(int priority) : priority_(priority) {}

    void updateFigure(std::int64_t dressId, std::int64_t armsFigure = 0, std::int64_t wingFigure = 0);  // 0: none
    void setDirection(int direction);  // 1 (up) to 8, clockwise
    int getDirection() const { return direction_; }
    // Without `loop` the action plays once, and then the figure stands again.
    void playAction(std::string_view action, Loop loop = Loop::no, Call<void()> onEnd = {});

protected:
    void init() override;
    void onClear() override;

private:
    void wear(const char* table, std::int64_t figure, Vec2 middle);
    void play();

    const int priority_;
    std::vector<Ref<zr::FrameAnimationSprite>> layers_;  // back-most first
    int direction_ = 4;
    int action_ = 1;
    Loop loop_ = Loop::yes;
    Call<void()> onEnd_;
};

Ref<FigureShow> createFigureShow(int priority = ResourceLoader::PRIORITY_ROLE_FRONT);
