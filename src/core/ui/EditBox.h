#pragma once
// A line for the player to type into. A tap gives it the keyboard and puts the cursor there; a touch elsewhere, the
// enter key or its own end take the keyboard away again.

#include "core/base/DisplayObject.h"
#include "platform/engine/EditText.h"

class Label;

class EditBox : public DisplayObject {
public:
    explicit EditBox(Skin skin = nullptr);
    std::string_view uiType() const override { return "EditBox"; }

    const std::string& getText() const { return edit_->text(); }
    void setText(std::string_view text);  // onChange isn't called
    void suggest(std::string_view text);  // the same, but the first thing typed takes its place
    void setMaxLength(int characters) { edit_->setMaxLength(characters); }
    void setPlaceHolder(const std::string& text, Color color = {182, 162, 133}) { edit_->setPlaceholder(text, color); }
    void setStyle(const engine::TextStyle& style);
    void setHorizontalAlignment(engine::HAlign align);
    void showIn(Label& label);  // which then draws the text, perhaps on several lines

    void focus();
    bool isFocused() const;

    Call<void()> onChange;  // after each change that the player made
    Call<void()> onEnter;
    Call<void()> onLeave;  // it has lost the keyboard, with enter or without

    void setContentSize(Size size) override;

protected:
    void init() override;
    void draw(engine::Renderer&, const engine::Paint&) override;
    void onExit() override;
    void onClear() override;

private:
    void textChanged();

    struct Elsewhere;
    Ref<engine::EditText> edit_;
    engine::TextStyle style_;
    WeakRef<Label> label_;
    Ref<Elsewhere> elsewhere_;  // while it has the keyboard
};
