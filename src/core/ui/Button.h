#pragma once
// A button's look is made of the images and labels in it.
//     btnBuy->onClick = [this] { buy(); };
// A click is a touch that begins and ends on the button. In the state "disable", a button is grey, and each touch that
// ends on it calls onDisableClick. setEnabled(false) doesn't change the look, but the button takes no touches at all.

#include "core/base/Control.h"

#include <any>

class Button;
class CheckBox;
class RadioButton;

namespace Event {
struct Selected {
    RadioButton& target;
};
}

enum class PressEffect { highlight = 1, larger = 2, smaller = 3 };  // `larger` looks like `highlight`

class Button : public Control {
public:
    static constexpr const char *UI_BUTTON_NORMAL = "normal", *UI_BUTTON_DOWN = "down", *UI_BUTTON_DISABLE = "disable";
    static constexpr float pressedScale = 0.85f;  // for PressEffect::smaller

    explicit Button(Skin skin = nullptr);
    std::string_view uiType() const override { return "Button"; }
    bool answersTouches() override { return true; }
    std::string words() const override;

    Call<void()> onClick;
    Call<void(Button&)> onDisableClick;
    bool killClickSound = false;

    void setEnabled(bool on);
    void setState(const std::string& state);  // "normal", "down", "disable", or a touch phase
    const std::string& getState() const { return state_; }
    void setString(const std::string& text);
    NodePtr<class Label> label() const;

    void setButtonPressEffectType(PressEffect type) { pressEffect_ = type; }
    void pressEffect();
    void clearPressEffect();
    void shader(const std::string& program, Shader::Values values = {}) override;  // the caption changes, too
    using Control::shader;

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    virtual void onTouchEvent(const TouchRecord& touch);  // changes the look; not called while disabled
    virtual void clicked();
    virtual void releaseTouch();  // the button no longer looks pressed
    void drawAll(engine::Renderer&, const engine::Paint& own, const engine::Paint& below) override;
    void onExit() override;
    void onClear() override;

private:
    std::string state_ = UI_BUTTON_NORMAL;
    PressEffect pressEffect_ = PressEffect::highlight;
    std::optional<Vec2> scaleBefore_;  // set while the button is smaller
    bool highlighted_ = false;
    std::optional<int> pressedBy_;  // the touch that began on the button; only this one can click
};

class CheckBox : public Control {
public:
    explicit CheckBox(Skin skin = nullptr);  // without a skin: the theme's box
    std::string_view uiType() const override { return "CheckBox"; }

    Call<void(bool checked)> onChange;  // called for taps, and for setSelected() unless it tells nobody
    bool getSelected() const { return selected_; }
    enum class Tell { listener, nobody };
    void setSelected(bool selected, Tell whom = Tell::listener);
    // "down" selects the box, "normal" deselects it
    void setState(const std::string& state, Tell whom = Tell::listener);
    NodePtr<class Label> label() const;

protected:
    void init() override;
    void onClear() override;

private:
    Ref<DisplayObject> mark_;
    std::string state_ = Button::UI_BUTTON_NORMAL;
    bool selected_ = false;
};

// Stays pressed. In a RadioButtonGroup, a tap selects it and deselects the others.
class RadioButton : public Button {
public:
    explicit RadioButton(Skin skin = nullptr) : Button(std::move(skin)) {}
    std::string_view uiType() const override { return "RadioButton"; }

    bool closed = false;  // the group ignores taps on it
    bool getSelected() const { return selected_; }
    enum class Tell { changes, always };  // whether the group's onChange runs even if the button was selected already
    void setSelected(bool selected, Tell what = Tell::changes);

    void setData(std::any data) { data_ = std::move(data); }  // what the choice stands for
    template <class T> const T& getData() const { return std::any_cast<const T&>(data_); }

protected:
    void onTouchEvent(const TouchRecord& touch) override;
    void clicked() override;
    void releaseTouch() override;

private:
    std::any data_;
    bool selected_ = false;
};

class RadioButtonGroup : public Control {
public:
    explicit RadioButtonGroup(Skin skin = nullptr) : Control(std::move(skin)) {}
    std::string_view uiType() const override { return "RadioButtonGroup"; }

    Call<void(RadioButton&)> onChange;
    void onChildTouch(RadioButton& button);
    void unSelectAll();  // sends no event

protected:
    void onClear() override;
};
