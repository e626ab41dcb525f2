/*
 * Panel with a progress bar, three labels, a button and an area for items. The quoted names tie
 * the child controls to the panel, and ItemGrid is only declared here, so code that uses the cells
 * needs its full definition.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"

class ItemGrid;

class DownloadUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refresh();
    void showProgress();
    void showButton();
    void onOk();
    void getAwardResult();

    Child<Button> ok{this, "ok"};
    Child<Label> tipstxt{this, "tipstxt"}, downloadtxt{this, "downloadtxt"}, statustxt{this, "statustxt"};
    Child<Progress> progress{this, "progress"};
    Child<DisplayObject> geticon{this, "geticon"};
    Child<Control> items{this, "items"};
    std::vector<ItemGrid*> awardCells_;
};
