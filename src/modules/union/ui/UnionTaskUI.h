/*
 * Declares the page of the war's awards and tasks, and the window that carries it.
 */
#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "modules/union/UnionInfo.h"

/* Each of the three lists has its own refresh method, so that an event can redraw just what it
   concerns. */
class UnionTaskUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refreshRanks();
    void refreshPersonal();
    void refreshCamp();
    void checkGuide();

    Child<ListView> ranklist{this, "left/ranklist"}, personallist{this, "right/personal/personallist"};
    Child<ListView> camplist{this, "right/camp/camplist"};
    Child<DisplayObject> none{this, "right/camp/none"};
    Child<Button> btnHelp{this, "left/btnHelp"};
};

class UnionTaskWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};
