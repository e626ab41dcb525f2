#pragma once

#include "modules/dupPages/PageParts.h"

#include <set>

// The card suggests one thing to do in the dungeons, the most urgent first.
class DupPushUI : public Panel {
public:
    using Panel::Panel;
    using Type = DupDefine::UI_PUSH_TYPE;
    void onShow(const std::vector<Type>& types);  // only uses the first one

private:
    void build() override;
    void onHide() override;

    Type shownType() const;
    void refresh();
    void go();
    void closeEntry();

    Child<Control> bg{this, "bg"};
    Child<Image> titleIcon{this, "bg/titleIcon"}, picture{this, "bg/picture"};
    Child<Label> titletxt{this, "bg/titletxt"};
    Child<Button> btnGoto{this, "bg/btnGoto"}, btnClose{this, "bg/btnClose"};
    std::set<Type> types_;
};

// A bubble with one text. Any tap closes it.
class DupTipsBubble : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& text, int kind, float x, float y);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    Child<Control> touchArea{this, "Duptips"}, bubble{this, "Duptips/DuptipGroup"};
    Child<Label> tipsTextInfo{this, "Duptips/DuptipGroup/tipsTextInfo"};
};
