#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/union/UnionInfo.h"

// Asks before the player calls his faction to where he stands. His post has some calls for nothing, others cost gold.
class UnionCallUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void call();

    Child<RichText> tips{this, "callTips/tips"}, tips2{this, "callTips/tips2"};
    Child<Label> lblCost{this, "callTips/cost/lblCost"}, number{this, "callTips/cost/number"};
    Child<DisplayObject> freeCall{this, "callTips/cost/call"}, gold{this, "callTips/cost/gold"};
    Child<Button> btnAffirm{this, "callTips/btnAffirm"}, btnCancel{this, "callTips/btnCancel"};
};

// The calls of others, and the way to them.
class UnionCallAnswerUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void refresh();
    Child<Control> answerTips{this, "answerTips"};
    Child<TableView> tbList{this, "answerTips/tbList"};
};
