#pragma once
// A screen, built from its layout. A subclass names the nodes that it uses as members,
//     Child<Button> btnWear{this, "right/btnWear"};
// and defines build(), called once when all nodes are there, and onShow(arguments), called each time the screen is
// opened, even if it is open already.
//
// A button named "close", "btnClose" or "closeBtn", in the screen itself or in its "top" or "ui", closes it, unless
// build() gave it another use.
//
// A screen grows to the window's size, with its layout in the middle. Override initLayout() to move nodes to an edge,
// after Panel::initLayout(). Pictures load by themselves; code that needs them goes into onReady().

#include "core/base/Control.h"

#include <any>

class Button;
class ChildBase;

// Flags: how a screen opens and closes, and the mask behind it.
enum UiEffect : unsigned {
    kGray = 1,          // a dark mask
    kSnapshotBg = 2,    // the same, for a large window that hides those behind it
    kTransparent = 4,   // an invisible mask, which still takes touches
    kBalckBg = 8,       // a translucent black mask
    kTouch2Close = 16,  // a tap on the mask closes the screen
    kSlideLeftIn = 32,
    kSlideLeftOut = 64,
    kSlideIn = 128,   // only prevents kSlideLeftIn
    kScaleIn = 256,   // the same
    kScaleOut = 512,  // does nothing
};
inline constexpr unsigned UI_EFFECT_MASK = kGray, UI_EFFECT_TOUCHCLOSE = kGray | kTouch2Close,
                          UI_EFFECT_TOUCHCLOSE_TRANSPARENT = kTransparent | kTouch2Close,
                          UI_EFFECT_TRANSPARENT = kTransparent, UI_EFFECT_MASK_SNAPSHOT = kSnapshotBg,
                          UI_EFFECT_TOUCHCLOSE_SNAPSHOT = kSnapshotBg | kTouch2Close,
                          UI_EFFECT_SCALE = kGray | kScaleIn | kScaleOut,
                          UI_EFFECT_MELTING = UI_EFFECT_SCALE | kTouch2Close;

// Base of screens, pages and rows that name their nodes as Child<> members.
class Bound {
public:
    void bind(const Control& root, const std::string& where);  // reports all missing nodes in one error
    bool isBound() const { return wanted_.empty(); }

private:
    friend class ChildBase;
    std::vector<ChildBase*> wanted_;  // until they are bound
};

class Panel : public Control, public Bound {
public:
    explicit Panel(Skin skin = nullptr);
    std::string_view uiType() const override { return "Panel"; }

    void show(std::any args, void (*run)(Panel&, const std::any&));
    void hide();
    bool isReady() const { return ready_; }  // its pictures are there, or known to be missing
    void closeUI();

    // For the UIManager.
    virtual unsigned uiEffect() { return 0; }    // a set of UiEffect; may be called at any time
    virtual bool maskLayerCb() { return true; }  // may a tap on the mask close the screen?
    // Do touches on the mask also reach what lies below it? No value: as the screen's ScreenEntry says.
    virtual std::optional<bool> isMaskClickAndThrough() { return {}; }
    virtual void onPrepare() {}  // called after prepareUI() has built the screen
    virtual void onBackKey();    // does the same as the close button, if that is visible
    bool anchored = false;       // a change of map usually leaves it open
    bool isBehindFrame = false;  // covered by another large window: only drawBackdrop() draws

    // The owner of listeners and timers. Those of build() live as long as the screen; later ones end when the screen is
    // hidden or shown again.
    Scope& scope() { return built_ ? shown_ : lifetime(); }

protected:
    virtual void build() {}
    virtual void onHide() {}
    virtual void onReady() {}
    virtual void onPanelOpen() {}  // called once, by Panel::initLayout()
    // Draws what stays visible while isBehindFrame.
    virtual void drawBackdrop(engine::Renderer&, const engine::Paint&) {}
    void drawAll(engine::Renderer&, const engine::Paint& own, const engine::Paint& below) override;

    template <class Owner, class E> void listen(void (Owner::*method)(const E&)) {
        eventBus().listen(scope(), static_cast<Owner*>(this), method);
    }
    template <class... Events, class Owner> requires(sizeof...(Events) > 0) void listen(void (Owner::*method)()) {
        (eventBus().listen<Events>(scope(), static_cast<Owner*>(this), method), ...);
    }
    template <class E> void listen(Call<void(const E&)> run) { eventBus().listen<E>(scope(), std::move(run)); }

    // onTick() and onFrame() pause while the screen is closed.
    static constexpr double PANEL_UPDATE_TICK = 0.1;  // seconds
    void openTimeTick();                              // calls onTick() at that interval
    void openFrameEvent(int limit = 0);               // calls onFrame() in each frame, `limit` times; 0: without end
    void closeFrameEvent();
    virtual void onTick() {}
    virtual void onFrame(double /*delay*/) {}
    void after(double seconds, TimerCall run);  // until scope() ends
    void every(double seconds, TimerCall run);

    void init() override;
    void initLayout() override;
    void update(float seconds) override;
    void onClear() override;
    void adjustContent(Size size);  // grows to this size; the children stay in the middle

private:
    Scope shown_, frames_;
    Ref<TimerRecord> tick_;
    WeakRef<Button> closeButton_;
    bool built_ = false, ready_ = false, showing_ = false, open_ = false;
    std::optional<std::any> next_;  // the arguments of the next onShow
};

Panel* screenOf(engine::Node& node);  // the node itself, or the screen or page around it; null: none

class ChildBase {
protected:
    using Cast = DisplayObject* (*)(DisplayObject*);
    ChildBase(Bound* owner, const char* path, std::string_view kind, Cast cast);
    ChildBase(const ChildBase&) = delete;
    Ref<DisplayObject> node_;

private:
    friend class Bound;
    std::string bind(const Control& root);  // returns what is wrong; empty: the node was found
    const char* path_;
    std::string_view kind_;
    Cast cast_;
};

template <class Widget> class Child : ChildBase {
public:
    Child(Bound* owner, const char* path) : ChildBase(owner, path, typeName<Widget>(), cast) {}
    void operator=(const Ref<Widget>& successor) { node_ = successor; }  // when another node replaces it
    Widget* operator->() const { return static_cast<Widget*>(node_.get()); }
    Widget& operator*() const { return *operator->(); }
    Widget* get() const { return operator->(); }

private:
    static DisplayObject* cast(DisplayObject* node) { return dynamic_cast<Widget*>(node); }
};

// A row of a list, or a cell of a grid, as a struct of Child<> members. It is made and bound at its first use:
//     struct Goods : Bound { Child<Label> name{this, "name"}; };
//     table->setCallBack([this](DisplayObject& cell, int row) { rowOf<Goods>(cell).name->setString(...); });
template <class Row> Row& rowOf(DisplayObject& cell) {
    Row& row = cell.ext<Row>();
    if (!row.isBound()) row.bind(dynamic_cast<Control&>(cell), cell.getName());
    return row;
}
