/*
 * Turns touches into looks and clicks for push buttons, check boxes and radio buttons.
 * Button::touch() updates the state, which picks the skins of the child pictures, then sends a
 * touch event, and calls clicked() if the same touch began and ended on the button. RadioButton
 * overrides the look and the click, and passes the choice to its parent group, which deselects the
 * siblings before it selects the chosen one. CheckBox isn't a Button: it toggles itself on a click
 * and reports through onChange.
 */
#include "core/ui/Button.h"

#include "core/Platform.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/TapTarget.h"
#include "core/base/WidgetFactory.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Bounce.h"
#include "core/ui/Drag.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/utils/Lang.h"
#include "core/utils/SharedTexts.h"
#include "platform/base/Change.h"
#include "platform/base/Errors.h"
#include "platform/engine/Renderer.h"
#include "platform/formats/ClosingCross.h"

static const WidgetKind button = widgetKind<Button>("Button");
static const WidgetKind checkBox = widgetKind<CheckBox>("CheckBox");
static const WidgetKind radioButton = widgetKind<RadioButton>("RadioButton");
static const WidgetKind radioButtonGroup = widgetKind<RadioButtonGroup>("RadioButtonGroup");

static constexpr Color pressedTint{155, 155, 155};
static constexpr Color disabledTint{172, 168, 176};  // without this tint, a disabled gold button looks like silver

static constexpr Color disabledCaption{250, 246, 240}, disabledOutline{36, 30, 34};

static int touchNumber() { return stage().currentScene() ? stage().currentScene()->touchNumber() : 0; }

// The picture takes its size from the frame of the first state, so `states` must not be empty.
static LayoutNode pictureRecord(std::string name, std::vector<StateSkin> states) {
    Size size = frames().frame(states.front().img).size();
    return {.name = std::move(name), .type = "Image", .width = size.width, .height = size.height, .states = states};
}

static Skin recordOf(std::string name, const char* type, std::vector<LayoutNode> pictures) {
    LayoutNode record{.name = std::move(name), .type = type, .width = pictures[0].width, .height = pictures[0].height};
    // Moved only now, as the line above still reads the first picture's size.
    record.children = std::move(pictures);
    return std::make_shared<const LayoutNode>(std::move(record));
}

Button::Button(Skin skin) : Control(std::move(skin)) { touchChildren = false; }

void Button::init() {
    Control::init();
    if (isSmallCross(getName(), getContentSize().width)) adjustTouchBox(crossMargin);
}

void Button::onClear() {
    // Emptying the handlers also releases whatever their captures own.
    onClick = {};
    onDisableClick = {};
    Control::onClear();
}

void Button::setEnabled(bool on) { enabled = touchEnabled = on; }

// The caption's usual style. Its dark letters would be unreadable on a disabled button's dark background.
struct UsualCaption {
    std::optional<engine::TextStyle> style;  // set while the button is disabled
};
static void setCaptionDisabled(Label* caption, bool dim) {
    if (!caption) return;
    std::optional<engine::TextStyle>& usual = caption->ext<UsualCaption>().style;
    // The saved style itself marks the caption as disabled. Saving a second time would store the
    // disabled colours as the usual ones.
    if (dim == usual.has_value()) return;
    if (dim) {
        usual = caption->getStyle();
        caption->setFontColor(disabledCaption);
        caption->enableStroke(disabledOutline);
        return;
    }
    // Starts from the current style, so that other changes made while the button was disabled
    // survive.
    engine::TextStyle style = caption->getStyle();
    if (style.color == disabledCaption) style.color = usual->color;  // any other colour was set by the screen
    style.outline = usual->outline;
    style.outlineWidth = usual->outlineWidth;
    usual.reset();
    caption->setStyle(style);
}

static bool isPressed(const std::string& state) { return state == "began" || state == "moved"; }

// A pressed button ignores "normal", which a window sets when it refreshes itself.
void Button::setState(const std::string& state) {
    // After "began", a call with "normal" changes nothing; the press must first end with "ended",
    // "out" or "disable".
    if (state == state_ || (state == UI_BUTTON_NORMAL && isPressed(state_))) return;
    // This must come before state_ changes, because releaseTouch() does nothing unless state_ is
    // "began" or "moved". It calls setState("out") in turn.
    if (state == UI_BUTTON_DISABLE) releaseTouch();  // onTouchEvent() isn't called while disabled
    state_ = state;
    ext<TapTarget>().isGrey = state == UI_BUTTON_DISABLE;
    bool hasDisabledFace = false;
    eachChild([&](DisplayObject& child) {
        auto* face = dynamic_cast<PictureBase*>(&child);
        if (!face) return;
        face->setState(state);
        hasDisabledFace |= face->getStateSkin(UI_BUTTON_DISABLE) != nullptr;
    });
    // The caption changes only if at least one picture has a skin of its own for "disable".
    if (hasDisabledFace) setCaptionDisabled(label(), state == UI_BUTTON_DISABLE);
    // Touch phases leave the shader alone, so they don't overwrite the highlight that
    // pressEffect() has just set.
    if (state == UI_BUTTON_DISABLE) shader(Shader::SHADER_TYPE_GRAY);
    else if (state == UI_BUTTON_NORMAL) shader();
}

NodePtr<Label> Button::label() const { return getChildByType<Label>("Label"); }

void Button::setString(const std::string& text) {
    if (Label* caption = label()) caption->setString(text);
}

// ---- under a finger

// Lights up only nodes without a look of their own: a greyed picture stays grey.
static void setLight(engine::Node& node, bool on) {
    const engine::Look* own = node.ownLook();
    bool isPlain = !own || (own->program.empty() && own->effect == engine::Effect::none);
    if (on && isPlain) Shader::setShader(node, Shader::SHADER_TYPE_HIGHLIGHT);
    // Takes away only the highlight, so a shader that a node was given during the press stays.
    if (!on && own && own->program == Shader::SHADER_TYPE_HIGHLIGHT) Shader::setShader(node);
    node.eachNode([on](engine::Node& child) { setLight(child, on); });
}

void Button::pressEffect() {
    if (pressEffect_ != PressEffect::smaller) {
        highlighted_ = true;
        return setLight(*this, true);
    }
    // A second call during the same press keeps the stored scale, so a button of scale 1 stays at
    // 0.85 and doesn't shrink to 0.7225. The bounce is stopped before the scale is read, or a size
    // from the middle of it would be stored.
    if (!scaleBefore_) {
        stopBubble(*this);  // loot that flies into the bag makes its button bounce
        scaleBefore_ = Vec2{getScaleX(), getScaleY()};
    }
    setScale(scaleBefore_->x * pressedScale, scaleBefore_->y * pressedScale);
}

void Button::clearPressEffect() {
    if (auto before = std::exchange(scaleBefore_, {})) {
        // A bounce that started during the press took the pressed size as the usual one, so it has
        // to end before the real scale is set.
        stopBubble(*this);
        setScale(before->x, before->y);
    }
    if (std::exchange(highlighted_, false)) setLight(*this, false);
}

void Button::shader(const std::string& program, Shader::Values values) {
    // Keeps the flag in step with shaders set from outside: any other program ends the highlight,
    // and clearPressEffect() then has nothing to remove.
    highlighted_ = program == Shader::SHADER_TYPE_HIGHLIGHT;
    Shader::setCascadeShader(*this, program, values);
}

// The tint is multiplied with the children's own colours, so a screen may change those at any time.
void Button::drawAll(engine::Renderer& renderer, const engine::Paint& own, const engine::Paint& below) {
    // Only the highlight darkens a pressed button, so one that shrinks instead keeps its colours.
    // The highlight wins over the disabled tint.
    Color tint = highlighted_ ? pressedTint : state_ == UI_BUTTON_DISABLE ? disabledTint : Color::WHITE;
    Control::drawAll(renderer, own, {below.to, below.color * tint, below.look});
}

// Touch events are too rare to show at once that the finger has left the button.
static void whenLeft(Button& button, const TouchRecord& touch, Call<void()> release) {
    constexpr float steadyHand = 20;
    Drag& finger = button.ext<Drag>();
    // Moves are left to the drag, which follows the finger by itself. Each other phase ends it, so
    // "began" also replaces a drag left over from an earlier touch.
    if (touch.etype == TouchPhase::moved) return;
    finger.end();
    if (touch.etype != TouchPhase::began) return;
    finger.begin(button, touch.id, touch.p, [&button, &finger, release](Vec2 at) {
        Vec2 inParent = button.parentNode()->convertToNodeSpace(at);
        // The finger must be both outside the touch box and at least 20 from where it began. A
        // press 5 from the edge that slides 10 outwards still counts as held.
        if ((at - finger.start()).length() < steadyHand || button.getTouchBox().contains(inParent)) return;
        release();
        finger.end();
    });
}

void Button::onTouchEvent(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) pressEffect();
    else if (touch.etype != TouchPhase::moved) clearPressEffect();
    switch (touch.etype) {
    case TouchPhase::began: return setState("began");
    case TouchPhase::moved: return setState("moved");
    case TouchPhase::ended: return setState("ended");
    case TouchPhase::out: return setState("out");
    default: return;
    }
}

void Button::releaseTouch() {
    // Changes the look only and does nothing unless the button is pressed. pressedBy_ stays set,
    // so a touch that still ends on the button afterwards is a click.
    if (!isPressed(state_)) return;
    clearPressEffect();
    setState("out");
}

// If the button leaves the scene during a press, it would otherwise still be shrunk or highlighted
// when it is shown again.
void Button::onExit() { releaseTouch(); }

bool saysClaim(const std::string& caption) { return caption.find(lang(texts::claim)) != std::string::npos; }

std::string Button::words() const {
    const Label* caption = label();
    return caption && caption->isVisible() ? caption->getString() : "";
}

void Button::clicked() {
    Call<void()> handler = onClick;  // a copy, as the handler may set another one
    handler();
}

bool Button::touch(TouchRecord& touch) {
    // Keeps the button alive to the end of the method, as a handler may remove it from its screen
    // and members are still read after that.
    Ref<Button> self = this;
    // The press may have begun before the button was switched off or hidden, so the pressed look
    // has to go here.
    if (!touchEnabled || !isVisible()) {
        releaseTouch();
        return touchParent;
    }
    bool disabled = state_ == UI_BUTTON_DISABLE, hasActed = false;
    if (!disabled) {
        whenLeft(*this, touch, [this] { releaseTouch(); });
        onTouchEvent(touch);
    } else if (touch.etype == TouchPhase::ended) {
        // Read before the call, as the handler may close the screen, and onClear() then empties
        // it. The same holds for onClick below.
        hasActed = bool(onDisableClick);
        onDisableClick(*this);
    }
    if (!dead()) dispatch(Event::TouchEvent{touch, *this});
    if (touch.etype == TouchPhase::began) {
        // Remembers which touch went down here. One that began elsewhere has another number and
        // doesn't click when it ends on the button. The exchange below empties the value, so each
        // press clicks at most once.
        pressedBy_ = touchNumber();
    } else if (touch.etype == TouchPhase::ended && std::exchange(pressedBy_, {}) == touchNumber()) {
        if (!killClickSound) audioEngineManager().playEffect(Sound::BUTTON_CLICK);
        // The state is checked again, as a listener of the touch event may have disabled the
        // button. `disabled` covers the opposite case: if onDisableClick enables the button, the
        // same tap doesn't click it as well. The sound above plays for disabled buttons, too.
        if (!disabled && state_ != UI_BUTTON_DISABLE) {
            hasActed = bool(onClick);
            clicked();
        }
    }
    if (hasActed) touch.etype = TouchPhase::out;  // a tap acts only once: the row around the button doesn't get it
    return touchParent;
}

// ---- check boxes

static Skin themesCheckBox() {
    return recordOf("myCheckBox", "CheckBox",
                    {pictureRecord("checkbg", {{.status = "normal", .img = "check"}}),
                     pictureRecord("checked", {{.status = "down", .img = "check.on"}})});
}

CheckBox::CheckBox(Skin skin) : Control(skin ? std::move(skin) : themesCheckBox()) { touchChildren = false; }

void CheckBox::init() {
    Control::init();
    eachChild([&](DisplayObject& child) {
        // The picture with a skin for "down" is the mark. If several have one, the last one
        // visited is used.
        if (auto* image = dynamic_cast<Image*>(&child); image && image->getStateSkin("down")) mark_ = image;
    });
    require(mark_ != nullptr, "### CheckBox did not named checkedImg!");
    mark_->setVisible(false);
    bindClickEvent(*this, [this](const TouchRecord&) { setSelected(!selected_); });
}

void CheckBox::onClear() {
    onChange = {};
    Control::onClear();
}

NodePtr<Label> CheckBox::label() const { return getChildByType<Label>("Label"); }

void CheckBox::setSelected(bool selected, Tell whom) {
    if (selected != selected_) setState(selected ? Button::UI_BUTTON_DOWN : Button::UI_BUTTON_NORMAL, whom);
}

void CheckBox::setState(const std::string& state, Tell whom) {
    if (!changeTo(state_, state)) return;
    // Other states are only stored, so "disable" after "down" leaves the box checked.
    if (state != Button::UI_BUTTON_DOWN && state != Button::UI_BUTTON_NORMAL) return;
    bool selected = selected_ = state == Button::UI_BUTTON_DOWN;
    // The mark and selected_ are up to date before the handler runs, so it may call getSelected().
    mark_->setVisible(selected);
    if (whom == Tell::nobody) return;
    Call<void(bool)> handler = onChange;  // a copy, as the handler may set another one
    handler(selected);
}

// ---- radio buttons

// The captions of tabs are dim until chosen. The layout has both colours.
static void lightCaption(Label* caption, bool isChosen) {
    const StateSkin* chosen = caption ? caption->getStateSkin("down") : nullptr;
    if (!chosen) return;
    const StateSkin* usual = caption->getStateSkin("normal");
    // Without a "normal" colour, the caption gets the chosen colour in both cases.
    caption->setFontColor(isChosen || !usual ? chosen->color : usual->color);
}

void RadioButton::setSelected(bool selected, Tell what) {
    auto* group = dynamic_cast<RadioButtonGroup*>(getParent());
    bool changed = changeTo(selected_, selected);
    if (changed) {
        setState(selected ? UI_BUTTON_DOWN : UI_BUTTON_NORMAL);
        lightCaption(label(), selected);
    }
    if (changed && selected) {
        dispatch(Event::Selected{*this});
        // The group deselects the siblings and calls setSelected(true) on this button again. That
        // inner call finds no change and returns early, so onChange runs once, from the end of
        // this outer call.
        if (group && selected_) group->onChildTouch(*this);
    }
    // A listener may have selected another button meanwhile. Then the group was already called for that one.
    if (!selected_ || dead() || !(changed || what == Tell::always)) return;
    if (group) group->onChange(*this);
}

void RadioButton::onTouchEvent(const TouchRecord& touch) {
    // Unlike a plain button, this one plays no press effect and ignores moves, so it stays in
    // "began", the state that releaseTouch() looks for.
    if (touch.etype == TouchPhase::began) setState("began");
    else if (touch.etype == TouchPhase::out || touch.etype == TouchPhase::ended) releaseTouch();
}

void RadioButton::releaseTouch() {
    // A chosen button goes back to "down", so another tap on the current tab leaves its look as it
    // was. One that isn't chosen goes to "out", and the click that may follow sets "down".
    if (getState() == "began") setState(selected_ ? UI_BUTTON_DOWN : "out");
}

void RadioButton::clicked() {
    // In a group, a tap on the chosen button keeps it chosen; without a group, each tap toggles.
    // onClick runs in both cases, even if the group ignored the tap because of `closed`.
    if (auto* group = dynamic_cast<RadioButtonGroup*>(getParent())) group->onChildTouch(*this);
    else setSelected(!selected_);
    onClick();
}

void RadioButtonGroup::onClear() {
    onChange = {};
    Control::onClear();
}

// Deselects the others first, so that onChange finds only one selected.
void RadioButtonGroup::onChildTouch(RadioButton& chosen) {
    if (chosen.closed) return;
    eachChild([&](DisplayObject& child) {
        // Deselecting doesn't call onChange, as setSelected() returns before that for a button
        // that isn't selected.
        if (auto* radio = dynamic_cast<RadioButton*>(&child); radio && radio != &chosen) radio->setSelected(false);
    });
    chosen.setSelected(true);
}

void RadioButtonGroup::unSelectAll() {
    eachChild([&](DisplayObject& child) {
        auto* radio = dynamic_cast<RadioButton*>(&child);
        if (!radio) return;
        radio->setSelected(false);
        // setSelected(false) does nothing to a button that wasn't selected, so the state is set
        // separately. This turns a leftover "out" into "normal", and also ends "disable".
        radio->setState(Button::UI_BUTTON_NORMAL);
    });
}
