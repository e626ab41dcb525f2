#include "core/ui/Button.h"

#include "core/Kept.h"
#include "core/Platform.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind button = widgetKind<Button>("Button");
static const WidgetKind checkBox = widgetKind<CheckBox>("CheckBox");
static const WidgetKind radioButton = widgetKind<RadioButton>("RadioButton");
static const WidgetKind radioButtonGroup = widgetKind<RadioButtonGroup>("RadioButtonGroup");

// The button that got the last beginning of a touch: whoever has had another one since gives no click.
struct PressedButton { WeakRef<Button> button; };
static WeakRef<Button>& pressedButton() {
    return kept().get<PressedButton>(typeNumber<PressedButton>(), [] { return PressedButton(); }).button;
}

Button::Button(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

void Button::init() {
    Control::init();
    for (const char* small : {"close", "back", "btnClose", "btnBack"}) {
        if (getName() == small) adjustTouchBox(20);
    }
}

Ref<Button> Button::createWithFrames(std::string name, const std::string& normal, const std::string& down,
                                     const std::string& text, float fontSize) {
    Size size = frames().frame(normal).size();
    LayoutNode face{.name = "bg", .type = "Image", .width = size.width, .height = size.height};
    face.states.push_back({.status = "normal", .img = normal});
    if (!down.empty()) face.states.push_back({.status = "down", .img = down});
    auto skin = std::make_shared<LayoutNode>();
    skin->name = std::move(name);
    skin->type = "Button";
    skin->width = size.width;
    skin->height = size.height;
    skin->children.push_back(std::move(face));
    auto made = create<Button>(Skin(skin));
    if (!text.empty()) {
        auto label = made->add(Label::createWithText("label", text, fontSize));
        label->setAnchorPoint(0.5f, 0.5f);
        label->moveToCenter();
    }
    return made;
}

void Button::onClear() {
    onClick = {};
    onDisableClick = {};
    Control::onClear();
}

template <class F> void Button::eachFace(F&& visit) const {
    eachChild([&](DisplayObject& child) { if (auto* face = dynamic_cast<PictureBase*>(&child)) visit(*face); });
}

void Button::setEnabled(bool on) { enabled = touchEnabled = on; }

void Button::setState(const std::string& state) {
    if (state == state_) return;
    state_ = state;
    eachFace([&](PictureBase& face) { face.setState(state); });
    if (state == "disable") setEffect(int(engine::Effect::gray));
    else if (state == "normal") setEffect(0);
}

Label* Button::label() const { return dynamic_cast<Label*>(getChildByType("Label")); }

void Button::setString(const std::string& text) {
    if (Label* caption = label()) caption->setString(text);
}

void Button::pressEffect(bool on) {
    if (on == std::exchange(pressed_, on)) return;
    if (pressEffect_ == PressEffect::smaller) {
        if (on) scaleBefore_ = getScale();
        setScale(on ? *scaleBefore_ * 0.85f : scaleBefore_.value_or(1));
        return;
    }
    setEffect(int(on ? engine::Effect::highlight : engine::Effect::none));
}

bool Button::onTouchEvent(const TouchRecord& touch) {
    if (state_ == "disable") {
        if (touch.etype == TouchPhase::ended && onDisableClick) onDisableClick(*this);
        return false;
    }
    if (touch.etype != TouchPhase::moved) pressEffect(touch.etype == TouchPhase::began);
    static constexpr const char* names[] = {"began", "moved", "ended", nullptr, "out"};
    if (touch.etype <= TouchPhase::out && names[int(touch.etype)]) setState(names[int(touch.etype)]);
    return true;
}

void Button::clicked(const TouchRecord& touch) {
    if (state_ == "disable") return;
    Call<void()> handler = onClick;
    dispatch(Event::Click{*this, touch.p});
    if (handler && !dead()) handler();
}

bool Button::touch(TouchRecord& touch) {
    Ref<Button> self = this;
    if (!touchEnabled || !isVisible()) return touchParent;
    onTouchEvent(touch);
    if (!dead()) dispatch(Event::TouchEvent{touch, *this});
    WeakRef<Button>& pressed = pressedButton();
    if (touch.etype == TouchPhase::began) {
        pressed = this;
    } else if (touch.etype == TouchPhase::ended && pressed.get() == this) {
        pressed = {};
        if (!killClickSound) audioEngineManager().playEffect(Sound::BUTTON_CLICK);
        if (!dead()) clicked(touch);
    }
    return touchParent;
}

// ---- check boxes

CheckBox::CheckBox(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

void CheckBox::init() {
    Control::init();
    eachChild([&](DisplayObject& child) {
        if (child.uiType() == "Image" && child.getSkin() && child.getSkin()->state("down")) mark_ = &child;
    });
    require(mark_ != nullptr, "### CheckBox did not named checkedImg!");
    mark_->setVisible(false);
}

void CheckBox::onClear() {
    onChange = {};
    mark_ = {};
    Control::onClear();
}

void CheckBox::setSelected(bool selected, bool silent) {
    if (selected == selected_) return;
    selected_ = selected;
    mark_->setVisible(selected);
    if (silent) return;
    Call<void(bool)> handler = onChange;
    dispatch(Event::CheckEvent{*this, selected});
    if (handler) handler(selected);
}

bool CheckBox::touch(TouchRecord& touch) {
    if (touchEnabled && isVisible()) {
        if (touch.etype == TouchPhase::ended) setSelected(!selected_);
        if (!dead()) dispatch(Event::TouchEvent{touch, *this});
    }
    return touchParent;
}

// ---- radio buttons

void RadioButton::setSelected(bool selected, bool forceEvent) {
    auto* group = dynamic_cast<RadioButtonGroup*>(getParent());
    bool changed = selected != selected_;
    if (changed) {
        selected_ = selected;
        setState(selected ? "down" : "normal");
        if (selected) {
            dispatch(Event::Selected{*this});
            if (group) group->onChildTouch(*this);
        }
    }
    if (!selected || dead() || !(changed || forceEvent)) return;
    if (auto* parent = getParent()) parent->dispatch(Event::Change{*this});
    if (group && group->onChange) group->onChange(*this);
}

bool RadioButton::onTouchEvent(const TouchRecord& touch) {
    if (getState() == "disable") return Button::onTouchEvent(touch);
    if (touch.etype == TouchPhase::began) setState("began");
    else if (touch.etype == TouchPhase::out && !selected_) setState("out");
    return true;
}

void RadioButton::clicked(const TouchRecord&) {
    if (getState() == "disable") return;
    if (auto* group = dynamic_cast<RadioButtonGroup*>(getParent())) group->onChildTouch(*this);
    else setSelected(!selected_);
    if (onClick && !dead()) onClick();
}

void RadioButtonGroup::init() {
    Control::init();
    touchParent = true;
}

void RadioButtonGroup::onClear() {
    onChange = {};
    Control::onClear();
}

void RadioButtonGroup::onChildTouch(RadioButton& chosen) {
    if (chosen.closed) return;
    eachChild([&](DisplayObject& child) {
        if (auto* radio = dynamic_cast<RadioButton*>(&child)) radio->setSelected(radio == &chosen);
    });
}

void RadioButtonGroup::unSelectAll() {
    eachChild([&](DisplayObject& child) { if (auto* radio = dynamic_cast<RadioButton*>(&child)) radio->setState("normal"); });
}
