#pragma once
// A window onto content that a finger moves: with a springy edge, a fling after the release, and taps that still reach
// what lies inside. The layout's child "inner" is the content; the others stay where they are.
//
// Where it goes on beyond an edge, an arrow stands just past that edge, with a red dot if one waits there out of sight.
//
// Positions are those of the content's lower left corner: (0, 0) shows its lower left end. The content is never smaller
// than the view. Of two views one in the other, a drag moves the one that goes its way, the outer one if both do.

#include "core/base/Control.h"
#include "core/ui/Drag.h"

enum class ScrollDirection { none = 0, vertical = 1, horizontal = 2, both = 3 };

enum class ScrollKind {
    began,
    end,  // around each time of movement
    left,
    outLeft,
    right,
    outRight,
    bottom,
    outBottom,
    top,
    outTop,         // reached that end of the content, or left it
    mouseEndOrOut,  // the finger has gone
};

namespace Event {
struct ScrollEvent {
    ScrollKind etype;
};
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
    void init() override {}  // the view knows what its record's children are for
    ScrollView* view_ = nullptr;
};

class ScrollView : public Control {
public:
    explicit ScrollView(Skin skin);
    std::string_view uiType() const override { return "ScrollView"; }

    static constexpr float MAX_BOUNCE_DELTA_SCALE = 0.15f;  // how far over the edge, as a part of the view's width
    static constexpr float BOUNCE_DECAY = 0.8f;
    static constexpr float BOUNCE_TIME = 1;            // seconds of a fling, or of the way back to the edge
    static constexpr float INERTIA_COEFFICIENT = 500;  // a fling goes as far as the finger in so many ms
    static constexpr std::size_t LAST_TOUCH_NUM = 5;
    static constexpr float MAX_FOCUS = 50;  // squared distance that turns a tap into a drag
    static constexpr float SCROLL_ACTION_TIME = 0.8f;

    ScrollContent& inner() const { return *inner_; }

    virtual void setDirection(ScrollDirection direction) { direction_ = direction; }
    void setDirectionHorizontal() { setDirection(ScrollDirection::horizontal); }
    void setDirectionBotn() { setDirection(ScrollDirection::both); }
    ScrollDirection direction() const { return direction_; }
    void setBounceEnabled(bool on, std::optional<bool> stillWhereItFits = {});
    void setScrollEnabled(bool on) { scrollEnabled_ = on; }  // off: a plain container

    void setInnerPosition(Vec2 position, bool animated = false);
    void setInnerPositionX(float x, bool animated = false) { setInnerPosition({x, inner_->getPositionY()}, animated); }
    void setInnerPositionY(float y, bool animated = false) { setInnerPosition({inner_->getPositionX(), y}, animated); }
    void setInnerContentSize(Size size);
    void jumpToTop() { jumpToRatioVertical(0); }  // these three in vertical views only
    void jumpToBottom() { jumpToRatioVertical(1); }
    void jumpToRatioVertical(float ratio);
    bool isLeft() const { return inner_->getPositionX() >= 0; }
    bool isRight() const { return inner_->getPositionX() <= min().x; }
    bool isTop() const { return inner_->getPositionY() <= min().y; }
    bool isBottom() const { return inner_->getPositionY() == 0; }

    struct Beyond {
        Vec2 way;  // to the left, right, lower or upper edge
        bool isRed = false;
    };
    std::vector<Beyond> beyond() const;  // the edges that have an arrow

    void scroll(Vec2 by);         // as a finger would
    void autoScroll(Vec2 speed);  // a fling, in units per millisecond
    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onEnter() override;
    void onExit() override;
    void onClear() override;
    void drawAll(engine::Renderer&, const engine::Paint& own, const engine::Paint& below) override;
    virtual void createContent();  // of the records in "inner"; lists keep them as models
    virtual void innerMoved() {}   // by whatever: a finger, a fling, a jump

    std::vector<Skin> innerRecords() const;
    bool vertical() const { return direction_ == ScrollDirection::vertical; }
    Vec2 min() const;              // the content's position at its right upper end
    float scrolled() const;        // how much of it lies before the view: above, or left
    void setLength(float length);  // along a list's direction; its start stays where it is
    void moveInner(Vec2 to, float seconds, engine::Ease ease, Call<void()> then = {});  // within its limits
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
    bool scrollEnabled_ = true, bounce_ = true, stillWhereItFits_ = false;
    Ref<engine::Action> moving_;

    Drag drag_{LAST_TOUCH_NUM};
    int finger_ = 0;
    bool dragged_ = false;        // the children were told that the touch has left them
    bool yielded_ = false;        // the rest of this touch is the children's
    WeakRef<ScrollView> nested_;  // under the same finger

    struct Signs;
    std::shared_ptr<Signs> signs_;  // once there was something to tell
};
