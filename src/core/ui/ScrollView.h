#pragma once
// A window onto content that a finger moves: with a springy edge, a fling after the release, and taps that still reach
// what lies inside. The layout's child "inner" is the content; the others stay where they are.
//
// Positions are those of the content's lower left corner: (0, 0) shows its lower left end. The content is never smaller
// than the view.

#include "core/base/Control.h"

enum class ScrollDirection { none = 0, vertical = 1, horizontal = 2, both = 3 };

enum class ScrollKind {
    began, end,                                         // around each time of movement
    left, outLeft, right, outRight, bottom, outBottom, top, outTop,     // reached that end of the content, or left it
    mouseEndOrOut,                                      // the finger has gone
};

namespace Event {
struct ScrollEvent { ScrollKind etype; };
struct ScrollMouseEndOrOut { const TouchRecord& touch; };
}

class ScrollView;

// Whoever moves or sizes it goes through the view, which keeps it within its limits and stops a fling.
class ScrollContent : public Control {
public:
    explicit ScrollContent(Skin skin) : Control(std::move(skin)) {}
    void setPosition(Vec2 position) override;
    using Node::setPosition;
    void setContentSize(Size size) override;

private:
    friend class ScrollView;
    void place(Vec2 position) { Control::setPosition(position); }
    void size(Size size) { Control::setContentSize(size); }
    ScrollView* view_ = nullptr;
};

class ScrollView : public Control {
public:
    explicit ScrollView(Skin skin);
    std::string_view uiType() const override { return "ScrollView"; }

    static constexpr float MAX_BOUNCE_DELTA_SCALE = 0.15f;      // how far over the edge, as a part of the view's width
    static constexpr float BOUNCE_DECAY = 0.8f;
    static constexpr float BOUNCE_TIME = 1;                     // seconds of a fling, or of the way back to the edge
    static constexpr float MAX_FOCUS = 50;                      // squared distance that turns a tap into a drag
    static constexpr float SCROLL_ACTION_TIME = 0.8f;

    ScrollContent& inner() const { return *inner_; }

    virtual void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    void setBounceEnabled(bool on, std::optional<bool> stillWhereItFits = {});
    void setInertiaScrollEnabled(bool on, std::optional<float> milliseconds = {});
    void setScrollEnabled(bool on) { scrollEnabled_ = on; }     // off: a plain container

    void setInnerPosition(Vec2 position, bool animated = false);
    void setInnerContentSize(Size size);
    void jumpToTop();                                   // these three in vertical views only
    void jumpToBottom();
    void jumpToRatioVertical(float ratio);              // 0: the top end
    bool isLeft() const { return inner_->getPositionX() >= 0; }
    bool isRight() const { return inner_->getPositionX() <= least().x; }
    bool isTop() const { return inner_->getPositionY() <= least().y; }
    bool isBottom() const { return inner_->getPositionY() == 0; }

    void scroll(Vec2 by);                               // as a finger would
    void autoScroll(Vec2 speed);                        // a fling, in units per millisecond
    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onClear() override;
    Vec2 least() const;                                 // the content's position at its right upper end
    bool moves(ScrollDirection axis) const { return int(direction_) & int(axis); }
    void moveInner(Vec2 to, float seconds, engine::Ease ease, Call<void()> then = {});
    void stopMoving();

    bool scrollEnabled_ = true;

private:
    struct Sample { Vec2 at; std::int64_t time; };
    void follow();
    void dragTo(Vec2 point);
    void release(TouchRecord& touch);
    void tell(ScrollKind kind) { dispatch(Event::ScrollEvent{kind}); }
    void tellEdges(Vec2 from, Vec2 to);
    Vec2 clamped(Vec2 position) const;

    Ref<ScrollContent> inner_;
    ScrollDirection direction_ = ScrollDirection::vertical;
    bool bounce_ = true, stillWhereItFits_ = false, inertia_ = true;
    float inertiaMilliseconds_ = 500;

    std::vector<Sample> samples_;                       // of the touch, the latest last
    std::optional<int> finger_;                         // whose drag this is
    Vec2 began_;
    bool dragged_ = false;                              // the children were told that the touch has left them
    Ref<engine::Action> moving_, following_;
};
