#pragma once
// What a screen is made of: a node that knows its layout record, reports touches, has listeners and timers of its own,
// and can be placed by its layout and by its neighbours. Control adds children by layout and the way of a touch.
//
// create<Button>(skin) makes one whole: constructors only set fields, init() builds the parts. Control::addChild attaches
// it and runs initLayout() the first time. removeFromParent() clears it; removeFromParent(false) keeps it for another
// parent. Its own clock runs only while it is part of the running scene.

#include "core/base/EventDispatcher.h"
#include "core/base/Timers.h"
#include "core/base/Touch.h"
#include "platform/engine/Action.h"
#include "platform/engine/Node.h"
#include "platform/formats/Layout.h"

class Control;

enum class Layout { none, low, high, centre };          // left or bottom, right or top

namespace Event {
struct Frame { double delay = 0; };                     // seconds since the one before, on objects with an open clock
}

class DisplayObject : public engine::Node {
public:
    explicit DisplayObject(Skin skin = nullptr);
    ~DisplayObject() override;

    virtual std::string_view uiType() const { return "DisplayObject"; }
    const Skin& getSkin() const { return skin_; }       // the layout record it was built from; none: built by code
    Control* getParent() const;
    void removeFromParent(bool cleanup = true);
    void changeParent(Control& parent);                 // keeps its place on the screen
    void setTop();                                      // in front of its siblings of the same order
    bool isDescendantOf(const Node& ancestor) const;

    // ---- touch
    bool touchEnabled = false;                          // may be hit, and reports touches
    bool touchParent = false;                           // the parent reports them as well
    virtual bool touch(TouchRecord&);                   // the answer: whether the parent reports it, too
    virtual Rect getTouchBox() const;                   // in the parent's space
    void adjustTouchBox(float left, float bottom, float right, float top);      // wider by so much on each side
    void adjustTouchBox(float sides, float ends) { adjustTouchBox(sides, ends, sides, ends); }
    void adjustTouchBox(float all) { adjustTouchBox(all, all); }
    void setTouchBox(const Rect& more);                 // added to place and size

    // ---- events and time
    EventDispatcher& events();
    template <class E> void dispatch(const E& event) { if (extra_) events().dispatch(event); }
    template <class E> void on(Call<void(const E&)> run) { events().listen<E>(lifetime(), std::move(run)); }
    Scope& lifetime();                                  // ends with the object

    Ref<TimerRecord> addTimer(Call<void()> func, double interval, int times = -1);      // and opens the clock
    void delTimer(const Ref<TimerRecord>& timer);
    void openTimer();                                   // Event::Frame and timers, each frame
    void closeTimer();                                  // drops all timers and sets the clock to 0

    // A side record that a feature hangs on a widget, made when first asked for.
    template <class T> T& ext() {
        auto& place = extPlace(typeNumber<T>());
        if (!place) place = std::make_shared<T>();
        return *static_cast<T*>(place.get());
    }

    // ---- look
    virtual void shader(const std::string& program, std::vector<std::pair<std::string, std::array<float, 4>>> values = {});
    void shader() { shader({}); }                       // the usual look again
    virtual void setEffect(int effect);                 // Shader::effect...: highlight, gray, red
    virtual bool picturesReady() const { return true; } // loaded, or known to be missing

    // ---- place: by its record, its parent and the window; all in the parent's space
    void setPositionDelta(float dx, float dy) { setPosition(getPosition() + Vec2{dx, dy}); }
    void moveToCenter(float dx = 0, float dy = 0);      // its anchor point in the parent's middle
    void moveToSkinCenter();                            // its box in the middle of the record's
    void moveToSkinCenterX();
    void setParentCenter();
    void setWinCenter();                                // its box in the middle of the window
    void setAnchorPointInplace(float ax, float ay);     // stays where it is drawn
    void adjustSkinAnchorPointInplace(float ax, float ay);
    void setAnchorPointWithSkin(float ax, float ay);    // and onto that point of the record's box

    // As far from the parent's edges as the layout has it, after the parent has grown.
    void anchorToLeft();
    void anchorToRight();
    void anchorToBottom();
    void anchorToTop();
    void anchorToLeftBottom() { anchorToLeft(), anchorToBottom(); }
    void anchorToLeftTop() { anchorToLeft(), anchorToTop(); }
    void anchorToRightBottom() { anchorToRight(), anchorToBottom(); }
    void anchorToRightTop() { anchorToRight(), anchorToTop(); }

    void marginLeft(float distance = 0) { setPositionX(distance); }
    void marginBottom(float distance = 0) { setPositionY(distance); }
    void marginRight(float distance = 0);
    void marginTop(float distance = 0);
    void marginCenter();
    void marginMiddle();

    // Remembers its distance to the parent's or a sibling's edge; refreshLayout() puts it there again.
    void setLayout(DisplayObject& target, Layout horizontal, Layout vertical = Layout::none);
    void refreshLayout();

    void layoutVisbileChildren();                       // visible ones close up from the top, with the gaps of all
    // Points of its own box, to place children at: (0, 0) the lower left corner, (0.5, 1) the middle of the upper edge.
    Vec2 innerPoint(float across, float up) const { return {getContentSize().width * across, getContentSize().height * up}; }

    void refreshSize();                                 // as large as its children, which stay where they are

    void showBoundingBox(bool recursive = false, float lineWidth = 1, Color color = {255, 0, 0, 255});
    void unShowBoundingBox();

    void prepare() { if (!std::exchange(prepared_, true)) init(); }

protected:
    virtual void init() {}                              // once: its parts, and what subclasses fill in
    // Once, when it is first added to a parent.
    virtual void initLayout() {}
    virtual void addToStageCallback() {}                // after each time it was added to a parent
    virtual void removeFromStageCallback() {}
    void update(float seconds) override;
    void onClear() override;

private:
    friend class Control;
    struct Extra;
    Extra& extra();
    std::shared_ptr<void>& extPlace(int type);
    const LayoutNode& record() const;                   // fails without one
    const LayoutNode& parentRecord() const;

    Skin skin_;
    std::unique_ptr<Extra> extra_;                      // what few objects need
    bool prepared_ = false, laidOut_ = false;
};

template <class T, class... Args> Ref<T> create(Args&&... args) {
    Ref<T> object = make<T>(std::forward<Args>(args)...);
    object->prepare();
    return object;
}

// Calls after a while, or again and again, as long as the node lives; they pass only while it is on the running scene.
Ref<engine::Action> performWithDelay(engine::Node& node, Call<void()> run, float delay);
Ref<engine::Action> performWithDelayRepeat(engine::Node& node, Call<void()> run, float interval);
inline Ref<engine::Action> schedule(engine::Node& node, Call<void()> run, float interval) { return performWithDelayRepeat(node, std::move(run), interval); }

// A tap: the touch began on the object, never left it and ends there.
void bindClickEvent(DisplayObject& object, Call<void(const TouchRecord&)> tapped);
