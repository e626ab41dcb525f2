#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/union/UnionInfo.h"

// Asks before the player calls his faction to his position. His post has some free calls; others cost gold.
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

// Calls by other players, with a button to join each.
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
