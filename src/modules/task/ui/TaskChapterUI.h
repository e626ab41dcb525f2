#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"

// A scroll that unrolls at the end of a chapter, with its closing words and its award. It goes after ten seconds or at a
// touch, and the main line goes on.
class TaskChapterUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int chapterId);
    void setCallback(Call<void()> whenGone) { callback_ = std::move(whenGone); }
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void onHide() override;
    void unrollTo(float part);
    void startCountdown();

    Child<Control> left{this, "left"}, right{this, "right"}, scissor{this, "scissor"}, inner{this, "scissor/inner"};
    Child<Label> titletxt{this, "scissor/inner/titletxt"}, contenttxt{this, "scissor/inner/contenttxt"};
    Child<ItemGrid> award{this, "scissor/inner/award"};
    Child<Label> countdowntxt{this, "countdowntxt"};
    Call<void()> callback_;
};
