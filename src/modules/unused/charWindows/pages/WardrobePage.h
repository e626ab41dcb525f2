/*
 * Gives the wardrobe pages their shared nodes and a set of hooks to fill in. A derived build()
 * must call WardrobePage::build() before it is done, since that creates the figure and the power
 * effect which begin() and the show methods use.
 */
#pragma once

#include "config/EquipRow.h"
#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "core/ui/TableView2.h"
#include "qkgame/view/FigurePortrait.h"

// The common part of the costume page and the title page of the older character window.
class WardrobePage : public Panel {
public:
    using Panel::Panel;

protected:
    // The nodes of one row; pages reach them through rowOf<Row>(cell).
    struct Row : Bound {
        Child<Label> txtisubitem{this, "txtisubitem"};
        Child<DisplayObject> subchosen{this, "subchosen"}, ondress{this, "ondress"}, ontime{this, "ontime"};

        void showName(const std::string& name, bool isOwned);
    };

    void build() override;
    virtual std::string groupName(int group) = 0;
    virtual std::string groupIcon(int) { return {}; }  // a picture's file; most have none
    // Gets rows only, so place.sub is at least 1 here.
    virtual void showRow(DisplayObject& cell, RowPlace place) = 0;
    // Also gets touches on a group's header, where place.sub is 0.
    virtual void onRowTouched(RowPlace place, bool isOpenGroup) = 0;

    void begin(std::vector<int> groupSizes, int openGroup);  // called by onShow()
    void showFigure(std::int64_t dressId);
    void showAttributes(int heading, const std::optional<EquipAttribs>& attributes);  // none: not known yet
    void showWay(const std::string& way);
    void showTimeLeft(std::int64_t endTime);  // 0: unlimited

    Child<TableView2> titlelist{this, "titlelist"};
    Child<DisplayObject> nohave{this, "nohave"};
    FightEffect power_;

private:
    void toggleProperties();

    Child<Control> figure{this, "figure"}, propertyshow{this, "propertyshow"}, activatetime{this, "activatetime"};
    Child<Button> property{this, "property"}, hideProperties{this, "propertyshow/hide"};
    Child<Label> power{this, "powercon/power"}, titlename{this, "propertyshow/titlename"};
    Child<Label> txtget{this, "txtget"}, txtactivate{this, "activatetime/txtactivate"};

    Ref<FigurePortrait> figureShow_;
    // Turned over by toggleProperties() before the slide starts, so during a slide it already
    // tells where the panel is heading.
    bool arePropertiesShown_ = false;
};
