#pragma once

#include "core/managers/UIManager.h"
#include "modules/funcOpen/FuncButtons.h"

SCREEN(RightupClassifyActivityUI, BtnGroup group, Vec2 upperRight);

// A box with copies of activity icons. As a menu, it has those that don't fit into their row. While all rows are
// hidden, it has a single icon as a reminder, another one each time.
class RightupClassifyActivityUI : public Panel {
public:
    using Panel::Panel;
    void onShow(BtnGroup group, Vec2 upperRight);
    unsigned uiEffect() override { return isTips() ? 0 : UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    static void showMenu(Vec2 upperRight, BtnGroup group);
    static void showTipsMenu();  // the next icon, as a reminder
    static void close();
    static void moveAside(float by, float seconds);

private:
    bool isTips() const { return group_ == BtnGroup::ICON_TIPS; }
    void refresh();
    void addIcons(const FuncButtons& btnIds);
    void onIconClick(FUNCBTNDEFINE btnId);

    Child<Control> content{this, "content"};
    Child<DisplayObject> itembg{this, "content/itembg"};
    BtnGroup group_ = BtnGroup::ACTIVITY;
    Vec2 upperRight_;
    FuncButtons shown_;
};
