/*
 * Binds a screen's children to its layout and runs the screen until it is cleared. init() binds,
 * builds and wires the close buttons; update() then waits for the pictures before it calls
 * onReady(). show() and hide() may be called while onShow() still runs, so they settle through
 * open_, next_ and showing_ what happens afterwards. What belongs to one showing ends with shown_,
 * while frame events have a scope of their own, frames_.
 */
#include "core/base/Panel.h"

#include "core/Layouts.h"
#include "core/Platform.h"
#include "core/base/TapMeaning.h"
#include "core/base/WidgetFactory.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "platform/base/Errors.h"

static const WidgetKind panel = widgetKind<Panel>("Panel");

void Bound::bind(const Control& root, const std::string& where) {
    // Gathers the failures of all children first, so that one message names each, as in "Shop: no
    // Button top/close;".
    std::string missing;
    for (ChildBase* child : wanted_) missing += child->bind(root);
    if (!missing.empty()) {
        noteDamagedLayout(root.getSkin());
        fail(where + ":" + missing);
    }
    wanted_.clear();
}

ChildBase::ChildBase(Bound* owner, const char* path, std::string_view kind, Cast cast)
    : path_(path), kind_(kind), cast_(cast) {
    // The owner keeps this address until bind(), so the child must stay where it is until then.
    owner->wanted_.push_back(this);
}

// A number in a layout is only a sample. The label stays empty until the code sets it; a 0 stays.
static void clearSample(DisplayObject* node) {
    auto* label = dynamic_cast<Label*>(node);
    if (!label) return;
    const std::string text = label->getString();
    // "12/30" and "+5%" are cleared; "0/0" has no digit above 0 and stays, as does "Lv.3" for its
    // letters.
    bool isNumber = text.find_first_not_of("0123456789+-./:%") == text.npos;
    if (isNumber && text.find_first_of("123456789") != text.npos) label->setString("");
}

std::string ChildBase::bind(const Control& root) {
    DisplayObject* node = path_ == std::string_view(".") ? const_cast<Control*>(&root) : root.find(path_);
    node_ = node ? cast_(node) : nullptr;
    if (!node_) return std::string(node ? " not a " : " no ") + std::string(kind_) + " " + path_ + ";";
    clearSample(node);
    return "";
}

Panel::Panel(Skin skin) : Control(std::move(skin)) {
    isClickThrough = true;
    setAnchorPoint(0.5f, 0.5f);
    // The anchor is the middle: a skin at x 100 that is 200 wide goes to 200.
    if (getSkin()) setPosition(getSkin()->x + getSkin()->width / 2, getSkin()->y + getSkin()->height / 2);
}

void Panel::init() {
    Control::init();
    bind(*this, getName());
    build();
    // Comes after build(), so a click handler set there is kept. The first button found serves the
    // back key, and those directly under the screen are tried first.
    for (const char* holder : {"", "top/", "ui/", "panel/"}) {
        for (const char* name : {"close", "btnClose", "closeBtn"}) {
            Button* button = find<Button>(std::string(holder) + name);
            if (!button) continue;
            if (!button->onClick) button->onClick = [this] { closeUI(); };
            if (!closeButton_) closeButton_ = button;
            setHarmless(*button);
        }
    }
    built_ = true;
    setUpdating(true);  // update() checks whether the pictures are loaded
}

void Panel::initLayout() {
    moveToCenter();
    adjustContent(parentNode()->getContentSize());
    onPanelOpen();
}

// Content 960 wide in a parent of 1136 moves right by 88; in a narrower parent it stays. As the
// new size is kept, a second call with the same size moves nothing.
void Panel::adjustContent(Size size) {
    Size own = getContentSize();
    Vec2 by{std::max(0.0f, (size.width - own.width) / 2), std::max(0.0f, (size.height - own.height) / 2)};
    eachNode([&](engine::Node& node) {
        if (auto* child = dynamic_cast<DisplayObject*>(&node)) child->moveHome(by);
        else node.setPosition(node.getPosition() + by);
    });
    setContentSize(size);
}

void Panel::drawAll(engine::Renderer& renderer, const engine::Paint& own, const engine::Paint& below) {
    if (isBehindFrame) drawBackdrop(renderer, below);
    else Control::drawAll(renderer, own, below);
}

void Panel::update(float seconds) {
    if (!ready_ && picturesReady()) {
        // Set before the call, so a failing onReady() isn't tried again in the next frame.
        ready_ = true;
        built_ = false;  // onReady() belongs to build(): what it starts lives as long as the screen
        guarded(getName(), [&] { onReady(); });
        built_ = true;
    }
    Control::update(seconds);
}

void Panel::show(std::any args, void (*run)(Panel&, const std::any&)) {
    next_ = std::move(args);
    open_ = true;
    if (showing_) return;      // onShow() has opened its own screen again: the loop below runs once more
    showing_ = built_ = true;  // onReady() had set built_ to false, if it opens its own screen
    while (next_ && !dead()) {
        shown_.end();  // ends what the previous onShow() started
        OpeningWindow opening(shown_);
        // next_ is emptied before the run, so whatever it holds afterwards was asked for
        // meanwhile. Of two such requests the later one counts.
        guarded(getName(), [&] { run(*this, *std::exchange(next_, {})); });
    }
    showing_ = false;
    if (!open_) shown_.end();  // onShow() has closed its own screen, and then started something
}

void Panel::hide() {
    open_ = false;
    next_.reset();
    guarded(getName(), [&] { onHide(); });
    // onHide() may have shown the screen again; shown_ then serves the new showing and must not
    // end here.
    if (!open_) shown_.end();
}

void Panel::onClear() {
    shown_.close();
    frames_.close();
    Control::onClear();
}

// The node itself counts as well. Null if no Panel is found up to the root.
Panel* screenOf(engine::Node& node) {
    engine::Node* around = &node;
    while (around && !dynamic_cast<Panel*>(around)) around = around->parentNode();
    return dynamic_cast<Panel*>(around);
}

void Panel::openTimeTick() {
    if (!tick_ || tick_->dead()) tick_ = addTimer([this] { onTick(); }, PANEL_UPDATE_TICK);
}

// With a limit of 3, onFrame() runs for three frames and the fourth ends it; 0 or less sets no
// limit. Opening again drops the earlier listener and counts anew.
void Panel::openFrameEvent(int limit) {
    frames_.end();
    openTimer();
    events().listen<Event::Frame>(frames_, [this, limit, count = 0](const Event::Frame& frame) mutable {
        if (limit > 0 && ++count > limit) return closeFrameEvent();
        onFrame(frame.delay);
    });
}

void Panel::closeFrameEvent() { frames_.end(); }

void Panel::after(double seconds, TimerCall run) { timers().after(scope(), seconds, std::move(run)); }
void Panel::every(double seconds, TimerCall run) { timers().every(scope(), seconds, std::move(run)); }

void Panel::onBackKey() {
    if (closeButton_ && closeButton_->isVisible()) closeButton_->onClick();
    else closeUI();
}
