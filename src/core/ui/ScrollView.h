#pragma once
// A view of larger content, which a finger scrolls: it bounces at the edges, goes on moving after a swipe, and passes
// taps on to its content. The layout's child "inner" is the content; the other children don't move.
//
// If there is more content beyond an edge, an arrow is shown there, with a red dot if a hidden node has one.
//
// A position is that of the content's lower left corner: (0, 0) shows its lower left end. The content is never smaller
// than the view. If one view is inside another, a drag moves the view that scrolls in the drag's direction, or the
// outer one if both do.

#include "core/base/Control.h"
#include "core/base/Motion.h"
#include "core/ui/Drag.h"

enum class ScrollDirection { none = 0, vertical = 1, horizontal = 2, both = 3 };

enum class ScrollKind {
    began,  // a finger has touched the view
    end,    // the content has stopped
    left,   // the content's left end has come into view; `outLeft`: it has left the view; the same for the other ends
    outLeft,
    right,
    outRight,
    bottom,
    outBottom,
    top,
    outTop,
    mouseEndOrOut,  // the touch has ended
};

namespace Event {
struct ScrollEvent {
    ScrollKind etype;
};
}

class ScrollView;

// The node that scrolls. Its position and size are set through the view, which keeps the limits and stops a running
// movement.
class ScrollContent : public Control {
public:
    explicit ScrollContent(Skin skin) : Control(std::move(skin)) {}
    void setPosition(Vec2 position) override;
    using Node::setPosition;
    void setContentSize(Size size) override;

private:
    friend class ScrollView;
    void init() override {}  // the view creates the children
    ScrollView* view_ = nullptr;
};

class ScrollView : public Control {
public:
    explicit ScrollView(Skin skin);
    std::string_view uiType() const override { return "ScrollView"; }

    // how much of a finger's way past the edge counts, as a share of the view's width
    static constexpr float MAX_BOUNCE_DELTA_SCALE = 0.15f;
    static constexpr float BOUNCE_DECAY = 0.8f;        // past the edge, the content moves this much of the finger's way
    static constexpr float BOUNCE_TIME = 1;            // seconds for moving on after a swipe, or back to the edge
    static constexpr float INERTIA_COEFFICIENT = 500;  // ms; a swipe scrolls as far as the finger would go in this time
    static constexpr std::size_t LAST_TOUCH_NUM = 5;
    static constexpr float MAX_FOCUS = 50;  // squared distance at which a tap becomes a drag
    static constexpr float SCROLL_ACTION_TIME = 0.8f;

    ScrollContent& inner() const { return *inner_; }

    virtual void setDirection(ScrollDirection direction) { direction_ = direction; }
    void setDirectionHorizontal() { setDirection(ScrollDirection::horizontal); }
    void setDirectionBotn() { setDirection(ScrollDirection::both); }
    ScrollDirection direction() const { return direction_; }
    void setBounceEnabled(bool on) { bounce_ = on; }
    void setBounceIfItFits(bool on) { bounceIfItFits_ = on; }  // false: only if there is something to scroll
    void setScrollEnabled(bool on) { scrollEnabled_ = on; }    // false: it is a plain container

    void setInnerPosition(Vec2 position, Motion how = Motion::none);
    void setInnerPositionX(float x, Motion how = Motion::none) { setInnerPosition({x, inner_->getPositionY()}, how); }
    void setInnerPositionY(float y, Motion how = Motion::none) { setInnerPosition({inner_->getPositionX(), y}, how); }
    void setInnerContentSize(Size size);
    void jumpToTop() { jumpToRatioVertical(0); }  // these three are for vertical views only
    void jumpToBottom() { jumpToRatioVertical(1); }
    void jumpToRatioVertical(float ratio);
    bool isLeft() const { return inner_->getPositionX() >= 0; }
    bool isRight() const { return inner_->getPositionX() <= min().x; }
    bool isTop() const { return inner_->getPositionY() <= min().y; }
    bool isBottom() const { return inner_->getPositionY() == 0; }

    struct HiddenSide {
        Vec2 direction;  // of the edge: (-1, 0) is left, (0, 1) is up
        bool isRed = false;
    };
    std::vector<HiddenSide> hiddenSides() const;  // the edges where an arrow is shown

    void scroll(Vec2 by);         // like a finger that drags
    void autoScroll(Vec2 speed);  // goes on and slows down; in pixels per ms
    bool isGliding() const override;
    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onEnter() override;
    void onExit() override;
    void onClear() override;
    void drawAll(engine::Renderer&, const engine::Paint& own, const engine::Paint& below) override;
    virtual void createContent();  // the children of "inner"; lists keep these only as models for their rows
    virtual void innerMoved() {}

    std::vector<Skin> innerRecords() const;
    bool vertical() const { return direction_ == ScrollDirection::vertical; }
    Vec2 min() const;              // the content's position that shows its right upper end
    float scrolled() const;        // how much content is hidden above, or at the left
    void setLength(float length);  // the content's length in the list's direction; the list's start stays in place
    // `to` is limited to positions without a gap at an edge.
    void moveInner(Vec2 to, float seconds, engine::Ease ease, Call<void()> then = {});
    void stopMoving();
    void tell(ScrollKind kind) { dispatch(Event::ScrollEvent{kind}); }

private:
    bool moves(ScrollDirection axis) const { return int(direction_) & int(axis); }
    Vec2 clamped(Vec2 position) const;
    void placeInner(Vec2 position);
    void tellEdges(Vec2 from, Vec2 to);
    void press(TouchRecord& touch);
    void dragTo(Vec2 point);
    bool isForNestedView(Vec2 way) const;
    void release(TouchRecord& touch);

    Ref<ScrollContent> inner_;
    ScrollDirection direction_ = ScrollDirection::vertical;
    bool scrollEnabled_ = true, bounce_ = true, bounceIfItFits_ = true;
    Ref<engine::Action> moving_;
    std::optional<Vec2> glidesTo_;  // where the content will stop after a quick swipe

    Drag drag_{LAST_TOUCH_NUM};
    int finger_ = 0;
    bool dragged_ = false;        // the touch has become a drag, so the children were told that it has left them
    bool yielded_ = false;        // the rest of this touch belongs to the children
    WeakRef<ScrollView> nested_;  // the inner view under the same finger

    struct EdgeArrows;
    std::shared_ptr<EdgeArrows> edgeArrows_;
};
