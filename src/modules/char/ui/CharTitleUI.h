/*
 * Declares the title page, whose methods fall into those that draw rows of the list and those that
 * draw the selected title. Both sides meet in previewTitleId_, which marks the chosen row and
 * feeds the details.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/TableView2.h"
#include "modules/char/ui/WardrobeViews.h"

struct TitleRow;

// The titles by groups, and the selected one above the player's figure, with its attributes and how to get it.
class CharTitleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    // The two row methods are called by the list for cells that it may reuse, so they must set
    // every part of a row, also those to be hidden.
    void showGroupRow(DisplayObject& cell, int group);
    void showTitleRow(DisplayObject& cell, RowPlace place);
    void onRowTouched(RowPlace place, bool isOpenGroup);
    // Changes the selection. To redraw the same title after an event, refreshView() is enough.
    void preview(int titleId);
    void refreshView();
    void showTime();
    void showAttributes(const TitleRow* title);
    void askToWear(bool wanted);

    Child<TableView2> groupList{this, "right/groupList"};
    Child<ListView> attList{this, "bottom/attList"};
    Child<Label> titleName{this, "bottom/titleDetail/titleName"}, fight{this, "bottom/titleDetail/fight"};
    Child<RichText> leftTime{this, "bottom/titleDetail/leftTime"}, txtCon{this, "bottom/titleDetail/txtCon"};
    Child<Button> wear{this, "bottom/titleDetail/wear"}, unload{this, "bottom/titleDetail/unload"};
    Child<Button> goGet{this, "bottom/titleDetail/goGet"};
    Child<DisplayObject> unget{this, "bottom/titleDetail/unget"}, getFlag{this, "bottom/titleDetail/getFlag"};

    int previewTitleId_ = 0;  // 0: none
    FightEffect fight_;
};
