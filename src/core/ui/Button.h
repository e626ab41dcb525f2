#pragma once
// What a finger presses. Buttons are drawn by the images and labels in them.
//     btnBuy->onClick = [this] { buy(); };
// A tap is a touch that began on the button and ends on it. "disable" greys a button and turns taps into
// onDisableClick; setEnabled(false) leaves its look and takes no touches at all.

#include "core/base/Control.h"

class Button;
class CheckBox;
class RadioButton;

namespace Event {
struct Click { Button& target; Vec2 p; };
struct CheckEvent { CheckBox& target; bool checked; };
struct Selected { RadioButton& target; };
struct Change { RadioButton& target; };                 // on the group
}

enum class PressEffect { highlight = 1, larger = 2, smaller = 3 };

class Button : public Control {
public:
    explicit Button(Skin skin = nullptr);
    std::string_view uiType() const override { return "Button"; }
    static Ref<Button> createWithFrames(std::string name, const std::string& normal, const std::string& down = {},
                                        const std::string& text = {}, float fontSize = 22);

    Call<void()> onClick;
    Call<void(Button&)> onDisableClick;
    bool killClickSound = false;

    void setEnabled(bool on);
    void setState(const std::string& state);            // "normal", "down", "disable", or a touch's phase
    const std::string& getState() const { return state_; }
    void setButtonPressEffectType(PressEffect type) { pressEffect_ = type; }
    void setString(const std::string& text);            // of its first label
    class Label* label() const;

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    virtual bool onTouchEvent(const TouchRecord& touch);        // false: the phase wasn't for it
    virtual void clicked(const TouchRecord& touch);
    void pressEffect(bool on);
    void onClear() override;
    template <class F> void eachFace(F&& visit) const;          // the images that show its state

private:
    std::string state_ = "normal";
    PressEffect pressEffect_ = PressEffect::highlight;
    std::optional<float> scaleBefore_;
    bool pressed_ = false;
};

class CheckBox : public Control {
public:
    explicit CheckBox(Skin skin = nullptr);
    std::string_view uiType() const override { return "CheckBox"; }

    Call<void(bool checked)> onChange;                  // by a tap, or by a setSelected that wasn't silent
    bool getSelected() const { return selected_; }
    void setSelected(bool selected, bool silent = false);

    bool touch(TouchRecord&) override;

protected:
    void init() override;
    void onClear() override;

private:
    Ref<DisplayObject> mark_;
    bool selected_ = false;
};

// Stays pressed. In a RadioButtonGroup, a tap selects it and lets the others go.
class RadioButton : public Button {
public:
    explicit RadioButton(Skin skin = nullptr) : Button(std::move(skin)) {}
    std::string_view uiType() const override { return "RadioButton"; }

    bool closed = false;                                // the group ignores its taps
    bool getSelected() const { return selected_; }
    void setSelected(bool selected, bool forceEvent = false);

protected:
    bool onTouchEvent(const TouchRecord& touch) override;
    void clicked(const TouchRecord& touch) override;

private:
    bool selected_ = false;
};

class RadioButtonGroup : public Control {
public:
    explicit RadioButtonGroup(Skin skin = nullptr) : Control(std::move(skin)) {}
    std::string_view uiType() const override { return "RadioButtonGroup"; }

    Call<void(RadioButton&)> onChange;                  // which one is selected now
    void onChildTouch(RadioButton& button);
    void unSelectAll();

protected:
    void init() override;
    void onClear() override;
};
