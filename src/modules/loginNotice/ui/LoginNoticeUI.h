/*
 * Declares the notice window. Opening it hands the encoded text straight to updateContent(), which
 * can also replace the text later.
 */
#pragma once

#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/ScrollView.h"
#include "modules/loginNotice/LoginNotice.h"

class LoginNoticeUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& content) { updateContent(content); }
    unsigned uiEffect() override { return UI_EFFECT_MASK | kScaleIn; }

    void updateContent(const std::string& content);

private:
    void build() override;

    Child<Label> tiptitle{this, "bgcon/tiptitle"};
    Child<Control> close{this, "bgcon/close"};
    Child<ScrollView> view{this, "bgcon/content"};
    /* Lies inside the view's inner area, so it moves along when the view scrolls. */
    Child<RichText> text{this, "bgcon/content/inner/content"};
};
