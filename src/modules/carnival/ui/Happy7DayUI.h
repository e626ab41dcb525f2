#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Fill.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/Progress.h"
#include "modules/carnival/CarnivalInfo.h"

#include <set>

// The large figure above a day's name. It is no gift: it shows how a growth line looks at a later step.
struct DayFigure : Bound {
    void show(int day);
    void clear();

private:
    Child<Control> model{this, "model"};
    Child<Image> imgName{this, "name/imgName"};
    Child<Label> lblDay{this, "lblDay"}, lblGoal{this, "lblGoal"};
    int shownDay_ = 0;
};

// The carnival's poster: seven banners in a row, and the chosen day's figure beside its tasks.
class Happy7DayUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct Task;
    void build() override;
    void onHide() override;
    void refresh();
    void showProgress();
    void showDays();
    void showTasks(FillOptions options);
    void showTime();
    void chooseDay(int day);
    void showWhatWasTaken();

    Child<Label> rtTime{this, "rtTime"};
    Child<Progress> pbLine{this, "pbLine"};
    Child<Control> mainShow{this, "mainShow"}, dayList{this, "dayList"};
    Child<ListView> tbTaskList{this, "tbTaskList"};
    DayFigure figure_;
    int day_ = 0;
    std::set<int> requested_;  // tasks whose awards the server hasn't sent yet
    bool isOver_ = false;
};

class Happy7DayAwardPreviewUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int day);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override { figure_.clear(); }

    Child<Label> lblDay{this, "right/lblDay"};
    Child<Control> left{this, "left"};
    Child<ListView> tbList{this, "right/tbList"};
    DayFigure figure_;
};
