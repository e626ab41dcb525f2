/*
 * Declares the panel that lists the dropped items, or shows a text when there are none to list.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "protocol/HookProtocol.h"

class DropItemCheckUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void refreshListView(bool isNew);

    Child<ListView> listView{this, "listView"};
    Child<Label> noItemTxt{this, "noItemTxt"};
};
