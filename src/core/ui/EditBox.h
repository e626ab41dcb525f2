#pragma once
// A text field of one line. A tap opens the keyboard and places the cursor. A touch elsewhere, the enter key, or
// removing the field closes the keyboard.

#include "core/base/DisplayObject.h"
#include "platform/engine/EditText.h"

class Label;

class EditBox : public DisplayObject {
public:
    explicit EditBox(Skin skin = nullptr);
    std::string_view uiType() const override { return "EditBox"; }

    const std::string& getText() const { return edit_->text(); }
    void setText(std::string_view text);  // doesn't call onChange
    void suggest(std::string_view text);  // like setText(), but typing replaces the text
    void setMaxLength(int characters) { edit_->setMaxLength(characters); }
    void setPlaceHolder(const std::string& text, Color color = {182, 162, 133}) { edit_->setPlaceholder(text, color); }
    void setStyle(const engine::TextStyle& style);
    void setHorizontalAlignment(engine::HAlign align);
    void showIn(Label& label);  // the label then draws the text, perhaps on several lines

    void focus();
    bool isFocused() const;

    Call<void()> onChange;  // after each change by the player
    Call<void()> onEnter;   // the enter key; hides Node::onEnter()
    Call<void()> onLeave;   // the keyboard was closed, by enter or otherwise

    void setContentSize(Size size) override;

protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;
    void onExit() override;
    void onClear() override;

private:
    void showText();
    void textChanged();

    struct Elsewhere;
    Ref<engine::EditText> edit_;
    engine::TextStyle style_;
    WeakRef<Label> label_;
    Ref<Elsewhere> elsewhere_;  // set while the keyboard is open
};
