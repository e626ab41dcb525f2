/*
 * Offers the pictures of the player's sex in two lines and holds the choice until it is confirmed.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

class AvatarSettingsUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void choose(std::int64_t avatarId);
    void showLine(ListView& list, int line);
    void confirm();

    Child<ListView> line1{this, "line1"}, line2{this, "line2"};
    Child<Label> title{this, "title"};
    Child<Button> ok{this, "ok"};
    /* Id of the marked picture; 0 marks the default one. */
    std::int64_t chosen_ = 0;
};
