#pragma once
// The base of all widgets: a node with its layout record, touch events, listeners and timers. Control adds children.
//
// create<Button>(skin) makes a complete one: the constructor only sets fields, init() builds the parts.
// Control::addChild attaches it, and runs initLayout() the first time. removeFromParent() clears it;
// removeFromParent(Cleanup::no) keeps it for another parent. Timers run only while it is part of the running scene.

#include "core/base/EventDispatcher.h"
#include "core/base/Shader.h"
#include "core/base/Timers.h"
#include "core/base/Touch.h"
#include "platform/engine/Action.h"
#include "platform/engine/Node.h"
#include "platform/formats/Layout.h"

class Control;

namespace Event {
// Sent in each frame, with the seconds since the last one. An object gets it after openTimer(); on the event bus it is
// always sent.
struct Frame {
    double delay = 0;
};
}

// Whether a node that leaves its parent is destroyed. Without it, the node may be added again.
enum class Cleanup : bool { no, yes };

class DisplayObject : public engine::Node {
public:
    explicit DisplayObject(Skin skin = nullptr);
    ~DisplayObject() override;

    virtual std::string_view uiType() const { return "DisplayObject"; }
    const Skin& getSkin() const { return skin_; }  // the layout record it was built from; none: built by code

    // ---- family
    Control* getParent() const;
    void removeFromParent(Cleanup cleanup = Cleanup::yes);
    void changeParent(Control& parent);  // keeps its place on the screen; only a Control keeps its running actions
    void setTop();                       // in front of its siblings with the same z-order
    void reorder(int z) { setZOrder(z); }
    void detachFromScene() { setVisible(false); }  // only hides it
    void restoreToScene() { setVisible(true); }

    // ---- touch
    bool touchEnabled = false;                        // may be hit, and reports touches
    bool touchParent = false;                         // the parent reports them as well
    virtual bool touch(TouchRecord&);                 // returns whether the parent reports it, too
    virtual bool answersTouches();                    // a tap does something here, not only in a parent
    virtual std::string words() const { return {}; }  // what the player reads on it, such as 领取
    virtual Rect getTouchBox() const;                 // the bounding box, and what the calls below add to it
    void adjustTouchBox(float left, float bottom, float right, float top);  // makes the touch box larger on each side
    void adjustTouchBox(float left, float ends, float right) { adjustTouchBox(left, ends, right, ends); }
    void adjustTouchBox(float sides, float ends) { adjustTouchBox(sides, ends, sides, ends); }
    void adjustTouchBox(float all) { adjustTouchBox(all, all); }
    void setBBXYWH(const Rect& more);  // the touch box is the bounding box + `more`

    // ---- events and time
    EventDispatcher& events();
    template <class E> void dispatch(const E& event) {
        if (extra_) events().dispatch(event);
    }
    template <class E> void on(Call<void(const E&)> run) { events().listen<E>(lifetime(), std::move(run)); }
    Scope& lifetime();

    Ref<TimerRecord> addTimer(TimerCall func, double interval, int times = -1);  // calls openTimer(), too
    void delTimer(const Ref<TimerRecord>& timer);
    void openTimer();   // starts Event::Frame and the timers
    void closeTimer();  // stops Event::Frame and drops all timers
    Ref<engine::Action> delayCall(Call<void()> run, float delay);

    // Data that a feature attaches to a widget: one object of each type.
    template <class T> T& ext() {
        auto& place = extPlace(typeNumber<T>());
        if (!place) place = std::make_shared<T>();
        return *static_cast<T*>(place.get());
    }

    // ---- look: a Control also changes its children, but not those that are added later
    virtual void shader(const std::string& program, Shader::Values values = {});  // labels ignore it
    void shader() { shader({}); }                                                 // the usual look again
    virtual void setEffect(int effect = Shader::SHADER_EFFECT_TYPE_NONE);
    void setCascadeOpacityEnabled(bool on);
    virtual bool picturesReady() const { return true; }  // loaded, or known to be missing

    // ---- place, in the parent's space
    Vec2 home() const { return home_; }  // where the layout puts it in this window
    void moveHome(Vec2 by) {
        setHome(home_ + by);
        setPosition(getPosition() + by);
    }
    void setPositionDelta(float dx, float dy) { setPosition(getPosition() + Vec2{dx, dy}); }
    void setPositionXAdd(float dx) { setPositionDelta(dx, 0); }
    void setPositionYAdd(float dy) { setPositionDelta(0, dy); }
    void moveToCenter(float dx = 0, float dy = 0);  // its anchor point in the parent's middle
    void moveToSkinCenter();                        // centres its box on its place in the layout
    void moveToSkinCenterX();
    void setWinCenter();                             // its box in the middle of the window
    void setAnchorPointInplace(float ax, float ay);  // changes the anchor point, but not where it is drawn

    // As far from the parent's edge as in the layout, after the parent has grown. At the window's left and right edges
    // this also keeps clear of a phone's notch.
    void anchorToLeft();
    void anchorToRight();
    void anchorToBottom();
    void anchorToTop();
    void anchorToLeftBottom() {
        anchorToLeft();
        anchorToBottom();
    }
    void anchorToLeftTop() {
        anchorToLeft();
        anchorToTop();
    }
    void anchorToRightBottom() {
        anchorToRight();
        anchorToBottom();
    }
    void anchorToRightTop() {
        anchorToRight();
        anchorToTop();
    }

    enum class Edge : char { none, left, right };
    Edge edge() const { return edge_; }

    void layoutVisbileChildren();  // moves visible children up into the gaps of hidden ones

    // Points of its own box, to place children at: (0, 0) is the lower left corner, (1, 1) the upper right one.
    Vec2 innerPoint(float across, float up) const;
    Vec2 topInner() const { return innerPoint(0.5f, 1); }
    Vec2 rightTopInner() const { return innerPoint(1, 1); }
    Vec2 leftInner() const { return innerPoint(0, 0.5f); }
    Vec2 centerInner() const { return innerPoint(0.5f, 0.5f); }
    Vec2 rightInner() const { return innerPoint(1, 0.5f); }
    Vec2 bottomInner() const { return innerPoint(0.5f, 0); }
    Vec2 rightBottomInner() const { return innerPoint(1, 0); }

    void prepare() {
        if (!std::exchange(prepared_, true)) init();
    }

protected:
    virtual void init() {}
    virtual void initLayout() {}
    virtual void addToStageCallback() {}  // after each addChild() and setTop()
    virtual void removeFromStageCallback() {}
    void setHome(Vec2 place) { home_ = place; }
    void setUpdating(bool on);  // calls update() each frame, whether its timers run or not
    void update(float seconds) override;
    void onClear() override;

private:
    friend class Control;
    struct Extra;
    Extra& extra();
    std::shared_ptr<void>& extPlace(int type);
    static void stopActionsBelow(Node&);  // also stops the node's own actions

    Skin skin_;
    std::unique_ptr<Extra> extra_;  // fields that few objects need
    Vec2 home_;
    Edge edge_ = Edge::none;
    bool prepared_ = false, laidOut_ = false, timerOpened_ = false, updatesItself_ = false;
};

template <class T, class... Args> Ref<T> create(Args&&... args) {
    Ref<T> object = make<T>(std::forward<Args>(args)...);
    object->prepare();
    return object;
}

// Calls the function after a delay, or repeatedly, as long as the node lives. Time passes only while it is in the
// running scene.
Ref<engine::Action> performWithDelay(engine::Node& node, Call<void()> run, float delay);
Ref<engine::Action> schedule(engine::Node& node, Call<void()> run, float interval);

// A tap: the touch began on the object, never left it and ends there.
void bindClickEvent(DisplayObject& object, Call<void(const TouchRecord&)> tapped);
