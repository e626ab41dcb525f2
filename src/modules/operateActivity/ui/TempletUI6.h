#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// Exchanges up to four items for one.
class TempletUI6 : public Panel {
public:
    using Panel::Panel;
    void onShow(int activity);

protected:
    void showActivity(int activity);

private:
    struct Line;
    void showOffers(bool enters);
    void refresh() { showOffers(false); }

    int activityId_ = 0;
    Child<Image> headbg{this, "head/topbg"};
    Child<Label> rtcd{this, "head/rtcd"};
    Child<ListView> exchangelist{this, "exchangelist"};
};

// The exchange as a page of the festival's window. Shows the latest exchange activity.
class FestivalExchangeUI : public TempletUI6 {
public:
    using TempletUI6::TempletUI6;
    void onShow();
};
